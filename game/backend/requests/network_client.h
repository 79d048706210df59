#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/backend/requests/network_manager.h"

namespace game {

class ServiceBase;
class URLCache;

// The root of the backend: makes one object of every service when it is created, keeps the server's clock and
// the cache of downloads.
class NetworkClient : public engine::Component {
 public:
  FIELDS(NetworkClient)

  NetworkClient();
  ~NetworkClient() override;

  static inline std::string SERVER_ADDRESS;  // without "/" at its end; set before the game boots

  static NetworkClient* Instance() { return instance_.Get(); }
  // Unix seconds by the server's clock; -1 until its first answer.
  static int64_t ServerTimeStamp() { return instance_ ? instance_->serverTimeStamp_ : -1; }
  static std::chrono::sys_seconds CurrentUTCTime() {
    return std::chrono::sys_seconds(std::chrono::seconds(ServerTimeStamp()));
  }
  static std::optional<int64_t> GetServerTicks();  // none until its first answer; only tests call it
  static const std::string& DeviceId();

  INetworkErrorHandler* ErrorHandler() const { return errorHandler_.get(); }
  void OverrideErrorHandler(std::unique_ptr<INetworkErrorHandler> errorHandler);
  // The next second is counted from here, so that the game never asks for what has yet to begin.
  void UpdateTimeStamp(int64_t timeStamp);

  // Makes a request that the server always refuses, to see what players see when something fails.
  engine::Routine TestError();

  // Services of upper rooms join by SERVICE; they are made in ascending order.
  using ServiceFactory = std::function<std::unique_ptr<ServiceBase>(NetworkClient&)>;
  static bool RegisterService(int order, ServiceFactory factory);

  void OnCreated() override;
  void OnFrame() override;
  void OnAppQuit() override;
  void OnDestroyed() override;

 private:
  static inline Ref<NetworkClient> instance_;
  int64_t serverTimeStamp_ = -1;
  double currentTimeStamp_ = 0;  // real time of the last step of the clock, or of the last answer
  std::unique_ptr<INetworkErrorHandler> errorHandler_;
  std::unique_ptr<URLCache> urlCache_;
  std::vector<std::unique_ptr<ServiceBase>> services_;
};

// Shows the error popup and notes the error for statistics.
class NetworkErrorHandler : public INetworkErrorHandler {
 public:
  bool HandleNetworkError(long errorCode, const std::string& errorMsg, const RequestEntry& entry) override;
};

// Passes the server's clock on to the client.
class ServerTimeStampHandler : public IServerTimeStampHandler {
 public:
  bool SetTimeStamp(int64_t timeStamp) override;
};

}  // namespace game
