#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "game/backend/requests/request_entry.h"
#include "game/data/data_constants.h"

namespace engine {
class HttpCall;
struct HttpRequest;
struct HttpResponse;
}  // namespace engine

namespace game {

// Takes every request that ended in an error which its sender doesn't handle.
class INetworkErrorHandler {
 public:
  virtual ~INetworkErrorHandler() = default;
  virtual bool HandleNetworkError(long errorCode, const std::string& errorMsg, const RequestEntry& entry) = 0;
};

// Takes the server's clock (Unix seconds) from each answer.
class IServerTimeStampHandler {
 public:
  virtual ~IServerTimeStampHandler() = default;
  virtual bool SetTimeStamp(int64_t timeStamp) = 0;
};

// Queues requests to the game server.
class INetworkManager {
 public:
  virtual ~INetworkManager() = default;
  virtual Request SendPostBytes(std::string url, std::string bytes, RequestEntry::Handler handler,
                                RequestEntry::Actions errorHandling, RequestEntry::Actions successHandling,
                                std::string customAuthorizationToken) = 0;
  virtual Request SendPost(std::string url, std::string json, RequestEntry::Handler handler,
                           RequestEntry::Actions errorHandling, RequestEntry::Actions successHandling,
                           std::string customAuthorizationToken) = 0;
  virtual Request SendGet(std::string url, RequestEntry::Handler handler, RequestEntry::Actions errorHandling,
                          RequestEntry::Actions successHandling, std::string customAuthorizationToken) = 0;
};

// The game's one way to its servers: numbers and signs requests, sends at most four at a time and POSTs
// strictly one after another, tries again after a second, and reports what fails for good.
class NetworkManager : public engine::Component, public INetworkManager {
 public:
  FIELDS(NetworkManager)

  static constexpr std::string_view SERVER_TIME = "Server-Time";
  static constexpr const char* HTTP_METHOD_POST = "POST";
  static constexpr const char* HTTP_METHOD_GET = "GET";
  static constexpr int MAX_SIMULTANEOUS_CONNECTIONS = 4;
  static constexpr float ERROR_RETRY_COOLDOWN = 1;

  static inline int NetworkTimeout = DEFAULT_NETWORK_TIMEOUT;  // seconds a request
  static inline int RetryCount = DEFAULT_NETWORK_RETRY_COUNT;  // attempts a request
  static NetworkManager* Instance() { return instance_.Get(); }

  INetworkErrorHandler* ErrorHandler = nullptr;
  IServerTimeStampHandler* TimeStampHandler = nullptr;
  std::string AccessToken;  // goes to the game server alone

  // Begins afresh: drops every request of the time before, those on their way too, so that no late answer
  // reaches a reloaded game. Nothing may be queued before the first call.
  void Initialize();
  static void SetVariables(int timeout, int retryCount);

  Request SendPost(std::string url, std::string json = {}, RequestEntry::Handler handler = {},
                   RequestEntry::Actions errorHandling = {}, RequestEntry::Actions successHandling = {},
                   std::string customAuthorizationToken = {}) override;
  Request SendPostBytes(std::string url, std::string bytes, RequestEntry::Handler handler = {},
                        RequestEntry::Actions errorHandling = {}, RequestEntry::Actions successHandling = {},
                        std::string customAuthorizationToken = {}) override;
  Request SendGet(std::string url, RequestEntry::Handler handler = {},
                  RequestEntry::Actions errorHandling = {}, RequestEntry::Actions successHandling = {},
                  std::string customAuthorizationToken = {}) override;
  // The body must have this SHA-256; an empty hash takes any.
  Request SendGetUrl(std::string url, std::string hash, bool useAuthentication,
                     RequestEntry::Handler handler);
  Request SendGetUrlWithoutAuthentication(std::string url, std::string hash, RequestEntry::Handler handler);
  // To other servers: only these headers go out.
  Request SendGetUrlWithCustomHeaders(std::string url,
                                      std::vector<std::pair<std::string, std::string>> headers,
                                      RequestEntry::Handler handler);
  Request SendPostUrlWithCustomHeaders(std::string url,
                                       std::vector<std::pair<std::string, std::string>> headers,
                                       std::string payload, RequestEntry::Handler handler);

  // Said while a handler or an action runs, it makes that request count as failed.
  void NoteUnusableAnswer() { answerUnusable_ = true; }

  bool RequestsInQueue() const { return !pending_.empty(); }
  bool Idle() const { return pending_.empty() && inFlight_.empty(); }  // nor any on their way
  static const std::string& HmacKey();  // signs requests; the build's settings hold it
  static bool VerifyData(std::string_view bytes, std::string_view verificationHash);

  void OnCreated() override;
  void OnLateFrame() override;  // after the frame's routines, so that what they queue leaves at once
  void OnAppQuit() override;

 private:
  static void LoadVariables();
  Request QueueRequest(Request entry);
  void UpdateRequestQueue();
  bool CanSendRequest(const RequestEntry& entry) const;
  bool InFlight(const Request& entry) const;
  void ClearReady();
  void SendWhileLeaving(const Request& entry);

  void SendRequest(Request entry);
  engine::HttpRequest MakeNewRequest(const RequestEntry& entry);
  void AddRequestHeaders(const RequestEntry& entry, engine::HttpRequest& request);
  engine::Routine task_SendHttpRequest(Request entry, std::shared_ptr<const engine::HttpCall> call);
  void FinishAttempt(const Request& entry, const engine::HttpResponse& response);
  engine::Routine task_HandleWebRequestError(Request entry, long errorCode, std::string errorMsg,
                                             std::string body, bool answered);
  // Runs the sender's code and ends the request: what that code throws becomes its error.
  void RequestComplete(const Request& entry, const std::function<void()>& work);
  void HandleError(const Request& entry, long errorCode, const std::string& errorMsg);

  static inline Ref<NetworkManager> instance_;
  bool initialized_ = false;
  bool answerUnusable_ = false;
  int64_t sessionSequenceNumber_ = 0;
  std::string userAgent_;
  std::vector<Request> pending_;
  std::vector<Request> inFlight_;  // an attempt is on its way
  std::vector<Request> posts_;     // not yet completed, oldest first: it is the first one's turn
  std::shared_ptr<const engine::HttpCall> lastPost_;
  bool leaving_ = false;  // the game ends; there will be no more frames
};

}  // namespace game
