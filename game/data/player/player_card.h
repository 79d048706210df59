#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/player/player_data.h"
#include "game/data/teams/teams.h"

namespace game {

// What a player's card shows, one's own or somebody else's.
struct PlayerCardData {
  FIELDS(PlayerCardData, playerName, icon, characterCustomization, dateJoined, league, reputation, teamStatus,
         bikes, earnedBadges)
  std::string playerName;
  PlayerIcon icon;
  CharacterCustomizationData characterCustomization;
  int64_t dateJoined = 0;  // Unix seconds
  std::string league;
  int reputation = 0;
  std::optional<TeamsTrack> teamStatus;
  engine::OrderedMap<std::string, BikeTrack> bikes;
  std::vector<SeasonBadgeData> earnedBadges;

  std::string LocalizedJoinDate() const;  // "May 3rd 2026"

  static PlayerCardData CreateFrom(const PlayerData& player);
  static PlayerCardData CreateFromPlayerData();  // of the current player, with his team
};

}  // namespace game
