/*
 * Checks how the rider on the bike is animated: hands and feet that hold on, animator parameters,
 * the jolt of the throttle, hips that absorb a bump, tricks, fades of the IK weights, the gaze and
 * the hair. Most cases fill in a BikeSnapshot by hand and let Ride() pass it to RiderAnimations
 * ahead of each engine frame, so no race has to run. The results are read from the skeleton, the
 * animator layers or the IK weights. The hair cases build small objects of their own and need no
 * avatar.
 */
#include <gtest/gtest.h>

#include <functional>

#include "engine/core/engine.h"
#include "engine/physics/rigid_body.h"
#include "game/presentation/rider/hair_animation.h"
#include "game/presentation/rider/inertia_helper.h"
#include "game/presentation/rider/rider_animation_events.h"
#include "game/presentation/rider/rider_animations.h"
#include "game/presentation/rider/rider_ik.h"
#include "game/presentation/rider/throttle_feedback_driver.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/bike_visual.h"
#include "game/race/game_session.h"

namespace game {
namespace {

// The TEST_F cases share this fixture with the parameterized one. They have no parameter, so they
// must not call GetParam(); that is why Start() has a default gender.
class RiderTest : public testing::TestWithParam<ClothingData::Gender> {
 protected:
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  Object& avatar = Object::Instantiate("avatars/ridden-bike");
  AvatarSet& set = *avatar.Find<AvatarSet>();
  RiderAnimations& riding = *avatar.Find<RiderAnimations>();
  BikeSnapshot bike;
  SplineFollower::SplineReadout road;
  float pitch = 0;

