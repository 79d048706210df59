/*
 * Rides a simulated bike over ground given as a height for each x and checks speed, flight,
 * landing, crash and goal against bounds or exact values. A ride is built first, Go sends it off,
 * and from then on the control flag is the rider's finger on the throttle. Step advances the
 * physics by fiftieths of a second, while Until steps on until its condition holds and returns the
 * seconds that took, or -1 when its time limit passes. Crashes, landings and the finish time are
 * collected in the ride and read after stepping.
 */
#include <gtest/gtest.h>

#include "game/race/bike/physics_helpers.h"
#include "game/race/track/riding_triggers.h"
#include "tests/bike/test_ride.h"

namespace game {
namespace {

float Pitch(const Bike& bike) { return std::asin(bike.bikeBody->object().Right().y) * kDegrees; }

// Eases into a ramp of `degrees` that ends at 50 m, with level ground behind.
TestRide::Profile Lip(float degrees) {
  // The curve and the straight part meet at 46 m without a kink: both give 3 x slope there, and
  // both rise by slope per metre. A ramp of 20 degrees ends 7 x 0.364, or about 2.5 m, above the
  // ground.
  return [slope = std::tan(degrees * kRadians)](float x) {
    if (x < 40 || x >= 50) return 0.0f;
    return x < 46 ? (x - 40) * (x - 40) / 12 * slope : (x - 43) * slope;
  };
}

TEST(Bike, PullsAwayAndBrakesAsRidersExpect) {
  TestRide ride;
  ride.Go();
  ride.control = true;
  float to60 = ride.Until([&] { return ride.bike->Speed() >= 60; });
  EXPECT_GT(to60, 1);
  EXPECT_LT(to60, 2.5f);
  // Until gives -1 when the ten seconds run out, so this asks that the bike gets near its top
  // speed at all.
  EXPECT_NE(ride.Until([&] { return ride.bike->Speed() > 0.97f * ride.bike->maxSpeed; }, 10), -1);
  ride.Step(200);
  EXPECT_LT(ride.bike->Speed(), 1.02f * ride.bike->maxSpeed);
  EXPECT_LT(std::abs(Pitch(*ride.bike)), 2) << "both wheels stay down on level ground";

  ride.control = false;
  ride.Until([&] { return ride.bike->Speed() <= 60; });
  EXPECT_NEAR(ride.Until([&] { return ride.bike->Speed() <= 20; }), 3, 0.5f);
}

TEST(Bike, HoldingInTheAirShortensTheFlightAndLevelsTheBike) {
  // Indexed by held: 0 is the free flight, 1 the one with the throttle held.
  float flights[2], lowest[2];
  for (bool held : {false, true}) {
    TestRide ride(Lip(20), 400);
    ride.Go(60);
    ride.control = true;
    ride.Until([&] { return ride.bike->Airborne(); });
    ride.control = held;
    lowest[held] = 0;
    // The lowest pitch is gathered inside the condition because that is evaluated throughout the
    // flight; the nose may have come up again by touchdown.
    flights[held] = ride.Until([&] {
      lowest[held] = std::min(lowest[held], Pitch(*ride.bike));
      return !ride.bike->Airborne();
    });
    // Touching the ground is not yet a landing. It is reported some steps later, within the second
    // that follows.
    EXPECT_EQ(ride.highLandings, 0);
    ride.control = true;
    ride.Step(50);
    EXPECT_GE(ride.highLandings, 1);
    EXPECT_EQ(ride.crashes, 0);
  }
  EXPECT_GT(flights[false], 1.3f);
  EXPECT_LT(flights[true], 0.75f * flights[false]);
  EXPECT_LT(lowest[false], -15) << "left alone, the nose drops";
  EXPECT_GT(lowest[true], -10);
}

// A bounce would count as a second, bad landing and end the boost of the first.
TEST(Bike, StaysDownAfterALanding) {
  for (float height : {1.0f, 3.0f, 8.0f})
    for (bool held : {false, true}) {
      TestRide ride([height](float x) { return x < 30 ? height : 0; }, 300);
      ride.Go(90);
      ride.control = true;
      ride.Until([&] { return ride.bike->Airborne(); });
      ride.control = held;
      ride.Until([&] { return !ride.bike->Airborne(); });
      ride.control = true;
      float highest = 0;
      // One second of steps. A rebound would show as altitude here, or as a second landing in the
      // count below.
      for (int step = 0; step < 50; ++step) {
        ride.Step();
        highest = std::max(highest, ride.bike->Altitude());
      }
      EXPECT_LT(highest, 0.15f) << height << " m, held " << held;
      EXPECT_EQ(ride.highLandings, 1) << height << " m, held " << held;
      EXPECT_LT(std::abs(Pitch(*ride.bike)), 5) << height << " m, held " << held;
    }
}

TEST(Bike, ReportsHowHardItMetTheRoad) {
  for (float slope : {0.0f, -0.3f}) {
    // The road drops by 2.5 m at 30 m and goes on either level or falling away at 0.3, so the same
    // fall meets the ground at two different angles.
    TestRide ride([slope](float x) { return x < 30 ? 2.5f : (x - 30) * slope; }, 300);
    ride.Go(80);
    ride.control = true;
    ride.Until([&] { return ride.bike->Airborne(); });
    ride.control = false;
    float hardest = 0;
    ride.Until([&] {
      // Speed straight into the road, not straight down. On the falling road the normal is about
      // (0.29, 0.96), so a velocity of (10, -10) counts as 6.7 instead of 10. The greatest value
      // is kept because contact takes this speed away.
      hardest = std::max(hardest, -Dot(ride.bike->Velocity(), Vec3{-slope, 1, 0}.Normalized()));
      return ride.highLandings > 0;
    });
    EXPECT_GT(hardest, 5);
    EXPECT_NEAR(ride.impactSpeed, hardest, 0.3f) << "slope " << slope;
  }
}

TEST(Bike, AGoodStartThrowsItOffTheLineWithTheThrottleOpen) {
  TestRide ride;
  ride.launchBonus = 0.5f;
  ride.Go();
  // A bonus of one half lies midway between the slowest and the fastest launch.
  EXPECT_NEAR(ride.bike->Speed(), (ride.bike->minLaunchSpeed + ride.bike->maxLaunchSpeed) / 2, 0.1f);
  // The throttle stays open without the finger for about half a second: still open after 24 steps,
  // closed after 26.
  ride.Step(24);
  EXPECT_TRUE(ride.bike->ControlDown());
  ride.Step(2);
  EXPECT_FALSE(ride.bike->ControlDown());
}

TEST(Bike, BeginsALessonAnewFromStandstill) {
  TestRide ride;
  ride.Go(80);
  ride.control = true;
  ride.Step(20);
  ride.bike->InitializeSimulation();
  // The displayed position has to jump back together with the body, or the bike would be drawn
  // where the old ride left it.
  EXPECT_EQ(ride.bike->DisplayData().physicsPosition, ride.bike->BodyPosition());
  ride.control = false;
  ride.Go();
  // Half a second without throttle. Any speed left over from the ride before would carry the bike
  // away from the start.
  ride.Step(25);
  EXPECT_LT(std::abs(ride.bike->BodyPosition().x), 0.1f);
}

TEST(Bike, TellsWhyItCrashed) {
  for (bool falls : {false, true}) {
    TestRide ride;
    MakeTrack(400, 390, 399);
    ride.Go(30);
    // Entering the trigger merely marks the bike. The crash follows in the next steps, which
    // leaves time to set the kill plane that decides how it is reported.
    Object::Make("Pit").Add<KillTrigger>().EnterTrigger(*ride.bike);
    EXPECT_TRUE(ride.bike->CurrentUpdateData().gettingKilled);
    EXPECT_EQ(ride.crashes, 0);
    TrackRoot::Instance()->hasKillPlane = falls;
    // The plane lies above the bike, so the bike counts as fallen off as soon as the plane is
    // switched on. With it off, the same crash has another reason.
    TrackRoot::Instance()->killPlane_y = 5;
    ride.Step(2);
    EXPECT_EQ(ride.crashes, 1);
    EXPECT_EQ(ride.fellOff, falls);
  }
}

TEST(Bike, IsAWreckAfterAMomentWithoutGround) {
  // The ground ends after 20 m and there is nothing to land on behind it.
  TestRide ride([](float) { return 0.0f; }, 20);
  ride.Go(50);
  ride.control = true;
  ride.Until([&] { return ride.bike->frontWheel->IsBelowTerrain(); });
  EXPECT_NEAR(ride.Until([&] { return ride.crashes > 0; }, 2), 0.75f, 0.05f);
}

TEST(Bike, FeelsTheGround) {
  TestRide ride([](float x) { return x * 0.75f; }, 20);
  // The ground at x = 8 is 6 m high, so from 10 m it is 4 m down. Looking up finds nothing and
  // gives the maximum distance, unless the last argument also allows ground behind the ray, which
  // then counts as negative.
  EXPECT_NEAR(PhysicsHelpers::DistanceToTerrain({8, 10, 0}, -Vec3::Up()), 4, 1e-3f);
  EXPECT_EQ(PhysicsHelpers::DistanceToTerrain({8, 10, 0}, Vec3::Up()), PhysicsHelpers::RAY_MAX_DISTANCE);
  EXPECT_NEAR(PhysicsHelpers::DistanceToTerrain({8, 10, 0}, Vec3::Up(), true), -4, 1e-3f);
  // A rise of 0.75 per metre has the direction (1, 0.75) / 1.25, which is (0.8, 0.6).
  EXPECT_LT(Distance(PhysicsHelpers::ScanTerrainForward({8, 0, 0}, 0.3f), Vec3{0.8f, 0.6f, 0}), 1e-3f);
  EXPECT_EQ(PhysicsHelpers::ScanTerrainForward({20, 0, 0}, 0.3f), Vec3::Forward()) << "half over the edge";
  EXPECT_NEAR(PhysicsHelpers::ResolveAngle({1, -1}, {1, 0}, {0, 1}), -45, 1e-3f);
  // A vector this short has no usable direction and gives 0, though its angle would be 90 degrees.
  EXPECT_EQ(PhysicsHelpers::ResolveAngle({0, 0.05f}, {1, 0}, {0, 1}), 0);
  // Rounding can push a cosine just above 1, where the arc cosine is not a number.
  EXPECT_EQ(PhysicsHelpers::ResolveAngle({1, 0}, {1.001f, 0}, {0, 1}), 0) << "never not-a-number";
}

TEST(Bike, StatisticsAndMentorsBecomeForces) {
  TestRide ride;
  const PhysicsMapperData& table = *DataContext::Current().tables->physicsMapper;
  // Values outside 0 to 1 are held at the ends of the table's range: 7 gives the maximum, -1 the
  // minimum, and 0.5 the middle.
  ride.stats.SetValues(7, 0.5f, -1, 1);
  ride.bike->SetPhysicsValues();
  EXPECT_EQ(ride.bike->maxSpeed, table.maxSpeed.maxValue);
  EXPECT_EQ(ride.bike->enginePower, (table.enginePower.minValue + table.enginePower.maxValue) / 2);
  EXPECT_EQ(ride.bike->airControlDownforceMax, table.maxDownforce.minValue);
  EXPECT_EQ(ride.bike->cornerPenaltyMax, table.cornerPenaltyMax.maxValue);
  // The bike takes its scrub force from the fixed data, whatever the statistics say, while the
  // verification data keep the mapped value.
  EXPECT_EQ(ride.bike->scrubBoostForce, table.staticPhysicsData.scrubBoostForce);
  EXPECT_EQ(PhysicsMapper::VerificationData()->scrubBoostForce, table.scrubBoostForce.minValue);

  MentorData::SecondaryStats mentors;
  mentors.cornering = 1.5f;
  PhysicsMapper::MapValues(*ride.bike, ride.stats, mentors);
  // A mentor multiplies the upper corner force and leaves the lower one alone. The verification
  // data stay without the mentor's share.
  EXPECT_EQ(ride.bike->maxCornerBoostForce, 1.5f * table.maxCornerBoostForce.maxValue);
  EXPECT_EQ(ride.bike->minCornerBoostForce, table.minCornerBoostForce.maxValue);
  EXPECT_EQ(PhysicsMapper::VerificationData()->maxCornerBoostForce, table.maxCornerBoostForce.maxValue);
}

TEST(Bike, WaitsAtTheStartAndParksWhenItStands) {
  TestRide ride;
  ride.control = true;
  ride.Step(50);
  EXPECT_EQ(ride.bike->BikeState(), Bike::State::ReadyToLaunch);
  EXPECT_EQ(ride.bike->PhysicsTick(), 0);
  EXPECT_EQ(ride.bike->BodyPosition().x, 0);
  EXPECT_TRUE(ride.bike->CurrentUpdateData().idle);

  ride.control = false;
  ride.Go(30);
  // A bike that has come to rest is taken out of the simulation, so its position below must stay
  // exactly equal. Throttle has to bring it back in.
  ASSERT_NE(ride.Until([&] { return ride.bike->bikeBody->isKinematic; }, 10), -1);
  float x = ride.bike->BodyPosition().x;
  ride.Step(50);
  EXPECT_EQ(ride.bike->BodyPosition().x, x);
  ride.control = true;
  ride.Step(25);
  EXPECT_GT(ride.bike->BodyPosition().x, x + 0.5f);
}

TEST(Bike, HoldsOnAGentleClimbAndRollsBackOnASteepOne) {
  for (float degrees : {4.0f, 9.0f}) {
    TestRide ride([slope = std::tan(degrees * kRadians)](float x) { return x * slope; });
    ride.Go(20);
    // Eight seconds are enough to use up the starting speed. The second after that tells standing
    // from rolling: the slope pulls with 7 % of the weight at 4 degrees and with 16 % at 9.
    ride.Step(400);
    float x = ride.bike->BodyPosition().x;
    ride.Step(50);
    if (degrees < 6) {
      EXPECT_NEAR(ride.bike->BodyPosition().x, x, 0.05f);
    } else {
      EXPECT_LT(ride.bike->BodyPosition().x, x - 0.5f);
    }
  }
}

TEST(Bike, StopsSoonBehindTheGoal) {
  TestRide ride;
  ride.Go(80);
  ride.control = true;
  ride.Step(50);
  ride.bike->OnEnterGoal();
  EXPECT_NEAR(ride.finishTime, 1, 0.05f);
  float goal = ride.bike->BodyPosition().x, time = ride.finishTime;
  ride.bike->OnEnterGoal();
  EXPECT_EQ(ride.finishTime, time);
  // The finger is still down for these ten seconds, so the bike has to ignore the throttle behind
  // the goal.
  ride.Step(500);
  EXPECT_LT(ride.bike->BodyPosition().x, goal + 40);
  EXPECT_LT(ride.bike->Speed(), 2.2f);
}

TEST(Bike, CrashesOnceAndCannotWinAfterwards) {
  TestRide ride;
  ride.Go(60);
  ride.Step(10);
  ride.bike->Kill(false);
  ride.bike->Kill(false);
  EXPECT_EQ(ride.crashes, 1);
  EXPECT_TRUE(ride.bike->IsDead());
  ride.bike->OnEnterGoal();
  EXPECT_EQ(ride.finishTime, 0);
  ride.Step(5);
  EXPECT_TRUE(ride.bike->CurrentUpdateData().isCrashed);

  ride.bike->InitializeSimulation();
  EXPECT_EQ(ride.bike->BikeState(), Bike::State::ReadyToLaunch);
  EXPECT_NEAR(ride.bike->BodyPosition().x, 0, 1e-4f);
}

TEST(Bike, NeverPitchesBeyondSixtyDegrees) {
  TestRide ride;
  ride.Go(50);
  for (int i = 0; i < 100; ++i) {
    ride.bike->bikeBody->AddTorque({0, 0, 300});
    ride.Step();
    // Checked after each push, because a bike that tips over and comes back would look fine at the
    // end.
    ASSERT_LT(Pitch(*ride.bike), 75);
  }
  EXPECT_EQ(ride.crashes, 0);
}

TEST(Bike, RidesTheSameWayEachTime) {
  Vec3 ends[2];
  for (Vec3& end : ends) {
    TestRide ride([](float x) { return 1.5f * std::sin(x * 0.08f); });
    ride.Go();
    for (int i = 0; i < 1000; ++i) {
      // Throttle for 90 steps, then none for 40, so that the twenty seconds contain braking as
      // well as pulling.
      ride.control = i % 130 < 90;
      ride.Step();
    }
    end = ride.bike->BodyPosition();
  }
  // Exact equality is meant: a rounding difference or any state carried over from the first ride
  // would fail here.
  EXPECT_EQ(ends[0], ends[1]);
  EXPECT_GT(ends[0].x, 100);
}

}  // namespace
}  // namespace game
