/*
 * Plays a film over the interface and reports when it is over. PlayVideo starts task_Play, which
 * goes from Buffering to Playing once there is a picture. The film's end, a tap, the back key or
 * too long a wait lead to End, which sets Done, gives the scene's camera its mask back and runs
 * the callback. The state can also be set from outside, so task_Play looks at it again after
 * waiting.
 */
#include "game/ui/video/video_manager.h"

#include <algorithm>

#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/ui/tap_guard.h"
#include "game/foundation/exceptions.h"
#include "game/ui/covers/loading_screen.h"

namespace game {

COMPONENT(VideoManager);

void VideoManager::OnCreated() {
  Only::OnCreated();
  videoPlayer->ended.Add(*this, [this] { End(); });
  SetVisible(false);
}

VideoManager::State VideoManager::VideoState() {
  if (!instance_) throw NullInstanceException("[VideoManager] cannot query VideoState before Awake");
  return instance_->videoState_;
}

void VideoManager::SetVideoState(State state) {
  if (!instance_) throw NullInstanceException("[VideoManager] cannot set VideoState before Awake");
  instance_->videoState_ = state;
}

void VideoManager::SetVideoClip(const std::string& videoClipName) {
  const std::string clip = "videos/" + videoClipName + ".ogv";
  // Checked before the player is touched, so a call that throws leaves the former clip in place.
  if (!engine::Resources::Find(clip)) throw NotFoundException("Cannot find video file: " + videoClipName);
  videoPlayer->clip = clip;
}

void VideoManager::PlayVideo(const std::string& videoClipName) {
  SetVideoClip(videoClipName);
  PlayVideo();
}

void VideoManager::PlayVideo(std::function<void()> onFinishCallback) {
  if (onFinishCallback) onFinishCallback_ = std::move(onFinishCallback);
  // A fade left over from the last film would end by hiding the new one, and an older task_Play
  // would run beside the new one.
  fade_.Stop();
  playing_.Stop();
  playing_ = task_Play();
}

// Whatever lies behind stays in sight until there is a picture. Nobody waits long for that.
engine::Routine VideoManager::task_Play() {
  constexpr float kPatience = 1.5f;  // real seconds
  videoState_ = State::Buffering;
  content->SetActive(false);
  Show();
  videoPlayer->Play();
  // A changed state ends the wait too, so a film that is passed over while buffering does not hold
  // on until the time is up.
  auto decided = [this] { return videoPlayer->IsPlaying() || videoState_ != State::Buffering; };
  co_await engine::Until(decided, kPatience);
  if (videoState_ != State::Buffering) co_return;
  // A film that does not start in time counts as ended, so the callback still runs and whoever
  // waits for it can go on.
  if (!videoPlayer->IsPlaying()) co_return End();
  videoState_ = State::Playing;
  // On a narrow phone the film loses its edges; a wide window shows all of it.
  const engine::Vec2 window = engine::Screen::Size();
  const engine::Texture& film = *videoPlayer->Screen();
  // Compares width to height of window and film without dividing. A window of 1000 by 2000 and a
  // film of 1920 by 1080 give 1,080,000 < 3,840,000, so the window is narrow and the film covers
  // it.
  const bool narrow =
      window.x * static_cast<float>(film.Height()) < window.y * static_cast<float>(film.Width());
  picture->fit = narrow ? engine::PictureFit::Cover : engine::PictureFit::Contain;
  picture->Show(videoPlayer->Screen());
  surroundings->Show(videoPlayer->Screen());
  content->SetActive(true);
  if (LoadingScreen::Instance()) LoadingScreen::Instance()->Hide();
  LetSceneRest();
}

// Nobody sees it, and drawing it would cost the film its smoothness.
void VideoManager::LetSceneRest() {
  // If the camera rests already, its mask is 0; reading it again would overwrite the saved one and
  // leave the scene dark after the film.
  if (camera_) return;
  camera_ = engine::Camera::Main();
  if (!camera_) return;
  cameraMask_ = camera_->Mask();
  camera_->SetMask(0);
}

void VideoManager::OnClick_Video() { End(); }

void VideoManager::End() {
  // A second call does nothing, so a tap during the fade does not run the callback again.
  if (videoState_ == State::Done) return;
  // Must be read before the state changes. Only a film that was seen fades out; otherwise the
  // canvas goes at once.
  const bool wasSeen = videoState_ == State::Playing;
  videoState_ = State::Done;
  videoPlayer->Stop();
  if (camera_) camera_->SetMask(cameraMask_);
  camera_ = nullptr;
  Hide(wasSeen);
  // It comes last, when everything is restored, and runs as a copy, because it may start another
  // film and replace onFinishCallback_ while it is still running.
  if (auto callback = onFinishCallback_) callback();
}

void VideoManager::Show() {
  SetVisible(true);
  AndroidBackListener::AddListener(this);
}

void VideoManager::Hide(bool fadeOut) {
  AndroidBackListener::RemoveListener(this);
  fade_.Stop();
  canvasGroup->blocksTouches = false;
  TapGuard::Raise();
  if (fadeOut) {
    fade_ = task_FadeOut();
  } else {
    SetVisible(false);
  }
}

void VideoManager::SetVisible(bool visible) {
  canvasGroup->SetVisible(visible);
  canvas->SetEnabled(visible);
  videoPlayer->SetEnabled(visible);
  if (visible) return;
  picture->Show(nullptr);  // it takes as much memory as the window
  surroundings->Show(nullptr);
}

// In real time, because a lesson may stand still behind it.
engine::Routine VideoManager::task_FadeOut() {
  // One step counts for maximumDelta at most, so a long hitch does not swallow the whole fade.
  // After 0.35 of the 0.7 seconds the alpha is 0.5.
  for (float t = 0; t < FADE_OUT_TIME; t += std::min(Time::unscaledDelta, Time::maximumDelta)) {
    canvasGroup->alpha = 1 - Clamp01(t / FADE_OUT_TIME);
    co_await engine::NextFrame();
  }
  SetVisible(false);
}

}  // namespace game
