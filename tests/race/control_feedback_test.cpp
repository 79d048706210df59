#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "game/race/feedback/control_feedback.h"
#include "game/race/results/session_score.h"

namespace game {
namespace {

// A gauge that was filled so far, and then ended or broken off.
struct Gauge {
  float fill;
  bool canceled;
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
    for (float fill = 0.02f; fill < gauge.fill; fill += 0.02f) ControlFeedbackSystem::TickDrift(fill, false);
    ControlFeedbackSystem::TickDrift(gauge.fill, false);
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
  EXPECT_EQ(SessionScore::Stars(), 1 + 2 + 3);
  EXPECT_EQ(SessionScore::ThreeStarLandings(), 1);
}

// Overshooting takes a running drift's stars away.
TEST(ControlFeedback, OvershootingACornerForfeitsTheDrift) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  SessionScore::Initialize();
  ControlFeedbackSystem::Initialize();
  for (int frame = 0; frame < 5; ++frame) ControlFeedbackSystem::TickDrift(0.9f, false);
  ControlFeedbackSystem::OnCornerOvershoot();
  for (int frame = 0; frame < 20; ++frame) ControlFeedbackSystem::TickDrift(0, false);
  EXPECT_EQ(SessionScore::Stars(), 0);
}

TEST(ControlFeedback, MovesEarnStarsByHowLongTheyLasted) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  using System = ControlFeedbackSystem;
  auto scrub = [](float progress) { System::TickScrub(progress, 0.5f, false); };
  auto trick = [](float progress) { System::TickTrick(progress, false); };
  auto air = [](float seconds) { System::TickBigAir(seconds, false); };
  struct Case {
    std::function<void(float)> tick;
    float until;
    std::function<void()> ending;
    int stars;
  };
  auto lands = [] {};
  for (const Case& each : {Case{scrub, 0.5f, lands, 0},
                           {scrub, 1, lands, 3},
                           {scrub, 1, System::OnScrubFail, 0},
                           {trick, 0.7f, lands, 2},
                           {trick, 1, System::OnCrashed, 0},
                           {air, 3.3f, lands, 0},
                           {air, 5, lands, 2},
                           {air, 5, System::OnFinish, 0},
                           {air, 7, lands, 3}}) {
    SessionScore::Initialize();
    System::Initialize();
    for (int step = 1; step <= 100; ++step) each.tick(each.until * static_cast<float>(step) / 100);
    each.ending();
    for (int frame = 0; frame < 20; ++frame) each.tick(0);
    EXPECT_EQ(SessionScore::Stars(), each.stars) << each.until;
  }
}

}  // namespace
}  // namespace game
