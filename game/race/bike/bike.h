#pragma once

#include <optional>
#include <vector>

#include "engine/core/time.h"
#include "engine/physics/rigid_body.h"
#include "game/data/races/bike_snapshot.h"
#include "game/race/bike/bike_host.h"
#include "game/race/bike/bike_tuning.h"
#include "game/race/bike/bike_visual.h"
#include "game/race/bike/bike_wheel.h"
#include "game/race/bike/race_telemetry.h"
#include "game/race/bike/riding_feedback.h"
#include "game/race/track/lesson_triggers.h"
#include "game/race/track/riding_triggers.h"

namespace game {

// A trick as the simulation needs it.
struct BikeTrick {
  int animationIndex = 0;
  int tier = 1;  // 1..3
  float duration = 1;
};

// The player's bike: three rigid bodies (frame with rider, two wheels on hinges) that a model of forces
// drives through track space, 50 times a second. x runs along the track, y is up, the nose is the frame's x
// axis. Speeds called "speed" are km/h, everything else is metres and seconds.
//
// The step is in bike.cpp; each file of this folder named bike_*.cpp holds one subject of it.
class Bike : public Component, public TrackBike, public BikeTuning {
 public:
  enum class State { Undefined, ReadyToLaunch, Running, Killed, Finished };

  static constexpr float MAP_FORWARD_SCAN_WIDTH = 0.3f;    // metres
  static constexpr float TAP_AND_HOLD_SENSITIVITY = 0.5f;  // seconds from letting go to pressing again
  static constexpr float MIN_AIRSPEED_X = 3;               // m/s below which the air brake rests
  static constexpr float MIN_JUMP_HEIGHT_FOR_LANDING_EFFECT = 0.5f;  // metres
  static constexpr float MIN_AIRTIME_FOR_LANDING_EFFECT = 0.25f;     // seconds, counted double
  static constexpr float MIN_AIRTIME_FOR_FORCED_LANDING_EFFECT = 0.5f;
  static constexpr float MAX_BIKE_ANGLE = 60;             // degrees of pitch
  static constexpr float ROLLBACK_HILL_THRESHOLD = 6;     // degrees of slope
  static constexpr float LANDING_AUTOLEVEL_ALTITUDE = 2;  // metres
  static constexpr float REFERENCE_DRIFT_WIDTH = 3;       // metres
  static constexpr float STANDSTILL_THRESHOLD = 2.2f;     // km/h
  static constexpr float MIN_CORNERING_SPEED = 25;        // km/h

  FIELDS(Bike, bikeBody, frontWheel, rearWheel, bodyTorqueOnAccelerate)
  Ref<RigidBody> bikeBody;
  Ref<BikeWheel> frontWheel, rearWheel;
  BikeVisual* visualization = nullptr;  // gets a snapshot each frame; it must live as long as the bike

  // --- for the race
  void SetHost(BikeHost& host) { host_ = &host; }
  // Puts the bike at the start, ready to go. Also starts a lesson anew.
  void InitializeSimulation(const Object* startpointTransform = nullptr);
  void SetPhysicsValues();  // from the host's statistics and the physics table
  void Launch();
  void SelectTrick(const BikeTrick* trick);
  void OnTutorialLessonFinished();
  void Kill(bool scram);  // scram: it has fallen off the track

  State BikeState() const { return state_; }
  RigidBody& BikeMainBody() const { return *bikeBody; }
  bool IsDead() const { return state_ == State::Killed || killTriggerPending_; }
  bool ControlDown() const;
  bool Airborne() const;
  float AirTime() const;
  float Altitude() const;
  float MaxAltitude() const;
  float Speed() const;  // km/h
  Vec3 RearAxleLinearVelocity() const;
  float RaceTime() const { return static_cast<float>(timer_); }
  int PhysicsTick() const { return physicsTick_; }
  float EngineOutput() const;
  // Seconds that the finger has been down in flight.
  float ControlAirTime() const { return controlAirTimer_; }
  float AirControlResponse(float heldFor) const;  // 0..1
  float GetLandingBoostForce() const;             // 0..1

