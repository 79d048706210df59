/*
 * Listens to a landscape's three kinds of sound: beds, loops placed in the scene, and calls at
 * random intervals. Objects are built by hand, time is run on, and Playing looks up a running
 * source by part of its clip's name. Beds wait for the game to have loaded, while loops and calls
 * wait for a race, which BeginRace sets up.
 */
#include <set>

#include "game/presentation/sound/ambient_sounds.h"
#include "game/race/race_setup.h"
#include "tests/sound/sound_fixture.h"

namespace game {
namespace {

class Ambience : public SoundFixture {
 protected:
  static Object& MakeBed(const std::string& name) {
    AmbientSound& bed = Object::Make("Bed").Add<AmbientSound>();
    bed.clip = "audio/places/beds/" + name;
    return bed.object();
  }
  // A race's set-up has loaded all when it finds itself beside another scene.
  void BeginRace() {
    Scenes::Load("LoadingScene", LoadMode::Additive);
    Run();
    Object::Make("Race").Add<GameSessionSetup>();
    Run(2 * kFrame);
    // A failed ASSERT leaves this helper but not the test that called it.
    ASSERT_TRUE(EnvironmentSound::EnvironmentSoundsReady());
  }
};

TEST_F(Ambience, ALoneBedFadesInOnTheGamesTimeOnceAllHasLoaded) {
  BootState::allLoaded = false;
  MakeBed("desert");
  Run(1);
  EXPECT_FALSE(Playing("desert"));
  BootState::allLoaded = true;
  // About half the fade passes here. The three seconds at scale 0 add nothing to it, though the
  // source keeps playing, so the level is still half of 0.251.
  Run(1.04f);
  Time::scale = 0;
  Run(3);
  ASSERT_TRUE(Playing("desert"));
  EXPECT_NEAR(Playing("desert")->volume, 0.251f / 2, 0.01f);
  Time::scale = 1;
  Run(60);
  EXPECT_NEAR(Playing("desert")->volume, 0.251f, 1e-3);
}

TEST_F(Ambience, TwoBedsAtOnceBothStaySilent) {
  // While two beds exist neither is heard; once both are gone, a new one starts within 0.1
  // seconds.
  Object &first = MakeBed("desert"), &second = MakeBed("city");
  Run(1);
  EXPECT_FALSE(Playing("beds/"));
  first.DestroyNow();
  second.DestroyNow();
  MakeBed("swamp");
  Run(0.1f);
  EXPECT_TRUE(Playing("swamp"));
}

TEST_F(Ambience, PlacedLoopsWaitForARaceAndOnlySomeStartByThemselves) {
  auto &brook = Object::Make("Brook").Add<EnvironmentSound>(),
       &crowd = Object::Make("Crowd").Add<EnvironmentSound>();
  brook.clip = "audio/places/loops/brook";
  brook.randomizeClipStartPoint = true;
  brook.maxDistance = 33;
  crowd.clip = "audio/places/loops/crowd";
  crowd.autoPlay = false;
  // -20 decibels are a gain of 10^(-20/20) = 0.1, the volume expected of both sources below.
  brook.attenuation = crowd.attenuation = -20;
  Run(1);
  EXPECT_FALSE(Playing("loops/"));
  BeginRace();
  Run(20);
  AudioSource* running = Playing("brook");
  ASSERT_TRUE(running);
  EXPECT_TRUE(running->spatial && running->maxDistance == 33 && running->group == "Environment");
  EXPECT_GT(running->startAt, 0);
  EXPECT_FLOAT_EQ(running->volume, 0.1f);
  EXPECT_FALSE(Playing("crowd"));
  // The crowd has its source and its level, and just isn't started.
  EXPECT_FLOAT_EQ(crowd.object().FindInChildren<AudioSource>()->volume, 0.1f);
}

TEST_F(Ambience, RandomCallsComeOneASilenceAndAllGetTheirTurn) {
  auto& birds = Object::Make("Birds").Add<PlayEnvironmentalSoundsRandomly>();
  birds.clips = {"audio/places/calls/finch", "audio/places/calls/wren", "audio/places/calls/crow"};
  birds.minPredelay = 4;
  birds.maxPredelay = 6;
  Run(1);
  EXPECT_FALSE(Playing("calls/"));
  BeginRace();
  Run();
  const AudioSource& source = *birds.object().FindInChildren<AudioSource>();
  std::set<std::string> heard;
  // Forty calls give each of the three clips ample chance to come up; the set counts the different
  // ones.
  for (int call = 0; call < 40; ++call) {
    heard.insert(source.clip);
    float lasted = 0;
    // The source counts as playing during the silence too, so the time beyond the clip's length is
    // the delay: 4 to 6 seconds, hence 5 give or take 1.1. The limit of 20 ends the loop if a call
    // never stops.
    for (; source.IsPlaying() && lasted < 20; lasted += kFrame) Run();
    ASSERT_NEAR(lasted - source.Length(), 5, 1.1f);
    Run();
  }
  EXPECT_EQ(heard.size(), 3u);
}

}  // namespace
}  // namespace game
