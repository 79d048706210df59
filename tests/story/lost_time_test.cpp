/*
 * Records simulated rides and checks which part of the race LostTime blames for the difference
 * between two of them. Each loser rides like the winner but for one habit, so the expected answer
 * is known. The last cases compare the winner with himself and with a copy of his ride that starts
 * late.
 */
#include "game/race/results/lost_time.h"

#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/race/autopilot/simulated_race.h"
#include "game/race/bike/ghost_recorder.h"

namespace {

using game::LostTime;
using Rider = game::SimulatedRider;
using enum LostTime::Where;

// Returns the recording by value, so the next ride can't change it. A failed arrival is only
// noted, because gtest's ASSERT macros can't be used in a function that returns a value.
std::vector<game::BikeSnapshot> Ride(const Rider::Habits& habits) {
  game::PhysicsMapperInput bike;
  bike.SetStatsForTutorial(35);
  EXPECT_TRUE(game::SimulatedRace::Run("TRACK_DESERT_LOW_1", bike, habits).Arrived()) << habits.name;
  return game::GhostRecorder::RawData();
}

TEST(LostTime, ALoserHearsOfWhatHeDidWorseThanTheWinner) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  ASSERT_TRUE(game::ReadShippedTables());
  const auto winner =
      Ride({"winner", Rider::InCorners::Slides, Rider::InTheAir::Aims, false, false, 0.12f, 1});
  const struct {
    Rider::Habits habits;
    LostTime::Where most;
  } kLosers[] = {
      {{"never lets go in bends", Rider::InCorners::Holds, Rider::InTheAir::Aims, false, false, 0.12f, 1},
       Bends},
      {{"never lets go in the air", Rider::InCorners::Slides, Rider::InTheAir::Holds, false, false, 0.12f, 1},
       Jumps},
      {{"never presses down", Rider::InCorners::Slides, Rider::InTheAir::LetsGo, false, false, 0.12f, 1},
       Jumps}};
  for (const auto& loser : kLosers) {
    const auto ride = Ride(loser.habits);
    const auto lost = LostTime::Between(ride, winner);
    ASSERT_TRUE(lost) << loser.habits.name;
    EXPECT_EQ(lost->where, loser.most) << loser.habits.name << ", " << lost->seconds << " s";
    // There are ten snapshots to a second, so this is the length of the ride, which the loss must
    // stay below.
    EXPECT_LT(lost->seconds, static_cast<float>(ride.size()) / 10);
  }
  EXPECT_FALSE(LostTime::Between(winner, winner));

  auto late = winner;  // he stands for two seconds
  // 20 copies of the first snapshot make the 2 s.
  late.insert(late.begin(), 20, winner.front());
  const auto lost = LostTime::Between(late, winner);
  ASSERT_TRUE(lost);
  EXPECT_EQ(lost->where, Start);
  EXPECT_NEAR(lost->seconds, 2, 0.1);
  // With false the start is left out, and the rides are otherwise the same, so nothing remains to
  // report.
  EXPECT_FALSE(LostTime::Between(late, winner, false)) << "where nobody can do anything about it";
}

}  // namespace
