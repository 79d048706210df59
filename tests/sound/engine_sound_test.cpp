/*
 * Measures the engine sounds of the bikes, partly by the volume and pitch of their sources and
 * partly by the recorded output. Start picks the sound of one class, initializes it and plays it;
 * Hold sets revs and load, runs on and returns the level heard. The tests cover the blending of
 * loops, the rise in loudness with the revs, and the delayed fade after a stop.
 */
#include "game/presentation/sound/engine_sound.h"
#include "engine/audio/audio_recorder.h"
#include "tests/sound/sound_fixture.h"

namespace game {
namespace {

using Class = BikeData::EngineClass;

class EngineSoundTest : public SoundFixture {
 protected:
  AudioRecorder heard;
  EngineSoundCollection& engines = *Object::Instantiate("audio/bike").Find<EngineSoundCollection>();

  // The class must have a sound: for Undefined the collection returns null, which is dereferenced
  // here.
  EngineSound& Start(Class engineClass = Class::FourStrokeLarge) {
    EngineSound& sound = *engines.GetEngineSound(engineClass);
    sound.Initialize();
    sound.Play();
    return sound;
  }
  // Measures the last four fifths, so that the change at the beginning doesn't count: of 0.5
  // seconds, the last 0.4.
  float Hold(EngineSound& sound, float rpm, float load, float seconds = kFrame) {
    sound.SetEngineRpm(rpm);
    sound.SetEngineLoad(load);
    Run(seconds);
    return heard.Level(heard.Length() - 0.8f * seconds, heard.Length());
  }
};

TEST_F(EngineSoundTest, OnlyTheBikesOwnClassIsSwitchedOn) {
  EXPECT_EQ(engines.GetEngineSound(Class::Undefined), nullptr);
  EngineSound& sound = Start(Class::Electric);
  EXPECT_EQ(engines.object().FindAllInChildren<EngineSound>(), std::vector{&sound});
  EXPECT_FALSE(sound.oneShot_gearUp || sound.simulateHint_Exhaust);
}

TEST_F(EngineSoundTest, BlendsItsLoopsByWindowCurveAndLoad) {
  EngineSound& sound = Start();
  // At 6000 revs the window from 4000 to 8000 is half passed, so the curve gives 0.5. With load
  // 0.25 and -6 decibels (0.501) the volume is about 0.063, and the pitch is 6000/5000 = 1.2. The
  // off loop gets the rest of the load, 0.75.
  sound.sample_onMid = {"audio/engines/four_stroke_large/on_mid", -6, 5000, 4000, 8000,
                        Curve::Linear({{0, 0}, {1, 1}})};
  Hold(sound, 6000, 0.25f);
  ASSERT_TRUE(Playing("on_mid") && Playing("off_mid"));
  EXPECT_NEAR(Playing("on_mid")->volume, 0.25f * 0.5f * 0.501f, 1e-3);
  EXPECT_FLOAT_EQ(Playing("on_mid")->pitch, 1.2f);
  EXPECT_FLOAT_EQ(Playing("off_mid")->volume, 0.75f);
  EXPECT_FALSE(Playing("idle") || Playing("_low") || Playing("_high"));

  // Both edges lie outside the window. At 8000 the curve would give full volume, so the edge
  // itself has to silence the loop.
  for (float edge : {4000.f, 8000.f}) {
    Hold(sound, edge, 1);
    EXPECT_FALSE(Playing("on_mid")) << edge;
  }
  // A loop without revs of its own can't be pitched by division and stays at 1. Revs of 0 are
  // raised to 1501.
  sound.sample_idle.sampleRpm = 0;
  Hold(sound, 0, 7);
  EXPECT_EQ(sound.EngineRpm(), 1501);
  EXPECT_EQ(Playing("idle")->pitch, 1);
  EXPECT_EQ(Playing("idle")->volume, 1) << "whatever the load";
}

TEST_F(EngineSoundTest, EveryClassGrowsLouderUpToItsLimiterWithoutADip) {
  for (const EngineSoundCollection::SoundSetting& setting : engines.sounds) {
    EngineSound& sound = Start(setting.engineClass);
    float loudest = -60;
    for (float rpm = 1500; rpm <= 11000; rpm += 500) {
      float level = Hold(sound, rpm, 1, 0.4f);
      // Compared with the loudest level so far, not the last one, so that a slow sinking over
      // several steps is noticed too.
      EXPECT_GT(level, loudest - 3.5f) << sound.object().name << " at " << rpm;
      loudest = std::max(loudest, level);
    }
    EXPECT_GT(Hold(sound, 11000, 1, 0.5f), -26) << sound.object().name;
    // Otherwise this engine would be heard in the measurements of the next class.
    sound.object().SetActive(false);
  }
}

TEST_F(EngineSoundTest, AfterItsDelayItDiesAwayWithinASecondAndOnlyTheFirstStopCounts) {
  EngineSound& sound = Start();
  float running = Hold(sound, 6000, 0, 0.5f);
  // The second call would end the sound at once; it has to be ignored, so the level holds until
  // just before 1.5 seconds.
  sound.Stop(1.5f);
  sound.Stop(0);
  EXPECT_NEAR(Hold(sound, 6000, 0, 1.46f), running, 1.5f);
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "Normal");
  float before = running;
  for (int fifth = 0; fifth < 5; ++fifth) {
    float level = Hold(sound, 6000, 0, 0.2f);
    // No fifth of a second may drop by 14 decibels or more, which tells a fade from a cut.
    EXPECT_TRUE(level < before + 1 && level > before - 14) << fifth << ": " << before << " to " << level;
    before = level;
  }
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "FinishLine");
  EXPECT_LT(before, running - 25);
  EXPECT_TRUE(sound.IsPlaying());
  // About 2.62 seconds have passed since the stop: 1.5 of delay and one of fading are over.
  Run(0.16f);
  EXPECT_FALSE(sound.IsPlaying() || Playing("engines/"));
}

TEST_F(EngineSoundTest, StartedWhileItDiesAwayItIsHeardAgain) {
  EngineSound& sound = Start();
  float running = Hold(sound, 6000, 1, 0.5f);
  sound.Stop(0);
  Run(0.6f);
  // Has to call off the stop under way. Hold measures from 0.4 seconds on, which is one second
  // after the stop, when the old fade would have ended.
  sound.Play();
  EXPECT_NEAR(Hold(sound, 6000, 1, 2), running, 1.5f);
}

}  // namespace
}  // namespace game
