/*
 * Checks the podium scene on a headless engine: which pose a placing earns, how a victory emote
 * takes over from the base motion, and how a thrown can reaches a hand. The fixture builds an
 * avatar and keeps references to its driver and animator, so the engine member has to be declared
 * before them. The cases set up a situation, let Run() pass simulated time and then read the
 * animator or the objects.
 */
#include "game/presentation/podium/podium_animation_driver.h"

#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "game/data/riders/cosmetics.h"
#include "game/foundation/flags.h"

namespace game {
namespace {

class PodiumTest : public testing::Test {
 protected:
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  Object& rider = Object::Instantiate("avatars/standing-rider");
  PodiumAnimationDriver& podium = *rider.Find<PodiumAnimationDriver>();
  Animator& animator = *rider.Child("RiderMale")->Find<Animator>();
  void Run(float seconds) {
    for (float t = 0; t < seconds; t += 0.02f) engine.Frame(0.02f);
  }
};

TEST_F(PodiumTest, ThePoseTellsTheResult) {
  struct Case {
    int players;
    // Indexed by position, counted from 0: among four players the first two both get pose 1, the
    // others 2 and 3.
    std::vector<int> poses;
  } cases[] = {{1, {1}}, {2, {1, 2}}, {4, {1, 1, 2, 3}}};
  for (const Case& each : cases)
    for (int position = 0; position < each.players; ++position)
      EXPECT_EQ(PodiumAnimationDriver::GetAnimPose(position, each.players),
                each.poses[static_cast<size_t>(position)]);
  podium.Initialize(PodiumAnimationDriver::POSE_INDEX_SAD, false);
  Run(0.6f);
  EXPECT_EQ(animator.CurrentState().name, "Sad");
}

TEST_F(PodiumTest, AnEmotePlaysOnceAndStillsTheBaseMotion) {
  podium.Initialize(PodiumAnimationDriver::POSE_INDEX_STANDARD, false);
  int look = animator.FindLayer("lookAround"), emotes = animator.FindLayer("Emotes");
  podium.TriggerVictoryAnimation();
  EXPECT_EQ(animator.GetInt("Emote"), 0) << "the feature is off";
  Flags::SetTemporaryFlag(Flags::VictoryAnimations, true);
  podium.TriggerVictoryAnimation();
  EXPECT_GE(animator.GetInt("Emote"), 1);
  // After one second the emote is still playing and holds the look-around layer at 0; five more
  // seconds let it end and give the layer its weight back.
  Run(1);
  EXPECT_NE(animator.CurrentState(emotes).name, "None");
  EXPECT_EQ(animator.LayerWeight(look), 0);
  Run(5);
  EXPECT_EQ(animator.CurrentState(emotes).name, "None");
  EXPECT_FLOAT_EQ(animator.LayerWeight(look), PodiumAnimationDriver::BASE_MOTION_WEIGHT);
}

TEST_F(PodiumTest, ACanFliesInAnArcIntoTheHand) {
  Object& can = Object::Make("Can");
  Object& start = Object::Make("Start");
  Object& hand = Object::Make("Hand");
  hand.SetPosition({4, 0, 0});
  auto& prop = can.Add<KelvoraCan>();
  prop.visual = Object::Make("Visual", &can);
  prop.throwStartPoint = start;
  prop.target_Male = hand;
  Run(0.1f);
  EXPECT_FALSE(prop.visual->activeSelf());
  prop.Launch(false);
  Run(0.5f);
  EXPECT_NEAR(can.Position().x, 2, 0.15f);
  EXPECT_NEAR(can.Position().y, 0.5f, 0.05f);
  // The hand moves when the can is about halfway, so the catch proves that the flight follows its
  // target instead of aiming at the place it had at launch.
  hand.SetPosition({4, 2, 0});
  Run(0.7f);
  EXPECT_EQ(can.Parent(), &hand);
  EXPECT_EQ(can.LocalPosition(), Vec3{});
}

}  // namespace
}  // namespace game
