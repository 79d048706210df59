#pragma once

#include <functional>

namespace game {

struct AchievementTrack;
struct SeasonTrack;

// Many answers carry the player's new state in achievements and season along. Their services listen here.
struct ProgressTracking {
  static inline std::function<void(const AchievementTrack&)> achievements;
  static inline std::function<void(const SeasonTrack&)> season;
};

}  // namespace game
