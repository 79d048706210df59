/*
 * Starts a race on each ladder level with a bike of tier 1 and lets the autopilot ride at 30
 * frames a second. The bike must pass a speed of 50 before the game's clock reaches 20 seconds,
 * with the session still in the race.
 */
#include <gtest/gtest.h>

#include "game/race/game_session.h"
#include "tests/ride/quick_start.h"
#include "tests/trackbuilder/all_levels.h"

namespace game {
namespace {

std::vector<std::string> LadderLevels() {
  std::vector<std::string> levels = AllLevels();
  // Only levels whose names start with "TRACK_" stay.
  std::erase_if(levels, [](const std::string& level) { return !level.starts_with("TRACK_"); });
  return levels;
}

class Start : public testing::TestWithParam<std::string> {};

TEST_P(Start, AFingerGetsTheBikeAwayOnASlowPhone) {
  constexpr float kFrame = 1.0f / 30;
  Engine engine({.headless = true, .content = CONTENT_DIR});
  ASSERT_TRUE(StartRace(GetParam(), 1));
  Scenes::Persistent("Autopilot").Add<Autopilot>();
  // There may be no bike yet in the first frames.
  auto away = [] { return PlayerSession::Bike() && PlayerSession::Bike()->Speed() > 50; };
  while (!away() && Time::now < 20) engine.Frame(kFrame);
  EXPECT_TRUE(away());
  EXPECT_EQ(GameSession::SessionState(), GameSession::State::Race);
}

INSTANTIATE_TEST_SUITE_P(Every, Start, testing::ValuesIn(LadderLevels()),
                         [](const auto& level) { return level.param; });

}  // namespace
}  // namespace game
