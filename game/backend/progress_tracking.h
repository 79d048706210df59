#pragma once

#include <optional>

namespace game {

struct AchievementTrack;
struct SeasonTrack;

// Many answers carry the player's new state in achievements and season along. This hands it on.
struct ProgressTracking {
  static void Take(const std::optional<AchievementTrack>& state);  // only while the game has achievements
  static void Take(const std::optional<SeasonTrack>& state);
};

}  // namespace game
