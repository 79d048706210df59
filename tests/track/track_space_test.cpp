/*
 * Checks how distance along a track becomes a place in the world, and how triggers act on a bike.
 * In the positions passed to the track, x is the distance ridden; the spline adds the bends. Make
 * builds one small level, which TrackRoot then answers for through static functions, so tests that
 * ask about a track call it first. The trigger tests call EnterTrigger and ExitTrigger themselves
 * and read the effect from a RecordingBike, without any physics.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "game/race/track/camera_triggers.h"
#include "game/race/track/lesson_triggers.h"
#include "game/race/track/riding_triggers.h"
#include "game/race/track/track_root.h"

namespace game {
namespace {

class Track : public testing::Test {
 protected:
  Engine engine{{.headless = true, .content = CONTENT_DIR}};

  // 60 m straight on, a half turn of radius 40 to the right, and climbing all the way back.
  SplineFollower& Make() {
    // The level stays inactive until everything is filled in, so its components wake up to a
    // finished spline and track.
    Object& root = Object::Make("Level", nullptr, false);
    Object& line = Object::Make("Line", &root);
    auto& spline = line.Add<TrackRootSpline>();
    float h = 40 * 0.5523f;
    // Thirteen points make four curves: the straight, two quarter turns and the climb. Their five
    // keys lie at t = 0, 0.25, 0.5, 0.75 and 1.
    spline.points = {{0, 0, 0},         {20, 0, 0},    {40, 0, 0},        {60, 0, 0},       {60 + h, 0, 0},
                     {100, 0, -40 + h}, {100, 0, -40}, {100, 0, -40 - h}, {60 + h, 0, -80}, {60, 0, -80},
                     {40, 10, -80},     {20, 20, -80}, {0, 30, -80}};
    spline.modes.resize(5);
    using Blend = QBSpline::MetadataChannel::BlendMode;
    // One value for each key. The third key is the middle of the turn, so the tilt peaks there at
    // 15.
    spline.metadataChannels = {{"Tilt", Blend::Linear, {0, 0, 15, 0, 0}},
                               {"Width", Blend::Linear, {4, 4, 3, 4, 4}},
                               {"SoftTerrain", Blend::Linear, {1, 1, 0, 0, 0}}};
    auto& follower = line.Add<SplineFollower>();
    auto& track = root.Add<TrackRoot>();
    track.hasKillPlane = true;
    track.killPlane_y = -5;
    // Both features touch t = 0.25, the end of the straight at 60 m.
    track.features = {{TrackFeature::Type::Uphill, 0.2f, 0.25f}, {TrackFeature::Type::Downhill, 0.25f, 0.5f}};
    root.SetActive(true);
    return follower;
  }
};

TEST_F(Track, MapsDistanceToTheWorld) {
  SplineFollower& follower = Make();
  SplineFollower::SplineReadout at;
  struct Case {
    float x;
    Vec3 point;
    Vec3 direction;
  };
  // Half of the half turn is a quarter circle, 62.8 m long, so its middle lies at about 122.8 m.
  const float half = 60 + 40 * kPi / 2;
  // Distances before the start and behind the end stay at the end points. On the climb, 30 m of
  // distance bring x from 60 to 30 and the height to 15, although the slope itself is 33.5 m long
  // there.
  for (const Case& expected : {Case{-20, {0, 0, 0}, {1, 0, 0}}, Case{30, {30, 0, 0}, {1, 0, 0}},
                               Case{half, {100, 0, -40}, {0, 0, -1}},
                               // Uphill, distance is counted as seen from above.
                               Case{60 + 40 * kPi + 30, {30, 15, -80}, Vec3{-2, 1, 0}.Normalized()},
                               Case{1000, {0, 30, -80}, Vec3{-2, 1, 0}.Normalized()}}) {
    // The 7 and the 3 mustn't show up in the result: only x is used.
    follower.Read({expected.x, 7, 3}, at);
    EXPECT_TRUE(at.Valid());
    EXPECT_LT(Distance(at.point, expected.point), 0.1f) << expected.x;
    EXPECT_LT(Distance(at.direction, expected.direction), 0.01f) << expected.x;
  }
  follower.Read({half, 0, 0}, at);
  EXPECT_NEAR(at.curvature, 40, 1);
  EXPECT_NEAR(at.tilt, 15, 0.1f);
}

TEST_F(Track, AnswersWhatTheTrackIsLike) {
  Make();
  EXPECT_EQ(TrackRoot::FindTrackFeature({20, 0, 0}), nullptr);
  const TrackFeature* lip = TrackRoot::FindTrackFeature({60, 0, 0});
  ASSERT_NE(lip, nullptr);
  EXPECT_EQ(lip->type, TrackFeature::Type::Uphill);  // at a shared end the first one counts
  // On the straight t grows evenly, so the feature from 0.2 to 0.25 covers 48 to 60 m, and 54 m is
  // its middle.
  EXPECT_NEAR(TrackRoot::RelativePositionOnFeature({54, 0, 0}, *lip), 0.5f, 0.02f);
  // Behind the feature the answer is 0, not 1, so a 0 doesn't prove that a position is on it.
  EXPECT_EQ(TrackRoot::RelativePositionOnFeature({80, 0, 0}, *lip), 0);
  EXPECT_EQ(TrackRoot::GetTrackWidth({10, 0, 0}), 4);

  EXPECT_TRUE(TrackRoot::IsBelowKillPlane(-5.1f));
  // The plane itself still counts as above.
  EXPECT_FALSE(TrackRoot::IsBelowKillPlane(-5));

  // Soft ground holds wheels, not bikes in the air.
  EXPECT_NEAR(TrackRoot::GetSoftTerrain({10, 0.8f, 0}), 1, 1e-4f);
  // At 10 m the channel reads 1, so these three results show the effect of height alone: all of it
  // at 0.8 m, half at 1.05 m, none at 1.4 m.
  EXPECT_NEAR(TrackRoot::GetSoftTerrain({10, 1.05f, 0}), 0.5f, 1e-4f);
  EXPECT_EQ(TrackRoot::GetSoftTerrain({10, 1.4f, 0}), 0);
}

TEST_F(Track, NothingLoadedAnswersNeutrally) {
  // Make isn't called here, so these are the answers without any level. A width of -1 can't be
  // mistaken for a real one, and without a kill plane no depth is too deep.
  EXPECT_FALSE(TrackRoot::HasTrackRoot());
  EXPECT_EQ(TrackRoot::GetTrackWidth({}), -1);
  EXPECT_EQ(TrackRoot::GetSoftTerrain({}), 0);
  EXPECT_FALSE(TrackRoot::IsBelowKillPlane(-1000));
  EXPECT_EQ(TrackRoot::TriggersRoot(), nullptr);
}

// Plays the bike for the triggers. Most callbacks add a word and a space to log, with a slash for
// leaving, so one string shows what was called, how often and in which order. The fields held,
// trick and velocity are the answers given to triggers that ask, and a test sets them before it
// enters one.
struct RecordingBike : Component, TrackBike {
  FIELDS(RecordingBike)
  std::string log;
  bool held = false, trick = false;
  Vec3 velocity;
  float cameraDuration = 0;

  Vec3 BodyPosition() const override { return {}; }
  Vec3 Velocity() const override { return velocity; }
  bool FingerDown() const override { return held; }
  bool TrickSelected() const override { return trick; }
  void OnEnterGoal() override { log += "goal "; }
  void OnEnterKill(KillTrigger&) override { log += "kill "; }
  void OnEnterForceThrottleTrigger() override { log += "throttle "; }
  void OnEnterScrub(ScrubTrigger&) override { log += "scrub "; }
  void OnExitScrub() override { log += "/scrub "; }
  void OnEnterTrick(TrickTrigger&) override { log += "trick "; }
  void OnExitTrick() override { log += "/trick "; }
  void OnEnterCorner(CornerLeaningTrigger&) override { log += "corner "; }
  void OnEnterTutorialMidpoint() override { log += "midpoint "; }
  void OnEnterSlowDownTrigger(TutorialSlowDownTrigger&) override { log += "slow "; }
  // Leaves the log alone and keeps only the duration, the one value the camera test compares.
  void TurnCamera(float duration, float, float, float) override { cameraDuration = duration; }
  void ToggleInterface(bool, bool, bool) override { log += "interface "; }
  void SetTemporaryFlag(const std::string& flag, bool) override { log += flag + " "; }
};

class Triggers : public Track {
 protected:
  RecordingBike& bike = Object::Make("Bike").Add<RecordingBike>();
  template <class T>
  T& Add() {
    return Object::Make("Trigger").Add<T>();
  }
};

TEST_F(Triggers, TrickZonesNeedAChosenTrick) {
  auto& zone = Add<TrickTrigger>();
  zone.EnterTrigger(bike);
  // Leaving must be silent too, so that the bike gets no exit for a trick it never entered.
  zone.ExitTrigger(bike);
  EXPECT_EQ(bike.log, "");
  bike.trick = true;
  zone.EnterTrigger(bike);
  zone.ExitTrigger(bike);
  EXPECT_EQ(bike.log, "trick /trick ");
}

TEST_F(Triggers, CornersLeanTheRiderToTheApexAndBack) {
  auto& corner = Add<CornerLeaningTrigger>();
  corner.object().SetPosition({100, 0, 0});
  corner.leaningOverPosition = Curve::Linear({{0, 0}, {0.5f, 1}, {1, 0}});
  corner.maxLeanAngle = 30;
  corner.direction = CornerLeaningTrigger::Direction::Leftwards;
  corner.apexDistance = 20;
  corner.endDistance = 60;
  struct Case {
    float x, lean, progress;
    bool inCorner;
  };
  // The corner starts at 100, has its apex at 120 and ends at 160. Progress covers 0 to 0.5 up to
  // the apex and 0.5 to 1 behind it, so 110 gives 0.25 and 140 gives 0.75. The curve reads 0.5 at
  // both, half of 30 degrees, negative because the corner goes left. Positions before the start
  // still count as inside, the end doesn't.
  for (Case expected : {Case{90, 0, 0, true}, Case{110, -15, 0.25f, true}, Case{120, -30, 0.5f, true},
                        Case{140, -15, 0.75f, true}, Case{160, 0, 1, false}}) {
    // Starting from -1 shows that both results are written, even at 160, where the answer is
    // false.
    float lean = -1, progress = -1;
    EXPECT_EQ(corner.UpdateLeaning(expected.x, lean, progress), expected.inCorner) << expected.x;
    EXPECT_NEAR(lean, expected.lean, 1e-3f) << expected.x;
    EXPECT_NEAR(progress, expected.progress, 1e-4f) << expected.x;
  }
  corner.deformed = true;
  float lean, progress;
  EXPECT_FALSE(corner.UpdateLeaning(110, lean, progress));
}

TEST_F(Triggers, FasterBikesTurnTheCameraFaster) {
  auto& turn = Add<CameraTurnTrigger>();
  // The speed is read on entering, so it has to be set before. At 12.5 the duration lies halfway
  // between those at 3 and at 25.
  for (auto [speed, duration] : {std::pair{3.0f, 2.0f}, {12.5f, 1.5f}, {25.0f, 1.0f}}) {
    bike.velocity = {speed, 0, 0};
    turn.EnterTrigger(bike);
    EXPECT_NEAR(bike.cameraDuration, duration, 1e-4f);
  }
}

TEST_F(Triggers, CameraTurnsLastAsLongAsTheWayToTheirTarget) {
  Make();
  auto& turn = Add<CameraTurnTrigger>();
  turn.AddTargetPoint();
  // Adding a target a second time leaves a single child.
  turn.AddTargetPoint();
  ASSERT_EQ(turn.object().Children().size(), 1u);
  EXPECT_EQ(turn.TargetPoint()->Find<CameraTarget>()->Trigger(), &turn);
  // Needs the spline of a loaded level, which is why Make comes first.
  turn.CalculateParameters(*TrackRoot::TrackSpline());
  EXPECT_LT(Distance(turn.Duration(), {1.5f, 6}), 0.01f);
}

TEST_F(Triggers, TogglesObeyTheControl) {
  auto& toggle = Add<ToggleObjectsTrigger>();
  Object& gate = Object::Make("Gate");
  toggle.ObjectsToToggle = {gate};
  toggle.inputMode = TriggerInputMode::Pressed;
  // The mode asks for a finger that is down at the moment of entering, so the gate stays as it was
  // made, active.
  toggle.EnterTrigger(bike);
  EXPECT_TRUE(gate.activeSelf());
  bike.held = true;
  toggle.EnterTrigger(bike);
  EXPECT_FALSE(gate.activeSelf());
}

TEST_F(Triggers, SlowMotionComesOnce) {
  auto& slow = Add<TutorialSlowDownTrigger>();
  slow.EnterTrigger(bike);
  slow.EnterTrigger(bike);
  EXPECT_EQ(bike.log, "slow ");
}

TEST_F(Triggers, NobodyIsStoppedForWhatHeDoesAlready) {
  using Finger = TutorialSlowDownTrigger::FingerMode;
  auto& letGo = Add<TutorialSlowDownTrigger>();
  letGo.fingerMode = Finger::Up;
  auto& hold = Add<TutorialSlowDownTrigger>();
  hold.fingerMode = Finger::Down;
  letGo.EnterTrigger(bike);
  EXPECT_EQ(bike.log, "");
  hold.EnterTrigger(bike);
  EXPECT_EQ(bike.log, "slow ");
  bike.held = true;
  // Passing without effect didn't use this trigger up: now that the finger is down, it still
  // fires.
  letGo.EnterTrigger(bike);
  EXPECT_EQ(bike.log, "slow slow ");
}

TEST_F(Triggers, TheFirstGoalIsTheGoal) {
  Make();
  auto& first = Add<GoalTrigger>();
  // A frame after each goal lets it start, so the first is settled before the second appears, and
  // it must stay the goal.
  engine.Frame(0.02f);
  Add<GoalTrigger>();
  engine.Frame(0.02f);
  EXPECT_EQ(TrackRoot::GoalTrigger(), &first);
}

}  // namespace
}  // namespace game
