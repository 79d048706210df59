/*
 * Runs the backend's root object: registered factories become services in ascending order, and the
 * object keeps the server's time and the download cache between frames. Answers set the clock
 * through ServerTimeStampHandler, and OnFrame carries it on from there. NetworkErrorHandler turns
 * a final failure into a popup, a log line and a statistics hit. Only the first NetworkClient
 * makes services and a cache.
 */
#include "game/backend/requests/network_client.h"

#include <map>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/preferences.h"
#include "engine/net/crypto.h"
#include "game/backend/requests/service_base.h"
#include "game/backend/ticks.h"
#include "game/backend/web/url_cache.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/device/data_path_locator.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

COMPONENT(NetworkClient);

namespace {

// Kept inside a function so that the list exists for the first registration, even one made while
// static variables are being initialized.
std::multimap<int, NetworkClient::ServiceFactory>& Factories() {
  static std::multimap<int, NetworkClient::ServiceFactory> factories;
  return factories;
}

}  // namespace

NetworkClient::NetworkClient() = default;
NetworkClient::~NetworkClient() = default;

bool NetworkClient::RegisterService(int order, ServiceFactory factory) {
  Factories().emplace(order, std::move(factory));
  return true;
}

void NetworkClient::OnCreated() {
  currentTimeStamp_ = engine::Engine::Get().RealTime();
  if (instance_) return;
  instance_ = this;
  errorHandler_ = std::make_unique<NetworkErrorHandler>();
  urlCache_ = std::make_unique<URLCache>(DataPathLocator::GetPath() / "downloads");
  // Equal orders keep the sequence of their registration. The list is read just this once, so a
  // factory registered later makes no service.
  for (const auto& [order, make] : Factories()) services_.push_back(make(*this));
}

void NetworkClient::OnDestroyed() {
  if (instance_ != this) return;
  for (std::unique_ptr<ServiceBase>& service : services_) service.reset();
  services_.clear();
  urlCache_.reset();
  // The NetworkManager holds a bare pointer to this handler, so it must let go before the handler
  // is destroyed.
  OverrideErrorHandler(nullptr);
}

void NetworkClient::OnAppQuit() {
  if (urlCache_) urlCache_->Save();
}

void NetworkClient::OnFrame() {
  if (serverTimeStamp_ < 0) return;
  double now = engine::Engine::Get().RealTime();
  double elapsed = now - currentTimeStamp_;
  if (elapsed >= 1) {
    // Whole seconds only: after 1.7 seconds the clock gains 1, and the other 0.7 is dropped
    // because counting starts again at now. The clock may fall behind until the next answer sets
    // it.
    serverTimeStamp_ += static_cast<int64_t>(elapsed);
    currentTimeStamp_ = now;
  }
  if (urlCache_) urlCache_->Tick();
}

void NetworkClient::UpdateTimeStamp(int64_t timeStamp) {
  serverTimeStamp_ = timeStamp;
  currentTimeStamp_ = engine::Engine::Get().RealTime();
}

void NetworkClient::OverrideErrorHandler(std::unique_ptr<INetworkErrorHandler> errorHandler) {
  NetworkManager* network = NetworkManager::Instance();
  // Redirected before the move below destroys the old handler, and only if the manager was using
  // this client's own.
  if (network && network->ErrorHandler == errorHandler_.get()) network->ErrorHandler = errorHandler.get();
  errorHandler_ = std::move(errorHandler);
}

engine::Routine NetworkClient::TestError() {
  Request request = NetworkManager::Instance()->SendGet(SERVER_ADDRESS + "/error/test");
  co_await Completed(request);
}

std::optional<int64_t> NetworkClient::GetServerTicks() {
  if (ServerTimeStamp() < 0) return std::nullopt;
  return TicksOf(CurrentUTCTime());
}

const std::string& NetworkClient::DeviceId() {
  static std::string id;
  static constexpr std::string_view kKey = "DeviceId";
  // Read anew on each call, into one shared string that earlier references see change.
  id = engine::Preferences::GetString(kKey);
  if (id.empty()) {
    id = engine::NewGuid();
    engine::Preferences::SetString(kKey, id);
  }
  return id;
}

bool NetworkErrorHandler::HandleNetworkError(long errorCode, const std::string& errorMsg,
                                             const RequestEntry& entry) {
  constexpr long kGone = 410, kDiskFull = 507;
  const std::string reason = errorCode == kGone       ? LocalizationHelper::Find("NETWORK_ERROR_GONE")
                             : errorCode == kDiskFull ? LocalizationHelper::Find("NETWORK_ERROR_DISK_FULL")
                                                      : errorMsg;
  std::string details =
      reason + "\n" + LocalizationHelper::Find("NETWORK_ERROR_ERROR_CODE") + " " + std::to_string(errorCode);
  engine::Log::Warning(
      "Network", "error " + std::to_string(errorCode) + " at " + entry.url.substr(0, entry.url.find('?')));
  const char* header = errorCode == kDiskFull ? "NETWORK_ERROR_DISK_FULL_HEADER" : "NETWORK_ERROR_HEADER";
  Upstairs<UiCalls>().ShowNetworkError(LocalizationHelper::Find(header), details, false);
  AnalyticsHit::NetworkError(errorCode, errorMsg, entry.url);
  return true;
}

bool ServerTimeStampHandler::SetTimeStamp(int64_t timeStamp) {
  NetworkClient* client = NetworkClient::Instance();
  if (client) client->UpdateTimeStamp(timeStamp);
  return client != nullptr;
}

}  // namespace game
