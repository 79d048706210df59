/*
 * Lets the server stretch or shorten recorded rides and reads the result with the game's own
 * reader. Each new snapshot is then compared with the moment of the original that it should show,
 * found by scaling its index with the ratio of the two times. Poses must agree, while velocities
 * grow or shrink with the pace.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/resources.h"
#include "game/data/races/ghost_data.h"
#include "game/race/ghosts/ghost_player.h"
#include "server/riders/recorded_ride.h"

namespace game {
namespace {

std::optional<GhostData> Read(const std::string& bytes) {
  return GhostData::Read({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
}

// The server has its own idea of the format. What it makes, the game must read as the same ride.
void ExpectTheSameRide(const GhostData& ridden, const GhostData& retimed) {
  // Above 1 when the new ride is shorter: at 94 % of the time it is about 1.064, so snapshot 100
  // shows what the original had at 106.4.
  const double speed = static_cast<double>(ridden.score) / retimed.score;
  // The last snapshot is left out, as the original needs one more behind the place looked up.
  for (size_t frame = 0; frame + 1 < retimed.keyframes.size(); ++frame) {
    SCOPED_TRACE(frame);
    const double place = static_cast<double>(frame) * speed;
    const BikeSnapshot &before = ridden.keyframes[static_cast<size_t>(place)],
                       &after = ridden.keyframes[static_cast<size_t>(place) + 1];
    const BikeSnapshot expected =
        GhostPlayer::BlendKeyframes(before, after, static_cast<float>(place - std::floor(place)));
    const BikeSnapshot& seen = retimed.keyframes[frame];
    // The game goes straight from snapshot to snapshot; the server follows the curve that their speeds tell
    // of.
    const float bend = (after.linearVelocity - before.linearVelocity).Length() / 8 / 10;
    ASSERT_LT((seen.physicsPosition - expected.physicsPosition).Length(), bend + 0.01f);
    ASSERT_NEAR(seen.linearVelocity.x, expected.linearVelocity.x * speed, 0.01);
    // The bike's own x axis may turn by up to about 26 degrees from the expected one, whose cosine
    // is 0.9.
    ASSERT_GT(Dot(seen.physicsOrientation * Vec3{1, 0, 0}, expected.physicsOrientation * Vec3{1, 0, 0}),
              0.9f);
    ASSERT_NEAR(seen.leanAmount, expected.leanAmount, 0.01f);
    ASSERT_NEAR(seen.horizontalOffset, expected.horizontalOffset, 0.01f);
    ASSERT_NEAR(seen.driftAmount, expected.driftAmount, 0.01f);
  }
}

TEST(RetimedRide, IsTheSameRideAtAnotherPace) {
  int rides = 0;
  for (const auto& file :
       std::filesystem::directory_iterator(CONTENT_DIR "/generated/ghosts/TRACK_CITY_HIGH_1")) {
    if (file.path().extension() != ".ghost") continue;
    ++rides;
    const std::string bytes = *ReadFile(file.path());
    const GhostData ridden = Read(bytes).value();
    for (int percent : {94, 106}) {
      SCOPED_TRACE(file.path().stem().string() + " in " + std::to_string(percent) + " % of its time");
      const int time = ridden.score * percent / 100;
      const std::optional<GhostData> retimed = Read(server::Retimed(bytes, time));
      ASSERT_TRUE(retimed);
      EXPECT_EQ(retimed->score, time);
      // A snapshot stands for 100 ms, so the count may be off by two.
      EXPECT_NEAR(static_cast<double>(retimed->keyframes.size()) * 100, time, 250);
      ExpectTheSameRide(ridden, *retimed);
    }
  }
  // A folder with no or few rides would otherwise pass without having compared much.
  EXPECT_GE(rides, 10);
}

}  // namespace
}  // namespace game
