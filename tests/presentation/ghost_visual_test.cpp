/*
 * Lets recorded ghosts ride at chosen distances from the player and checks how visible they and
 * their shadows, dust, tracks and ragdolls are. AddGhost makes a ghost and ties it to the player's
 * visual; Race then feeds all ghosts the same snapshot, changed only in position, and advances the
 * frames. Opacity moves gradually, so the tests mostly race 0.6 s, longer than a full fade, before
 * they look.
 */
#include "engine/core/scene.h"
#include "game/presentation/bike/boost_trail.h"
#include "game/presentation/bike/chassis.h"
#include "game/presentation/bike/ghost_visualization.h"
#include "game/presentation/bike/surface_particles.h"
#include "game/presentation/bike/wheel_marks.h"
#include "game/presentation/ragdoll/ragdoll_controller.h"
#include "game/presentation/rider/rider_ik.h"
#include "tests/presentation/visual_fixture.h"

namespace game {
namespace {

class GhostVisualTest : public VisualFixture {
 protected:
  std::vector<GhostVisualization*> ghosts;
  BikeSnapshot recorded{.linearVelocity = {20, 0, 0}};

  GhostVisualization& AddGhost() {
    ghosts.push_back(&MakeVisual<GhostVisualization>("race/ghost-visual"));
    ghosts.back()->SetPlayerVisualization(&visual);
    return *ghosts.back();
  }
  // Each ghost rides so many metres before the player.
  void Race(std::vector<float> leads, float seconds) {
    // Starting half a frame in keeps rounding errors in the sum from adding or dropping a frame at
    // the end.
    for (float t = kFrame / 2; t < seconds; t += kFrame) {
      for (size_t i = 0; i < leads.size(); ++i) {
        recorded.physicsPosition = ride.physicsPosition + Vec3{leads[i], 0, 0};
        ghosts[i]->UpdateVisualization(recorded);
      }
      Frames(1);
    }
  }
};

TEST_F(GhostVisualTest, FadesWhereItWouldHideThePlayer) {
  GhostVisualization& ghost = AddGhost();
  Renderer& frame = *ghost.Renderers().front();
  auto& shadow = *ghost.object().FindInChildren<ContactShadow>();
  EXPECT_FALSE(frame.enabled()) << "unseen until it is launched";
  Frames(1);
  // At two units of opacity a second, 0.26 s gives 0.52.
  Race({5}, 0.26f);
  EXPECT_NEAR(ghost.Opacity(), 0.52f, 0.01f) << "half a second from nothing to full";
  // Ahead of the player a ghost is full at 5, a quarter at 1 and gone at 0.5. Behind, it is a
  // quarter at 1 and still only half at 4. Beacons and dust need full opacity, while the frame and
  // the shadow go off only at zero.
  for (auto [lead, opacity] : {std::pair(5.0f, 1.0f), {1, 0.25f}, {0.5f, 0}, {-1, 0.25f}, {-4, 0.5f}}) {
    Race({lead}, 0.6f);
    EXPECT_FLOAT_EQ(ghost.Opacity(), opacity) << lead;
    EXPECT_EQ(frame.enabled(), opacity > 0) << lead;
    EXPECT_EQ(shadow.enabled(), opacity > 0) << lead;
    for (const Ref<Renderer>& beacon : ghost.beacons)
      EXPECT_EQ(beacon->enabled(), opacity == 1) << lead << ": nobody looks for one who is that near";
    if (opacity > 0) {
      EXPECT_FLOAT_EQ(frame.MaterialOf(0)->GetFloat("_Opacity"), opacity) << lead;
      EXPECT_FLOAT_EQ(shadow.Strength(0), opacity) << lead;
    }
    EXPECT_EQ(ghost.object().FindInChildren<SurfaceParticlesEffect>()->dustRear->rateMultiplier > 0,
              opacity == 1);
  }
  EXPECT_EQ(shadow.Strength(shadow.maxAltitude), 0) << "high above the ground";
  // Fading a ghost must not touch the player's material, although both are built from the same
  // parts.
  EXPECT_EQ(visual.Renderers().front()->MaterialOf(0)->GetFloat("_Opacity"), 1)
      << "the player has the same parts";
}

TEST_F(GhostVisualTest, OfTwoThatOverlapTheNearerIsSeen) {
  AddGhost();
  AddGhost();
  // One metre apart the ghosts overlap, and the one at 5 stays because it is nearer to the player.
  // Three metres apart both are shown.
  Race({6, 5}, 0.6f);
  EXPECT_EQ(ghosts[0]->Opacity(), 0);
  EXPECT_EQ(ghosts[1]->Opacity(), 1);
  Race({8, 5}, 0.6f);
  EXPECT_EQ(ghosts[0]->Opacity(), 1);
}

TEST_F(GhostVisualTest, AllTracksInOneLineAreAsDarkAsOne) {
  auto darkness = [this] {
    float sum = 0;
    for (GhostVisualization* ghost : ghosts)
      sum += ghost->object().FindInChildren<TireTrail>()->NewestColor().a;
    return sum;
  };
  AddGhost();
  Race({5}, 0.6f);
  const float one = darkness();
  EXPECT_GT(one, 0);
  AddGhost();
  AddGhost();
  // Leads three apart keep the ghosts from hiding each other, so all three leave tracks and must
  // share the darkness that one has alone.
  Race({5, 8, 11}, 0.6f);
  EXPECT_NEAR(darkness(), one, 0.001f);
}

TEST_F(GhostVisualTest, VanishesAndRestsAfterTheFinish) {
  GhostVisualization& ghost = AddGhost();
  Race({5}, 0.6f);
  ghost.FinishRace();
  // The ghost still gets snapshots after FinishRace and has to fade out and switch off its chassis
  // all the same.
  Race({5}, 0.6f);
  EXPECT_FALSE(ghost.Renderers().front()->enabled());
  EXPECT_FALSE(ghost.object().FindInChildren<Chassis>()->enabled());
}

TEST_F(GhostVisualTest, HoldsTheBarsInADriftAndLeavesNoGlow) {
  GhostVisualization& ghost = AddGhost();
  recorded.driftAmount = 40;
  recorded.boosting = true;
  Race({5}, 1);
  RiderIk& ik = *ghost.object().FindInChildren<RiderIk>();
  for (RiderIk::Limb hand : {RiderIk::HandLeft, RiderIk::HandRight})
    EXPECT_LT(Distance(ik.End(hand)->Position(), ik.Effector(hand)->Position()), 0.02f);
  EXPECT_FALSE(ghost.object().FindInChildren<BoostTrail>()->Emit());
}

TEST_F(GhostVisualTest, TumblesAsAGhostAndTakesItsRagdollAlong) {
  // Looked up before the ghost exists, so that it can only be the player's. The order in which
  // both are found later then doesn't matter.
  RagdollController* players = Scenes::FindComponent<RagdollController>();
  GhostVisualization& ghost = AddGhost();
  std::vector<RagdollController*> dolls = Scenes::FindComponents<RagdollController>();
  ASSERT_EQ(dolls.size(), 2u);
  // A Ref turns false once its object is destroyed, which the last check relies on; a plain
  // pointer would dangle there.
  Ref<RagdollController> doll = dolls[dolls[0] == players ? 1 : 0];
  Race({5}, 0.6f);
  recorded.isCrashed = true;
  Race({5}, 0.5f);
  EXPECT_FALSE(ghost.Renderers().front()->enabled());
  EXPECT_TRUE(doll->Renderers().front()->enabled());
  EXPECT_EQ(doll->Renderers().front()->MaterialOf(0)->look(), "Ghost");
  EXPECT_GT(doll->ragdollBike->PositionWorld().z, 27);
  ghost.object().Destroy();
  Frames(2);
  EXPECT_FALSE(doll);
}

}  // namespace
}  // namespace game
