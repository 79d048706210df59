/*
 * Records rides as snapshots, turns them into bytes and back, and replays them. A snapshot is
 * taken at every fifth physics step, ten a second, and the player fills the steps between by
 * blending two neighbours. The byte layout is checked number by number, and damaged or shortened
 * data must give no ghost at all. Times are kept in milliseconds.
 */
#include <gtest/gtest.h>

#include "game/data/races/ghost_data.h"
#include "game/data/races/ghosts.h"
#include "game/race/bike/ghost_recorder.h"
#include "game/race/bike/physics_mapping.h"
#include "game/race/ghosts/ghost_player.h"
#include "tests/bike/test_ride.h"

namespace game {
namespace {

TEST(Ghost, FixedPointNumbersKeepTheirBits) {
  // The high 16 bits hold the number rounded down, the low 16 the fraction times 65535, cut off.
  // 1.5 gives 65536 + 32767 = 98303; -0.25 is -1 plus 0.75, so -65536 + 49151 = -16385.
  EXPECT_EQ(GhostDataPacket::Encode_Fix32(1.5f), 98303);
  EXPECT_EQ(GhostDataPacket::Encode_Fix32(-0.25f), -16385);
  // The whole part has 16 bits with a sign, so 40000 wraps round to 40000 - 65536.
  EXPECT_EQ(GhostDataPacket::Decode_Fix32(GhostDataPacket::Encode_Fix32(40000)), -25536);
  // The range from -1 to 1 is spread over 0 to 65535 and cut off: 0 falls on 32767.5 and becomes
  // 32767.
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
  std::vector<uint8_t> bytes =
      GhostData(recorded, 10000).ConvertToRawBinary(PhysicsMapper::VerificationData());
  // A header of five 32-bit numbers, 86 bytes for each snapshot, and 88 bytes of physics values at
  // the end.
  EXPECT_EQ(bytes.size(), 20 + 86 * 100 + 88u);

  std::optional<GhostData> ghost = GhostData::Read(bytes);
  ASSERT_TRUE(ghost);
  EXPECT_EQ(ghost->score, 10000);
  ASSERT_EQ(ghost->keyframes.size(), recorded.size());
  for (size_t i = 0; i < recorded.size(); ++i) {
    const BikeSnapshot &a = recorded[i], &b = ghost->keyframes[i];
    EXPECT_LT(Distance(a.physicsPosition, b.physicsPosition), 1e-3f);
    // Each part of the orientation is rounded to 16 bits, so what is read no longer has a length
    // of exactly 1.
    EXPECT_LT(Angle(a.physicsOrientation, b.physicsOrientation.Normalized()), 0.1f);
    EXPECT_EQ(a.throttleEngaged, b.throttleEngaged);
    EXPECT_EQ(a.frontWheelAirborne, b.frontWheelAirborne);
  }
  BikeSnapshot between = GhostPlayer::BlendKeyframes(ghost->keyframes[40], ghost->keyframes[41], 0.25f);
  EXPECT_NEAR(between.physicsPosition.x,
              0.75f * ghost->keyframes[40].physicsPosition.x + 0.25f * ghost->keyframes[41].physicsPosition.x,
              1e-4f);
}

// Other programs read these bytes too.
TEST(Ghost, EveryNumberHasItsPlaceInTheFile) {
  BikeSnapshot s;
  s.physicsPosition = {1, 2, 3};
  s.linearVelocity = {4, 5, 6};
  s.frontWheelAltitude = 7;
  s.frontWheelMapForward = {8, 9, 10};
  s.rearWheelAltitude = 11;
  s.rearWheelMapForward = {12, 13, 14};
  s.leanAmount = 15;
  s.scrubProgress = 0.5f;
  s.scrubAmplitude = 1;
  s.horizontalOffset = 16;
  s.cornerPenaltyThreshold = 17;
  s.driftAmount = 18;
  s.rearWheelAirborne = s.throttleEngaged = s.isCrashed = true;
  // The trick number has six bits in the file, so 64 + 3 comes out as the 3 in the last number
  // below.
  s.trick = 64 + 3;
  std::vector<uint8_t> bytes = GhostData({s}, 1234).ConvertToRawBinary();
  ASSERT_EQ(bytes.size(), 20 + 86u) << "no bike was mapped, so nothing follows";
  std::vector<int> shorts;
  // The low byte comes first, and a 32-bit number becomes two entries, low half first: a position
  // of 1 reads as 0, 1.
  for (size_t i = 0; i < bytes.size(); i += 2) shorts.push_back(bytes[i] | bytes[i + 1] << 8);
  // clang-format off
  EXPECT_EQ(shorts, (std::vector{5, 0,  10, 0,  1234, 0,  0, 0,  1, 0,
                                 0, 1, 0, 2, 0, 3,  32767, 32767, 32767, 65535,  0, 4, 0, 5, 0, 6,
                                 0, 7,  0, 8, 0, 9, 0, 10,  0, 11,  0, 12, 0, 13, 0, 14,
                                 0, 15,  49151, 65535,  0, 16,  0, 17,  0, 18,  3 << 10 | 512 | 16 | 2}));
  // clang-format on
}

TEST(Ghost, ReplaysExactlyAtEachSnapshotAndInAStraightLineBetween) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  std::vector<BikeSnapshot> ride(900);
  for (size_t i = 0; i < ride.size(); ++i) {
    // The height runs from 0 to 6 and drops back, so a path that rounded the corners would miss
    // the straight line. Three metres per snapshot fit the velocity of 30 m/s.
    ride[i].physicsPosition = {3.0f * static_cast<float>(i), static_cast<float>(i % 7), 0};
    ride[i].linearVelocity = {30, 0, 0};
  }
  GhostData ghost = *GhostData::Read(GhostData(ride, 90000).ConvertToRawBinary());
  auto& player = Object::Make("Ghost").Add<GhostPlayer>();
  player.visualTemplate = "nothing";
  player.Initialize(ghost, std::make_shared<OpponentData>());
  EXPECT_EQ(player.Score(), 90);
  player.Launch();
  // Five steps for each gap between snapshots. The first step after the launch shows snapshot 0
  // itself, so step 7 is expected two fifths of the way from snapshot 1 to 2.
  for (size_t step = 0; step < 5 * (ride.size() - 1); ++step) {
    player.OnPhysicsStep();
    Vec3 expected = Lerp(ride[step / 5].physicsPosition, ride[step / 5 + 1].physicsPosition,
                         static_cast<float>(step % 5) / 5);
    ASSERT_LT(Distance(player.CurrentUpdateData().physicsPosition, expected), 1e-3f) << "step " << step;
  }
  // Two seconds past the last snapshot: one of coasting adds the 30 m, and in the other the ghost
  // must already stand.
  for (int step = 0; step < 100; ++step) player.OnPhysicsStep();
  EXPECT_FALSE(player.Running());
  EXPECT_NEAR(player.CurrentUpdateData().physicsPosition.x, ride.back().physicsPosition.x + 30, 1)
      << "it coasts for a second";
}

TEST(Ghost, TricksSwitchAtTheHalfAndCrashesLate) {
  BikeSnapshot a, b;
  b.trick = 2;
  b.isCrashed = b.boosting = true;
  EXPECT_EQ(GhostPlayer::BlendKeyframes(a, b, 0.49f).trick, 0);
  EXPECT_EQ(GhostPlayer::BlendKeyframes(a, b, 0.5f).trick, 2);
  EXPECT_FALSE(GhostPlayer::BlendKeyframes(a, b, 0.89f).isCrashed);
  EXPECT_TRUE(GhostPlayer::BlendKeyframes(a, b, 0.9f).isCrashed);
  // Boosting is not taken over from the later snapshot, even at the very end of the blend.
  EXPECT_FALSE(GhostPlayer::BlendKeyframes(a, b, 1).boosting);
}

TEST(Ghost, DamagedOnesAreRefused) {
  std::vector<BikeSnapshot> frames(3);
  frames[1].trick = 5;
  // Two checkpoint times take 8 bytes behind the first 16, so here the number of snapshots stands
  // at byte 24 and the snapshots begin at 28.
  std::vector<uint8_t> good = GhostData(frames, 1234, {500, 900}).ConvertToRawBinary();
  ASSERT_TRUE(GhostData::Read(good));
  EXPECT_EQ(GhostData::Read(good)->checkpointTimes, (std::vector{500, 900}));
  EXPECT_EQ(GhostData::Read(good)->keyframes[1].trick, 5);

  for (size_t size = 0; size < good.size(); ++size)
    EXPECT_FALSE(GhostData::Read(std::span(good).first(size))) << size << " bytes";
  // Overwrites a whole 32-bit number with one repeated byte: 0x7f gives about 2.1 billion, 0xff
  // gives -1.
  auto with = [&](size_t offset, uint8_t value) {
    std::vector<uint8_t> bad = good;
    for (size_t i = 0; i < 4; ++i) bad[offset + i] = value;
    return GhostData::Read(bad);
  };
  EXPECT_FALSE(with(4, 0)) << "no snapshots a second";
  EXPECT_FALSE(with(12, 0x7f)) << "too many checkpoints";
  EXPECT_FALSE(with(12, 0xff)) << "a negative number of them";
  EXPECT_FALSE(with(24, 0x7f)) << "too many snapshots";
  // The orientation follows the 12 bytes of the position, and this hits its last two parts. Both
  // become nearly 0 like the first two, which leaves a rotation without length.
  EXPECT_FALSE(with(28 + 16, 0x80)) << "an orientation that is none";
  EXPECT_TRUE(with(0, 0x7f)) << "any version is read";
}

TEST(Ghost, AScrubThatStartsAgainRunsOutFirst) {
  struct Case {
    float a, b, t, result;
  };
  // Progress that is lower in the later snapshot belongs to a new scrub. From 0.9 to 0.1 it goes
  // on upwards, to 0.95 after a quarter where a plain mix gives 0.7, and is back at 0 halfway.
  for (const Case& c : {Case{0.2f, 0.4f, 0.5f, 0.3f},
                        {0.9f, 0.1f, 0, 0.9f},
                        {0.9f, 0.1f, 0.25f, 0.95f},
                        {0.9f, 0.1f, 0.5f, 0}})
    EXPECT_NEAR(GhostPlayer::Mix_Progress(c.a, c.b, c.t), c.result, 1e-5f);
}

}  // namespace
}  // namespace game
