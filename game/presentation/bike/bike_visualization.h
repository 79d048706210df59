#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "engine/render/renderer.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/race/bike/bike_visual.h"
#include "game/race/track/spline_follower.h"

namespace game {

class Chassis;
class RagdollController;
class RiderAnimations;

// How a bike wobbles after it was too fast for a corner.
struct OvershootFeedback {
  FIELDS(OvershootFeedback, duration, curve, maxAngleDeviation)
  float duration = 0.8f;  // seconds
  Curve curve;
  float maxAngleDeviation = 12;  // degrees
};

// How far a bike is laid flat in a scrub, over its course (0..1).
struct ScrubConfig {
  FIELDS(ScrubConfig, rollCurve, rollMultiplier, yawCurve, yawMultiplier, pitchCurve, pitchMultiplier,
         minOverallAmplitude, maxOverallAmplitude, amplitudeCurve)
  Curve rollCurve = Curve::Linear({{0, 0}, {0.35f, 1}, {0.65f, 1}, {1, 0}});
  float rollMultiplier = 2;
  Curve yawCurve = Curve::Linear({{0, 0}, {0.45f, 0.3f}, {1, 0}});
  float yawMultiplier = 3;
  Curve pitchCurve = Curve::Linear({{0, 0}, {0.5f, 0.25f}, {1, 0}});
  float pitchMultiplier = 1;
  float minOverallAmplitude = 10, maxOverallAmplitude = 30;  // degrees
  Curve amplitudeCurve = Curve::Linear({{0, 0.4f}, {1, 1}});
};

// The visible bike with its rider: takes a snapshot of the flat simulation each frame and puts the two into
// the curved world, leaning, drifting and pitching. The player's own is a "full" one; ghosts
// (GhostVisualization) do without what costs or is heard.
class BikeVisualization : public Component, public BikeVisual {
 public:
  FIELDS(BikeVisualization, avatar, leanMinSpeed, leanMaxSpeed, scrubConfig, overshootFeedback)
  Ref<AvatarSet> avatar;
  float leanMinSpeed = 5, leanMaxSpeed = 15;  // m/s between which the lean grows
  ScrubConfig scrubConfig;
  OvershootFeedback overshootFeedback;

  virtual bool UseFullVisualization() const { return true; }

  void SetAvatarData(const AvatarAssembly* bike, const AvatarAssembly* rider, ClothingData::Gender gender,
                     int skinTone) override;
  void Initialize(const BikeData* bike) override;
  bool Initialized() const override { return initialized_; }
  void UpdateVisualization(const BikeSnapshot& snapshot) override;
  const BikeSnapshot& LastUpdateData() const override { return lastUpdateData_; }
  void OnLand(float verticalSpeed) override;
  void SetHidden(bool hidden) override;
  void SetRiderVisible(bool visible) override;
  Object* Head() override;
  Object& Node() override { return object(); }
  void OnDestroyed() override;

  Object& Rig() const;  // turns with the bike; its z axis is the nose
  Vec3 Forward() const { return Rig().Forward(); }
  float DriftAmount() const { return driftAmount_; }
  const std::vector<Ref<Renderer>>& Renderers() const { return renderers_; }
  const BikeData* BikeModel() const { return bikeData_; }

 protected:
  virtual void OnStreamed() {}

 private:
  Routine task_Stream();
  void LaunchRagdoll(float speed);
  void EndRagdoll();
  Quat Orientation(const BikeSnapshot& snapshot, const SplineFollower::SplineReadout& road);
  Vec3 Place(const BikeSnapshot& snapshot, const SplineFollower::SplineReadout& road);
  Quat Wobble(const BikeSnapshot& snapshot);
  Quat Scrub(const BikeSnapshot& snapshot);

  const BikeData* bikeData_ = nullptr;
  AvatarAssembly bikeAssembly_, riderAssembly_;
  int skinTone_ = -1;
  Ref<RagdollController> ragdoll_;
  bool isCrashed_ = false;
  Vec3 scrubAxes_, scrubAxisVelocities_;  // roll, yaw, pitch in degrees
  std::vector<Ref<Renderer>> renderers_;
  Ref<RiderAnimations> rider_;
  bool initialized_ = false;
  float leanAmount_ = 0, driftAmount_ = 0, pushDownTimer_ = 0;
  float overshootTimer_ = 0, overshootDirection_ = 0;
  BikeSnapshot lastUpdateData_;
};

}  // namespace game
