#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/player/icons.h"

namespace game {

struct CustomEventData;
struct EventData;

// A row of an event's leaderboard.
struct EventLeaderboardEntryData {
  FIELDS(EventLeaderboardEntryData, phaseId, playerName, publicId, raceTime, player, rewardPoints, icon)
  std::string phaseId, playerName, publicId;
  int raceTime = 0;     // ms
  bool player = false;  // the current player's own
  int rewardPoints = 0;
  std::optional<PlayerIcon> icon;

  static constexpr int MAX_LEADERBOARD_SIZE = 50;
  using Rows = std::vector<EventLeaderboardEntryData>;
  using Leaderboard = std::vector<std::optional<EventLeaderboardEntryData>>;  // with its empty places

  // False for a player whose place is behind all that the server sends.
  static bool Lists(const Rows& rows);
  static EventLeaderboardEntryData CreatePlayerEntry(const EventData& eventData);
  static EventLeaderboardEntryData CreateCustomEventPlayerEntry(const CustomEventData& customEventData);

  // The server's rows as they are shown: always fifty places, one of them the player's by his own record.
  static Leaderboard GetLeaderBoardWithPlayerEntry(const EventData& eventData, const Rows& rows,
                                                   bool isRewardPointBased);
  static Leaderboard GetCustomEventLeaderBoardWithPlayerEntry(const CustomEventData& customEventData,
                                                              const Rows& rows);
  static int GetPlayerIndexInLeaderboardForCustomEvents(const CustomEventData& customEventData,
                                                        const Rows& rows);
};

}  // namespace game
