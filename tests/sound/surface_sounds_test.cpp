/*
 * Rides a bike that consists only of data and listens to what its tyres and landings play. The
 * fixture is itself the bike that BikeAudio is initialized with: a test changes the snapshot or
 * the ground, runs some frames, and the surface sounds turn that into the level, pitch and pan of
 * their buses. Initialize has to come before the riding, and most checks wait a few frames for the
 * fades. The impact sounds are also asked directly.
 */
#include "game/presentation/sound/bike_audio.h"
#include "tests/sound/sound_fixture.h"

namespace game {
namespace {

using enum SurfaceMaterialType;

class Tyres : public SoundFixture, public AudibleBike {
 protected:
  bool full = true;
  // LastUpdateData returns a reference to this, so a change counts from the next frame without
  // another Initialize.
  BikeSnapshot ride;
  SurfaceMaterialType ground = Gravel;
  BikeAudio& audio = *Object::Instantiate("audio/bike").Find<BikeAudio>();
  SurfaceSounds& tyres = *audio.surfaceSounds;

  bool UseFullVisualization() const override { return full; }
  const BikeSnapshot& LastUpdateData() const override { return ride; }
  SurfaceMaterialType CurrentSurfaceMaterial() const override { return ground; }

  // The default is long enough for the silent first steps and the fade that follows to be over.
  void Ride(float speed, float seconds = 0.6f) {
    ride.linearVelocity = {speed, 0, 0};
    Run(seconds);
  }
  void Begin(float speed = 30) {
    audio.Initialize(*this);
    Ride(speed);
  }
  void Fly(float altitude) {
    ride.frontWheelAirborne = ride.rearWheelAirborne = altitude > 0;
    ride.frontWheelAltitude = ride.rearWheelAltitude = altitude;
  }
  // A clip that isn't playing counts as level 0, so levels can be compared without a check for
  // null.
  static float Level(std::string_view clip) { return Playing(clip) ? Playing(clip)->volume : 0; }
};

TEST_F(Tyres, AreSilentForOpponentsBeforeTheLaunchAndWithoutARangeOfSpeed) {
  full = false;
  Begin();
  EXPECT_FALSE(Playing("surfaces/"));
  // The bike has its full visualization again, so only idle can keep it silent now.
  full = ride.idle = true;
  Begin();
  EXPECT_FALSE(Playing("surfaces/"));
  ride.idle = false;
  // With equal limits there is no span to place a speed in, and the tyres must stay silent.
  tyres.minSpeed = tyres.maxSpeed;
  Ride(30);
  EXPECT_FALSE(Playing("surfaces/"));
}

TEST_F(Tyres, RiseInLevelAndPitchWithTheSpeed) {
  tyres.minSpeed = 10, tyres.maxSpeed = 20, tyres.attenuationLow = -20, tyres.attenuationHigh = 0;
  tyres.volumeCurve = Curve::Linear({{0, 0}, {1, 1}});
  tyres.surfaces[0]->roll = {"audio/surfaces/gravel/roll", -6, 0.5f, 0.4f};
  audio.Initialize(*this);
  Ride(15, 3 * kFrame);
  EXPECT_EQ(tyres.Output()[0].state, SurfaceSounds::SoundBus::State::Undefined) << "the first three steps";
  // 15 lies halfway between 10 and 20. The gains for -20 and 0 dB are 0.1 and 1, and halfway
  // between them is 0.55; 30 lies above the range and counts as its top. The roll's own -6 dB
  // multiplies this by 0.501, and its own pitch of 0.5 halves the pitch.
  for (auto [speed, level, pitch] : {std::tuple{15.f, 0.55f, 1.35f}, {30.f, 1.f, 1.9f}}) {
    Ride(speed);
    EXPECT_NEAR(Level("gravel/roll"), 0.501f * level, 1e-3);
    EXPECT_FLOAT_EQ(Playing("gravel/roll")->pitch, 0.5f * pitch);
  }
  Ride(9);
  EXPECT_FALSE(Playing("surfaces/"));
}

TEST_F(Tyres, ScrubToTheSideOfADriftUnlessItsCornerWasMissed) {
  Begin();
  ride.driftAmount = -10;
  ride.cornerBoostable = true;
  Run();
  // A drift of -10 already gives the full amount, so the scrub replaces the roll completely and
  // leans to the drift's side.
  EXPECT_EQ(tyres.ScrubAmount(), -1);
  ASSERT_TRUE(Playing("gravel/scrub"));
  EXPECT_FLOAT_EQ(Playing("gravel/scrub")->pan, -0.2f);
  EXPECT_FALSE(Playing("gravel/roll"));
  ride.cornerBoostable = false;
  Run(0.1f);
  EXPECT_FALSE(Playing("gravel/scrub"));
  EXPECT_EQ(Playing("gravel/roll")->pan, 0);
}

TEST_F(Tyres, FallSilentInTheAirAndScrubAfterAHighJump) {
  Begin();
  Fly(0.05f);
  Run(0.3f);
  EXPECT_TRUE(Playing("roll")) << "skimming";
  // The two heights lie on either side of 2, above which a landing scrubs. Both must be silent in
  // the air, and any scrub must be over 0.8 s after touching down.
  for (float altitude : {1.9f, 2.1f}) {
    Fly(altitude);
    Run(0.2f);
    EXPECT_FALSE(Playing("surfaces/"));
    Fly(0);
    Run(0.1f);
    EXPECT_EQ(Level("scrub") > Level("roll"), altitude > 2);
    Run(0.7f);
    EXPECT_FALSE(Playing("scrub"));
  }
  ride.isCrashed = true;
  Run(0.2f);
  EXPECT_FALSE(Playing("surfaces/"));
}

TEST_F(Tyres, BrakeBehindTheFinishAsLoudlyAsTheyRanBeforeIt) {
  Begin();
  float before = Level("roll");
  ride.finishLineCrossed = true;
  ride.driftAmount = 10;
  // The bike is slower than before, yet scrub and roll together must reach the earlier level,
  // which the speed alone wouldn't give.
  Ride(0.3f * tyres.maxSpeed);
  EXPECT_GT(Level("scrub"), Level("roll"));
  EXPECT_NEAR(Level("scrub") + Level("roll"), before, 1e-3);
  // The drift is still 10, but behind the line the scrub comes from braking and stays in the
  // middle.
  EXPECT_EQ(Playing("scrub")->pan, 0);
}

TEST_F(Tyres, ChangeGroundWithAKnockByTheirSpeed) {
  Begin();
  EXPECT_FALSE(Playing("heavy")) << "the first ground of a race";
  struct Change {
    SurfaceMaterialType ground;
    std::string folder;
    float speed;
    std::string knock;
  };
  for (const Change& change : {Change{Tarmac, "tarmac/", 30, "heavy"},
                               {PlywoodRamp, "plywood_ramp/", 18, "medium"},
                               {Mud, "mud/", 6, "light"},
                               {Rock, "rock/", 4.9f, ""}}) {
    ground = change.ground;
    // The new ground and the new speed arrive in the same frame, and the knock must sound in that
    // one.
    Ride(change.speed, kFrame);
    // All three weights are tried, so a second knock fails as well. At 4.9 the expected name is
    // empty, and none may play.
    for (std::string knock : {"light", "medium", "heavy"})
      EXPECT_EQ(Playing(change.folder + knock) != nullptr, knock == change.knock) << change.folder << knock;
    Run(0.2f);
    EXPECT_EQ(Playing("/roll"), Playing(change.folder + "roll"));
    // The fades are over by now, so a bus that still rolls on an old ground would be counted here.
    EXPECT_EQ(std::ranges::count_if(tyres.Output(), [](auto& bus) { return bus.source_Roll->IsPlaying(); }),
              1);
  }
  ground = Undefined;
  Run(0.5f);
  EXPECT_TRUE(Playing("rock/roll")) << "unknown ground keeps the last";
}

TEST_F(Tyres, WithAllBusesBusyANewGroundTakesTheQuietest) {
  Begin();
  // One frame for each ground is too short for a fade, so the earlier ones still hold their buses
  // when water comes.
  for (SurfaceMaterialType next : {Sand, Mud, Water}) {
    ground = next;
    Run();
  }
  // Gravel has faded the longest, but mud had only just begun.
  EXPECT_EQ(tyres.Output()[2].state, SurfaceSounds::SoundBus::State::FadeIn);
  Run(0.3f);
  EXPECT_EQ(Playing("water/roll"), tyres.Output()[2].source_Roll.Get());
  EXPECT_FALSE(Playing("gravel/roll") || Playing("sand/roll") || Playing("mud/roll"));
}

TEST(SurfaceImpacts, AMissingWeightIsReplacedByTheNearest) {
  struct Case {
    std::string present, chosen;  // for the pressures below
  };
  // The pressures lie on both sides of 0.3 and 0.6, and each limit belongs to the heavier weight.
  // With "lh" the medium ones fall to light, giving "llllhh"; with nothing present the result is
  // null and adds no letter.
  for (const auto& [present, chosen] : {Case{"lmh", "llmmhh"},
                                        {"lh", "llllhh"},
                                        {"mh", "mmmmhh"},
                                        {"lm", "llmmmm"},
                                        {"h", "hhhhhh"},
                                        {"", ""}}) {
    SurfaceSound::Impacts impacts;
    for (char weight : present)
      (weight == 'l' ? impacts.light : weight == 'm' ? impacts.medium : impacts.heavy).emplace().id = weight;
    std::string got;
    for (float pressure : {-1.f, 0.29f, 0.3f, 0.59f, 0.6f, 2.f})
      if (OneShotSound* sound = impacts.GetImpact(pressure)) got += sound->id;
    EXPECT_EQ(got, chosen);
  }
}

TEST_F(Tyres, ALandingIsAsHeavyAsItsImpact) {
  Run();
  ImpactSounds& impacts = *audio.impactSounds;
  // A limit itself still belongs to the weaker class: exactly the light minimum is silent, and
  // exactly the high minimum sounds medium.
  for (auto [speed, clip] : {std::pair{impacts.impactLight.minVelocity, ""},
                             {impacts.impactMedium.minVelocity, "landing_light"},
                             {impacts.impactHigh.minVelocity, "landing_medium"},
                             {impacts.impactHigh.minVelocity + 0.1f, "landing_heavy"}}) {
    impacts.PlayLandingSound(speed);
    // An empty name is found in every path, so the first case demands that nothing plays at all.
    EXPECT_EQ(Playing(clip) != nullptr, *clip != 0) << speed;
    // The landing must have died away, or the next case would hear it.
    Run(2);
  }
}

}  // namespace
}  // namespace game
