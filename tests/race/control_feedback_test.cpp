/*
 * Feeds gauges to the control feedback frame by frame and checks the stars, boosts and perfect
 * moves that reach the session score. A move grows while its value is above zero and is counted
 * once the value has been zero for a short time. Both the feedback and the score are static, so
 * each case initializes them first.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/time.h"
#include "game/race/feedback/control_feedback.h"
#include "game/race/results/session_score.h"

namespace game {
namespace {

struct ControlFeedback : testing::Test {
  Engine engine{{.headless = true, .content = CONTENT_DIR}};

  // The gauge shows so much for so many frames.
  void Drift(float fill, int frames, bool canceled = false, float seconds = 1 / 60.0f) {
    for (; frames > 0; --frames) {
      engine.Frame(seconds);
      ControlFeedbackSystem::TickDrift(fill, canceled);
    }
  }
};

// A gauge that was filled so far, and then ended or broken off.
struct Gauge {
  float fill;
  bool canceled;
  int stars, perfect;
};

TEST_F(ControlFeedback, DriftsEarnStarsByHowFarTheyWent) {
  for (const Gauge& gauge : {Gauge{0.2f, false, 0, 0},
                             {0.5f, false, 1, 0},
                             {0.8f, false, 2, 0},
                             {1, false, 3, 1},
                             {1, true, 3, 1}}) {
    SessionScore::Initialize();
    ControlFeedbackSystem::Initialize();
    // The gauge climbs in small steps to its final value, and 20 empty frames, a third of a
    // second, then end the drift.
    for (float fill = 0.02f; fill < gauge.fill; fill += 0.02f) Drift(fill, 1);
    Drift(gauge.fill, 1);
    Drift(0, 20, gauge.canceled);
    EXPECT_EQ(SessionScore::Stars(), gauge.stars) << gauge.fill;
    EXPECT_EQ(SessionScore::ThreeStarDrifts(), gauge.perfect);
    // However many stars a drift earns, it gives one boost, and without stars none.
    EXPECT_EQ(SessionScore::SpeedBoosts(), gauge.stars > 0 ? 1 : 0);
  }
}

TEST_F(ControlFeedback, ADriftMayPauseAsLongAtAnyFrameRateAndInAPause) {
  for (int rate : {60, 30}) {
    const float frame = 1 / static_cast<float>(rate);
    SessionScore::Initialize();
    ControlFeedbackSystem::Initialize();
    Drift(0.5f, 5);
    // A tenth of a second, 6 frames at 60 or 3 at 30, is too short to end the drift.
    Drift(0, rate / 10, false, frame);
    Time::scale = 0;
    // A whole second of frames with time standing still must not count as a pause in the drift.
    Drift(0, rate, false, frame);
    Time::scale = 1;
    Drift(0.8f, 1, false, frame);
    EXPECT_EQ(SessionScore::SpeedBoosts(), 0) << rate;
    Drift(0, rate / 5, false, frame);
    // The best fill of 0.8 is worth 2 stars. Had the gap split the drift, 0.5 would have added one
    // more.
    EXPECT_EQ(SessionScore::Stars(), 2) << rate << ": it was one drift";
  }
}

TEST_F(ControlFeedback, LandingsArePraisedByTheirForce) {
  SessionScore::Initialize();
  ControlFeedbackSystem::Initialize();
  for (float force : {0.3f, 0.7f, 0.95f}) ControlFeedbackSystem::OnLandingBoost(force);
  EXPECT_EQ(SessionScore::Stars(), 1 + 2 + 3);
  EXPECT_EQ(SessionScore::ThreeStarLandings(), 1);
}

// Overshooting takes a running drift's stars away.
TEST_F(ControlFeedback, OvershootingACornerForfeitsTheDrift) {
  SessionScore::Initialize();
  ControlFeedbackSystem::Initialize();
  // Without the overshoot this would earn stars, as 0.8 already gives 2.
  Drift(0.9f, 5);
  ControlFeedbackSystem::OnCornerOvershoot();
  Drift(0, 20);
  EXPECT_EQ(SessionScore::Stars(), 0);
}

TEST_F(ControlFeedback, MovesEarnStarsByHowLongTheyLasted) {
  using System = ControlFeedbackSystem;
  // These give the three kinds of moves the same shape, a function of one value, so that one table
  // can hold them all.
  auto scrub = [](float progress) { System::TickScrub(progress, 0.5f, false); };
  auto trick = [](float progress) { System::TickTrick(progress, false); };
  auto air = [](float seconds) { System::TickBigAir(seconds, false); };
  struct Case {
    std::function<void(float)> tick;
    float until;
    std::function<void()> ending;
    int stars;
  };
  // Does nothing: a move that simply ends is told only by its value falling to 0.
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
    // No engine frame runs during the climb, so the stars depend on the values handed in and not
    // on the time that passes.
    for (int step = 1; step <= 100; ++step) each.tick(each.until * static_cast<float>(step) / 100);
    // The ending comes while the move is still running, so a fail, a crash or the finish has stars
    // to take away: 5 seconds of air give 2 after a landing but none at the finish.
    each.ending();
    // A third of a second at 0 lets the move end and be counted.
    for (int frame = 0; frame < 20; ++frame) {
      engine.Frame(1 / 60.0f);
      each.tick(0);
    }
    EXPECT_EQ(SessionScore::Stars(), each.stars) << each.until;
  }
}

}  // namespace
}  // namespace game
