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

// One request to a server, from the queue to its answer. Its sender awaits Succeeded(request), below.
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
    Failed,         // answered, but of no use; the player sees the error popup
    HandlingError,  // failed for good; the player sees the error popup
    ReadyToDispose  // dropped, by its sender or by a reload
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
  // Nothing more will happen to it: completed, failed for good, or dropped.
  bool Ended() const {
    return Completed() || state == RequestState::HandlingError || state == RequestState::ReadyToDispose;
  }
  bool Succeeded() const { return state == RequestState::Completed && status >= 200 && status <= 299; }
  bool Failed() const { return state == RequestState::Failed; }
  // Drops a request that hasn't ended: it isn't sent any more, and its answer runs nothing.
  void Dispose() {
    if (!Ended()) state = RequestState::ReadyToDispose;
  }
  void ReleaseCallbacks();  // and with them what they hold, a BusyScope say
  bool Equals(const RequestEntry& other) const;

  // Signs "METHOD:URL:NUMBER:PAYLOAD"; the bytes of a binary payload are not covered.
  void CalculateHMAC(std::string_view key);
};

using Request = std::shared_ptr<RequestEntry>;

// Goes on only when the server has done what was asked. After any other end the routine is abandoned, and so
// are all that await it: the player has been told, by the popup or by the sender's own action.
Wait Succeeded(Request request);
// Also goes on after a refusal that the sender's errorHandling took, and after an answer that its handler
// couldn't use.
Wait Completed(Request request);
// Goes on whatever has become of it.
Wait Ended(Request request);

}  // namespace game
