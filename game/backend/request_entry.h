#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/routine.h"

namespace game {

// One request to a server, from the queue to its answer. Its sender polls Completed once a frame; by then the
// handler or one of the actions has run.
class RequestEntry {
 public:
  enum class RequestState {
    Undefined,
    Initialized,
    Pending,       // numbered, signed and waiting for its turn
    Active,        // on its way
    WaitingRetry,  // failed, and waiting a second
    Retrying,      // may be sent again
    Completed,
    Failed,
    HandlingError,  // failed for good; the player sees the error popup
    ReadyToDispose
  };
  using Action = std::function<void()>;
  using Actions = std::map<long, Action>;                   // by HTTP status or client error code
  using Handler = std::function<void(const std::string&)>;  // gets the unpacked body

  Actions errorHandling;    // errors that the sender handles: no popup, no retry, and the request counts as
                            // completed
  Actions successHandling;  // run before the handler
  Handler handler;
  std::string customAuthorizationToken;  // in place of the session's token
  std::string method;                    // "GET" or "POST"
  int errorCount = 0;                    // failed attempts so far
  RequestState state = RequestState::Initialized;
  std::string url;
  std::string payload;               // JSON text
  std::string binaryPayload;         // sent instead of `payload` when there is any
  std::string hmac;                  // the signature, 64 lower-case digits
  std::string dataVerificationHash;  // SHA-256 that the answer's body must have; empty: any
  int64_t sequenceNumber = 0;
  bool useAuthentication = true;
  long status = 0;     // of the last attempt; 0 without an answer
  std::string answer;  // the unpacked body, unless a handler took it
  std::vector<std::pair<std::string, std::string>> customHeaders;  // when there are any, no others are sent

  bool Completed() const { return state == RequestState::Completed || state == RequestState::Failed; }
  // Nothing more will happen to it: completed, or failed for good with the error popup on the screen.
  bool Ended() const { return Completed() || state == RequestState::HandlingError; }
  bool Succeeded() const { return state == RequestState::Completed && status >= 200 && status <= 299; }
  bool Failed() const { return state == RequestState::Failed; }
  void Dispose() { state = RequestState::ReadyToDispose; }
  bool Equals(const RequestEntry& other) const;

  // Signs "METHOD:URL:NUMBER:PAYLOAD"; the bytes of a binary payload are not covered.
  void CalculateHMAC(std::string_view key);
};

using Request = std::shared_ptr<RequestEntry>;

engine::Wait Ended(Request request);

}  // namespace game
