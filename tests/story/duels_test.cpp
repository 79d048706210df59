/*
 * Has simulated riders with different habits race the tutorial's levels and compares their times
 * with the opponents' rides that the server would choose. Lead does this for one race and is
 * positive when the rider wins, so each test is a statement about its sign and size. The last test
 * follows the bike step by step instead, and checks how early the corner's stripes warn.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/race/autopilot/simulated_race.h"
#include "game/race/feedback/control_feedback_material.h"
#include "server/riders/duels.h"

namespace {

using Rider = game::SimulatedRider;

struct Race {
  const char *id, *level;
  float bikeQuality;  // as the tutorial has it
};
// The rematch is on the level of the race before it, with a better bike.
constexpr Race kFirst{"RACE_1", "Desert_low_04_FTUE1", 30},
    kMeantToBeLost{"RACE_2", "Desert_low_04_FTUE2", 30}, kRematch{"RACE_3", "Desert_low_04_FTUE2", 35};

// A new player's races against The Dog and Dalen.
class TutorialDuels : public testing::Test {
 protected:
  // The tables come first, since the bike's stats and the race are worked out afterwards; a
  // failure here skips the test's body.
  void SetUp() override { ASSERT_TRUE(game::ReadShippedTables()); }

  // Seconds before the opponent.
  float Lead(const Race& race, const Rider::Habits& habits, int lostTries = 0) {
    game::PhysicsMapperInput bike;
    bike.SetStatsForTutorial(race.bikeQuality);
    const game::SimulatedRace ride = game::SimulatedRace::Run(race.level, bike, habits);
    EXPECT_TRUE(ride.Arrived()) << race.id << ", " << habits.name;
    // The server's time is in milliseconds. An opponent's 62000 against a ride of 60.5 s gives
    // 1.5.
    return static_cast<float>(duels.TimeOf(duels.RideIn(race.id, lostTries))) / 1000 - ride.time;
  }

  engine::Engine engine{{.headless = true, .content = CONTENT_DIR}};
  server::Duels duels{CONTENT_DIR "/generated/ghosts"};
};

TEST_F(TutorialDuels, BeginnersWinTheFirstOneAndTheRematch) {
  constexpr Rider::Habits kBeginners[] = {
      Rider::kPlain,
      {"slow", Rider::InCorners::Eases, Rider::InTheAir::LetsGo, false, false, 0.4f},
      {"slower", Rider::InCorners::Eases, Rider::InTheAir::LetsGo, false, false, 0.5f},
      {"never lets go in the air", Rider::InCorners::Eases, Rider::InTheAir::Holds, false, false, 0.3f}};
  for (const Race& race : {kFirst, kRematch})
    for (const Rider::Habits& habits : kBeginners) {
      const float lead = Lead(race, habits);
      EXPECT_GT(lead, 0) << race.id << ", " << habits.name;
      // The win must also be a close one, or the opponent would be out of sight.
      EXPECT_LT(lead, 5) << race.id << ", " << habits.name;
    }
}

TEST_F(TutorialDuels, WhoeverNeverLetsGoOfTheThrottleLosesButNotForEver) {
  for (const Race& race : {kFirst, kRematch}) {
    EXPECT_LT(Lead(race, Rider::kCareless), 0) << race.id;
    // After 100 lost tries the server's choice of ride must be one that even this rider beats.
    EXPECT_GT(Lead(race, Rider::kCareless, 100), 0) << race.id;
  }
}

TEST_F(TutorialDuels, TheSecondOneIsLostInSightOfTheWinner) {
  // Neither good riding nor 100 lost tries may win this race, while a plain rider must stay within
  // 7 s.
  EXPECT_LT(Lead(kMeantToBeLost, Rider::kGood, 100), -1);
  EXPECT_GT(Lead(kMeantToBeLost, Rider::kPlain), -7);
}

// "Let go at red", his mentor says, and nobody's thumb does that at once.
TEST_F(TutorialDuels, TheStripesAreRedHalfASecondBeforeItIsTooLate) {
  game::ControlFeedbackMaterial look;
  engine::Object& mark = engine::Object::Instantiate("race/mark-corner");
  // Taken over before the mark is destroyed, as every step of the races below needs it.
  look.gradient = mark.Find<game::ControlFeedbackMaterial>()->gradient;
  mark.DestroyNow();
  auto isRed = [&](float overflow) {
    const engine::Color stripe = look.GradientAt(overflow);
    return stripe.r > 0.9f && stripe.g < 0.25f && stripe.b < 0.25f;
  };
  for (const Race& race : {kFirst, kRematch}) {
    game::PhysicsMapperInput bike;
    bike.SetStatsForTutorial(race.bikeQuality);
    int bends = 0, redFor = 0;  // physics steps
    bool drifts = false;
    game::SimulatedRace::Run(race.level, bike, Rider::kCareless, [&](const game::Bike& ride) {
      // exchange keeps the new state and returns the old, so the step at which the corner is lost
      // shows as true turning false.
      const bool before = std::exchange(drifts, ride.CurrentUpdateData().cornerBoostable);
      if (before && !drifts) {  // too fast
        ++bends;
        // 25 physics steps in a row are the half second.
        EXPECT_GE(redFor, 25) << race.id << ", bend " << bends;
      }
      // Counted after the check, so the check sees the steps before this one. A step that isn't
      // red starts the count again.
      redFor = drifts && isRed(ride.CornerOverflow()) ? redFor + 1 : 0;
    });
    // The check above only runs when a bend is missed, so a ride without any would prove nothing.
    EXPECT_GE(bends, 2) << race.id;
  }
}

}  // namespace
