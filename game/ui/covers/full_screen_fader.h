#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "engine/ui/image.h"

namespace game {

// Fades the whole screen to a colour and back, in real time, so that it works while a race stands still.
class FullScreenFader : public engine::Component {
 public:
  enum class Mode { Undefined, FadeIn, FadeOut, FadeCross };
  using Callback = std::function<void()>;
  static constexpr float DEFAULT_FADE_TIME = 0.7f, DEFAULT_CROSSFADE_TIME = 0.8f;  // seconds
  FIELDS(FullScreenFader, image)
  Ref<Image> image;

  // To black, which stays.
  static void FadeIn(float duration = DEFAULT_FADE_TIME, float predelay = 0, Callback onComplete = {});
  static void FadeOut(float duration = DEFAULT_FADE_TIME, float predelay = 0, Callback onComplete = {});
  // Only tests call it.
  static void CrossfadeWhite(float duration = DEFAULT_CROSSFADE_TIME, Callback onMidPoint = {},
                             Callback onComplete = {});
  static void CrossfadeBlack(float duration = DEFAULT_CROSSFADE_TIME, Callback onMidPoint = {},
                             Callback onComplete = {});
  static bool FadeInProgress() { return instance_ && instance_->fadeInProgress_ && !instance_->pause_; }
  static bool Covers() {  // what lies behind it can't be seen
    const engine::Image* image = instance_ ? instance_->image.Get() : nullptr;
    return image && image->enabled() && image->color.a > 0.5f;
  }
  static void BlockRaycasts(bool block);
  static void Cancel();  // without callbacks
  static void Pause();
  static void Resume();

  void OnCreated() override;
  void OnStarted() override;

 private:
  static FullScreenFader& Instance();
  engine::Routine task_ProcessFade(Mode mode, engine::Color color, float duration, float predelay,
                                   Callback onMidPoint, Callback onComplete);
  void SetVisible(bool visible);

  static inline Ref<FullScreenFader> instance_;
  bool fadeInProgress_ = false, blockRaycasts_ = true, pause_ = false;
  int newest_ = 0, canceled_ = 0;  // fades are numbered
};

}  // namespace game
