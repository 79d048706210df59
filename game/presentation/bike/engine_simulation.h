#pragma once

#include <vector>

#include "engine/core/component.h"

namespace game {
using namespace engine;

class BikeVisualization;
class EngineSound;
class ExhaustParticles;

// Makes believe that the bike has an engine and gears: revolutions and load for its sound, the rev gauge and
// the exhaust. It follows the throttle, the air and the race, and has no effect on the ride.
class EngineSimulation : public Component {
 public:
  FIELDS(EngineSimulation, gearRatios, rpmClimbRate, rpmDropRate, rpmClimbRate_StartMinigame,
         rpmDropRate_ShiftGear, neutralLoad, gearShiftDuration, highRpmBlend)
  std::vector<float> gearRatios{1, 0.7f, 0.5f, 0.38f, 0.3f};  // how fast the revs climb in each gear
  float rpmClimbRate = 2, rpmDropRate = 1, rpmClimbRate_StartMinigame = 1.2f, rpmDropRate_ShiftGear = 4.5f;
  float neutralLoad = 0.5f, gearShiftDuration = 0.2f;
  Curve highRpmBlend = Curve::Linear({{0, 0}, {0.8f, 0}, {1, 0.3f}});  // flutter near the limit

  float NormalizedRpm() const;
  int Gear() const { return gear_; }

  void OnStarted() override;
  void OnPhysicsStep() override;

 private:
  void Start();
  void UpdateRpmLoad(bool throttle, bool air);
  void Backfire(float change);
  void PressExhaust(bool idles);
  void UpdateGears(bool throttle, bool air);
  void UpdateClutch();

  Ref<BikeVisualization> bike_;
  Ref<EngineSound> sound_;
  Ref<ExhaustParticles> exhaust_;
  bool started_ = false, startMinigame_ = false, crashed_ = false;
  float rpm_ = 1500, load_ = 0, idlePressure_ = 0;
  int gear_ = 1;
  float maxRpmTimer_ = 0, maxRpmDuration_ = 0;    // time spent near the limit, and how much of it is allowed
  float gearShiftTimer_ = 0, gearShiftTime_ = 0;  // a running change; 0 when none
  float clutchTimer_ = 0, clutchDuration_ = 0;
  bool neutralSoundDue_ = false, backfired_ = false;
  int stepsFalling_ = 0;
};

}  // namespace game
