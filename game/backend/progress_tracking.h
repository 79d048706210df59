#pragma once

#include <functional>
#include <optional>

namespace game {

struct AchievementTrack;
struct SeasonTrack;
struct SendGhostDataResponse;

// Many answers carry the player's new state in achievements and season along. Their services listen here.
struct ProgressTracking {
  static inline std::function<void(const AchievementTrack&)> achievements;
  static inline std::function<void(const SeasonTrack&)> season;
  static inline std::function<void(const SendGhostDataResponse&)> race;  // for teams, events and challenges

  static void Take(const std::optional<AchievementTrack>& state);  // only while the game has achievements
  static void Take(const std::optional<SeasonTrack>& state);
};

}  // namespace game
