#pragma once

#include <vector>

#include "engine/core/time.h"
#include "engine/physics/rigid_body.h"
#include "game/race/bike/bike_host.h"
#include "game/race/bike/bike_snapshot.h"
#include "game/race/bike/bike_tuning.h"
#include "game/race/bike/bike_wheel.h"
#include "game/race/track/triggers.h"

namespace game {

// A trick as the simulation needs it.
struct BikeTrick {
  int animationIndex = 0;
  int tier = 1;  // 1..3
  float duration = 1;
};

// One-frame news for the riding feedback.
struct BikeMoments {
  bool landingBoost = false, trickBoost = false, scrubBoost = false;
  bool scrub = false, trickLaunch = false;
  bool cornerPenalty = false;
};

// The player's bike: three rigid bodies (frame with rider, two wheels on hinges) that a model of forces
// drives through track space, 50 times a second. x runs along the track, y is up, the nose is the frame's x
// axis. Speeds called "speed" are km/h, everything else is metres and seconds.
//
// The step is in bike.cpp; each file of this folder named bike_*.cpp holds one subject of it.
class Bike : public Component, public TrackBike {
 public:
  enum class State { Undefined, ReadyToLaunch, Running, Killed, Finished };

  FIELDS(Bike, bikeBody, frontWheel, rearWheel)
  Ref<RigidBody> bikeBody;
  Ref<BikeWheel> frontWheel, rearWheel;

  BikeTuning tuning;

  // --- for the race
  void SetHost(BikeHost& host) { host_ = &host; }
  // Puts the bike at the start, ready to go. Also starts a lesson anew.
  void InitializeSimulation(const Object* spawn = nullptr);
  void Launch();
  void SelectTrick(const BikeTrick* trick);
  void ForceBeginScrub() { BeginScrub(); }
  void ForceBeginTrick() { BeginTrick(); }
  void OnTutorialLessonFinished();
  void Kill(bool fellOffTheTrack);

  State state() const { return state_; }
  bool IsDead() const { return state_ == State::Killed || killTriggerPending_; }
  bool ControlDown() const;
  bool Airborne() const;
  float AirTime() const;
  float Altitude() const;
  float MaxAltitude() const;
  float Speed() const;  // km/h
  Vec3 RearAxleLinearVelocity() const;
  float RaceTime() const { return timer_; }
  int PhysicsTick() const { return physicsTick_; }
  Vec3 MapForward() const { return mapForward_; }
  float EngineOutput() const;

  // --- for pictures and recordings
  BikeSnapshot CurrentUpdateData() const;  // as simulated
  BikeSnapshot DisplayData() const;        // smoothed between the last two steps
  int CurrentCornerDirection() const;      // +1 right, -1 left, 0 outside corners

  // --- for the riding feedback
  const BikeMoments& Moments() const { return moments_; }
  void ClearMoments() { moments_ = {}; }
  bool trailEffectTriggered = false;
  float GetScrubProgress() const;
  float GetTrickProgress() const;
  float GetScrubHardFailProgress() const { return tuning.scrubHardFailProgress * 0.7f; }
  float GetLandingBoostForce() const;  // 0..1
  bool InCorner() const { return static_cast<bool>(activeCornerTrigger_); }
  bool CornerBoostable() const { return cornerBoostable_; }
  bool CornerBoostEngaged() const { return cornerBoostEngaged_; }
  bool CornerControlEngaged() const { return cornerControlEngaged_; }
  bool CornerCanceled() const { return cornerCanceled_; }
  float CornerProgress() const { return activeCornerTrigger_ ? cornerProgress_ : 0; }
  float CornerOverflow() const;  // 0..1: how far the wheels are out
  float RelativeWheelPos() const;
  bool InScrubZone() const { return static_cast<bool>(activeScrubTrigger_); }
  bool SpecialMoveInFlight() const { return scrubActivated_ || trickActivated_; }
  bool ScrubEngaged() const { return scrubTimer_ > 0 && scrubDuration_ > 0; }
  bool TrickEngaged() const { return trickPerformTimer_ > 0; }
  float JumpTime() const { return airTime_; }  // counts double
  float& CornerMaxDrift() { return cornerMaxDrift_; }

  // --- track triggers
  Vec3 BodyPosition() const override;
  Vec3 Velocity() const override;  // zero unless running
  bool ControlHeld() const override;
  bool TrickSelected() const override { return trickSelected_; }
  void OnEnterGoal() override;
  void OnEnterKill(KillTrigger& trigger) override;
  void OnEnterForceThrottleTrigger() override { forcedThrottle_ = true; }
  void OnEnterScrub(ScrubTrigger& trigger) override;
  void OnExitScrub() override { activeScrubTrigger_ = nullptr; }
  void OnEnterTrick(TrickTrigger& trigger) override;
  void OnExitTrick() override { activeTrickTrigger_ = nullptr; }
  void OnEnterCorner(CornerLeaningTrigger& trigger) override;
  void OnEnterTutorialMidpoint() override { host_->OnTutorialMidpoint(); }
  void OnEnterSlowDownTrigger(TutorialSlowDownTrigger& trigger) override { host_->OnSlowDown(trigger); }
  void TurnCamera(float duration, float pullback, float altitudeChange, float angleOffset) override {
    host_->TurnCamera(duration, pullback, altitudeChange, angleOffset);
  }
  void ToggleInterface(bool feedback, bool pauseMenu, bool controlButton) override {
    host_->ToggleInterface(feedback, pauseMenu, controlButton);
  }
  void SetTemporaryFlag(const std::string& flag, bool active) override {
    host_->SetTemporaryFlag(flag, active);
  }

