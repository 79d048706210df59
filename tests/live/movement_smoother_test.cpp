/*
 * Checks two things: that a bike's state survives being packed into bytes, and that a shown bike
 * follows the packets heard about it. The smoother is driven as a game drives it: ReceivePacket
 * takes what has arrived, and Update runs once a frame with the frame's length and the clock in
 * milliseconds. The tests keep that clock themselves and compare only x, so the figures can be
 * worked out by hand.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <deque>

#include "engine/math/numbers.h"
#include "game/live/bike_stream.h"
#include "game/live/movement_smoother.h"

using namespace game;
using engine::Random;

namespace {

constexpr float kFrame = 1.0f / 60;

BikeSnapshot At(float x, float speed, int32_t time) {
  BikeSnapshot bike;
  bike.physicsPosition.x = x;
  bike.linearVelocity.x = speed;
  bike.timestamp = time;
  return bike;
}

// Adds as unsigned numbers because the clock may pass INT32_MAX, where signed addition would be
// undefined.
int32_t Later(int32_t time, int ms) {
  return static_cast<int32_t>(static_cast<uint32_t>(time) + static_cast<uint32_t>(ms));
}

TEST(BikeStream, CarriesEverythingButTheMomentOfTheSimulation) {
  BikeSnapshot bike = At(12, 30, 0);
  bike.physicsOrientation = {0, 1, 0, 0};
  bike.rearWheelAirborne = bike.trailEffectTriggered = true;
  bike.trick = 7;
  bike.cornerPenaltyThreshold = 4.5f;
  const auto read = BikeStream::Deserialize(BikeStream::Serialize(bike, 99));
  ASSERT_TRUE(read);
  // The moment read back is the one handed to Serialize, 99, not the bike's own 0.
  bike.timestamp = 99;
  EXPECT_EQ(engine::ToJson(*read), engine::ToJson(bike));

  EXPECT_EQ(BikeStream::SerializeBooleanBitmask(bike), 1 | 32768);
  BikeSnapshot front;
  front.frontWheelAirborne = true;
  EXPECT_EQ(BikeStream::SerializeBooleanBitmask(front), 2);
}

TEST(MovementSmoother, WorksOffASmallErrorAndLeapsOverALargeOne) {
  struct Case {
    float error, afterAQuarter, afterHalf;  // metres; seconds
  };
  for (const Case& each : {Case{2, 1, 2}, Case{3, 1.5f, 3}, Case{3.1f, 3.1f, 3.1f}}) {
    for (int32_t begin : {1000, INT32_MAX - 250}) {  // the second clock starts anew in between
      MovementSmoother smoother;
      int32_t now = begin;
      smoother.ReceivePacket(At(0, 0, now));
      auto pass = [&](float seconds) {
        float x = 0;
        // Stopping at half a frame keeps rounding from adding a step: 0.25 s gives 15 frames. The
        // clock moves on by 16 ms in each.
        for (float left = seconds; left > kFrame / 2; left -= kFrame) {
          now = Later(now, 1000 / 60);
          x = smoother.Update(kFrame, now)->physicsPosition.x;
        }
        return x;
      };
      EXPECT_EQ(pass(0.5f), 0);
      smoother.ReceivePacket(At(each.error, 0, Later(now, -100)));
      EXPECT_NEAR(pass(0.25f), each.afterAQuarter, 0.01f) << each.error;
      EXPECT_NEAR(pass(0.25f), each.afterHalf, 0.01f) << each.error;
      // Both passes took 480 ms, so this packet is 120 ms older than the last one and must change
      // nothing.
      smoother.ReceivePacket(At(50, 0, Later(now, -700)));  // overtaken by the last one
      EXPECT_NEAR(pass(0.25f), each.afterHalf, 0.01f) << each.error;
    }
  }
}

// 150 ms late, give or take 50, and one packet in twenty is lost.
TEST(MovementSmoother, FollowsABikeOverABadConnection) {
  Random::Seed(4);
  struct Packet {
    int32_t arrival;
    BikeSnapshot bike;
  };
  std::vector<Packet> underway;
  MovementSmoother smoother;
  float x = 0;
  std::vector<float> errors;
  for (int frame = 0; frame < 60 * 60; ++frame) {
    const auto now = static_cast<int32_t>(1000 * frame / 60);
    const float speed = 20 + 8 * std::sin(static_cast<float>(frame) * 0.01f);
    x += speed * kFrame;
    if (frame % 6 == 0 && Random::Range(0, 20) != 0)
      underway.push_back({now + Random::Range(100, 201), At(x, speed, now)});
    std::erase_if(underway, [&](const Packet& packet) {
      if (packet.arrival > now) return false;
      smoother.ReceivePacket(packet.bike);
      return true;
    });
    const auto shown = smoother.Update(kFrame, now);
    // The first second is left out, as packets need up to 200 ms to arrive. At 20 m/s a bike drawn
    // where a packet 150 ms old puts it would be 3 m behind, so these bounds demand looking ahead.
    if (frame > 60) errors.push_back(std::abs(shown->physicsPosition.x - x));
  }
  std::ranges::sort(errors);
  EXPECT_LT(errors[errors.size() / 2], 0.5f);
  EXPECT_LT(errors.back(), 2);
}

}  // namespace
