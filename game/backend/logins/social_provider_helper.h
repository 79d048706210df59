#pragma once

#include "game/backend/logins/zar_service.h"
#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"

namespace game {

struct SocialProviderHelper {
  // All logins of the brand account, by provider, as soon as the player's record lacks one; else null.
  static const engine::OrderedMap<std::string, std::string>* GetNewSocialProviderIds() {
    const PlayerData* player = PlayerDataService::PlayerData();
    for (const auto& [provider, id] : ZARService::SocialProviderIds())
      if (player && !player->socialIds.Contains(provider)) return &ZARService::SocialProviderIds();
    return nullptr;
  }
};

}  // namespace game
