/*
 * Checks the sound system's shared state: the mixer's levels and snapshots, the reverb, the pause
 * in the background and the place of the listener. Much of it is static and outlives the object
 * that set it up, so the order of switching, starting and reloading matters. Levels are read from
 * the mixer, and for the background from a recording of the output.
 */
#include "engine/audio/audio_recorder.h"
#include "game/audio/global_audio_listener.h"
#include "game/audio/master_reverb.h"
#include "game/audio/music_player.h"
#include "tests/sound/sound_fixture.h"

namespace game {
namespace {

using AudioSystemTest = SoundFixture;

TEST_F(AudioSystemTest, SwitchedOnAgainTheMusicHasTheMixersOwnLevelAlsoAfterAReload) {
  // Stands for the level the mixer itself brings, which has to come back when music is switched
  // on.
  AudioMixer::SetParameter("MusicVolume", -4);
  Settings::SetFlag(Settings::PREFS_KEY_MUSIC, false);
  AudioSystem::OnToggleMusic();  // before the start
  EXPECT_FALSE(AudioSystem::Initialized());
  Run();
  EXPECT_FALSE(AudioSystem::MusicEnabled());
  EXPECT_EQ(AudioMixer::GroupGain("Music"), 0);
  EXPECT_GT(AudioMixer::GroupGain("Engine"), 0);

  // The mixer keeps its -80 while the root is made anew. The new root must not take that for the
  // mixer's own level, or the music would stay silent after being switched on.
  root->DestroyNow();
  Object::Instantiate("audio/root");
  Run();
  EXPECT_EQ(AudioMixer::GetParameter("MusicVolume"), -80);
  Settings::SetFlag(Settings::PREFS_KEY_MUSIC, true);
  Settings::SetFlag(Settings::PREFS_KEY_SOUND, false);
  AudioSystem::OnToggleMusic();
  AudioSystem::OnToggleSfx();
  EXPECT_EQ(AudioMixer::GetParameter("MusicVolume"), -4);
  for (const char* group : {"Interface", "OneShots", "Engine", "Surface", "Ambient", "Environment"})
    EXPECT_EQ(AudioMixer::GroupGain(group), 0) << group;
}

TEST_F(AudioSystemTest, ReachesAllNineSnapshotsAndIgnoresOtherNames) {
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "Normal");
  for (const char* name : {"Diorama", "FinishLine", "IngameDialogue", "Jingle", "FullscreenPage",
                           "TutorialSlowdown", "Loading", "VideoAd", "Normal"}) {
    // After each valid name an empty one and one in the wrong case follow; both have to leave the
    // snapshot as it was. "Normal" comes last because it is also the first state, and so has to be
    // reached from another.
    for (const char* asked : {name, "", "diorama"}) AudioSystem::TransitionToMixerSnapshot(asked, 0);
    EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), name);
    EXPECT_EQ(AudioMixer::CurrentSnapshot(), name);
  }
}

TEST_F(AudioSystemTest, InTheBackgroundTheGameIsSilent) {
  AudioRecorder heard;
  Run(0.1f);
  MusicPlayer::Play();
  for (bool paused : {false, true, false}) {
    engine.SetPaused(paused);
    Run(1);
    // The window leaves out the first hundredth of the second, where the switch takes effect.
    // Below -100 decibels counts as silent.
    EXPECT_EQ(heard.Peak(heard.Length() - 0.99f, heard.Length()) < -100, paused);
  }
}

TEST_F(AudioSystemTest, AttenuatesButNeverAmplifies) {
  // The gain is 10^(decibels/20), so -6 gives 0.50119 and -80 gives 0.0001; +6 would be about 2
  // but is held at 1.
  for (auto [decibels, gain] : {std::pair{0.f, 1.f}, {6.f, 1.f}, {-6.f, 0.50119f}, {-80.f, 0.0001f}})
    EXPECT_NEAR(AudioSystem::GetAttenuation(decibels), gain, 1e-5);
}

TEST_F(AudioSystemTest, ALevelsReverbReachesTheMixer) {
  Object::Make("Level").Add<MasterReverb>().reverb = ReverbPreset::Arena;
  Run(0.1f);
  EXPECT_NEAR(AudioMixer::GetParameter("ReverbDecayTime"), 7.24f, 0.01f);
  EXPECT_NEAR(AudioMixer::GetParameter("ReverbRoom"), -1000, 1);
  EXPECT_NEAR(AudioMixer::GetParameter("ReverbDiffusion"), 100, 1);
  AudioSystem::ApplyReverbPreset(ReverbPreset::Off);
  EXPECT_EQ(AudioMixer::GetParameter("ReverbRoom"), -10000);
}

TEST_F(AudioSystemTest, TheListenerFollowsGlidesAndRestsAtTheOrigin) {
  Object &first = Object::Make("First"), &second = Object::Make("Second");
  first.SetPosition({10, 0, 0});
  second.SetPosition({30, 0, 0});
  GlobalAudioListener::MoveTo(&first, 5);
  Run();
  EXPECT_EQ(AudioListener::position.x, 10) << "from nowhere it jumps";

  // The glide runs on real time: with the game's time stopped, half of its one second leads
  // halfway from 10 to 30.
  Time::scale = 0;
  GlobalAudioListener::MoveTo(&second, 1);
  Run(0.5f);
  EXPECT_NEAR(AudioListener::position.x, 20, 1);
  Run(0.6f);
  // The glide is over by now, so the listener follows its target at once, without a new call.
  second.SetPosition({40, 0, 0});
  Run();
  EXPECT_EQ(AudioListener::position.x, 40);

  // So short a glide has arrived after a single Run.
  GlobalAudioListener::MoveTo(&first, 0.05f);
  Run();
  EXPECT_EQ(AudioListener::position.x, 10);
  GlobalAudioListener::MoveTo(&second, 1);
  // The target vanishes in the middle of a glide, and the listener has to fall back to the origin
  // instead of holding on to it.
  second.Destroy();
  Run(0.1f);
  EXPECT_EQ(AudioListener::position.x, 0);
}

}  // namespace
}  // namespace game
