#include <gtest/gtest.h>

#include "game/race/track/triggers.h"
#include "tests/bike/test_ride.h"

namespace game {
namespace {

// A straight track, 4 m wide, on which a range may be a landing zone.
void MakeTrack(float length, float landingFrom, float landingTo) {
  Object& root = Object::Make("Level", nullptr, false);
  Object& line = Object::Make("Line", &root);
  auto& spline = line.Add<TrackRootSpline>();
  for (int i = 0; i < 4; ++i) spline.points.push_back({length * static_cast<float>(i) / 3, 0, 0});
  spline.modes.resize(2);
  spline.metadataChannels = {{"Width", QBSpline::MetadataChannel::BlendMode::Linear, {4, 4}}};
  line.Add<SplineFollower>();
  auto& track = root.Add<TrackRoot>();
  track.features = {{TrackFeature::Type::Downhill, landingFrom / length, landingTo / length}};
  root.SetActive(true);
}

constexpr float kSlope = 45;  // metres

// A ramp from 40 m to 50 m, a table behind it, and a slope down from 60 m on.
float Jump(float x) {
  constexpr float kTop = 2.4f;
  if (x < 40) return 0;
  if (x < 50) return (x - 40) * (x - 40) * kTop / 100;
  return x < 60 ? kTop : x < 60 + kSlope ? kTop * (60 + kSlope - x) / kSlope : 0;
}

enum class Deed { Nothing, Scrub, ShortTrick, LongTrick };

struct Told : RidingFeedback {
  void Store(const FeedbackRecord& record) override { last = record; }
  void OnLandingBoost(float) override { landingBoost = true; }
  void OnTrickLanding() override { trickBoost = true; }
  FeedbackRecord last;
  bool landingBoost = false, trickBoost = false;
};

struct Flight {
  Told moments;
  float seconds = 0, speed = 0, speedAfterwards = 0;
  int crashes = 0;
};

Flight Fly(Deed deed, float landingFrom) {
  TestRide ride(Jump, 400);
  MakeTrack(400, landingFrom, landingFrom + kSlope);
  BikeTrick trick{.animationIndex = 1, .tier = 1, .duration = deed == Deed::LongTrick ? 4.0f : 0.4f};
  if (deed == Deed::ShortTrick || deed == Deed::LongTrick) ride.bike->SelectTrick(&trick);
  Object& mark = Object::Make("Mark");
  auto& scrub = mark.Add<ScrubTrigger>();
  auto& figure = mark.Add<TrickTrigger>();
  ride.Go(62);
  ride.control = true;
  ride.Until([&] { return ride.bike->BodyPosition().x > 40; });
  if (deed == Deed::Scrub) scrub.EnterTrigger(*ride.bike);
  if (deed != Deed::Scrub && deed != Deed::Nothing) figure.EnterTrigger(*ride.bike);
  ride.control = false;
  ride.Step(5);
  ride.control = true;
  ride.Until([&] { return ride.bike->Airborne(); });
  ride.bike->OnExitScrub();
  ride.bike->OnExitTrick();
  ride.control = false;
  Flight flight;
  flight.seconds = ride.Until([&] { return !ride.bike->Airborne(); }, 5);
  printf("%f s x %f high %d\n",flight.seconds,ride.bike->BodyPosition().x,ride.highLandings);
  flight.speed = ride.bike->Speed();
  ride.Until([&] { return ride.highLandings > 0 || ride.crashes > 0; }, 1);
  ride.bike->UpdateControlFeedback(flight.moments);
  ride.control = true;
  ride.Step(40);
  flight.speedAfterwards = ride.bike->Speed();
  flight.crashes = ride.crashes;
  return flight;
}

TEST(Moves, LandingZonesPay) {
  Flight inZone = Fly(Deed::Nothing, 60), outside = Fly(Deed::Nothing, 150);
  EXPECT_TRUE(inZone.moments.landingBoost);
  EXPECT_FALSE(outside.moments.landingBoost);
  EXPECT_GT(inZone.speedAfterwards, outside.speedAfterwards + 8);
  EXPECT_EQ(inZone.crashes + outside.crashes, 0);
}

TEST(Moves, ScrubsAreShorterAndFaster) {
  Flight plain = Fly(Deed::Nothing, 60), scrub = Fly(Deed::Scrub, 60);
  EXPECT_TRUE(scrub.moments.last.triggeredScrub);
  EXPECT_LT(scrub.seconds, plain.seconds);
  EXPECT_GT(scrub.speed, plain.speed + 3);
  EXPECT_EQ(scrub.crashes, 0);
}

TEST(Moves, TricksPayWhenTheyAreOverInTime) {
  Flight done = Fly(Deed::ShortTrick, 60), late = Fly(Deed::LongTrick, 60);
  EXPECT_TRUE(done.moments.last.triggeredTrick);
  EXPECT_TRUE(done.moments.trickBoost);
  EXPECT_FALSE(done.moments.landingBoost) << "the trick pays instead";
  EXPECT_EQ(done.crashes, 0);
  EXPECT_TRUE(late.moments.last.triggeredTrick);
  EXPECT_EQ(late.crashes, 1);
}

struct Turn {
  bool boost = false, penalty = false;
  float speed = 0;
};

// Through a left-hand corner; the finger is up between two shares of it.
Turn Ride(float releaseAt, float pressAt) {
  TestRide ride([](float) { return 0.0f; }, 600);
  MakeTrack(600, 590, 599);
  auto& corner = Object::Make("Corner").Add<CornerLeaningTrigger>();
  corner.object().SetPosition({120, 0, 0});
  corner.apexDistance = 20;
  corner.endDistance = 45;
  corner.maxLeanAngle = 30;
  ride.Go(70);
  ride.control = true;
  ride.Until([&] { return ride.bike->BodyPosition().x > 120; });
  corner.EnterTrigger(*ride.bike);
  Turn turn;
  ride.Until([&] {
    float progress = ride.bike->CornerProgress();
    ride.control = progress < releaseAt || progress > pressAt;
    turn.boost |= ride.bike->CornerBoostEngaged();
    turn.penalty |= ride.bike->CurrentUpdateData().triggerOvershootPenalty;
    return !ride.bike->InCorner();
  });
  turn.speed = ride.bike->Speed();
  return turn;
}

TEST(Moves, CornersWantTheFingerUpAndDownAgain) {
  Turn held = Ride(1, 1), slid = Ride(0.28f, 0.36f);
  EXPECT_TRUE(held.penalty);
  EXPECT_FALSE(held.boost);
  EXPECT_TRUE(slid.boost);
  EXPECT_FALSE(slid.penalty);
  EXPECT_GT(slid.speed, held.speed + 5);
}

}  // namespace
}  // namespace game