  // Of all three bodies at once.
  void SetSystemVelocity(Vec3 velocity);
  void MultiplyTorque(float factor, bool affectWheels);
  void ResetTorque(bool resetWheels) { MultiplyTorque(0, resetWheels); }

  // --- for pictures and recordings
  BikeSnapshot CurrentUpdateData() const;  // as simulated
  BikeSnapshot DisplayData() const;        // smoothed between the last two steps

  std::shared_ptr<DebugRaceSummary> raceSummary;  // records each step, for developers; null: nothing does
  DebugTelemetryData Telemetry() const;           // of this moment

  // --- corners; places are metres from the centre line
  struct Lateral {
    float smaller, larger;
  };
  bool InCorner() const { return static_cast<bool>(corner_.activeCornerTrigger); }
  int CurrentCornerDirection() const;  // +1 right, -1 left, 0 outside corners
  float CornerProgress() const { return corner_.activeCornerTrigger ? corner_.cornerProgress : 0; }
  bool CornerControlReleased() const { return corner_.cornerControlReleased; }
  bool CornerBoostEngaged() const { return corner_.cornerBoostEngaged; }
  float CurrentTrackWidth() const;
  float CornerOverflow() const;                    // 0..1: how far the wheels are out
  float RelativeWheelPos() const;                  // nothing asks for it
  float CornerOvershootDistance() const;           // metres in which a drift grows to its peak
  float SlowdownCornerLengthCompensation() const;  // long corners brake more gently
  Lateral GetWheelsRelativeToTrack() const;
  Lateral GetWheelsRelativeToWidth() const;           // as shares of the reference width
  float GetHighestRelativeWheelExcentricity() const;  // 1 at the edge
  float SolveDriftingPoints(float excentricity) const { return cornerPointsCurve.Evaluate(excentricity); }
  bool IsOffTrack() const;

  // --- scrubs and tricks
  bool IsSpecialMoveGesture() const;
  bool CanScrub() const;
  bool CanDoTrick() const;
  bool InScrubZone() const { return static_cast<bool>(activeScrubTrigger_); }
  bool InTrickZone() const { return static_cast<bool>(activeTrickTrigger_); }
  bool SpecialMoveInFlight() const { return scrubActivated_ || trickActivated_; }
  bool ScrubEngaged() const { return scrubTimer_ > 0 && scrubDuration_ > 0; }
  bool TrickEngaged() const { return trickPerformTimer_ > 0; }
  float ScrubTimeLeft() const { return scrubTimer_; }
  float TrickTimeLeft() const { return trickPerformTimer_; }
  float GetScrubProgress() const;
  float GetTrickProgress() const;
  float GetScrubHardFailProgress() const { return scrubHardFailProgress * 0.7f; }  // as the gauge shows it
  void ForceBeginScrub() { BeginScrub(); }
  void ForceBeginTrick() { BeginTrick(); }
  void CancelScrub();

  // --- riding feedback
  void UpdateControlFeedback(RidingFeedback& feedback);
  static bool IsStarAmountMaxed(float fill) { return std::isfinite(fill) && fill >= 1; }
  bool WasScrubPerfect(std::optional<float> overrideFill = {}) const;
  bool WasTrickPerfect(std::optional<float> overrideFill = {}) const;
  bool WasPowerSlidePerfect(const FeedbackRecord& updateData);
  float GetCornerFillAmount(const FeedbackRecord& updateData);  // the widest drift of this corner, 0..1
  void TriggerFeedbackParticleEffect() { trailEffectTriggered_ = true; }
  void TriggerFeedbackParticleEffect(float timeout);  // and no other for so many seconds
  bool TrailEffectTriggered() const { return trailEffectTriggered_; }
  bool IsParticleEffectTimeoutOn() const { return Time::now < particleTimeoutEnd_; }

