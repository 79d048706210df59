#include "game/ui/covers/full_screen_fader.h"

#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "game/foundation/exceptions.h"

namespace game {

COMPONENT(FullScreenFader);

void FullScreenFader::OnCreated() {
  if (instance_) return;
  instance_ = this;
  // A fade belongs to its scene: neither its cover nor its callbacks may reach the next one.
  Scenes::loaded.Add(*this, [this](Scene&, LoadMode mode) {
    if (mode != LoadMode::Single) return;
    StopRoutines();
    SetVisible(false);
    fadeInProgress_ = pause_ = false;
  });
}

void FullScreenFader::OnStarted() {
  if (fadeInProgress_) return;
  if (!object().Find<Canvas>()) throw NotFoundException("FullScreenFader must have Canvas component set");
  if (!image) throw NotFoundException("FullScreenFader must have Image component set");
  SetVisible(false);
}

void FullScreenFader::SetVisible(bool visible) {
  if (Canvas* canvas = object().Find<Canvas>()) canvas->SetEnabled(visible);
  if (image) image->SetEnabled(visible);
}

// A race goes on by the callbacks of its fades, so there is always somebody to call them.
FullScreenFader& FullScreenFader::Instance() {
  if (!instance_) {
    Scenes::Keep(Object::Instantiate("ui/fader"));
    instance_->SetVisible(false);  // or it would keep fingers away before its first fade begins
  }
  return *instance_;
}

void FullScreenFader::FadeIn(float duration, float predelay, Callback onComplete) {
  Instance().task_ProcessFade(Mode::FadeIn, {0, 0, 0, 1}, duration, predelay, {}, std::move(onComplete));
}

void FullScreenFader::FadeOut(float duration, float predelay, Callback onComplete) {
  Instance().task_ProcessFade(Mode::FadeOut, {0, 0, 0, 1}, duration, predelay, {}, std::move(onComplete));
}

void FullScreenFader::CrossfadeWhite(float duration, Callback onMidPoint, Callback onComplete) {
  Instance().task_ProcessFade(Mode::FadeCross, {1, 1, 1, 1}, duration, 0, std::move(onMidPoint),
                              std::move(onComplete));
}

void FullScreenFader::CrossfadeBlack(float duration, Callback onMidPoint, Callback onComplete) {
  Instance().task_ProcessFade(Mode::FadeCross, {0, 0, 0, 1}, duration, 0, std::move(onMidPoint),
                              std::move(onComplete));
}

void FullScreenFader::BlockRaycasts(bool block) {
  if (!instance_) return;
  instance_->blockRaycasts_ = block;
  if (instance_->image && instance_->image->enabled()) instance_->image->raycastTarget = block;
}

void FullScreenFader::Cancel() {
  if (instance_) instance_->canceled_ = instance_->newest_;
}

void FullScreenFader::Pause() {
  if (FadeInProgress()) instance_->pause_ = true;
}

void FullScreenFader::Resume() {
  if (!instance_ || !instance_->pause_) return;
  if (!instance_->fadeInProgress_) instance_->SetVisible(true);  // it had begun to cover the screen
  instance_->fadeInProgress_ = true;
  instance_->pause_ = false;
}

// A fade that begins while another runs takes the picture over; the callbacks of both are called.
Routine FullScreenFader::task_ProcessFade(Mode mode, Color color, float duration, float predelay,
                                          Callback onMidPoint, Callback onComplete) {
  if (mode == Mode::Undefined || duration < 0.01f) {
    if (onComplete) onComplete();
    co_return;
  }
  pause_ = false;
  fadeInProgress_ = true;
  image->SetEnabled(true);
  image->color = {0, 0, 0, 0};
  image->raycastTarget = blockRaycasts_;
  int number = ++newest_;
  auto isNewest = [this, number] { return number == newest_; };
  auto canceled = [this, number, isNewest] {
    if (number > canceled_) return false;
    if (isNewest()) {
      SetVisible(false);
      fadeInProgress_ = pause_ = false;
    }
    return true;
  };

  float t = -predelay;
  while (t < 0) {
    if (canceled()) co_return;
    co_await EndOfFrame();
    if (!pause_) t += Time::unscaledDelta;
  }
  object().Find<Canvas>()->SetEnabled(true);

  bool midPointAhead = true;
  while (t < duration) {
    if (canceled()) co_return;
    if (pause_) {
      SetVisible(false);
      fadeInProgress_ = false;
      co_await NextFrame();
      continue;
    }
    float part = Clamp01(t / duration);
    float alpha = mode == Mode::FadeIn ? part : 1 - part;
    if (mode == Mode::FadeCross) {
      if (part >= 0.5f && midPointAhead) {
        midPointAhead = false;
        if (onMidPoint) onMidPoint();
      }
      // Fully covered for a moment around the middle.
      alpha = Clamp01(1.1f * (part < 0.5f ? 2 * part : 2 - 2 * part));
    }
    if (isNewest()) image->color = color.WithAlpha(alpha);
    co_await EndOfFrame();
    if (!pause_) t += Time::unscaledDelta;  // or a pause in the last frame would wait for a fade that is over
  }
  if (isNewest()) {
    fadeInProgress_ = false;
    image->color = color;
    if (mode != Mode::FadeIn) SetVisible(false);
  }
  if (onComplete) onComplete();
}

}  // namespace game
