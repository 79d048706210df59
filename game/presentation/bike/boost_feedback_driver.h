#pragma once

#include "engine/render/effects/trail_renderer.h"
#include "game/frame_order.h"
#include "game/presentation/bike/boost_trail.h"

namespace game {

// Switches the trails of both wheels: while a boost runs, or while the player steers a flight.
class BoostFeedbackDriver : public Component {
 public:
  FIELDS(BoostFeedbackDriver, boostTrailFrontWheel, boostTrailRearWheel)
  Ref<BoostTrail> boostTrailFrontWheel, boostTrailRearWheel;

  void Initialize() { initialized_ = true; }
  void SetEmitBoost(bool emit) { emitBoost_ = emit; }
  void OnLateFrame() override;
  static constexpr int kOrder = FrameOrder::Boosts;

 private:
  bool emitBoost_ = false, initialized_ = false;
};

// Fades a cyan trail in behind each wheel while something presses the bike down. No bike has one.
class DownforceFeedbackDriver : public Component {
 public:
  FIELDS(DownforceFeedbackDriver, rendererFrontWheel, rendererRearWheel)
  Ref<TrailRenderer> rendererFrontWheel, rendererRearWheel;
  void Emit(bool on) { emitting_ = on; }
  void SetVisible(bool visible);
  float Alpha() const { return alpha_; }
  void OnFrame() override;

 private:
  void Show(bool on);
  bool emitting_ = false, visible_ = true;
  float alpha_ = 0, velocity_ = 0;
};

// Where a bike's model lets out dust and smoke.
class BikeParticleEmitters : public Component {
 public:
  FIELDS(BikeParticleEmitters, frontWheelEmitter, rearWheelEmitter, exhaustPipeEmitter)
  Ref<Object> frontWheelEmitter, rearWheelEmitter, exhaustPipeEmitter;
};

}  // namespace game
