/*
 * Plays jumps and corners with a scripted finger and compares what the ride reports, how long it
 * takes and how fast it leaves. A trigger offers a scrub, a trick or a corner; letting go and
 * pressing again is the gesture that accepts it, and the order of those two is what the helpers
 * control. Fly runs one jump and Ride one corner from start to finish, each on a fresh ride, so
 * their results can be set against each other. What the game announces on the way gathers in told.
 */
#include <gtest/gtest.h>

#include "game/race/track/riding_triggers.h"
#include "tests/bike/test_ride.h"

namespace game {
namespace {

constexpr float kSlope = 90;  // metres

// A ramp from 40 m to 50 m, a table behind it, and a slope down from 60 m on.
float Jump(float x) {
  // The ramp steepens up to the lip, where it climbs 2 x 10 x 2.4 / 100 = 0.48 per metre, about 26
  // degrees. The level table behind it makes the bike leave the ground.
  constexpr float kTop = 2.4f;
  if (x < 40) return 0;
  if (x < 50) return (x - 40) * (x - 40) * kTop / 100;
  return x < 60 ? kTop : x < 60 + kSlope ? kTop * (60 + kSlope - x) / kSlope : 0;
}

enum class Deed { Nothing, Scrub, ShortTrick, LongTrick };

struct Plan {
  Deed deed = Deed::Nothing;
  // With 50 the zone reaches to 140 m. Moved to 85, it meets the same flight near its start, and
  // at 200 not at all.
  float landingFrom = 50;  // a free flight ends in the middle of this zone
  // Steps without the finger before it presses again. With 0 the finger is never up, so there is
  // no gesture.
  int stepsReleased = 5;   // before the lip
  bool landingBoosts = true;
};

struct Flight {
  Told told;
  // The first speed is taken at touchdown, the second 40 steps later, when boost or penalty has
  // had its effect.
  float seconds = 0, speed = 0, speedAfterwards = 0;
  int crashes = 0;
};

// One jump, in the order the game needs: choose the trick, start, enter the trigger on the ramp,
// let go and press again before the lip, then fly without throttle. The triggers are left once the
// bike is in the air.
Flight Fly(const Plan& plan) {
  TestRide ride(Jump, 400);
  MakeTrack(400, plan.landingFrom, plan.landingFrom + kSlope);
  ride.landingBoosts = plan.landingBoosts;
  bool tricks = plan.deed == Deed::ShortTrick || plan.deed == Deed::LongTrick;
  // The short trick is over well before the landing, while four seconds outlast the flight.
  BikeTrick trick{.animationIndex = 1, .tier = 1, .duration = plan.deed == Deed::LongTrick ? 4.0f : 0.4f};
  if (tricks) ride.bike->SelectTrick(&trick);
  Object& mark = Object::Make("Mark");
  ride.Go(62);
  ride.control = true;
  ride.Until([&] { return ride.bike->BodyPosition().x > 40; });
  if (plan.deed == Deed::Scrub) mark.Add<ScrubTrigger>().EnterTrigger(*ride.bike);
  if (tricks) mark.Add<TrickTrigger>().EnterTrigger(*ride.bike);
  ride.control = false;
  // The trigger is already entered here, so the release and the press that follows both fall
  // inside its stretch.
  ride.Step(plan.stepsReleased);
  ride.control = true;
  ride.Until([&] { return ride.bike->Airborne(); });
  ride.bike->OnExitScrub();
  ride.bike->OnExitTrick();
  ride.control = false;
  Flight flight;
  flight.seconds = ride.Until([&] { return !ride.bike->Airborne(); }, 5);
  flight.speed = ride.bike->Speed();
  ride.control = true;
  ride.Step(40);
  flight.speedAfterwards = ride.bike->Speed();
  flight.told = ride.told;
  flight.crashes = ride.crashes;
  return flight;
}

TEST(Moves, TheTrackHoldsTheThrottleUntilTheLip) {
  TestRide ride(Jump, 400);
  ride.Go(62);
  ride.control = true;
  ride.Until([&] { return ride.bike->BodyPosition().x > 38; });
  Object& mark = Object::Make("Mark");
  mark.Add<ForceThrottleTrigger>().EnterTrigger(*ride.bike);
  mark.Add<ScrubTrigger>().EnterTrigger(*ride.bike);
  ride.control = false;
  ride.Step(5);
  // The finger is up, yet the throttle counts as down for as long as the track holds it. That must
  // not pass for the press that completes a gesture, as the last check shows.
  EXPECT_TRUE(ride.bike->ControlDown());
  ride.Until([&] { return ride.bike->Airborne(); });
  ride.Step();
  EXPECT_FALSE(ride.bike->ControlDown());
  EXPECT_FALSE(ride.bike->ScrubEngaged()) << "letting go alone is no gesture";
}

TEST(Moves, LandingZonesPayByTheAim) {
  // The three flights are alike and differ in where the zone lies, so the differences in speed
  // afterwards come from the landing's reward or penalty.
  Flight middle = Fly({}), top = Fly({.landingFrom = 85}), outside = Fly({.landingFrom = 200});
  ASSERT_EQ(middle.told.landings.size(), 1u);
  ASSERT_EQ(top.told.landings.size(), 1u);
  EXPECT_GT(middle.told.landings[0], 0.85f);
  EXPECT_LT(top.told.landings[0], 0.3f);
  EXPECT_EQ(middle.told.trails, 1);
  EXPECT_EQ(top.told.trails, 0);
  EXPECT_TRUE(outside.told.landings.empty());
  EXPECT_GT(middle.speedAfterwards, top.speedAfterwards + 8);
  EXPECT_GT(top.speedAfterwards, outside.speedAfterwards + 3);
  EXPECT_EQ(middle.crashes + top.crashes + outside.crashes, 0);
  EXPECT_NEAR(middle.told.bigAir, 2 * middle.seconds, 0.1f) << "flights count double";

  Flight lesson = Fly({.landingBoosts = false});
  EXPECT_TRUE(lesson.told.landings.empty());
  // Without landing boosts the bike also keeps the speed that a landing outside the zone would
  // cost.
  EXPECT_GT(lesson.speedAfterwards, outside.speedAfterwards) << "no boost, but no penalty either";
}

TEST(Moves, ScrubsAreShorterAndFaster) {
  Flight plain = Fly({}), scrub = Fly({Deed::Scrub});
  EXPECT_EQ(scrub.told.scrubs, 1);
  EXPECT_GT(scrub.told.scrub, 0.9f);
  EXPECT_TRUE(scrub.told.scrubCanceled) << "the landing's message takes over";
  EXPECT_LT(scrub.told.bigAir, 0.1f) << "a scrub is no big air";
  EXPECT_LT(scrub.seconds, plain.seconds);
  EXPECT_GT(scrub.speed, plain.speed + 3);
  EXPECT_EQ(scrub.crashes, 0);
  EXPECT_EQ(Fly({.deed = Deed::Scrub, .stepsReleased = 0}).told.scrubs, 0) << "holding is no gesture";
}

TEST(Moves, TricksPayWhenTheyAreOverInTime) {
  Flight done = Fly({Deed::ShortTrick}), late = Fly({Deed::LongTrick});
  EXPECT_EQ(done.told.tricks, 1);
  EXPECT_EQ(done.told.trickLandings, 1);
  EXPECT_EQ(done.told.trails, 1);
  EXPECT_TRUE(done.told.landings.empty()) << "the trick pays instead";
  // Half a unit of speed is left as tolerance, since the two flights are not identical.
  EXPECT_GE(done.speedAfterwards, Fly({}).speedAfterwards - 0.5f) << "and no less than the best landing";
  EXPECT_EQ(done.crashes, 0);
  EXPECT_EQ(late.told.tricks, 1);
  // The trick had begun but was still running at touchdown, and that is a crash.
  EXPECT_EQ(late.crashes, 1);
}

// Over a step down into a marked zone, with the gesture made in the air.
TEST(Moves, AGestureInTheAirWaitsForTheGround) {
  // A low step and a high one: the fall after the gesture is brief in one case and long in the
  // other.
  for (float step : {0.55f, 3.0f}) {
    TestRide ride([=](float x) { return x < 30 ? step : 0; }, 300);
    ride.Go(70);
    ride.control = true;
    ride.Until([&] { return ride.bike->Airborne(); });
    ride.control = false;
    ride.Step();
    Object::Make("Mark").Add<ScrubTrigger>().EnterTrigger(*ride.bike);
    // The finger was lifted before the trigger was entered, so this press comes in mid-air. The
    // scrub has to be remembered and begin after touchdown.
    ride.control = true;
    ride.Step();
    EXPECT_EQ(ride.told.scrubs, 0) << "too high yet";
    ASSERT_NE(ride.Until([&] { return ride.told.scrubs > 0; }, 2), -1) << step;
    EXPECT_FALSE(ride.bike->Airborne()) << step;
    ride.Step(50);
    EXPECT_EQ(ride.crashes, 0) << step;
  }
}

// A fast bike leaves a crest before the lip without rising from the road, yet long enough to be judged.
TEST(Moves, AGestureLateInASkimWaitsForTheGround) {
  // Each count of steps puts the gesture at another moment of the skim, from 0.1 to 0.22 seconds
  // after take-off. Every one must lead to exactly one scrub, neither lost nor doubled.
  for (int steps = 5; steps <= 11; ++steps) {
    TestRide ride([](float x) { return 0.2f * x - 0.085f * std::max(x - 8, 0.0f); }, 200);
    ride.Go();
    // 6 up for 30 forward is exactly the first slope of 0.2. Behind 8 m the road climbs by 0.115
    // per metre, so the bike lifts off gently there.
    ride.bike->SetSystemVelocity({30, 6, 0});
    ride.control = true;
    ASSERT_NE(ride.Until([&] { return ride.bike->Airborne(); }, 1), -1);
    ride.control = false;
    ride.Step(steps);
    Object::Make("Mark").Add<ScrubTrigger>().EnterTrigger(*ride.bike);
    ride.control = true;
    ride.Step(50);
    EXPECT_EQ(ride.told.scrubs, 1) << steps;
    EXPECT_EQ(ride.crashes, 0) << steps;
  }
}

TEST(Moves, GaugesEmptyWhenTheRideIsOver) {
  for (bool crash : {true, false}) {
    TestRide ride;
    BikeTrick trick{.animationIndex = 1};
    ride.bike->SelectTrick(&trick);
    ride.Go(70);
    // Begun directly, without trigger or gesture, so that both gauges are filling when the ride
    // ends.
    ride.bike->ForceBeginScrub();
    ride.bike->ForceBeginTrick();
    ride.Step(10);
    ASSERT_GT(std::min(ride.told.scrub, ride.told.trick), 0.1f);
    crash ? ride.bike->Kill(false) : ride.bike->OnEnterGoal();
    // Forgets what was reported so far. A gauge that still ran after the crash or the goal would
    // fill these values again.
    ride.told = {};
    ride.Step(10);
    EXPECT_EQ(ride.told.scrub + ride.told.trick, 0) << crash;
  }
}

struct Turn {
  Told told;
  bool boost = false;
  float seconds = 0;  // until well behind the corner
};

// Through a left-hand corner; the finger is up between two shares of it.
Turn Ride(float releaseAt, float pressAt, float speed = 70, bool cornering = true) {
  TestRide ride([](float) { return 0.0f; }, 600);
  ride.cornering = cornering;
  // The landing zone lies far behind the 120 m that are ridden, so it cannot add to speed or
  // reports.
  MakeTrack(600, 590, 599);
  auto& corner = Object::Make("Corner").Add<CornerLeaningTrigger>();
  corner.object().SetPosition({1, 0, 0});
  corner.apexDistance = 30;
  corner.endDistance = 60;
  corner.maxLeanAngle = 30;
  ride.Go(speed);
  corner.EnterTrigger(*ride.bike);
  Turn turn;
  ride.Until([&] {
    float progress = ride.bike->CornerProgress();
    ride.control = progress < releaseAt || progress > pressAt;
    // The boost may end before the corner does, so it is noted if it was on at any step.
    turn.boost |= ride.bike->CornerBoostEngaged();
    return !ride.bike->InCorner();
  });
  // The time is taken at 120 m, beyond the corner, so that the speed carried out of it counts too.
  ride.Until([&] { return ride.bike->BodyPosition().x > 120; });
  turn.seconds = ride.bike->RaceTime();
  turn.told = ride.told;
  return turn;
}

TEST(Moves, CornersWantTheFingerUpAndDownAgain) {
  // The early release is forgiven but drifts less; the late and brief one gives the fuller drift,
  // the trail and the best time. Never letting go overshoots and costs more than a second.
  Turn held = Ride(1, 1), timid = Ride(0, 0.4f), bold = Ride(0.4f, 0.44f);
  EXPECT_EQ(held.told.overshoots, 1);
  EXPECT_FALSE(held.boost);
  EXPECT_TRUE(timid.boost && bold.boost);
  EXPECT_EQ(timid.told.overshoots + bold.told.overshoots, 0);
  EXPECT_LT(timid.told.drift, 0.9f);
  EXPECT_GT(bold.told.drift, 0.976f) << "three stars can be had";
  EXPECT_EQ(timid.told.trails, 0);
  EXPECT_EQ(bold.told.trails, 1);
  EXPECT_GT(held.seconds, timid.seconds + 1);
  EXPECT_GT(timid.seconds, bold.seconds + 0.2f);
}

TEST(Moves, LessonsWithoutSlidesDontCrawlThroughCorners) {
  Turn lesson = Ride(1, 1, 70, false);
  EXPECT_EQ(lesson.told.overshoots, 0);
  EXPECT_FALSE(lesson.boost);
  // The average over the whole 120 m: they must be done within about 6.6 seconds, though the bike
  // enters at 70 and never lets go.
  EXPECT_GT(120 / lesson.seconds * 3.6f, 65) << "km/h";
}

TEST(Moves, ACornerEnteredAtACrawlGivesNothing) {
  // The finger is lifted and pressed as in a good corner, so the low entry speed of 15 alone makes
  // the difference.
  Turn slow = Ride(0.1f, 0.15f, 15);
  EXPECT_TRUE(slow.told.driftCanceled);
  EXPECT_FALSE(slow.boost);
}

}  // namespace
}  // namespace game
