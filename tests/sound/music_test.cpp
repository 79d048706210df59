/*
 * Runs the audio root frame by frame in a headless engine and checks when songs start, pause and
 * come back around the boot, the gaps between songs, video ads and jingles. BeginSongs hands each
 * test the song source it watches and sets the mixer snapshot "Diorama", which the tests expect
 * back after a video or a jingle. The helpers rely on time passing only through Run, so the length
 * of a fade or a pause is a count of frames.
 */
#include <set>

#include "game/audio/jingle.h"
#include "game/audio/music_player.h"
#include "tests/sound/sound_fixture.h"

namespace game {
namespace {

class Music : public SoundFixture {
 protected:
  MusicPlayer& player = *root->FindInChildren<MusicPlayer>();

  // The frames come before Play, since the root starts with the first of them. A transition of 0
  // seconds leaves no mixer fade running into the test.
  AudioSource& BeginSongs() {
    Run(0.1f);
    AudioSystem::TransitionToMixerSnapshot("Diorama", 0);
    MusicPlayer::Play();
    return *root->Descendant("BGM")->Find<AudioSource>();
  }
  static Jingle& MakeJingle() { return *Object::Instantiate("audio/jingles/new-bike").Find<Jingle>(); }
};

TEST_F(Music, WaitsForTheBoot) {
  BootState::allLoaded = false;
  Run(0.1f);
  MusicPlayer::Play();
  EXPECT_FALSE(MusicPlayer::Initialized());
  EXPECT_FALSE(MusicPlayer::IsPlaying());
  BootState::allLoaded = true;
  // Play isn't called again: a single frame after the flag changes must be enough.
  Run();
  EXPECT_TRUE(MusicPlayer::Initialized());
}

TEST_F(Music, OpensWithTheFirstSongThenShufflesAllAndNeverRepeatsOne) {
  player.delayBetweenSongs = 0;
  AudioSource& song = BeginSongs();
  EXPECT_EQ(song.clip, player.audioClips[0]);
  std::set<std::vector<std::string>> orders;
  for (int round = 0; round < 40; ++round) {
    std::vector<std::string> order;
    while (order.size() < player.audioClips.size()) {
      order.push_back(song.clip);
      song.Stop();
      Run();
      // This also compares the last song of a round with the first of the next, where a new
      // shuffle could repeat one.
      ASSERT_NE(song.clip, order.back());
    }
    EXPECT_TRUE(std::ranges::is_permutation(order, player.audioClips));
    orders.insert(order);
  }
  EXPECT_GT(orders.size(), 10u);
  MusicPlayer::Stop();
  // With no delay between songs, a second would be ample for another to start if Stop didn't last.
  Run(1);
  EXPECT_FALSE(song.IsPlaying());
  MusicPlayer::Play();
  EXPECT_EQ(song.clip, player.audioClips[0]);
}

TEST_F(Music, TheGapBetweenSongsRunsOnTheGamesTime) {
  player.audioClips = {"audio/ui/menu_click"};
  player.delayBetweenSongs = 2;
  AudioSource& song = BeginSongs();
  Run(1.5f);
  Time::scale = 0;
  Run(5);
  Time::scale = 1;
  float waited = 0;
  // Of the 2 s gap and the clip's length, 1.5 s passed before time stood still, which leaves 0.5 s
  // plus the length. The limit of 5 s makes a song that never returns fail instead of hanging.
  for (; !song.IsPlaying() && waited < 5; waited += kFrame) Run();
  EXPECT_NEAR(waited, 0.5f + song.Length(), 0.06f);
}

TEST_F(Music, AVideoSilencesAllAndLeavesItAsItWas) {
  AudioSource& song = BeginSongs();
  float before = AudioMixer::GroupGain("Interface");
  AudioSystem::BeginVideoAd();
  EXPECT_EQ(AudioMixer::GroupGain("Interface"), 0);
  // Begun twice but ended once: the single end must bring everything back.
  AudioSystem::BeginVideoAd();
  Run(1);
  EXPECT_TRUE(song.IsPaused());
  AudioSystem::EndVideoAd();
  EXPECT_FALSE(song.IsPaused());
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "Diorama");
  Run(0.2f);
  EXPECT_LT(AudioMixer::GroupGain("Interface"), before / 2);
  Run(0.12f);
  EXPECT_EQ(AudioMixer::GroupGain("Interface"), before);
}

TEST_F(Music, AJingleTakesOverLoopsAndFadesWhenSkipped) {
  AudioSource& song = BeginSongs();
  Jingle& jingle = MakeJingle();
  jingle.Play();
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "Jingle");
  Run(0.4f);
  EXPECT_FALSE(song.IsPaused());
  Run(0.2f);
  EXPECT_TRUE(song.IsPaused());
  EXPECT_TRUE(Playing("new_bike_intro"));
  Run(30);
  AudioSource* loop = Playing("new_bike_loop");
  ASSERT_TRUE(loop);
  jingle.Skip();
  Run(0.26f);
  // A second Skip halfway through the fade must not start it afresh, or the loop would still sound
  // 0.3 s later.
  jingle.Skip();
  EXPECT_NEAR(loop->volume, 0.5f, 0.06f);
  Run(0.3f);
  EXPECT_FALSE(loop->IsPlaying());
  EXPECT_FALSE(song.IsPaused());
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "Diorama");
}

TEST_F(Music, TheSongsWaitForTheLastThatSilencesThem) {
  AudioSource& song = BeginSongs();
  Jingle& jingle = MakeJingle();
  jingle.Play();
  Run(1);
  // Two things silence the songs here, and the end of the video must not lift the jingle's hold.
  AudioSystem::BeginVideoAd();
  AudioSystem::EndVideoAd();
  EXPECT_TRUE(song.IsPaused()) << "the jingle still plays";
  jingle.Skip();
  Run(1);
  EXPECT_FALSE(song.IsPaused());
}

TEST_F(Music, HoweverAJingleEndsTheSongsComeBack) {
  AudioSource& song = BeginSongs();
  // Where Run(1) comes first, the jingle has already paused the songs; the first case skips it in
  // the very frame it was played.
  std::pair<const char*, std::function<void(Jingle&)>> ends[] = {
      {"skipped at once", [](Jingle& jingle) { jingle.Skip(); }},
      {"its view hides", [&](Jingle& jingle) { Run(1), jingle.object().SetActive(false); }},
      {"destroyed while it fades", [&](Jingle& jingle) { Run(1), jingle.Skip(), jingle.object().Destroy(); }},
      {"played twice", [&](Jingle& jingle) { Run(1), jingle.Play(), jingle.Skip(); }}};
  for (const auto& [how, end] : ends) {
    Jingle& jingle = MakeJingle();
    jingle.Play();
    end(jingle);
    Run(1);
    EXPECT_FALSE(song.IsPaused()) << how;
    EXPECT_FALSE(Playing("new_bike")) << how;
    EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "Diorama") << how;
  }
}

}  // namespace
}  // namespace game
