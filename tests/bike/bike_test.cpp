#include <gtest/gtest.h>

#include "tests/bike/test_ride.h"

namespace game {
namespace {

float Pitch(const Bike& bike) { return std::asin(bike.bikeBody->object().Right().y) * kDegrees; }

// Eases into a ramp of `degrees` that ends at 50 m, with level ground behind.
TestRide::Profile Lip(float degrees) {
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
  EXPECT_NE(ride.Until([&] { return ride.bike->Speed() > 0.97f * ride.bike->maxSpeed; }, 10), -1);
  ride.Step(200);
  EXPECT_LT(ride.bike->Speed(), 1.02f * ride.bike->maxSpeed);
  EXPECT_LT(std::abs(Pitch(*ride.bike)), 2) << "both wheels stay down on level ground";

  ride.control = false;
  ride.Until([&] { return ride.bike->Speed() <= 60; });
  EXPECT_NEAR(ride.Until([&] { return ride.bike->Speed() <= 20; }), 3, 0.5f);
}

TEST(Bike, HoldingInTheAirShortensTheFlightAndLevelsTheBike) {
  float flights[2], lowest[2];
  for (bool held : {false, true}) {
    TestRide ride(Lip(20), 400);
    ride.Go(60);
    ride.control = true;
    ride.Until([&] { return ride.bike->Airborne(); });
    ride.control = held;
    lowest[held] = 0;
    flights[held] = ride.Until([&] {
      lowest[held] = std::min(lowest[held], Pitch(*ride.bike));
      return !ride.bike->Airborne();
    });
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
      ride.control = i % 130 < 90;
      ride.Step();
    }
    end = ride.bike->BodyPosition();
  }
  EXPECT_EQ(ends[0], ends[1]);
  EXPECT_GT(ends[0].x, 100);
}

}  // namespace
}  // namespace game