  void Start(ClothingData::Gender gender = ClothingData::Gender::Male) {
    road.direction = {0, 0, 1};
    riding.Initialize(gender, true);
  }
  Object& Skeleton() { return set.GetActiveRiderSubset()->avatarInfo->object(); }
  Animator& Rider() { return *Skeleton().Find<Animator>(); }
  RiderIk& Ik() { return *Skeleton().Find<RiderIk>(); }
  // The order within a frame matters: place the avatar, hand over the snapshot, run the engine,
  // then call each, which therefore sees the finished pose. A positive pitch points the nose up,
  // hence the minus sign.
  void Ride(float seconds, const std::function<void()>& each = {}) {
    for (float t = 0; t < seconds; t += 0.02f) {
      avatar.SetPose({0, 5, 0}, Quat::Euler(-pitch, 0, 0));
      riding.SetUpdateData(bike, road, road);
      engine.Frame(0.02f);
      if (each) each();
    }
  }
  // How far the hand or foot is from the target it should hold; 0 is a perfect grip.
  float Off(RiderIk::Limb limb) {
    return Distance(Ik().End(limb)->Position(), Ik().Effector(limb)->Position());
  }
};

TEST_P(RiderTest, HandsAndFeetHoldOnOverHillsAndJumps) {
  Start(GetParam());
  bike.linearVelocity = {12, 0, 0};
  Ride(1);
  float worst = 0;
  // Keeps the largest gap of all limbs over the whole ride, so the one check at the end also
  // covers the moments of change between slopes, take-off and landing.
  auto measure = [&] {
    for (int limb = 0; limb < RiderIk::LimbCount; ++limb)
      worst = std::max(worst, Off(static_cast<RiderIk::Limb>(limb)));
  };
  for (float slope : {0.0f, 35.0f, -35.0f, 10.0f}) {
    pitch = slope;
    // Steeper is faster here: a slope of 10 gives 13 and one of 35 gives 25.5, uphill and downhill
    // alike. The throttle is open on the two climbs.
    bike.linearVelocity.x = 8 + std::abs(slope) / 2;
    bike.throttleEngaged = slope > 5;
    Ride(0.7f, measure);
  }
  // The last slope of 10 and its open throttle stay in force during the jump, as nothing resets
  // them.
  bike.frontWheelAirborne = bike.rearWheelAirborne = true;
  for (float height : {1.0f, 4.0f, 3.0f, 1.0f}) {
    bike.frontWheelAltitude = bike.rearWheelAltitude = height;
    bike.airControlEngaged = height == 3;
    Ride(0.3f, measure);
  }
  bike.frontWheelAirborne = bike.rearWheelAirborne = bike.airControlEngaged = false;
  bike.frontWheelAltitude = bike.rearWheelAltitude = 0;
  Ride(1, measure);
  EXPECT_LT(worst, 0.02f);
}

INSTANTIATE_TEST_SUITE_P(Everyone, RiderTest,
                         testing::Values(ClothingData::Gender::Male, ClothingData::Gender::Female));

TEST_F(RiderTest, ParametersFollowTheBike) {
  Start();
  bike.linearVelocity = {10, 0, 0};
  // Steeper than the parameter goes: 60 degrees arrive as a Slope of 50, and -60 as -50.
  pitch = 60;
  Ride(1);
  EXPECT_NEAR(Rider().GetFloat("Stance"), 10, 1.1f);
  EXPECT_NEAR(Rider().GetFloat("Slope"), 50, 1.1f);
  EXPECT_FLOAT_EQ(Rider().GetFloat("AirStance"), 0.5f);
  pitch = -60;
  Ride(1);
  EXPECT_NEAR(Rider().GetFloat("Slope"), -50, 1.1f);
  EXPECT_FLOAT_EQ(Rider().GetFloat("AirStance"), -1);
  pitch = 0;
  bike.leanAmount = 40;
  Ride(0.1f);
  EXPECT_FLOAT_EQ(Rider().GetFloat("Turn"), 45);
  // Euler angles are reported from 0 to 360, so a lean of -112.5 degrees reads as 247.5.
  EXPECT_NEAR(avatar.LocalRotation().EulerAngles().z, 360 - 112.5f, 0.1f);
  bike.idle = true;
  Ride(0.1f);
  for (const char* parameter : {"Stance", "Turn", "Slope"}) EXPECT_EQ(Rider().GetFloat(parameter), 0);
  EXPECT_FLOAT_EQ(Rider().GetFloat("AirStance"), -1 * 30 * 0.025f) << "keeps its value";
}

TEST_F(RiderTest, TheThrottleJoltsTheRiderAgainAfterACorner) {
  Start();
  bike.linearVelocity = {12, 0, 0};
  int layer = Rider().FindLayer("acceleration");
  bike.leanAmount = 8;
  Ride(0.2f);
  bike.throttleEngaged = true;
  Ride(0.2f);
  EXPECT_EQ(Rider().LayerWeight(layer), 0);
  EXPECT_EQ(Rider().CurrentState(layer).name, "None") << "not while leaning";
  // The throttle is let go for 0.2 s before it is opened again, so the jolt answers a fresh press
  // with the bike upright and not the one made while leaning.
  bike.leanAmount = 0;
  bike.throttleEngaged = false;
  Ride(0.2f);
  bike.throttleEngaged = true;
  Ride(0.2f);
  EXPECT_EQ(Rider().LayerWeight(layer), 1);
  EXPECT_EQ(Rider().CurrentState(layer).name, "Accelerate");
}

TEST_F(RiderTest, TheHipsGiveWhenTheRearAxleIsStopped) {
  Start();
  // Without this the hips would sway by themselves and blur the small dip measured below.
  riding.riderRandomMovementWeight = riding.ridingStanceNoiseWeight = 0;
  bike.linearVelocity = {4.5f, 0, 0};
  // A second, physical bike supplies the axle movement. Its Bike component is switched off and
  // gravity removed, so that the bodies keep the speed that fall() gives them.
  Object& rig = Object::Instantiate("race/bike");
  RigidBody& axle = *rig.Child("RearWheel")->Find<RigidBody>();
  rig.Find<Bike>()->SetEnabled(false);
  for (RigidBody* body : rig.FindAllInChildren<RigidBody>()) body->useGravity = false;
  auto fall = [&](float speed) {
    // All bodies get the same speed; different ones would make the joints pull and disturb the
    // axle.
    for (RigidBody* body : rig.FindAllInChildren<RigidBody>()) {
      body->SetKinematic(false);
      body->SetVelocity({0, -speed, 0});
    }
  };
  avatar.Find<InertiaHelper>()->Initialize(rig.Find<Bike>());
  Ride(0.1f);
  fall(6);
  Ride(2);
  // Makes sure that the steady fall is still going on, as otherwise stopping it would be no bump
  // at all.
  ASSERT_NEAR(axle.Velocity().y, -6, 0.1f);
  auto hips = [&] { return Skeleton().Descendant("Hips")->Position().y; };
  // Falling at an even speed puts no load on the rider, so this height serves as the rest
  // position. The dip is short, so the lowest point is collected frame by frame, and two seconds
  // later the hips must be back.
  float rest = hips(), lowest = rest;
  fall(0);
  Ride(2, [&] { lowest = std::min(lowest, hips()); });
  EXPECT_NEAR(rest - lowest, 0.11f, 0.04f);
  EXPECT_NEAR(hips(), rest, 0.01f);
}

TEST_F(RiderTest, ATrickLetsGoAndFindsBack) {
  Start();
  bike.linearVelocity = {12, 0, 0};
  Ride(0.8f);
  bike.frontWheelAirborne = bike.rearWheelAirborne = true;
  bike.frontWheelAltitude = bike.rearWheelAltitude = 4;
  bike.trick = 1;
  float farthest = 0;
  Ride(0.9f, [&] { farthest = std::max(farthest, Off(RiderIk::HandLeft)); });
  EXPECT_GT(farthest, 0.4f) << "arms thrown wide";
  // The bike is still 4 up in the air, so it is the end of the trick and not a landing that brings
  // the hand back to the grip.
  bike.trick = 0;
  Ride(0.8f);
  EXPECT_LT(Off(RiderIk::HandLeft), 0.02f);
}

TEST_F(RiderTest, FadesReplaceEachOtherAndWorkAtOnceWithoutDuration) {
  Start();
  Ride(0.1f);
  auto& events = *Skeleton().Find<RiderAnimationEvents>();
  // With a duration of 0 the weight has to be there when the call returns; no frame runs before
  // the check.
  events.FadeInFootIK(0);
  EXPECT_EQ(Ik().positionWeight[RiderIk::FootLeft], 1);
  events.FadeOutFootIK(1);
  // A fade of another weight in between must not stop the foot fade, which is half done after 0.5
  // s.
  events.FadeInAimIK(0);
  EXPECT_EQ(Ik().aimWeight, 1);
  Ride(0.5f);
  EXPECT_NEAR(Ik().positionWeight[RiderIk::FootLeft], 0.5f, 0.05f);
  // Begins while the fade-out still has half a second to go. Riding on for a whole second would
  // reveal the old fade, since it would pull the weight down to 0.
  events.FadeInFootIK(0.1f);
  Ride(1);
  EXPECT_EQ(Ik().positionWeight[RiderIk::FootLeft], 1);
  // Landing: the body drops and finds its weight again.
  events.FadeOutInertiaImpulse(1);
  Ride(0.16f);
  EXPECT_LT(Ik().inertiaWeight, 0.05f);
  events.FadeOutInertiaImpulse(1);  // the next bump
  Ride(1);
  EXPECT_FLOAT_EQ(Ik().inertiaWeight, 0.25f);
  events.SetFullQualityIk(false);
  events.FadeInAimIK(0);
  // The weight is already 1, so the fade-out is the telling call: if it still worked, it would set
  // 0 at once.
  events.FadeOutAimIK(0);
  EXPECT_EQ(Ik().aimWeight, 1) << "ghosts don't look around";
}

TEST_F(RiderTest, TheThrottleHandTwistsOnlyInTheStartMinigame) {
  Start();
  Ride(0.1f);
  auto& throttle = *avatar.Find<ThrottleFeedbackDriver>();
  throttle.SetGender(ClothingData::Gender::Male);
  throttle.SetActive(true);
  Object& hand = *Ik().Effector(RiderIk::HandRight);
  // The rest position of the grip, against which the twist is measured: 15 degrees when fully
  // turned, 0 once the race is on.
  Quat closed = hand.LocalRotation();
  GameSession::SetSessionState(GameSession::State::StartMinigame);
  throttle.OnTouchDown({});
  Ride(1.5f);
  EXPECT_NEAR(Angle(hand.LocalRotation(), closed), 15, 0.5f);
  EXPECT_LT(Off(RiderIk::HandRight), 0.02f) << "the hand goes along";
  GameSession::SetSessionState(GameSession::State::Race);
  Ride(0.1f);
  EXPECT_NEAR(Angle(hand.LocalRotation(), closed), 0, 0.01f);
  Ride(1);
  EXPECT_NEAR(Angle(hand.LocalRotation(), closed), 0, 0.01f) << "still touched, but racing";
  // The session state is global and would otherwise carry over into the next test.
  GameSession::SetSessionState(GameSession::State::Undefined);
}

// A bike visual whose snapshot the test writes directly. UpdateVisualization() ignores its
// argument, so nothing but the test changes the speed that the hair reads.
struct FakeVisual : Component, BikeVisual {
  FIELDS(FakeVisual)
  BikeSnapshot data;
  void SetAvatarData(const AvatarAssembly*, const AvatarAssembly*, ClothingData::Gender, int) override {}
  void Initialize() override {}
  bool Initialized() const override { return true; }
  void UpdateVisualization(const BikeSnapshot&) override {}
  const BikeSnapshot& LastUpdateData() const override { return data; }
  void SetHidden(bool) override {}
  Object& Node() override { return object(); }
};

TEST_F(RiderTest, TheHeadTurnsToWhatIsBesideButNotBehind) {
  Start();
  Ride(1);
  Ik().aimWeight = 1;
  auto turnedTo = [&](float angle) {
    // The target is set 5 units from the head at the given angle and judged after a single frame,
    // so the head has to follow without delay.
    riding.lookTarget->SetPosition(Ik().Head()->Position() + Quat::Euler(0, angle, 0) * Vec3{0, 0, 5});
    engine.Frame(0.02f);
    return SignedAngle(Vec3::Forward(), Ik().Head()->Forward(), Vec3::Up());
  };
  road.direction = {};
  riding.SetUpdateData(bike, road, road);  // no track that would move the target
  EXPECT_GT(turnedTo(50), 30);
  EXPECT_LT(turnedTo(-50), -30);
  // The two targets are just 20 degrees apart behind the rider. A head that simply stopped at its
  // limit would jump from one shoulder to the other between them.
  EXPECT_NEAR(turnedTo(170), turnedTo(-170), 3) << "it doesn't snap from side to side";
}

TEST(HairAnimationTest, HairStreamsOutAtSpeed) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Object& bike = Object::Make("Bike");
  auto& visual = bike.Add<FakeVisual>();
  Object& braid = Object::Make("Braid", &bike);
  braid.Add<SkinnedMeshRenderer>().blendWeights = {0};
  auto& hair = braid.Add<HairAnimation>();
  auto run = [&](float seconds) {
    for (float t = 0; t < seconds; t += 0.02f) engine.Frame(0.02f);
  };
  run(1);
  EXPECT_FLOAT_EQ(hair.Weight(), 50);
  visual.data.linearVelocity = {5, 0, 0};
  run(1);
  EXPECT_FLOAT_EQ(hair.Weight(), 50) << "exactly at the threshold nothing changes";
  visual.data.linearVelocity = {12, 0, 0};
  // Long enough to see the weight on its way from 50 to 100, which shows that it glides and
  // doesn't jump.
  run(0.3f);
  EXPECT_GT(hair.Weight(), 60);
  EXPECT_LT(hair.Weight(), 95);
  run(1);
  EXPECT_FLOAT_EQ(hair.Weight(), 100);
}

TEST(HairAnimationTest, AnActivatorLiftsTheHairOfARiderWhoStands) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Object& rider = Object::Make("Rider");
  rider.Add<HairAnimationActivator>().upWeight = 80;
  Object& braid = Object::Make("Braid", &rider);
  braid.Add<SkinnedMeshRenderer>().blendWeights = {0};
  auto& hair = braid.Add<HairAnimation>();
  for (int frame = 0; frame < 50; ++frame) engine.Frame(0.02f);
  EXPECT_FLOAT_EQ(hair.Weight(), 80);
}

}  // namespace
}  // namespace game
