#pragma once

#include "engine/animation/animator.h"
#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "game/data/bikes/physics_mapper.h"
#include "game/race/controls.h"
#include "game/race/start/rpm_gauge.h"

namespace game {

struct BikeData;

// Before the start the rider revs the engine during a countdown. The zone of the revs at its end gives the
// bike its speed at the launch.
class StartMinigameController : public Only<StartMinigameController>, public IControlListener {
 public:
  using MinigameResult = StartMinigameSettings::MinigameResult;

  // The zones of a bike's revs.
  struct RpmLimits {
    float redLineRevs = 10000, greenLineRevs = 8000, whiteLineRevs = 6000, idleRevs = 1000;
    RpmLimits() = default;
    explicit RpmLimits(const BikeData* bike);
  };

  FIELDS(StartMinigameController, settings, rpmGauge, gaugeAnimator)
  StartMinigameSettings settings;
  Ref<RpmGauge> rpmGauge;
  Ref<Animator> gaugeAnimator;

  static bool Exists() { return static_cast<bool>(instance_); }
  static bool IsTaught();  // on a new player's first races against others
  static void ShowMinigame();
  static void BeginMinigame();  // the countdown
  static void Cancel();         // there will be no start
  static bool Running() { return instance_ && instance_->running_ && instance_->started_; }
  static bool Finished() { return instance_ && instance_->finished_; }
  static float Result() { return instance_ ? instance_->settings.GetOutput(instance_->currentResult_) : 0; }
  static bool ThrottleEngaged() { return instance_ && instance_->touch_; }
  // What the engine does, as a share of its range.
  static void SetNormalizedRpm(float rpm);

  void OnCreated() override;
  void OnPhysicsStep() override;
  void OnDestroyed() override { Controls::UnregisterListener(*this); }
  void OnTouchDown(Vec2) override { touch_ = true; }
  void OnTouchUp(Vec2) override { touch_ = false; }

 private:
  MinigameResult Judge() const;
  Routine task_Countdown();
  void EndMinigame();

  RpmLimits rpmLimits_;
  float currentRevs_ = 0;
  MinigameResult currentResult_ = MinigameResult::None;
  bool running_ = false, touch_ = false, finished_ = false, started_ = false;
};

}  // namespace game
