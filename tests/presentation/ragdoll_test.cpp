/*
 * Checks the ragdoll that replaces a rider and bike after a crash: it waits unseen, takes over the
 * pose of the ridden bike, and then falls under physics. SetUp() builds a floor and streams the
 * clothing and bike parts in, and the cases can read bones only after that has finished. The usual
 * order in a case is to pose the riding avatar, copy that pose to the doll, note some bone
 * positions, launch, and compare after Run().
 */
#include "game/presentation/ragdoll/ragdoll_controller.h"

#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/layers.h"
#include "engine/physics/collider.h"
#include "engine/render/renderer.h"
#include "game/race/bike/race_layers.h"

namespace game {
namespace {

class RagdollTest : public testing::Test {
 protected:
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  AvatarAssembly bike{"bike", {{"BIKE_FRAME", {"common/frame"}}}};
  AvatarAssembly rider{"rider", {{"RIDER_JERSEY", {"male/jersey-skarn"}}}};
  RagdollController& doll = *Object::Instantiate("avatars/ragdoll").Find<RagdollController>();
  AvatarSet& riding = *Object::Instantiate("avatars/ridden-bike").Find<AvatarSet>();

  void SetUp() override {
    SetRaceCollisions();
    Object& ground = Object::Make("Ground");
    ground.SetLayer(Layers::Find("Terrain"));
    // The box is 1 high around its centre, so its top lies at -1.1 + 0.5 = -0.6; the height checks
    // on bones below refer to that level.
    ground.SetPosition({0, -1.1f, 0});
    auto& box = ground.Add<BoxCollider>();
    box.size = {200, 1, 200};
    box.Changed();
    doll.gender = AvatarSet::Gender::Male;
    doll.SetHidden(false);  // nothing to show yet
    doll.StreamContent(bike, rider);
    // Streaming advances with the frames, so the loop gives it at most 500 of them, 8 simulated
    // seconds. If it isn't done by then, the assertion in SetUp() keeps the test body from
    // running.
    for (int i = 0; i < 500 && !doll.Initialized(); ++i) engine.Frame(0.016f);
    ASSERT_TRUE(doll.Initialized());
  }
  void Run(float seconds) {
    for (float t = 0; t < seconds; t += 0.02f) engine.Frame(0.02f);
  }
  Vec3 Bone(const char* name) {
    return doll.GetAvatarSet()->GetActiveRiderSubset()->avatarInfo->object().Descendant(name)->Position();
  }
};

TEST_F(RagdollTest, WaitsHiddenAndStill) {
  // The renderers are off although SetUp() has already called SetHidden(false): the doll stays
  // unseen until it is launched.
  for (Renderer* renderer : doll.GetAvatarSet()->Renderers()) EXPECT_FALSE(renderer->enabled());
  Vec3 before = Bone("Chest");
  Run(1);
  EXPECT_EQ(Bone("Chest"), before);
}

TEST_F(RagdollTest, FliesFromWhereTheRiderWasAndStaysWhole) {
  // A turn of 90 degrees makes the bike face along x. The launch speed of 12 is given along the
  // bike, so the flight shows up in world x.
  riding.object().SetPose({3, 0, 5}, Quat::Euler(0, 90, 0));
  riding.gender = AvatarSet::Gender::Male;
  Vec3 arm = riding.object().Descendant("ForearmR")->Position();
  doll.GetAvatarSet()->CopyPose(riding);
  EXPECT_LT(Distance(Bone("ForearmR"), arm), 0.001f);
  Vec3 start = Bone("Chest");
  // Bone lengths before the launch; if the joints gave way in the tumble, these distances would
  // grow.
  float upperArm = Distance(Bone("ArmR"), Bone("ForearmR")), thigh = Distance(Bone("ThighL"), Bone("ShinL"));
  doll.Launch({12, 0, 0}, nullptr, false);
  Run(4);
  EXPECT_GT(Bone("Chest").x, start.x + 5) << "along the way the bike faced";
  EXPECT_LT(Bone("Chest").y, 0.3f) << "lies on the ground";
  EXPECT_GT(Bone("Head").y, -0.8f) << "not in it";
  EXPECT_NEAR(Distance(Bone("ArmR"), Bone("ForearmR")), upperArm, 0.05f);
  EXPECT_NEAR(Distance(Bone("ThighL"), Bone("ShinL")), thigh, 0.05f);
  EXPECT_GT(doll.ragdollBike->PositionWorld().x, 5);
}

TEST_F(RagdollTest, ACrouchingRiderGoesOverTheBarsToo) {
  riding.object().SetRotation(Quat::Euler(25, 0, 0));  // down a landing
  riding.object().Descendant("Hips")->SetLocalRotation(Quat::Euler(80, 0, 0));
  doll.GetAvatarSet()->CopyPose(riding);
  Vec3 start = Bone("Hips");
  doll.Launch({9, 0, 0}, nullptr, false);
  // Unhindered, 9 units a second would carry the hips 4.5 in this time; asking for 2 leaves room
  // for what the bars and the ground take away. The bike isn't turned here, so forward is z.
  Run(0.5f);
  EXPECT_GT(Bone("Hips").z, start.z + 2);
}

TEST_F(RagdollTest, TheBikeFallsOverAtAnySpeed) {
  riding.gender = AvatarSet::Gender::Male;
  riding.object().SetPosition({0, 0.07f, 0});
  for (float speed : {1.0f, 4.0f, 9.0f}) {
    // The pose is copied anew before each launch, so that a round doesn't start from the fall
    // before it.
    doll.GetAvatarSet()->CopyPose(riding);
    doll.ragdollBike->Launch({speed, 0, 0});  // alone: it may well come to lean on its rider
    Run(3);
    // An up vector with y below 0.6 means that the bike leans more than about 53 degrees from
    // upright.
    EXPECT_LT(doll.ragdollBike->BikeBodyTransform()->Up().y, 0.6f) << speed;
    EXPECT_EQ(doll.ragdollBike->PositionTrack(), Vec3{}) << "the camera stays where the crash was";
  }
}

}  // namespace
}  // namespace game
