/*
 * Moves one cover through fading in, visible, fading out and hidden, and measures the time between
 * its calls. Show() and Hide() first close the running measurement, then stop the fade held in
 * fade_ and start their own, so two fades never write the alpha at once. The state set by the
 * fades decides which calls are taken: Show() leaves a cover that is already up as it is, and
 * Hide() needs one that is visible or fading in.
 */
#include "game/ui/covers/loading_screen.h"

#include <algorithm>

#include "engine/core/engine.h"
#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

COMPONENT(LoadingScreen);

namespace {

// In real time: it also covers and reveals what stands still. The long frames of a load don't skip the fade.
float FadeStep() { return std::min(Time::unscaledDelta, Time::maximumDelta); }

}  // namespace

void LoadingScreen::OnCreated() {
  if (instance_) return;
  instance_ = this;
  loadingStart_ = Engine::Get().RealTime();
  currentLoadingSource_ = LoadingSource::InitialLoading;
}

void LoadingScreen::Initialize() {
  // Show() can come before OnStarted(). Without this guard the later start would switch the canvas
  // off again and reset the state.
  if (initialized_) return;
  initialized_ = true;
  state_ = State::Undefined;
  object().Find<Canvas>()->SetEnabled(false);
  if (splashObject) splashObject->SetActive(true);
  ToggleConnectionImage(false);
}

void LoadingScreen::Show(LoadingSource loadingSource, bool fadeIn) {
  // Stands before the early return, so a Show() over a cover that is already up still ends one
  // measurement and begins the next under its own source. The source is set afterwards because the
  // report clears it.
  ReportLoadingTime();
  currentLoadingSource_ = loadingSource;
  if (BlockInput()) return;
  Initialize();
  fade_.Stop();
  object().Find<Canvas>()->SetEnabled(true);
  if (fadeIn) {
    fade_ = FadeIn();
  } else {
    SetAlpha(1);
    state_ = State::Visible;
  }
  if (loadingText) loadingText->text = LocalizationHelper::Find("LOADING");
}

void LoadingScreen::Hide() {
  if (state_ != State::Visible && state_ != State::FadingIn) return;
  // A Hide() during a reload is dropped, not remembered; the cover stays until a later call.
  if (Upstairs<BootCalls>().Reloading()) return;
  ReportLoadingTime();
  fade_.Stop();
  state_ = State::FadeOut;
  fade_ = FadeOut();
}

void LoadingScreen::SetAlpha(float alpha) { object().Find<CanvasGroup>()->alpha = alpha; }

Routine LoadingScreen::FadeIn() {
  state_ = State::FadingIn;
  SetAlpha(0);
  // With 0.2 s and steps of 0.08 s the alpha goes 0, 0.4, 0.8 and the loop ends at 0.24, so the
  // full value is set after it. A duration of 0 skips the loop and its division.
  for (float t = 0; t < fadeInDuration; t += FadeStep()) {
    SetAlpha(Clamp01(t / fadeInDuration));
    co_await EndOfFrame();
  }
  SetAlpha(1);
  state_ = State::Visible;
  LetOldSceneRest();
}

// Nobody sees it any more, and the machine has the next one to read.
void LoadingScreen::LetOldSceneRest() {
  // Called only after a full fade-in, as the old scene shows through until then. If no scene is
  // loading, the camera stays on.
  Camera* camera = SceneLoader::SceneLoading() ? Camera::Main() : nullptr;
  if (camera) camera->SetEnabled(false);
}

Routine LoadingScreen::FadeOut() {
  SetAlpha(1);
  for (float t = 0; t < fadeOutDuration; t += FadeStep()) {
    SetAlpha(1 - Clamp01(t / fadeOutDuration));
    co_await EndOfFrame();
  }
  SetAlpha(0);
  object().Find<Canvas>()->SetEnabled(false);
  state_ = State::Hidden;
  if (splashObject) splashObject->SetActive(false);
}

// A Show() at 10 s and a Hide() at 14 s report 4 s. The source is then Undefined, so a Show() at
// 30 s reports nothing and just restarts the clock.
void LoadingScreen::ReportLoadingTime() {
  double now = Engine::Get().RealTime();
  if (currentLoadingSource_ != LoadingSource::Undefined)
    AnalyticsHit::ReportLoadingTime(now - loadingStart_, currentLoadingSource_);
  currentLoadingSource_ = LoadingSource::Undefined;
  loadingStart_ = now;
}

void LoadingScreen::ToggleConnectionImage(bool on) {
  if (connectionLostImage) connectionLostImage->SetActive(on);
}

void LoadingScreen::ConnectionLost() {
  if (instance_) instance_->ToggleConnectionImage(true);
}

void LoadingScreen::ConnectionEstablished() {
  if (instance_) instance_->ToggleConnectionImage(false);
}

}  // namespace game
