#pragma once

#include <optional>
#include <string>

#include "engine/core/type.h"
#include "game/data/player/icons.h"

// What game and server tell each other about who is playing.
namespace game {

inline constexpr const char* kBrandNetwork = "zar";

struct Registration {
  struct RegisterParameterData {
    FIELDS(RegisterParameterData, deviceId)
    std::string deviceId;
  };
  struct AccessCreateParameterData {
    FIELDS(AccessCreateParameterData, metadata)
    std::string metadata;  // "tester" or nothing
  };
  struct AccessRefreshParameterData {
    FIELDS(AccessRefreshParameterData, metadata, platform)
    std::string metadata = "zzz", platform;
  };
  struct AccessConnectData {
    FIELDS(AccessConnectData, gameId, networkAccountId, networkAuthToken, networkId)
    std::string gameId, networkAccountId, networkAuthToken, networkId = kBrandNetwork;
  };

  // Each step is answered with the token for the next.
  struct TokenResponse {
    FIELDS(TokenResponse, token)
    std::string token;
  };
  using RegisterResponseData = TokenResponse;       // the permanent token
  using AccessCreateResponseData = TokenResponse;   // the refresh token
  using AccessRefreshResponseData = TokenResponse;  // the access token

  struct PlayerDataChangeRequest {
    FIELDS(PlayerDataChangeRequest, name)
    std::string name;
  };
  struct PlayerProfileChangeRequest {
    FIELDS(PlayerProfileChangeRequest, name, icon)
    std::string name;
    std::optional<PlayerIcon> icon;
  };
};

// A login to the brand account, as its page and each renewal answer it.
struct LoginTokens {
  FIELDS(LoginTokens, uid, access_token, refresh_token, id_token)
  std::string uid, access_token, refresh_token, id_token;
};
struct ValidateTokenResponse {
  FIELDS(ValidateTokenResponse, valid, state)
  bool valid = false;
  std::string state;
};

struct Migration {
  struct MigrateAccountRequestData {
    FIELDS(MigrateAccountRequestData, originalNetworkId, originalNetworkAccountId, newNetworkId,
           newNetworkAccountId, networkAuthToken)
    std::string originalNetworkId = kBrandNetwork, originalNetworkAccountId;
    std::string newNetworkId = kBrandNetwork, newNetworkAccountId;
    std::string networkAuthToken;  // proves that the new account is the player's
  };
};

}  // namespace game
