/*
 * Checks the result list's order and the stars that drifts and landings earn. Riding is played by
 * calling ControlFeedbackSystem directly, frame by frame, and the outcome is read from
 * SessionScore. Both keep their state in static calls, so the tests initialize them before use and
 * again for each gauge.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "game/data/ghosts.h"
#include "game/race/control_feedback.h"
#include "game/race/session_score.h"

namespace game {
namespace {

std::string Order() {
  std::string names;
  for (const auto& row : SessionScore::Scores())
    names += row.IsPlayer() ? "me " : row.opponentData->playerName + " ";
  return names;
}

SessionScore::ScoreData Rival(const char* name, float seconds, bool gaveUp = false) {
  auto opponent = std::make_shared<OpponentData>();
  opponent->playerName = name;
  return {seconds, opponent, gaveUp, false};
}

TEST(SessionScore, FasterRidersComeFirstAndThePlayerWinsTies) {
  SessionScore::Initialize();
  EXPECT_EQ(SessionScore::GetPlayerPositionIndex(), -1);
  // The player's time is cut to thousandths, not rounded: 31.2349 becomes 31.234 and ties with
  // "even", where rounding to 31.235 would lose to it. "out" has the smallest time but gave up, so
  // it comes last.
  SessionScore::CreateResultScores(
      31.2349f, false,
      {Rival("out", 12, true), Rival("slow", 40), Rival("even", 31.234f), Rival("fast", 30)});
  EXPECT_EQ(Order(), "fast me even slow out ");
  EXPECT_EQ(SessionScore::GetPlayerPositionIndex(), 1);
  EXPECT_NEAR(SessionScore::GetPlayerFinishTime(), 31.234f, 1e-5f);

  // A second call replaces the earlier list instead of adding to it. The flag puts the player
  // behind "slow" although 20 is less than 40.
  SessionScore::CreateResultScores(20, true, {Rival("slow", 40)});
  EXPECT_EQ(Order(), "slow me ");
}

// A gauge that was filled so far, and then ended or broken off.
struct Gauge {
  float fill;
  bool canceled;
  // Expected results: the stars earned, and how many drifts count as three-star ones.
  int stars, perfect;
};

TEST(ControlFeedback, DriftsEarnStarsByHowFarTheyWent) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  for (const Gauge& gauge : {Gauge{0.2f, false, 0, 0},
                             {0.5f, false, 1, 0},
                             {0.8f, false, 2, 0},
                             {1, false, 3, 1},
                             {1, true, 3, 1}}) {
    SessionScore::Initialize();
    ControlFeedbackSystem::Initialize();
    // The gauge climbs in small steps as in a ride and stops short of the goal; the next line then
    // gives the exact value, which repeated float adding might miss.
    for (float fill = 0.02f; fill < gauge.fill; fill += 0.02f) ControlFeedbackSystem::TickDrift(fill, false);
    ControlFeedbackSystem::TickDrift(gauge.fill, false);
    // Stars are read after a run of empty frames, which bring the drift to its end. The last case
    // cancels a full gauge and still expects all three stars.
    for (int frame = 0; frame < 20; ++frame) ControlFeedbackSystem::TickDrift(0, gauge.canceled);
    EXPECT_EQ(SessionScore::Stars(), gauge.stars) << gauge.fill;
    EXPECT_EQ(SessionScore::ThreeStarDrifts(), gauge.perfect);
    EXPECT_EQ(SessionScore::SpeedBoosts(), gauge.stars > 0 ? 1 : 0);
  }
}

TEST(ControlFeedback, LandingsArePraisedByTheirForce) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  SessionScore::Initialize();
  ControlFeedbackSystem::Initialize();
  for (float force : {0.3f, 0.7f, 0.95f}) ControlFeedbackSystem::OnLandingBoost(force);
  // The three forces earn one, two and three stars, and the sum shows that landings add up.
  EXPECT_EQ(SessionScore::Stars(), 1 + 2 + 3);
  EXPECT_EQ(SessionScore::ThreeStarLandings(), 1);
}

// Overshooting takes a running drift's stars away.
TEST(ControlFeedback, OvershootingACornerForfeitsTheDrift) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  SessionScore::Initialize();
  ControlFeedbackSystem::Initialize();
  // A gauge of 0.8 already earns two stars when a drift ends normally, so zero at the end can only
  // come from the overshoot.
  for (int frame = 0; frame < 5; ++frame) ControlFeedbackSystem::TickDrift(0.9f, false);
  ControlFeedbackSystem::OnCornerOvershoot();
  for (int frame = 0; frame < 20; ++frame) ControlFeedbackSystem::TickDrift(0, false);
  EXPECT_EQ(SessionScore::Stars(), 0);
}

}  // namespace
}  // namespace game
