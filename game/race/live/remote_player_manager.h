#pragma once

#include <string>

#include "game/data/riders/clothing_data.h"

namespace game {

// Who a live opponent is, and how they look.
struct RemotePlayerVisualizationData {
  std::string NickName, PublicId, BikeId, BikeSkinId, VictoryAnimationId;
  CharacterCustomizationData CharacterCustomization;
};

// The opponent of a live race, as far as the results need to know them.
struct RemotePlayerManager {
  static inline RemotePlayerVisualizationData remotePlayerData;
  static const RemotePlayerVisualizationData& GetRemotePlayerData() { return remotePlayerData; }
};

}  // namespace game