  // --- track triggers
  Vec3 BodyPosition() const override;
  Vec3 Velocity() const override;  // zero unless running
  bool FingerDown() const override;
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
  void OnFrame() override;

 private:
  friend class BikeWheel;
  // What physics steps have to tell the riding feedback; it stays until a frame has told it.
  struct FeedbackEvents {
    bool triggerLandingBoost = false, triggerTrickBoost = false, triggerScrubBoost = false;
    bool triggerScrub = false, triggerTrickLaunch = false;
    bool triggerCornerPenalty = false;
  };

  // bike.cpp
  void RunningStep();
  void CountTimers();
  Vec3 Nose() const;
  float Pitch() const;  // degrees, positive with the nose up
  void SetKinematic(bool kinematic);
  void RotateRig(float degrees);
  void UpdateTelemetry();  // race_telemetry.cpp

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
  bool IsHighFlight() const;  // its landing will be judged
  void Land();
  void EvaluateHighLanding();
  void LandOnFeature(const TrackFeature& landing);
  void PunishLanding();
  void LandingEffects();
  void BoostAlgorithm(const Curve& curve, float timer, float duration, float force);

  // bike_cornering.cpp
  struct CornerLine {  // where the bike shall go, and how fast it shall get there
    float driveline = 0, drift = 0, pace = 1;
  };
  void Cornering();
  bool FollowCorner();
  void BrakeIntoCorner();
  CornerLine DriftingLine() const;
  CornerLine BoostedLine() const;
  bool IsCornerBoostReady() const;
  void EvaluateCornerBoost();
  void CheckOvershoot(bool held);
  void CornerPenalty();
  void CalculateSmoothedCornerValues(float travelled, float rawDriveline, float rawDrift, float factor);

  // bike_moves.cpp: scrubs and tricks
  bool CanStartMove() const;
  void Scrub();
  void BeginScrub();
  void Trick();
  void BeginTrick();

  // bike_touchdown.cpp
  void NoteImpactSpeed();
  void SoftenTouchdown();

  // bike_crash.cpp
  bool CheckWreck();
  static void TryFixWheelBelowTerrain(BikeWheel& wheel);
  void HardLimitRotation();

  // bike_feedback.cpp
  void EmptyGauges(RidingFeedback& feedback) const;
  void TickJumpGauges(RidingFeedback& feedback, bool boosted);
  void TickDriftGauge(RidingFeedback& feedback, const FeedbackRecord& record);

  BikeHost* host_;
  State state_ = State::Undefined;
  Vec3 bodyDelta_, frontWheelDelta_, rearWheelDelta_;  // from the root, as the template has them
  float wheelbase_ = 0;
  BikeSnapshot previousStep_;

  int physicsTick_ = 0;
  double timer_ = 0;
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

  bool touchingDown_ = false;  // the first blow of a landing has been dealt
  float impactSpeed_ = 0;      // m/s into the road
  bool landed_ = false;
  float landingBoostTimer_ = 0, landingBoostForce_ = 0, landingPenaltyTimer_ = 0;
  std::vector<const TrackFeature*> landedFeatures_;

  // What is forgotten at a corner's end.
  struct Corner {
    Ref<CornerLeaningTrigger> activeCornerTrigger;
    bool cornerBoostable = false, cornerControlEngaged = false, cornerControlReleased = false;
    bool cornerBoostEngaged = false;
    float cornerMaxDrift = 0, cornerTotalDriftDistance = 0, cornerProgress = 0;
  } corner_;
  bool cornerApexReached_ = false, cornerCanceled_ = false;
  float cornerAngle_ = 0, cornerPenaltyTimer_ = 0;
  Vec3 cornerDriftLastPosition_;
  int cornerOffTicks_ = 0;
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

  FeedbackEvents controlFeedback_;
  bool feedbackAirborne_ = false;
  bool wasLastScrubPerfect_ = false, wasLastTrickPerfect_ = false;
  bool trailEffectTriggered_ = false;
  double particleTimeoutEnd_ = 0;
};

}  // namespace game
