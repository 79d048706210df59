#pragma once

#include "engine/core/object.h"
#include "game/data/riders/clothing_data.h"
#include "game/frame_order.h"
#include "game/race/controls.h"

namespace game {

// In the start minigame the rider's right hand twists the throttle while the screen is touched.
class ThrottleFeedbackDriver : public Component, public IControlListener {
 public:
  // Moves one hand between its place on the grip and the opened throttle.
  struct EffectorDriver {
    Ref<Object> target;
    Vec3 defaultPosition, maxPosition;
    Quat defaultRotation, maxRotation;
    float rotationVelocity = 0;
    Vec3 positionVelocity;

    static EffectorDriver Create(Object* target, Vec3 maxPosDelta, float maxRotDegrees);
    void RestoreDefaults();
    void Tick(bool controlDown, float smoothTime);
  };

  static constexpr int kOrder = FrameOrder::Balance;
  FIELDS(ThrottleFeedbackDriver, effector_Male, effector_Female, movementDelta, maxRotation, smoothTime)
  Ref<Object> effector_Male, effector_Female;
  Vec3 movementDelta{-0.02f, -0.002f, 0};
  float maxRotation = 15;    // degrees
  float smoothTime = 0.25f;  // seconds

  void SetGender(ClothingData::Gender gender) { gender_ = gender; }
  void SetActive(bool active) { active_ = active; }

  void OnTouchDown(Vec2) override { controlDown_ = true; }
  void OnTouchUp(Vec2) override { controlDown_ = false; }
  void OnCreated() override;
  void OnDestroyed() override;
  void OnLateFrame() override;

 private:
  ClothingData::Gender gender_ = ClothingData::Gender::Undefined;
  EffectorDriver male_, female_;
  bool active_ = false, controlDown_ = false, defaultsSet_ = false;
};

}  // namespace game
