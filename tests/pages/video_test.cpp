#include "engine/audio/audio_recorder.h"
#include "engine/core/time.h"
#include "engine/ui/reach.h"
#include "game/foundation/exceptions.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/video/video_manager.h"
#include "tests/pages/pages.h"

namespace game {
namespace {

using State = VideoManager::State;

class Films : public Pages {
 protected:
  int ended = 0;
  VideoManager& Manager() { return *VideoManager::Instance(); }
  void Wait(float seconds) {
    const double until = Time::unscaledNow + seconds;
    player.StepUntil([until] { return Time::unscaledNow >= until; }, seconds + 1);
  }
  void Play() {
    Manager().PlayVideo([this] { ++ended; });
    player.Step();
  }
};

TEST_F(Films, ATapEndsAFilmOnceAndItFadesAway) {
  LoadingScreen::Instance()->Show(LoadingSource::FtueStart, false);
  Play();
  EXPECT_EQ(VideoManager::VideoState(), State::Playing);
  EXPECT_FALSE(LoadingScreen::Instance()->Visible()) << "the film hides it";
  const Vec2 finger = *Reach::PlaceOf(player.Get("Film/Skip"));
  player.Press("Film/Skip");
  EXPECT_EQ(VideoManager::VideoState(), State::Done);
  EXPECT_TRUE(Manager().canvas->enabled());
  player.Tap(finger);
  EXPECT_EQ(ended, 1);
  Wait(VideoManager::FADE_OUT_TIME + 0.1f);
  EXPECT_FALSE(Manager().canvas->enabled());

  // The next film calls the one who has waited for the first, unless somebody else does.
  Manager().PlayVideo();
  player.Step();
  player.Back();
  EXPECT_EQ(ended, 2);
}

TEST_F(Films, AFilmEndsByItself) {
  Play();
  Wait(10);
  EXPECT_EQ(VideoManager::VideoState(), State::Playing);
  Wait(10);
  EXPECT_EQ(VideoManager::VideoState(), State::Done);
  EXPECT_EQ(ended, 1);
}

TEST_F(Films, AFilmIsHeardUntilItIsTappedAway) {
  constexpr float kLoud = -30, kSilent = -90;  // decibels
  AudioRecorder heard;
  Play();
  Wait(3);
  EXPECT_GT(heard.Level(1, 3), kLoud);
  player.Press("Film/Skip");
  Wait(1);
  EXPECT_LT(heard.Level(heard.Length() - 0.5f, heard.Length()), kSilent);
}

TEST_F(Films, AMissingFilmIsPassedOverAtOnce) {
  EXPECT_THROW(Manager().SetVideoClip("none"), NotFoundException);
  Manager().videoPlayer->clip = "videos/none";
  Play();
  player.Step();
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(VideoManager::VideoState(), State::Done);
  EXPECT_FALSE(Manager().canvas->enabled());
}

TEST_F(Films, WithoutAScreenNobodyKnowsTheState) {
  Manager().object().DestroyNow();
  EXPECT_THROW(VideoManager::VideoState(), NullInstanceException);
  EXPECT_THROW(VideoManager::SetVideoState(State::Done), NullInstanceException);
}

}  // namespace
}  // namespace game
