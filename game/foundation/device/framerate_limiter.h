#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/foundation/device/graphics_detail.h"

namespace game {

// Fixes the frame rate and the physics step, and saves power: without a touch the frame rate drops to half
// after 2.5 s and to a quarter 10 s later, wherever the scene allows it.
class FramerateLimiter : public engine::Component {
 public:
  FIELDS(FramerateLimiter, physicsFrameRate, targetFrameRate, maxFrameSkip, enableAdaptiveFramerate)
  static constexpr double HALF_SPEED_THRESHOLD = 2.5;      // seconds without a touch
  static constexpr double QUARTER_SPEED_THRESHOLD = 10.0;  // and then so many more
  int physicsFrameRate = 30;                               // steps a second
  int targetFrameRate = 60;                                // frames a second at full speed
  int maxFrameSkip = 5;                                    // longest frame, in physics steps
  bool enableAdaptiveFramerate = false;                    // this limiter may adapt at all

  static bool EnableAdaptiveFramerate();
  static void SetEnableAdaptiveFramerate(bool enabled);
  static void EndVideoAd();                                    // the player was busy, not idle
  static int CurrentFrameRate() { return currentFrameRate_; }  // nothing calls it

  void Setup();
  void Pause(bool pauseStatus);  // back from the background it waits for a touch at quarter speed
  virtual int ActiveTargetFrameRate() const;
  virtual void OnFirstSetup() { Setup(); }

  void OnCreated() override { OnFirstSetup(); }
  void OnDestroyed() override;
  void OnFrame() override;
  void OnAppPaused(bool paused) override { Pause(paused); }

 protected:
  virtual int BaseFrameRate() const { return targetFrameRate; }

 private:
  enum class AdaptationLevel { FullSpeed, HalfSpeed, QuarterSpeed };
  static inline std::vector<FramerateLimiter*> activeLimiters_;
  static inline int currentFrameRate_ = 60;
  double lastInteractionTimeStamp_ = 0;
  bool adaptive_ = false;
  AdaptationLevel adaptationLevel_ = AdaptationLevel::FullSpeed;
};

// Halves the base frame rate on the two lowest detail levels.
class FramerateLimiterBatterySaver : public FramerateLimiter, public IDetailChangeListener {
 public:
  FIELDS_OF(FramerateLimiterBatterySaver, FramerateLimiter, targetFrameRate_BatterySaver)
  int targetFrameRate_BatterySaver = 30;

  void OnFirstSetup() override { GraphicsDetailManager::AddChangeListener(this); }
  void OnDestroyed() override;
  void OnGraphicsDetailChanged(DetailLevel level) override;

 protected:
  int BaseFrameRate() const override {
    return batterySaver_ ? targetFrameRate_BatterySaver : targetFrameRate;
  }

 private:
  bool batterySaver_ = false;
};

}  // namespace game
