/*
 * Plays clips through an AudioSource and judges them by what comes out, as a level in decibels or
 * sample by sample. The fixture runs a headless engine in frames of 0.02 s while a recorder
 * collects the output, so its tests depend on game time alone. The Speakers test does without
 * frames: it opens the device, begins voices itself and waits in real time.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <thread>

#include "engine/audio/audio_device.h"
#include "engine/audio/audio_recorder.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/mixer.h"
#include "engine/audio/vorbis_file.h"
#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"

namespace engine {
namespace {

using namespace std::chrono_literals;
using Side = AudioRecorder::Side;
constexpr float kSilent = -100;  // decibels
constexpr char kLong[] = "audio/places/beds/forest", kSteady[] = "audio/surfaces/sand/scrub";

class Playback : public testing::Test {
 protected:
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  AudioRecorder heard;
  AudioSource& source = Object::Make("Source").Add<AudioSource>();

  // How loud these seconds were.
  float Run(float seconds, Side side = Side::Both) {
    // Measures what this call added and nothing before it. Rounding keeps the frame count whole:
    // 0.5 s are 25 frames, even if the division gives a little less.
    float from = heard.Length();
    for (long frames = std::lround(seconds / 0.02f); frames > 0; --frames) engine.Frame(0.02f);
    return heard.Level(from, heard.Length(), side);
  }
  // The first 0.1 s is run but not measured, so a change made just before doesn't blur the level.
  float Settled(Side side = Side::Both) { return Run(0.1f), Run(2, side); }  // once round kSteady
  void Loop(const char* clip) {
    source.clip = clip;
    source.loop = true;
    source.Play();
  }
};

TEST_F(Playback, AStreamedLoopComesOutSampleForSampleAcrossItsEnd) {
  VorbisFile file(*Resources::Find(kLong));
  // A clip no longer than this would not test streaming.
  ASSERT_GT(file.Length(), AudioClip::kLongestKept);
  std::vector<int16_t> written(file.SampleCount());
  ASSERT_EQ(file.Read(written), written.size());

  // Three seconds before the end, so a run of seven crosses the seam and goes on into the
  // beginning.
  source.startAt = file.Length() - 3;
  Loop(kLong);
  Run(7);
  const std::vector<float>& out = heard.Samples();
  // Samples alternate between left and right. Halving and doubling goes back to the left one of
  // the pair: 4801 becomes 4800.
  size_t begin =
      static_cast<size_t>(std::ranges::find_if(out, [](float x) { return x != 0; }) - out.begin()) / 2 * 2;
  EXPECT_LT(begin, 2 * AudioRecorder::kRate / 10) << "it begins within a tenth of a second";

  // The device may be a few samples early or late.
  float gain = AudioMixer::GroupGain("") / 32768, best = 1;
  size_t asked = written.size() - 2 * 3 * AudioRecorder::kRate;
  // Tries shifts of up to 64 sample pairs either way and keeps the best. The index wraps at the
  // end of the file, so a gap or a doubled sample at the seam would spoil every shift.
  for (size_t at = asked - 128; at < asked + 128; at += 2) {
    float worst = 0;
    for (size_t i = 4000; begin + i < out.size() && worst < best; ++i)
      worst = std::max(worst, std::abs(out[begin + i] - gain * written[(at + i) % written.size()]));
    best = std::min(best, worst);
  }
  EXPECT_LT(best, 1e-3);
}

// Here the worker has its thread and the device its own clock, and no frame comes to their help.
TEST(Speakers, AStreamIsFedToItsEndWhileTheGameStandsStill) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  // OpenAL Soft chooses its driver when it starts, so this has to come before the speakers are
  // opened.
  setenv("ALSOFT_DRIVERS", "null", 1);
  AudioDevice& device = AudioDevice::Get();
  device.OpenSpeakers();
  if (!device.IsOpen()) GTEST_SKIP() << "no device, not even one that throws the sound away";
  auto until = [](auto condition) {
    for (int tries = 0; tries < 6000 && !condition(); ++tries) std::this_thread::sleep_for(10ms);
    return condition();
  };
  std::shared_ptr<AudioClip> clip = AudioClip::Load(kLong);
  ASSERT_TRUE(until([&] { return Voice::CanBegin(*clip); }));
  // Six seconds at fourfold pitch last 1.5 s.
  std::unique_ptr<Voice> voice = Voice::Begin(*clip, clip->Length() - 6, false, {.pitch = 4});
  for (int i = 0; i < 20; ++i) Voice::Begin(*clip, 0, true, {});  // these end while they are being fed
  EXPECT_TRUE(until([&] { return voice->Ended(); }));
}

TEST_F(Playback, LongAndShortSoundsPauseGoOnAndEnd) {
  for (const char* clip : {kLong, kSteady}) {
    SCOPED_TRACE(clip);
    source.clip = clip;
    // Of the last 1.5 s, 0.48 s is heard after the delay and 0.9 s after the pause, which leaves
    // 0.12 s for the final run of 0.3 s.
    source.startAt = source.Length() - 1.5f;
    source.Play(0.5f);
    EXPECT_LT(Run(0.48f), kSilent);
    EXPECT_TRUE(source.IsPlaying()) << "also while it waits";
    EXPECT_GT(Run(0.5f), -40);
    source.Pause();
    // Not measured, as the sound may still be dying away.
    Run(0.04f);
    EXPECT_LT(Run(3), kSilent);
    source.Resume();
    EXPECT_GT(Run(0.9f), -40);
    EXPECT_TRUE(source.IsPlaying());
    Run(0.3f);
    EXPECT_FALSE(source.IsPlaying());
  }
}

TEST_F(Playback, InTheBackgroundAllIsSilentAndWaits) {
  source.clip = kSteady;
  source.Play();
  Run(1);
  AudioMixer::Suspend(true);
  // Longer than the clip's two seconds, so it would be over by now if it had played on unheard.
  EXPECT_LT(Run(5), kSilent);
  AudioMixer::Suspend(false);
  EXPECT_GT(Run(0.9f), -40);
  EXPECT_TRUE(source.IsPlaying());
}

TEST_F(Playback, APlacedSoundFadesStraightWithDistanceAndComesFromItsSide) {
  source.spatial = true;
  source.minDistance = 10;
  source.maxDistance = 50;
  Loop(kSteady);
  auto at = [&](Vec3 place, Side side = Side::Both) {
    return source.object().SetPosition(place), Settled(side);
  };
  float near = at({0, 0, 9});
  // 30 lies half way between 10 and 50, so the gain is a half, which is 6 dB less.
  EXPECT_NEAR(at({0, 0, 30}), near - 6, 0.2);
  EXPECT_NEAR(at({0, 0, -30}), near - 6, 0.2) << "behind";
  EXPECT_LT(at({0, 0, 51}), kSilent);
  EXPECT_GT(at({20, 0, 0}, Side::Right), at({20, 0, 0}, Side::Left) + 10);
  AudioListener::rotation = Quat::Euler({0, 180, 0});
  EXPECT_LT(at({20, 0, 0}, Side::Right), at({20, 0, 0}, Side::Left) - 10);
}

TEST_F(Playback, ASnapshotTurnsItsGroupDownAndMufflesIt) {
  source.group = "Engine";
  Loop(kSteady);
  // Taking off the group's own gain leaves what the volume doesn't explain, so the 3 dB lost below
  // come from the muffling.
  float clear = Settled() - 20 * std::log10(AudioMixer::GroupGain("Engine"));
  AudioMixer::TransitionTo("TutorialSlowdown", 0);
  EXPECT_LT(Settled() - 20 * std::log10(AudioMixer::GroupGain("Engine")), clear - 3);
  AudioMixer::TransitionTo("VideoAd", 0);
  EXPECT_LT(Settled(), kSilent);
}

TEST_F(Playback, TheReverbRingsOnForAllButThoseWhoDoWithout) {
  AudioMixer::SetParameter("ReverbRoom", -1000);
  AudioMixer::SetParameter("ReverbDecayTime", 2);
  for (bool ignore : {true, false}) {
    source.ignoreEffects = ignore;
    Loop(kSteady);
    Run(1);
    source.Stop();
    Run(0.2f);
    EXPECT_EQ(Run(0.2f) < kSilent, ignore);
  }
}

TEST_F(Playback, AShortClipIsKeptAndAMissingOrDamagedOneStaysSilent) {
  // Neither the bare pointer nor the weak one owns the clip, so if it is still there after a
  // second, something else has kept it.
  const AudioClip* first = AudioClip::Load(kSteady).get();
  std::weak_ptr<AudioClip> kept = AudioClip::Load(kSteady);
  Run(1);
  EXPECT_EQ(kept.lock().get(), first);

  std::filesystem::path folder = engine.options().data;
  // Begins with the mark of an Ogg page, so a look at the first four bytes would not find the
  // damage.
  std::ofstream(folder / "damaged.ogg") << "OggS and nothing more";
  Resources::SetRoot(folder);
  for (const char* clip : {"damaged", "missing"}) {
    source.clip = clip;
    source.Play();
    EXPECT_LT(Run(0.1f), kSilent);
    EXPECT_FALSE(source.IsPlaying()) << clip;
  }
}

}  // namespace
}  // namespace engine
