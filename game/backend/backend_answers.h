/*
 * Answers BackendCalls by handing each call to the backend's services, so that callers need to
 * know only that interface. It keeps no state of its own.
 */
#pragma once

#include "game/backend/data_asset_service.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/zar_service.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_client.h"
#include "game/telemetry/telemetry_upstairs.h"

namespace game {

struct BackendAnswers : BackendCalls {
  std::string ServerAddress() override { return NetworkClient::SERVER_ADDRESS; }
  std::string DeviceId() override { return NetworkClient::DeviceId(); }
  bool AssetsReady() override { return DataAssetService::AssetsReady(); }
  bool LoggedIn() override { return ZARService::LoggedIn(); }
  // Comes from the cookie, so it is None until a login has been loaded or linked, and says nothing
  // about whether that login still works.
  LoginMethod StoredLoginMethod() override { return AuthenticationService::Cookie().zarLoginMethod; }
  void SetNetworkVariables(int timeout, int retryCount) override {
    NetworkManager::SetVariables(timeout, retryCount);
  }
  void UpdateMatchmakingGroup() override { PlayerDataService::UpdateMatchmakingGroup(); }
};

}  // namespace game
