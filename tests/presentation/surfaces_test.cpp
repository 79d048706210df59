/*
 * Moves the bike's visuals over trigger boxes of different ground and checks which ground counts,
 * what the wheels throw up and whether they leave a track. Area lays a ground across the road,
 * RideAt puts the bike there and lets some frames pass, and Throwing reads back which grounds have
 * an emitting effect. One test ticks a particle effect directly with made-up ride data, so its
 * rates can be compared number by number. The last one needs the fixture only for its world and
 * its frames, and tries a ball and a circling camera.
 */
#include <set>

#include "game/presentation/bike/debug_viewers.h"
#include "game/presentation/bike/surface_particles.h"
#include "game/presentation/bike/wheel_marks.h"
#include "tests/presentation/visual_fixture.h"

namespace game {
namespace {

using Ground = SurfaceMaterialType;

class Surfaces : public VisualFixture {
 protected:
  // The speed of 20 is far above 24 / 3.6, about 6.7, where the table of rates below expects
  // nothing to be thrown.
  Surfaces() {
    ride.linearVelocity = {20, 0, 0};
    ride.throttleEngaged = true;
  }
  // z is the middle of the ground along the road and length its full extent, so (60, 40) reaches
  // from 40 to 80.
  static void Area(Ground material, float z, float length) {
    MakeBox("SurfaceMaterialOverrides", {0, 0, z}, {8, 6, length}, true)
        .object()
        .Add<SurfaceMaterial>()
        .material = material;
  }
  // The ride's x is the distance along the track, which is the world's z. The bike jumps there,
  // and the four frames let the visuals notice the new ground.
  void RideAt(float x) {
    ride.physicsPosition.x = x;
    Frames(4);
  }
  // Comparing the result with a list of one ground also proves that the ground before has stopped
  // throwing.
  std::vector<Ground> Throwing() {
    std::vector<Ground> grounds;
    for (const SurfaceParticlesDriver::Effect& entry : Part<SurfaceParticlesDriver>().effects)
      if (entry.made && entry.made->IsEmiting()) grounds.push_back(entry.material);
    return grounds;
  }
};

TEST_F(Surfaces, TheHighestOfOverlappingGroundsCountsAndTheLastOneLasts) {
  // Dirt covers 40 to 80 with mud from 55 to 65 on top, and tarmac covers 115 to 125. So 20 lies
  // before them all and shows gravel, 60 lies in two grounds, 75 in dirt alone, and 100 in none,
  // where dirt has to last.
  Area(Ground::Dirt, 60, 40);
  Area(Ground::Mud, 60, 10);
  Area(Ground::Tarmac, 120, 10);
  for (auto [x, ground] : {std::pair(20.0f, Ground::Gravel),
                           {60, Ground::Mud},
                           {75, Ground::Dirt},
                           {100, Ground::Dirt},
                           {120, Ground::Tarmac}}) {
    RideAt(x);
    EXPECT_EQ(visual.CurrentSurfaceMaterial(), ground) << x;
    EXPECT_EQ(Throwing(), std::vector{ground}) << x;
  }
}

TEST_F(Surfaces, EveryGroundThrowsSomethingAndOnlyLooseOnesKeepATrack) {
  std::set<std::string> sprays, tracks;
  // Grounds are 10 long and lie 20 apart, so neighbours never overlap: number 3 ends at 65 and
  // number 4 begins at 75. The loop relies on the values being consecutive and on PlywoodRamp
  // being the last.
  for (int number = 1; number <= static_cast<int>(Ground::PlywoodRamp); ++number) {
    auto ground = static_cast<Ground>(number);
    Area(ground, 20.0f * static_cast<float>(number), 10);
    RideAt(20.0f * static_cast<float>(number));
    ASSERT_EQ(Throwing(), std::vector{ground});
    const ParticleSystem& debris =
        *Part<SurfaceParticlesDriver>().object().FindInChildren<SurfaceParticlesEffect>()->debrisRear;
    EXPECT_GT(debris.rate * debris.rateMultiplier, 0) << number;
    EXPECT_LT(Distance(debris.object().Position(), visual.Node().Position()), 1.5f) << "at the wheel";
    // Colours are collected as text, so two grounds count as one when their first colour prints
    // alike.
    sprays.insert(PrintText(debris.palette.at(0)));
    // A track without any alpha is invisible and counts as none.
    if (Color track = Part<TireTrail>().NewestColor(); track.a > 0) tracks.insert(PrintText(track));
  }
  EXPECT_EQ(sprays.size(), 11u) << "only the two metals and the two kinds of boards look alike";
  EXPECT_EQ(tracks.size(), 4u);
}

TEST_F(Surfaces, WhatIsThrownFollowsSpeedThrottleSlideAndFlight) {
  auto& effect = Object::Make("Effect").Add<SurfaceParticlesEffect>();
  // The rates of each case below follow this order: dust, debris, left skid and right skid of the
  // front wheel, then the same of the rear wheel.
  std::vector<Ref<ParticleSystem>*> systems = {
      &effect.dustFront, &effect.debrisFront, &effect.skidLeftFront, &effect.skidRightFront,
      &effect.dustRear,  &effect.debrisRear,  &effect.skidLeftRear,  &effect.skidRightRear};
  for (Ref<ParticleSystem>* system : systems) *system = Object::Make("System").Add<ParticleSystem>();
  struct Case {
    const char* what;
    SurfaceParticlesEffect::UpdateData ride;
    float density, inherited;
    std::vector<float> rates;
  };
  // Eight zeros, one for each system. The loop also uses it as a mark: a case with these rates
  // must report that it isn't emitting.
  const std::vector<float> nothing(8);
  // At full speed the rate is 1.1, at 42.5 / 3.6 it is 1, and the throttle raises only debris, to
  // 1 * 1.5. A wheel in the air throws nothing. Negative drift adds the left skids and positive
  // drift the right ones, but 0.2 is too little for either.
  const Case cases[] = {{"fast", {.emit = true, .speed = 30}, 1, 1.4f, {1.1f, 1.1f, 0, 0, 1.1f, 1.1f, 0, 0}},
                        {"too slow", {.emit = true, .speed = 24 / 3.6f}, 1, 0, nothing},
                        {"half way, on the throttle",
                         {.emit = true, .throttle = true, .speed = 42.5f / 3.6f},
                         1,
                         1.15f,
                         {1, 1.5f, 0, 0, 1, 1.5f, 0, 0}},
                        {"crashed", {.speed = 30}, 1, 0, nothing},
                        {"sliding left",
                         {.emit = true, .speed = 30, .drift = -0.3f},
                         1,
                         1.4f,
                         {1.1f, 1.1f, 1.1f, 0, 1.1f, 1.1f, 1.1f, 0}},
                        {"right, on the rear wheel",
                         {.emit = true, .frontWheelAirborne = true, .speed = 30, .drift = 5},
                         1,
                         1.4f,
                         {0, 0, 0, 0, 1.1f, 1.1f, 0, 1.1f}},
                        {"flying",
                         {.emit = true, .frontWheelAirborne = true, .rearWheelAirborne = true, .speed = 30},
                         1,
                         0,
                         nothing},
                        {"a ghost, hardly leaning",
                         {.emit = true, .speed = 30, .drift = 0.2f},
                         0.5f,
                         1.4f,
                         {0.55f, 0.55f, 0, 0, 0.55f, 0.55f, 0, 0}}};
  for (const Case& c : cases) {
    // Set anew for each case, before the tick that applies it: the ghost's 0.5 turns 1.1 into
    // 0.55.
    effect.SetOverallParticleDensity(c.density);
    effect.Tick(c.ride);
    EXPECT_EQ(effect.IsEmiting(), c.rates != nothing) << c.what;
    for (size_t i = 0; i < systems.size(); ++i)
      EXPECT_NEAR((*systems[i])->rateMultiplier, c.rates[i], 1e-4f) << c.what << ", system " << i;
    // The inherited velocity is compared only where something is thrown, so the 0 in the other
    // cases isn't checked.
    EXPECT_TRUE(c.rates == nothing || std::abs(effect.dustRear->inheritVelocity - c.inherited) < 1e-4f)
        << c.what;
  }
}

TEST_F(Surfaces, ASlideThrowsToTheOutsideOfItsTurn) {
  ride.driftAmount = 45;  // the road is banked as in a right turn
  Run(0.5f);
  const auto& effect = *Part<SurfaceParticlesDriver>().object().FindInChildren<SurfaceParticlesEffect>();
  // The direction means something only while this system throws, so the test stops here if it
  // doesn't.
  ASSERT_GT(effect.skidRightRear->rateMultiplier, 0);
  EXPECT_LT(effect.skidRightRear->object().Forward().x, -0.3f);
  EXPECT_GT(effect.skidRightRear->object().Forward().y, 0.2f);
}

using DebugViewers = VisualFixture;

TEST_F(DebugViewers, ABallStandsInForTheBikeAndACameraCirclesIt) {
  // Made inactive, so that the check below proves that the update itself switches the ball on.
  Object& ball = Object::Make("Ball", nullptr, false);
  auto& renderer = ball.Add<MeshRenderer>();
  auto& viewer = ball.Add<DebugBallVisualization>();
  viewer.material_Air = Material::Load("Plain");
  viewer.UpdateVisualization({40, 3, 0}, {}, true);
  EXPECT_TRUE(ball.IsActive());
  EXPECT_LT(Distance(ball.Position(), {0, 3, 40}), 0.05f);
  // The track's x runs along the world's z, so the ball's right axis has to point forward in the
  // world.
  EXPECT_LT(Angle(ball.Right(), Vec3::Forward()), 0.5f) << "its nose is x";
  EXPECT_EQ(renderer.MaterialOf(0)->name(), "Plain");

  auto& camera = Object::Make("Camera").Add<DebugRotateCamera>();
  camera.object().SetPosition(ball.Position() + Vec3{0, 0, 5});
  camera.pivot = ball;
  camera.turnSpeed = 90;
  // Five seconds at 90 degrees each are 450, a full circle and a quarter, which takes the camera
  // from the z side of the ball to its x side.
  Run(5);
  EXPECT_LT(Distance(camera.object().Position(), ball.Position() + Vec3{5, 0, 0}), 0.2f);
  EXPECT_LT(Angle(camera.object().Forward(), -Vec3::Right()), 3);
}

}  // namespace
}  // namespace game
