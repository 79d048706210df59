/*
 * Checks the two kinds of short sounds: those of the interface, which share four channels by
 * priority, and one-shot sounds, which vary their takes and go round their channels. The interface
 * tests compare the clips on all channels at once, so they also notice a sound on the wrong
 * channel. The choice of takes is tested without an engine.
 */
#include <set>

#include "game/audio/one_shot_sound_player.h"
#include "game/audio/ui_sounds.h"
#include "tests/sound/sound_fixture.h"

namespace game {
namespace {

using enum AudioEnum;
using Clips = std::vector<std::string>;

class InterfaceSounds : public SoundFixture {
 protected:
  UISounds& player = *Object::Instantiate("ui/sounds").Find<UISounds>();

  InterfaceSounds() { Run(); }
  // The id must have an entry in the table, and of several with the same id this gives the first.
  UISounds::Sound& Entry(AudioEnum sound) {
    return *std::ranges::find(player.sounds, sound, &UISounds::Sound::enumIndex);
  }
  // The priority is written into the player's own table, so it also holds for later plays in the
  // same test.
  void Play(AudioEnum sound, int priority) {
    Entry(sound).priority = priority;
    UISounds::Play(sound);
  }
  // Lists the channels in order, with "" for a silent one. "audio/ui/reach_goal" becomes
  // "reach_goal"; a clip without a slash keeps its whole name, as npos + 1 is 0.
  Clips Channels() const {
    Clips clips;
    for (AudioSource* source : player.object().FindAllInChildren<AudioSource>())
      clips.push_back(source->IsPlaying() ? source->clip.substr(source->clip.rfind('/') + 1) : "");
    return clips;
  }
};

TEST_F(InterfaceSounds, AFifthSoundTakesTheFirstLowestChannelOnlyWhenItIsMoreImportant) {
  Play(StartRace, 3);
  Play(TabChange, 1);
  Play(PageChange, 1);
  Play(ReachGoal, 5);
  // Priority 1 only equals the lowest on the channels, so the click is dropped. The jump's 2 beats
  // it and takes the first of the two channels at 1.
  Play(MenuClick, 1);
  EXPECT_EQ(Channels(), (Clips{"start_race", "tab_change", "page_change", "reach_goal"}));
  Play(BoostJump, 2);
  EXPECT_EQ(Channels(), (Clips{"start_race", "boost_jump", "page_change", "reach_goal"}));
  Run(5);
  Play(MenuClick, 0);
  UISounds::Play(static_cast<AudioEnum>(37));
  EXPECT_EQ(Channels(), (Clips{"menu_click", "", "", ""}));
}

TEST_F(InterfaceSounds, DelayedOnesWaitOnTheGamesTimeAndTheLaterOneStartsFirst) {
  // All four are asked for with the same delay. The unknown and the empty name must neither sound
  // nor take up a channel.
  for (const char* id : {"SHOW_TRACK_TITLE", "NO_SUCH_SOUND", "", "REACH_GOAL"}) UISounds::Play(id, 0.81f);
  Run(0.8f);
  Time::scale = 0;
  Run(2);
  EXPECT_EQ(Channels(), (Clips{"", "", "", ""}));
  Time::scale = 1;
  // 40 frames made 0.8 s, so this one passes 0.81 s, provided the 2 s at scale 0 didn't count.
  Run();
  EXPECT_EQ(Channels(), (Clips{"reach_goal", "show_track_title", "", ""}));
}

TEST_F(InterfaceSounds, EntriesThatShareAnIdPlayAndStopTogether) {
  // Now two entries answer to CashCountLoop, and a single call must reach both.
  Entry(TechCountLoop).enumIndex = CashCountLoop;
  UISounds::Play(CashCountLoop, true);
  Run(5);
  EXPECT_EQ(Channels(), (Clips{"tech_count_loop", "cash_count_loop", "", ""}));
  UISounds::StopLooping(CashCountLoop, true);
  EXPECT_FALSE(Playing("count_loop"));

  UISounds::Play(CashCountLoop);
  UISounds::StopLooping(CashCountLoop, true);
  EXPECT_TRUE(Playing("count_loop")) << "it wasn't looping";
  UISounds::Stop(CashCountLoop);
  EXPECT_FALSE(Playing("count_loop"));
}

TEST_F(InterfaceSounds, StoppingASoundThatIsOverSparesTheNextOnItsChannel) {
  UISounds::Play(CashCountLoop, true);
  UISounds::StopLooping(CashCountLoop, false);
  Run(5);
  UISounds::Play(PlayerRankUp);
  // The count had the first channel before the rank-up took it, so stopping by a remembered
  // channel would cut the wrong sound.
  UISounds::Stop(CashCountLoop);
  EXPECT_EQ(Channels(), (Clips{"player_rank_up", "", "", ""}));
}

TEST_F(InterfaceSounds, APopupsOwnSoundIsNotDoubledByWhoeverOpensIt) {
  UISounds::PlayUnlessPlayed(PopupOpen);
  // The popup's own sound comes second here, so the earlier request must give way to one made
  // after it.
  UISounds::Play(PopupOpen);
  UISounds::PlayUnlessPlayed(PopupClose);
  UISounds::PlayUnlessPlayed(PopupClose);
  Run();
  EXPECT_EQ(Channels(), (Clips{"popup_open", "popup_close", "", ""}));
}

OneShotSound Takes(OneShotSound::PlayMode mode, Clips clips) {
  OneShotSound sound;
  sound.playMode = mode;
  for (const std::string& clip : clips) sound.samples.push_back({clip, -6, 0.1f});
  return sound;
}

TEST(OneShotSound, TakesComeInTurnOrByChanceWithOneRedraw) {
  OneShotSound inTurn = Takes(OneShotSound::PlayMode::Sequential, {"a", "b", "c"});
  std::string order;
  for (int i = 0; i < 4; ++i) order += inTurn.NextSample()->clip;
  inTurn.Reset();
  EXPECT_EQ(order + inTurn.NextSample()->clip, "abcaa");

  OneShotSound byChance = Takes(OneShotSound::PlayMode::Random, {"a", "b"});
  int repeats = 0;
  const OneShotSound::Sample* last = nullptr;
  for (int i = 0; i < 4000; ++i) {
    const OneShotSound::Sample* next = byChance.NextSample();
    // exchange stores the new take and returns the one before. The first draw is compared with
    // null and never counts.
    repeats += std::exchange(last, next) == next;
  }
  // With two takes, a repeat needs the same one drawn twice running: 1/2 * 1/2 = 1/4, or 1000 of
  // 4000.
  EXPECT_NEAR(repeats, 1000, 150) << "a quarter, where a plain draw repeats half";
  EXPECT_EQ(OneShotSound().NextSample(), nullptr);
}

using OneShots = SoundFixture;

TEST_F(OneShots, GoRoundTheChannelsWithScatteredPitchAndCutTheOldest) {
  // Set before the first frame, because the root starts with it.
  root->FindInChildren<OneShotSoundPlayer>()->channels = 2;
  Run();
  OneShotSound sound = Takes(OneShotSound::PlayMode::Sequential,
                             {"audio/impacts/crash_1", "audio/impacts/crash_2", "audio/ui/reach_goal"});
  for (int i = 0; i < 3; ++i) OneShotSoundPlayer::Play(&sound, -6);
  EXPECT_FALSE(Playing("crash_1"));
  EXPECT_TRUE(Playing("reach_goal"));
  ASSERT_TRUE(Playing("crash_2"));
  // The take's -6 dB and the call's -6 dB add up to -12 dB, a gain of about 0.251.
  EXPECT_NEAR(Playing("crash_2")->volume, 0.251f, 1e-3);

  std::set<float> pitches;
  for (int i = 0; i < 200; ++i) {
    OneShotSoundPlayer::Play(&sound, 0);
    pitches.insert(Playing("audio/")->pitch);
  }
  // The takes' spread of 0.1 allows pitches from 0.9 to 1.1. The set is sorted, so its ends are
  // the extremes, and each must come within about 0.02 of its limit.
  EXPECT_NEAR(*pitches.begin(), 0.91f, 0.0101f);
  EXPECT_NEAR(*pitches.rbegin(), 1.09f, 0.0101f);
}

}  // namespace
}  // namespace game
