/*
 * Sets the engine's frame rate and physics step, and lowers the frame rate while there is no
 * input. Setup enters a limiter in a shared list and applies its current level; OnFrame picks the
 * level from the idle time and calls Setup again on a change. The battery saver variant swaps the
 * base rate when the graphics detail changes.
 */
#include "game/foundation/device/framerate_limiter.h"

#include <algorithm>

#include "engine/core/engine.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "game/foundation/log.h"

namespace game {

COMPONENT(FramerateLimiter);
COMPONENT(FramerateLimiterBatterySaver);

using engine::Time;

int FramerateLimiter::ActiveTargetFrameRate() const {
  int share = adaptationLevel_ == AdaptationLevel::FullSpeed   ? 1
              : adaptationLevel_ == AdaptationLevel::HalfSpeed ? 2
                                                               : 4;
  // Whole division: a base of 60 gives 60, 30 and 15, a base of 30 gives 30, 15 and 7.
  return BaseFrameRate() / share;
}

bool FramerateLimiter::EnableAdaptiveFramerate() {
  return !activeLimiters_.empty() && activeLimiters_.front()->adaptive_;
}

void FramerateLimiter::SetEnableAdaptiveFramerate(bool enabled) {
  for (FramerateLimiter* limiter : activeLimiters_) {
    if (!limiter->enableAdaptiveFramerate || limiter->adaptive_ == enabled) continue;
    // A limiter just switched on counts its idle time from now. One switched off returns to full
    // speed in its next OnFrame.
    limiter->lastInteractionTimeStamp_ = Time::unscaledNow;
    limiter->adaptive_ = enabled;
  }
}

void FramerateLimiter::EndVideoAd() {
  for (FramerateLimiter* limiter : activeLimiters_) limiter->lastInteractionTimeStamp_ = Time::unscaledNow;
}

void FramerateLimiter::Setup() {
  // Later calls leave `adaptive_` alone, so a choice made through SetEnableAdaptiveFramerate
  // outlives a change of level.
  if (std::find(activeLimiters_.begin(), activeLimiters_.end(), this) == activeLimiters_.end()) {
    adaptive_ = enableAdaptiveFramerate;
    activeLimiters_.push_back(this);
  }
  Time::fixedStep = 1.0f / static_cast<float>(physicsFrameRate);
  Time::maximumDelta = static_cast<float>(maxFrameSkip) / static_cast<float>(physicsFrameRate);
  engine::Engine::Get().frameRate = currentFrameRate_ = ActiveTargetFrameRate();
  // A drop in level restarts the idle time too, so quarter speed comes about 12.5 s after the last
  // touch, not 10.
  lastInteractionTimeStamp_ = Time::unscaledNow;
}

void FramerateLimiter::OnDestroyed() { std::erase(activeLimiters_, this); }

void FramerateLimiter::OnFrame() {
  // The battery saver's OnFirstSetup only subscribes to detail changes; until Setup has run, it
  // isn't in the list and must not adapt.
  if (std::find(activeLimiters_.begin(), activeLimiters_.end(), this) == activeLimiters_.end()) return;
  AdaptationLevel level = adaptationLevel_;
  if (!adaptive_) {
    level = AdaptationLevel::FullSpeed;
  } else if (!engine::Input::Touches().empty() || engine::Input::Wheel() != 0 ||
             engine::Input::BackWentDown()) {
    lastInteractionTimeStamp_ = Time::unscaledNow;
    level = AdaptationLevel::FullSpeed;
  } else {
    double idle = Time::unscaledNow - lastInteractionTimeStamp_;
    // Tested before the step to half speed, so that one long idle time can't drop two levels in a
    // single frame.
    if (level == AdaptationLevel::HalfSpeed && idle > QUARTER_SPEED_THRESHOLD)
      level = AdaptationLevel::QuarterSpeed;
    if (level == AdaptationLevel::FullSpeed && idle > HALF_SPEED_THRESHOLD)
      level = AdaptationLevel::HalfSpeed;
  }
  if (level == adaptationLevel_) return;
  adaptationLevel_ = level;
  Setup();
}

void FramerateLimiter::Pause(bool paused) {
  if (paused || !adaptive_) return;
  adaptationLevel_ = AdaptationLevel::QuarterSpeed;
  Setup();
}

void FramerateLimiterBatterySaver::OnDestroyed() {
  GraphicsDetailManager::RemoveChangeListener(this);
  FramerateLimiter::OnDestroyed();
}

void FramerateLimiterBatterySaver::OnGraphicsDetailChanged(DetailLevel level) {
  bool before = batterySaver_;
  batterySaver_ = level == DetailLevel::Low || level == DetailLevel::MediumLow;
  // Runs even when the saver's state stays the same, since the first call is what enters this
  // limiter in the list.
  Setup();
  if (batterySaver_ != before)
    Log::log(std::to_string(BaseFrameRate()) + " frames a second at most", Log::LogType::Framerate);
}

}  // namespace game
