/*
 * Drives a headless engine to check that a snapshot blend runs on while game time stands still,
 * and that a parameter set by hand outlasts a change of snapshot.
 */
#include <gtest/gtest.h>

#include "engine/audio/audio_source.h"
#include "engine/audio/mixer.h"
#include "engine/core/engine.h"
#include "engine/core/object.h"

namespace engine {
namespace {

TEST(Mixer, BlendsSnapshotsOnRealTimeAndKeepsSettingsApart) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  engine.Frame(0.01f);
  float normal = AudioMixer::GroupGain("Engine");
  EXPECT_LT(AudioMixer::GroupGain("None"), 1) << "the master gain leaves headroom";
  Time::scale = 0;
  AudioMixer::TransitionTo("FullscreenPage", 0.2f);
  // Five frames make 0.1 s, half of the blend. A gain of 0.01 is -40 dB, half way to -80. The six
  // frames below pass the end.
  for (int i = 0; i < 5; ++i) engine.Frame(0.02f);
  EXPECT_NEAR(AudioMixer::GroupGain("Engine") / normal, 0.01f, 0.003f);  // half way to silence, in decibels
  for (int i = 0; i < 6; ++i) engine.Frame(0.02f);
  EXPECT_EQ(AudioMixer::GroupGain("Engine"), 0);
  AudioMixer::SetParameter("EffectsVolume", -80);
  AudioMixer::TransitionTo("Normal", 0);
  EXPECT_EQ(AudioMixer::GroupGain("Engine"), 0);
  EXPECT_EQ(AudioMixer::CurrentSnapshot(), "Normal");
  AudioMixer::TransitionTo("Nowhere", 0);
  EXPECT_EQ(AudioMixer::CurrentSnapshot(), "Normal");
}

}  // namespace
}  // namespace engine
