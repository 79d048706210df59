#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/math/curve.h"

namespace game {

struct BikeData;
class BikeVisualization;
class EngineSound;
class ExhaustParticles;

// Makes believe that the bike has an engine and gears: revolutions and load for its sound, the rev gauge and
// the exhaust. It follows the throttle, the air and the race, and has no effect on the ride.
class EngineSimulation : public Component {
 public:
  static constexpr float RPM_CLIMB_RATE = 3000, RPM_DROP_RATE = 2900;  // revolutions a minute, a second

  FIELDS(EngineSimulation, rpmResponse, loadResponse, highRpmBlend, gearRatios)
  // From what is simulated to what is heard, 0..1 each.
  Curve rpmResponse = Curve::Linear({{0, 0}, {1, 1}}), loadResponse = Curve::Linear({{0, 0}, {1, 1}});
  Curve highRpmBlend = Curve::Linear({{0, 0}, {0.8f, 0}, {1, 0.3f}});  // flutter near the limit
  std::vector<float> gearRatios{1, 0.7f, 0.5f, 0.38f, 0.3f};           // how fast the revs climb in each gear

  // Only a full visual gets an engine.
  void Initialize(BikeVisualization& bikeVisualization, const BikeData* bike);
  float RpmClimb() const;
  float RpmDown() const;
  float Rpm() const { return rpm_; }
  int Gear() const { return gear_; }

  void OnPhysicsStep() override;

 private:
  float NormalizedRpm() const { return InverseLerp(minRpm_, maxRpm_, rpm_); }
  float Speed() const;
  ExhaustParticles* Exhaust() const;
  void StartEngine();
  void StepStartMinigame();
  void StepRace();
  void StepFinishLine();
  float UpdateRpmLoad(bool throttle, bool air);  // by how much the revs have changed
  void Backfire(float rpmDelta);
  void PressExhaust(bool idles);
  void UpdateGears(bool throttle, bool air);
  void UpdateClutch();
  void ResetClutch();

  Ref<BikeVisualization> bikeVisualization_;
  Ref<EngineSound> engineSound_;
  bool engineStarted_ = false, isStartMinigame_ = false, crashed_ = false;
  float minRpm_ = 900, maxRpm_ = 11100, rpm_ = 900, load_ = 0;
  int gear_ = 1;
  float maxRpmTimer_ = 0, maxRpmDuration_ = 0;  // time spent near the limit, and how much of it is allowed
  float gearShiftTimer_ = 0, gearShiftDuration_ = 0;  // a running change; 0 when none
  float clutchTimer_ = 0, clutchDuration_ = 0;
  float idleParticlePressure_ = 1;
  bool playGearNeutralSound_ = false, backfireTriggered_ = false;
  int ticksRpmDown_ = 0;
};

}  // namespace game