  void OnCreated() override;
  void OnPhysicsStep() override;

 private:
  friend class BikeWheel;
  struct Pose {
    Vec3 position;
    Quat rotation;
  };

  // bike.cpp
  void RunningStep();
  void CountTimers();
  Vec3 Nose() const;
  float Pitch() const;  // degrees, positive with the nose up
  void SetKinematic(bool kinematic);
  void SetSystemVelocity(Vec3 velocity);
  void RotateRig(float degrees);
  const BikeTrick* Trick() const { return trickSelected_ ? &trick_ : nullptr; }

  // bike_drive.cpp: throttle, brake, flight, balance
  void Throttle();
  void ApplyBrakeForce();
  void AirPhysics();
  void PressWheelsDown(float force);
  void Stabilize();
  void TurnTowardsRoad(float share);
  void SoftTerrain();
  void HillClimb();
  void SetAngularDrag();
  float RelativeSpeed() const;  // share of the top speed

  // bike_landing.cpp
  void OnWheelLand();
  void Land();
  void EvaluateHighLanding();
  void LandOnFeature(const TrackFeature& landing);
  void PunishLanding();
  void LandingEffects();
  void BoostAlgorithm(const Curve& curve, float timer, float duration, float force);

  // bike_cornering.cpp
  struct Lateral {
    float smaller, larger;
  };
  float CurrentTrackWidth() const;
  Lateral WheelsRelativeToTrack() const;
  float HighestRelativeWheelExcentricity() const;
  bool IsOffTrack() const;
  void Cornering();
  void LeaveCorner();
  void EvaluateCornerBoost();
  void CornerPenalty();
  void SmoothCorner(float posDelta, float rawDriveline, float rawDrift, float factor);

  // bike_moves.cpp: scrubs and tricks
  bool IsSpecialMoveGesture() const;
  bool CanStartMove() const;
  void Scrub();
  void BeginScrub();
  void TrickStep();
  void BeginTrick();

  // bike_crash.cpp
  void SoftenTouchdown();
  bool CheckWreck();
  void LiftWheel(BikeWheel& wheel);
  void HardLimitRotation();

  BikeHost* host_;
  State state_ = State::Undefined;
  Vec3 bodyDelta_, frontWheelDelta_, rearWheelDelta_;  // from the root, as the template has them
  float wheelbase_ = 0;
  Pose previousPose_;

  int physicsTick_ = 0;
  float timer_ = 0;
  float engineRevsTimer_ = 0;
  Vec3 mapForward_{1, 0, 0};  // of the road below
  float launchThrottleTimer_ = 0;
  bool forcedThrottle_ = false;

  bool inJump_ = false;
  float jumpMaxAltitude_ = 0;
  float airTime_ = 0;
  bool airPositionCorrected_ = false, jumpApexReached_ = false;
  float controlAirTimer_ = 0;
  bool airControlEngaged_ = false;

  bool inSoftTerrain_ = false;
  float currentHillClimbEnginePowerLoss_ = 0;

  bool landed_ = false;
  float landingBoostTimer_ = 0, landingBoostForce_ = 0, landingPenaltyTimer_ = 0;
  std::vector<const TrackFeature*> landedFeatures_;

  Ref<CornerLeaningTrigger> activeCornerTrigger_;
  bool cornerBoostable_ = false, cornerControlEngaged_ = false, cornerControlReleased_ = false;
  bool cornerBoostEngaged_ = false, cornerApexReached_ = false, cornerCanceled_ = false;
  float cornerAngle_ = 0, cornerMaxDrift_ = 0, cornerPenaltyTimer_ = 0, cornerTotalDriftDistance_ = 0;
  Vec3 cornerDriftLastPosition_;
  int cornerOffTicks_ = 0;
  float cornerProgress_ = 0;
  float cornerDriveline_ = 0, cornerDrivelineLinear_ = 0, cornerDrift_ = 0, cornerDriftLinear_ = 0;
  float cornerBoostTimer_ = 0, cornerBoostDriveline_ = 0, cornerBoostMultiplier_ = 1, cornerBoostForce_ = 0;

  Ref<ScrubTrigger> activeScrubTrigger_;
  bool bufferedScrubGesture_ = false, scrubActivated_ = false;
  float scrubTimer_ = 0, scrubDuration_ = 0, scrubAmplitude_ = 0;

  BikeTrick trick_;
  bool trickSelected_ = false;
  Ref<TrickTrigger> activeTrickTrigger_;
  bool bufferedTrickGesture_ = false, trickActivated_ = false;
  float trickPerformTimer_ = 0, trickBoostTimer_ = 0, trickBoostForce_ = 0;
  int trickAnimationRequest_ = 0;

  bool killTriggerPending_ = false;
  float wreckTimer_ = 0;

  BikeMoments moments_;
};

}  // namespace game
