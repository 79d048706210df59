#include <gtest/gtest.h>

#include "game/race/bike/ghost_data.h"
#include "game/race/bike/ghost_recorder.h"
#include "game/race/bike/physics_mapping.h"
#include "game/race/ghost_player.h"
#include "tests/bike/test_ride.h"

namespace game {
namespace {

TEST(Ghost, FixedPointNumbersKeepTheirBits) {
  EXPECT_EQ(GhostDataPacket::Encode_Fix32(1.5f), 98303);
  EXPECT_EQ(GhostDataPacket::Encode_Fix32(-0.25f), -16385);
  EXPECT_EQ(GhostDataPacket::Decode_Fix32(GhostDataPacket::Encode_Fix32(40000)), -25536);
  EXPECT_EQ(GhostDataPacket::Encode_Fix16(-1), 0);
  EXPECT_EQ(GhostDataPacket::Encode_Fix16(0), 32767);
  EXPECT_EQ(GhostDataPacket::Encode_Fix16(1), 65535);
  EXPECT_EQ(GhostDataPacket::Encode_Fix16(0.5f), 49151);
  for (float value : {0.0f, 123.456f, -77.7f, 1400.25f})
    EXPECT_NEAR(GhostDataPacket::Decode_Fix32(GhostDataPacket::Encode_Fix32(value)), value, 2e-4f);
}

TEST(Ghost, ARideComesBackAsItWas) {
  TestRide ride;
  ride.Go();
  for (int i = 0; i < 500; ++i) {
    ride.control = i % 100 < 70;
    ride.Step();
  }
  const std::vector<BikeSnapshot>& recorded = GhostRecorder::RawData();
  ASSERT_EQ(recorded.size(), 100u);
  std::vector<uint8_t> bytes = GhostData(recorded, 10000).ConvertToRawBinary();
  EXPECT_EQ(bytes.size(), 20 + 86 * 100 + 88u);

  std::optional<GhostData> ghost = GhostData::Read(bytes);
  ASSERT_TRUE(ghost);
  EXPECT_EQ(ghost->score, 10000);
  ASSERT_EQ(ghost->keyframes.size(), recorded.size());
  for (size_t i = 0; i < recorded.size(); ++i) {
    const BikeSnapshot &a = recorded[i], &b = ghost->keyframes[i];
    EXPECT_LT(Distance(a.physicsPosition, b.physicsPosition), 1e-3f);
    EXPECT_LT(Angle(a.physicsOrientation, b.physicsOrientation.Normalized()), 0.1f);
    EXPECT_EQ(a.throttleEngaged, b.throttleEngaged);
    EXPECT_EQ(a.frontWheelAirborne, b.frontWheelAirborne);
  }
  BikeSnapshot between = GhostPlayer::BlendKeyframes(ghost->keyframes[40], ghost->keyframes[41], 0.25f);
  EXPECT_NEAR(between.physicsPosition.x,
              0.75f * ghost->keyframes[40].physicsPosition.x + 0.25f * ghost->keyframes[41].physicsPosition.x,
              1e-4f);
}

TEST(Ghost, DamagedOnesAreRefused) {
  std::vector<BikeSnapshot> frames(3);
  frames[1].trick = 5;
  std::vector<uint8_t> good = GhostData(frames, 1234, {500, 900}).ConvertToRawBinary();
  ASSERT_TRUE(GhostData::Read(good));
  EXPECT_EQ(GhostData::Read(good)->checkpointTimes, (std::vector{500, 900}));
  EXPECT_EQ(GhostData::Read(good)->keyframes[1].trick, 5);

  for (size_t size = 0; size < good.size(); ++size)
    EXPECT_FALSE(GhostData::Read(std::span(good).first(size))) << size << " bytes";
  auto with = [&](size_t offset, uint8_t value) {
    std::vector<uint8_t> bad = good;
    for (size_t i = 0; i < 4; ++i) bad[offset + i] = value;
    return GhostData::Read(bad);
  };
  EXPECT_FALSE(with(4, 0)) << "no snapshots a second";
  EXPECT_FALSE(with(12, 0x7f)) << "too many checkpoints";
  EXPECT_FALSE(with(12, 0xff)) << "a negative number of them";
  EXPECT_FALSE(with(24, 0x7f)) << "too many snapshots";
}

TEST(Ghost, AScrubThatStartsAgainRunsOutFirst) {
  struct Case {
    float a, b, t, result;
  };
  for (const Case& c : {Case{0.2f, 0.4f, 0.5f, 0.3f},
                        {0.9f, 0.1f, 0, 0.9f},
                        {0.9f, 0.1f, 0.25f, 0.95f},
                        {0.9f, 0.1f, 0.5f, 0}})
    EXPECT_NEAR(GhostPlayer::Mix_Progress(c.a, c.b, c.t), c.result, 1e-5f);
}

}  // namespace
}  // namespace game
