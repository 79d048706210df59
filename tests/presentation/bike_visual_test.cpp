/*
 * Sets fields of the ride state the fixture feeds to a bike visual, runs some frames and then
 * checks what the visual shows: pose, lean, ragdoll, splash, trails, shading, headlight, wheels
 * and springs. State carries over from one step to the next within a test, so the order of the
 * steps matters and a later expectation often relies on what an earlier one left behind. The
 * chassis tests share a fixture that measures how far the tyres are from a road at height 0.
 */
#include "engine/core/scene.h"
#include "engine/render/effects/particle_system.h"
#include "game/presentation/bike/boost_trail.h"
#include "game/presentation/bike/chassis.h"
#include "game/presentation/bike/headlight.h"
#include "game/presentation/bike/shock_absorber.h"
#include "game/presentation/bike/wheel_marks.h"
#include "game/presentation/ragdoll/ragdoll_controller.h"
#include "game/presentation/weather/weather.h"
#include "tests/presentation/visual_fixture.h"

namespace game {
namespace {

using BikeVisualTest = VisualFixture;

// The holder is made inactive and switched on only after the sun and the single variant are in
// place, so that Weather starts with its settings complete. With one variant of probability 1
// there is nothing left to chance.
void MakeWeather(bool night) {
  Object& holder = Object::Make("Weather", nullptr, false);
  Weather& weather = holder.Add<Weather>();
  weather.sun = Object::Make("Sun", &holder).Add<SunLight>();
  weather.weatherVariants.emplace_back().probability = 1;
  weather.weatherVariants.back().settings.nightTime = night;
  holder.SetActive(true);
  Engine::Get().Frame(0.02f);
}

TEST_F(BikeVisualTest, StandsOnTheCurvedTrackWithItsNoseAhead) {
  // The ride runs along its x axis and the world along z, so 40 along the track becomes z = 40.
  // Half of the offset 2 gives x = 1, and a pitch of 30 degrees gives a nose direction of (0, sin
  // 30, cos 30).
  ride.physicsPosition = {40, 3, 0};
  ride.physicsOrientation = Quat::AngleAxis(30, Vec3::Forward());
  ride.horizontalOffset = 2;
  Frames(1);
  EXPECT_LT(Distance(visual.Node().Position(), {1, 3, 40}), 0.05f) << "half the offset, to the right";
  EXPECT_LT(Angle(visual.Forward(), Vec3{0, 0.5f, 0.866f}), 0.5f);

  ride.physicsOrientation = {};
  ride.cornerPenaltyThreshold = 2;
  Run(0.2f);
  EXPECT_NEAR(visual.Node().Position().y, 2.9f, 0.001f) << "pressed into the corner";
  ride.cornerPenaltyThreshold = 0;
  Run(0.2f);
  EXPECT_FLOAT_EQ(visual.Node().Position().y, 3);
}

TEST_F(BikeVisualTest, LeansWithSpeedAndDrift) {
  struct Case {
    float speed, drift, lean;  // the rider gets half the bike's lean
  };
  // The expected values fit 10 degrees times a speed share, which goes from 0 at 5 m/s to 1 at 15
  // m/s, times a drift share that is full at 45. So 10 m/s with drift 50 gives 10 * 0.5 * 1 = 5,
  // and 30 m/s with drift 22.5 gives 10 * 1 * 0.5 = 5.
  for (Case c : {Case{5, 50, 0}, {15, 50, 10}, {10, 50, 5}, {30, 22.5f, 5}, {30, 0, 0}}) {
    ride.linearVelocity = {c.speed, 0, 0};
    ride.driftAmount = c.drift;
    Run(0.5f);
    EXPECT_NEAR(visual.LastUpdateData().leanAmount, c.lean, 0.01f) << c.speed << " m/s, drift " << c.drift;
  }
  auto yaw = [&] { return std::atan2(visual.Forward().x, visual.Forward().z) * kDegrees; };
  ride.linearVelocity = {};
  // The last case left the drift at 0, so this is a jump of 20. 30 % of it is 6, and 0.76 * 6 =
  // 4.56 degrees of yaw, to the side opposite to the drift's sign.
  ride.driftAmount = -20;
  engine.Frame(1 / 60.0f);
  Frames(1);
  EXPECT_NEAR(yaw(), 0.76f * 6, 0.1f) << "30 % of a jump of the drift in a sixtieth of a second";
}

TEST_F(BikeVisualTest, ACrashSwapsInTheRagdollOnceAndBack) {
  RagdollController& doll = *Scenes::FindComponent<RagdollController>();
  ride.linearVelocity = {20, 0, 0};
  Frames(3);
  // The speed falls to zero in the same update that reports the crash, so the ragdoll can get its
  // throw only from a speed remembered from the three frames before.
  ride.linearVelocity = {};
  ride.isCrashed = true;
  Run(1);
  EXPECT_FALSE(visual.Renderers().front()->enabled());
  EXPECT_TRUE(doll.Renderers().front()->enabled());
  EXPECT_GT(doll.ragdollBike->PositionWorld().z, 24) << "thrown with the speed before the crash";
  EXPECT_LT(doll.ragdollBike->PositionWorld().z, 35) << "but not out of sight";
  ride.isCrashed = false;
  Frames(1);
  EXPECT_TRUE(visual.Renderers().front()->enabled());
  EXPECT_FALSE(doll.Renderers().front()->enabled());
  EXPECT_FALSE(Part<WheelBlobShadow>().IsActive());
}

TEST_F(BikeVisualTest, FallingIntoWaterSplashesOnce) {
  auto splashes = [] {
    return std::ranges::count_if(Scenes::FindComponents<ParticleSystem>(true),
                                 [](auto* system) { return system->object().name == "Crown"; });
  };
  // The flag stays set through all eight frames, so a splash that wasn't held to one per fall
  // would be counted several times over the water.
  ride.gettingKilled = true;
  Frames(3);
  EXPECT_EQ(splashes(), 0) << "dry ground";
  MakeBox("Water", {0, 0, 20}, {10, 0.4f, 10}, true).object().Add<SurfaceMaterial>().material =
      SurfaceMaterialType::Water;
  Frames(5);
  EXPECT_EQ(splashes(), 1);
}

TEST_F(BikeVisualTest, TrailsGlowInBoostsAndSteeredFlights) {
  struct Case {
    bool boosting, steers, frontFlies, rearFlies, glows;
  };
  // A boost is enough by itself. Without one, steering and both wheels in the air are needed
  // together, and the last three cases each change one of these conditions.
  for (Case c : {Case{true, false, false, false, true},
                 {false, true, true, false, false},
                 {false, true, true, true, true},
                 {false, false, true, true, false}}) {
    ride.boosting = c.boosting;
    ride.airControlEngaged = c.steers;
    ride.frontWheelAirborne = c.frontFlies;
    ride.rearWheelAirborne = c.rearFlies;
    Frames(1);
    EXPECT_EQ(Part<BoostTrail>().Emit(), c.glows);
  }
}

TEST_F(BikeVisualTest, DarkensWhereTheSunIsHidden) {
  MakeWeather(false);
  ASSERT_TRUE(Weather::UseShadows());
  auto shade = [&] { return visual.Renderers().front()->MaterialOf(0)->GetFloat("_UniformShadow"); };
  Run(0.5f);
  EXPECT_EQ(shade(), 0);
  // The box stands 30 back along the sunlight from the bike, which puts it on the line to the sun.
  // The shade then grows by about 3 a second: 0.6 after 0.2 s, and held at 1 after 0.4 s, where it
  // would have reached 1.2.
  MakeBox("Terrain", visual.Node().Position() - Weather::SunlightDirection() * 30, {8, 8, 8});
  Run(0.2f);
  EXPECT_NEAR(shade(), 0.6f, 0.07f);
  Run(0.2f);
  EXPECT_EQ(shade(), 1);
}

TEST_F(BikeVisualTest, OnlyThePlayerHasAHeadlightAndOnlyByNight) {
  auto shines = [](BikeVisualization& bike) {
    return bike.object().FindInChildren<Headlight>(true)->projector->IsActive();
  };
  EXPECT_FALSE(shines(visual));
  MakeWeather(true);
  // Both bikes checked by night are made after the weather, so they start in the dark. The
  // fixture's own bike is older than this weather and serves only for the check before it.
  EXPECT_TRUE(shines(MakeVisual<BikeVisualization>("race/bike-visual")));
  EXPECT_FALSE(shines(MakeVisual<BikeVisualization>("race/ghost-visual")));
}

class ChassisTest : public VisualFixture {
 protected:
  Chassis& chassis = Part<Chassis>();
  // The gap between the tyre's lowest point and a road at height 0; it is negative when the tyre
  // has sunk in.
  float Clearance(const Ref<Object>& axle, float radius) { return axle->Position().y - radius; }
};

TEST_F(ChassisTest, TyresStayOnTheRoadHoweverDeepTheBikeIs) {
  // The springs alone must take up the first two heights. At 0.1 their travel is used up and the
  // whole body has to be lifted by more than 0.1 to keep the tyres on the road.
  for (float height : {kRideHeight, 0.45f, 0.1f}) {
    ride.physicsPosition.y = height;
    Frames(4);
    EXPECT_NEAR(Clearance(chassis.frontWheelAxle, chassis.frontWheelRadius), 0, 0.045f) << height;
    EXPECT_NEAR(Clearance(chassis.rearWheelAxle, chassis.rearWheelRadius), 0, 0.045f) << height;
    EXPECT_EQ(chassis.TotalDisplacement().y > 0.1f, height == 0.1f)
        << "lifted only beyond the springs' travel";
  }
  float lifted = visual.Node().Position().y;
  // The time scale is global, so it is put back right after the paused frames. The lift has to
  // survive frames in which no time passes.
  Time::scale = 0;
  Frames(2);
  Time::scale = 1;
  EXPECT_NEAR(visual.Node().Position().y, lifted, 0.01f) << "the pause doesn't drop it into the road";
}

TEST_F(ChassisTest, ABikeLaidFlatInTheAirIsStillInTheAir) {
  ride.physicsPosition.y = 5;
  ride.scrubProgress = 0.5f;
  ride.scrubAmplitude = 1;
  Frames(2);
  EXPECT_GT(chassis.RearWheelAltitude(), 3);
  EXPECT_GT(chassis.FrontWheelAltitude(), 3);
}

TEST_F(ChassisTest, SpringsGiveAtOnceAndComeBackSlowly) {
  Chassis::SuspensionState spring;
  engine.Frame(1 / 60.0f);
  // One spring goes through all four steps in turn. It follows a rise at once, ignores the extra
  // 0.003, and when the penetration drops from 0.25 to 0 it still holds 0.05 after that tick.
  for (auto [penetration, compression] :
       {std::pair(0.1f, 0.1f), {0.25f, 0.25f}, {0.253f, 0.25f}, {0.0f, 0.05f}}) {
    spring.Tick(penetration, 0.2f);
    EXPECT_NEAR(spring.currentPenetration, compression, 1e-5f);
  }
}

TEST_F(ChassisTest, ShocksBesideTheWheelHoldOnToFrameAndSwingArm) {
  Object& slot = *visual.object().Descendant("BIKE_REAR_COILSPRING");
  Object& shocks = Object::Instantiate("models/Streamable/Bikeparts/common/twin_shocks", &slot);
  auto& shock = *shocks.Find<ShockAbsorber>();
  Object& arm = *chassis.rearPivot;
  arm.SetLocalRotation(Quat::Euler(0, 90, 0));
  // The foot is stored in the arm's own space before any frame moves the arm, so arm.ToWorld(eye)
  // later tells where the lower mount has gone. The top is compared through the slot instead,
  // because the shock object itself is turned and scaled to span the two mounts.
  Vec3 eye = arm.ToLocal(slot.ToWorld(shock.foot));  // goes with the arm
  for (float height : {kRideHeight, 0.4f}) {
    ride.physicsPosition.y = height;
    Frames(3);
    EXPECT_LT(Distance(shocks.ToWorld(shock.foot), arm.ToWorld(eye)), 0.005f) << height;
    EXPECT_LT(Distance(shocks.ToWorld(shock.top), slot.ToWorld(shock.top)), 0.001f) << height;
  }
  EXPECT_LT(shocks.LocalScale().y, 0.8f);
}

TEST_F(ChassisTest, TheBrakeLocksTheRearWheelOnly) {
  // Runs a frame itself, so each call moves the ride on and the calls can't be reordered freely.
  auto turned = [&](const Ref<Object>& axle) {
    Quat before = axle->LocalRotation();
    Frames(1);
    return Angle(before, axle->LocalRotation());
  };
  ride.linearVelocity = {6, 0, 0};
  ride.throttleEngaged = true;
  Frames(2);
  // The distance rolled in a frame times the degrees in a radian; divided by a wheel's radius it
  // gives the degrees that wheel turns.
  float rolling = 6 * kFrame * kDegrees;
  EXPECT_NEAR(turned(chassis.rearWheelAxle), rolling / chassis.rearWheelRadius, 0.1f);
  ride.throttleEngaged = false;
  Run(2);
  EXPECT_LT(turned(chassis.rearWheelAxle), 0.2f);
  EXPECT_NEAR(turned(chassis.frontWheelAxle), rolling / chassis.frontWheelRadius, 0.1f);
  // The throttle is still off here, yet a rear wheel in the air spins at 4200 degrees a second
  // whatever the road speed.
  ride.rearWheelAirborne = true;
  EXPECT_NEAR(turned(chassis.rearWheelAxle), 4200 * kFrame, 0.1f);
}

// A phone that saves its battery shows half as many frames.
TEST_F(ChassisTest, ABikeMovesAsFastAtAnyFrameRate) {
  // Six frames make steps of 1/120 s and three make steps of 1/60 s. Three times as many frames
  // run first, 0.15 s without drift, so that the second call starts from the same steady state as
  // the first.
  auto after = [this](int frames) {  // a twentieth of a second
    auto show = [this](float seconds, int count) {
      for (; count > 0; --count) {
        visual.UpdateVisualization(ride);
        engine.Frame(seconds);
      }
    };
    ride.driftAmount = 0;
    ride.linearVelocity = {6, 0, 0};
    ride.throttleEngaged = true;
    show(0.05f / static_cast<float>(frames), 3 * frames);
    ride.driftAmount = -40;
    ride.throttleEngaged = false;  // the rear wheel runs out
    const Quat wheel = chassis.rearWheelAxle->LocalRotation(), rider = visual.RigTransform().Rotation();
    show(0.05f / static_cast<float>(frames), frames);
    return Vec2{Angle(wheel, chassis.rearWheelAxle->LocalRotation()),
                Angle(rider, visual.RigTransform().Rotation())};
  };
  const Vec2 smooth = after(6), rough = after(3);
  // Both turns must be clearly above zero, or the comparison of the two frame rates would also
  // pass for a bike that doesn't move.
  EXPECT_GT(smooth.x, 20);
  EXPECT_GT(smooth.y, 5);
  EXPECT_NEAR(smooth.x, rough.x, 0.1f * smooth.x);
  EXPECT_NEAR(smooth.y, rough.y, 0.1f * smooth.y);
}

}  // namespace
}  // namespace game
