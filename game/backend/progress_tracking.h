#pragma once

#include <optional>

namespace game {

struct AchievementTrack;
struct SeasonTrack;

// Many answers carry the player's new state in season and achievements along. Whoever reads an answer hands
// it on by this. The season itself comes with a state that is no news, and therefore not optional.
struct ProgressTracking {
  template <class Answer>
  static void Take(const Answer& answer) {
    if constexpr (requires { answer.seasonState.has_value(); }) TakeSeason(answer.seasonState);
    if constexpr (requires { answer.achievementState.has_value(); })
      TakeAchievements(answer.achievementState);
  }

 private:
  static void TakeSeason(const std::optional<SeasonTrack>& state);
  static void TakeAchievements(const std::optional<AchievementTrack>& state);
};

}  // namespace game
