#pragma once

#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/render/renderer.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/sound/audible_bike.h"
#include "game/race/bike/bike_visual.h"
#include "game/race/track/spline_follower.h"
#include "game/race/track/surface_material.h"

namespace game {

class BikeAudio;
class BoostFeedbackDriver;
class Chassis;
class ContactShadow;
class ExhaustParticles;
class MotionBlurFeeder;
class ParticleTrailEffect;
class RagdollController;
class RiderAnimations;
class SurfaceMaterialResolver;
class SurfaceParticlesDriver;
class TireTrail;
class WheelBlobShadow;

// The visible bike with its rider: takes a snapshot of the flat simulation each frame and puts the two into
// the curved world, leaning, drifting and pitching, and feeds the effects around them. The player's own is a
// "full" one; ghosts (GhostVisualization) do without what costs or is heard.
class BikeVisualization : public Component, public BikeVisual, public AudibleBike {
 public:
  using UpdateData = BikeSnapshot;
  static constexpr float SHADOW_FADE_SPEED = 3;  // share of the shade that comes or goes in a second

  // How a bike wobbles after it was too fast for a corner.
  struct OvershootFeedback {
    FIELDS(OvershootFeedback, duration, curve, maxAngleDeviation)
    float duration = 0.8f;  // seconds
    Curve curve = Curve::Linear({{0, 0}, {0.2f, 1}, {0.5f, -0.5f}, {0.75f, 0.2f}, {1, 0}});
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

  FIELDS(BikeVisualization, visualizationPrefab, ragdollControllerPrefab, waterSplashPrefab, leanMinSpeed,
         leanMaxSpeed, scrubConfig, overshootFeedback)
  std::string visualizationPrefab = "race/bike-model";
  std::string ragdollControllerPrefab = "avatars/ragdoll";
  std::string waterSplashPrefab = "race/water-splash";
  float leanMinSpeed = 5, leanMaxSpeed = 15;  // m/s between which the lean grows
  ScrubConfig scrubConfig;
  OvershootFeedback overshootFeedback;

  bool UseFullVisualization() const override { return true; }
  virtual bool IsLocalPlayer() const { return true; }
  virtual void ReceivePacket(const UpdateData&) {}  // for opponents who ride at the same time

  void SetAvatarData(const AvatarAssembly* bike, const AvatarAssembly* rider, ClothingData::Gender gender,
                     int skinTone) override;
  void Initialize() override;
  void InitializeEngineSimulation(const BikeData* bike) override;
  bool Initialized() const override { return initialized_; }
  void UpdateVisualization(const UpdateData& snapshot) override;
  const UpdateData& LastUpdateData() const override { return lastUpdateData_; }
  void OnLand(float landingVelocity) override;
  void SetHidden(bool hidden) override;
  void SetRiderVisible(bool visible) override;
  void SetFeedMotionBlurEffect(bool feed) override { feedMotionBlurEffect_ = feed; }
  void SetParticleTrailObject(std::string templateName) override {
    particleTrailObject_ = std::move(templateName);
  }
  Object& Node() override { return object(); }
  void OnDestroyed() override;

  // These two need Initialize. The rig turns with the bike; its z axis is the nose.
  Object& RigTransform() const;
  Vec3 Forward() const { return RigTransform().Forward(); }
  // These are empty until all parts are there.
  AvatarSet* VisualizationAvatarSet() const { return initialized_ ? avatar_.Get() : nullptr; }  // nobody asks
  const std::vector<Ref<Renderer>>& Renderers() const { return renderers_; }
  std::vector<Renderer*> RiderRenderers() const;
  game::ExhaustParticles* ExhaustParticles() const { return exhaustParticles_.Get(); }

  game::BikeAudio* BikeAudio() const { return bikeAudio_.Get(); }
  game::ParticleTrailEffect* ParticleTrailEffect() const { return particleTrailEffect_.Get(); }
  SurfaceMaterialType CurrentSurfaceMaterial() const override { return currentSurfaceMaterial_; }

 protected:
  virtual void OnStreamed() {}
  void UpdateTireTrails(float opacity);

  Ref<Chassis> chassis_;
  Ref<RagdollController> ragdollController_;
  Ref<SurfaceParticlesDriver> surfaceParticlesDriver_;
  std::vector<Ref<TireTrail>> tireTrails_;
  Ref<ContactShadow> contactShadow_;
  bool isCrashed_ = false;  // the ragdoll is out

 private:
  void FindEffects();
  Routine task_Stream();
  void StartEffects();

  void Place(const UpdateData& snapshot, const SplineFollower::SplineReadout& road);
  Vec3 Position(const UpdateData& snapshot, const SplineFollower::SplineReadout& road);
  Quat Orientation(const UpdateData& snapshot);
  Quat Wobble(const UpdateData& snapshot);
  Quat Scrub(const UpdateData& snapshot);
  void LaunchRagdoll(Vec3 bikeVelocity, bool isLocalPlayer);
  void EndRagdoll();

  void FeedEffects();
  void CalculateShadowCoverage();
  void TickSurfaceParticles();
  void CheckForSplash();
  void TriggerTrailEffect();

  AvatarAssembly bikeAssembly_, riderAssembly_;
  ClothingData::Gender gender_ = ClothingData::Gender::Undefined;
  int skinTone_ = -1;
  bool initialized_ = false, feedMotionBlurEffect_ = false;
  std::string particleTrailObject_;

  Ref<AvatarSet> avatar_;
  Ref<RiderAnimations> riderAnimations_;
  Ref<game::BikeAudio> bikeAudio_;
  Ref<BoostFeedbackDriver> boostFeedbackDriver_;
  Ref<game::ExhaustParticles> exhaustParticles_;
  Ref<MotionBlurFeeder> motionBlurFeeder_;
  Ref<SurfaceMaterialResolver> materialResolver_;
  Ref<game::ParticleTrailEffect> particleTrailEffect_;
  std::vector<Ref<WheelBlobShadow>> blobShadows_;
  std::vector<Ref<Renderer>> renderers_;

  UpdateData lastUpdateData_;
  Vec3 lastRoadForward_{0, 0, 1};
  Vec3 scrubAxes_, scrubAxisVelocities_;    // roll, yaw, pitch in degrees
  float leanAmount_ = 0, driftAmount_ = 0;  // degrees
  float pushdownTimer_ = 0, overshootPenaltyTimer_ = 0, overshootDirection_ = 0;
  float shadowCoverage_ = 1;
  SurfaceMaterialType currentSurfaceMaterial_ = SurfaceMaterialType::Undefined;
  bool splashed_ = false;
};

}  // namespace game
