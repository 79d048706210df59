#pragma once

#include <vector>

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/math/curve.h"
#include "engine/ui/canvas.h"
#include "game/foundation/device/back_key.h"

namespace game {

class PodiumInputController;

// The entrance of a model on a turntable. Its clip ends with the event "EnablePodiumRotate".
class PodiumAnimatorController : public engine::Component, public engine::AnimationListener {
 public:
  FIELDS(PodiumAnimatorController, podiumScript, animator)
  Ref<PodiumInputController> podiumScript;
  Ref<Animator> animator;

  void EnablePodiumRotate();
  void SpeedUp();
  void SlowDown();
  void Replay();

  void OnEnabled() override { SlowDown(); }
  void OnAnimationEvent(std::string_view name, std::string_view value) override;
};

// Lets a finger spin a turntable. Until its entrance is over, a touch or the back key hurries that along.
class PodiumInputController : public engine::Component, public IAndroidBackButtonListener {
 public:
  FIELDS(PodiumInputController, animator, canvas, podium, hideObjects, axis, lerpTime, lerpCurve, inputArea)
  static constexpr float InputHorizontalSpeed = 0.5f;  // degrees a pixel of a phone

  Ref<PodiumAnimatorController> animator;
  Ref<CanvasGroup> canvas;  // pale while the model faces away
  Ref<Object> podium;
  std::vector<Ref<Object>> hideObjects;  // gone while it faces away
  engine::Vec3 axis{0, 0, 1};
  float lerpTime = 0.5f;  // seconds, of the turn back
  engine::Curve lerpCurve = engine::Curve::Linear({{0, 0}, {1, 1}});
  Ref<UiRect> inputArea;

  void Enter();                      // the model stands there; it may be spun once its entrance is over
  void AllowRotation(bool allowed);  // false turns it back to where it stood
  void SetRotation(engine::Quat rotation);
  void SkipAnimation();

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

 private:
  void ShowFacing();
  engine::Routine task_LerpToDefaultAngle();

  engine::Quat defaultRotation_;
  float speed_ = 0, acceleration_ = 0;  // degrees in a sixtieth of a second
  bool rotateEnabled_ = false, skipped_ = false;
  engine::Routine lerping_;
};

}  // namespace game
