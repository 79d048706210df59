#include "game/presentation/bike/engine_simulation.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/data/bike_data.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/presentation/bike/engine_sound.h"
#include "game/presentation/bike/exhaust_particles.h"
#include "game/race/game_session.h"
#include "game/race/start_minigame.h"

namespace game {

COMPONENT(EngineSimulation);

namespace {

constexpr float kClimbRate = 3000, kDropRate = 2900;  // revolutions a minute, a second

}  // namespace

void EngineSimulation::OnStarted() {
  bike_ = object().FindInParents<BikeVisualization>();
  sound_ = object().Find<EngineSound>();
  exhaust_ = object().FindInChildren<ExhaustParticles>();
  if (sound_) rpm_ = sound_->minRpm;
}

float EngineSimulation::NormalizedRpm() const {
  return sound_ ? InverseLerp(sound_->minRpm, sound_->maxRpm, rpm_) : 0;
}

void EngineSimulation::Start() {
  if (started_) return;
  started_ = true;
  if (bike_->BikeModel()) sound_->Initialize(*bike_->BikeModel());
  sound_->Play();
  sound_->PlayOneShot("ignition", 0.5f);
}

void EngineSimulation::OnPhysicsStep() {
  if (!bike_ || !sound_ || !bike_->Initialized()) return;
  const BikeSnapshot& ride = bike_->LastUpdateData();
  GameSession::State state = GameSession::SessionState();
  float before = rpm_;
  if (state == GameSession::State::RaceFinished || ride.finishLineCrossed) {
    if (started_) sound_->Stop(1.5f);
    started_ = false;
    UpdateRpmLoad(false, false);
  } else if (state == GameSession::State::StartMinigame) {
    Start();
    startMinigame_ = true;
    crashed_ = false;
    gear_ = 1;
    maxRpmTimer_ = maxRpmDuration_ = gearShiftTimer_ = gearShiftTime_ = clutchTimer_ = clutchDuration_ = 0;
    UpdateRpmLoad(StartMinigameController::ThrottleEngaged() && !ride.rearWheelAirborne, false);
    Backfire(rpm_ - before);
    PressExhaust(rpm_ < before);
    StartMinigameController::SetNormalizedRpm(NormalizedRpm());
  } else if (state == GameSession::State::Race) {
    Start();
    startMinigame_ = false;
    if (ride.isCrashed) {
      if (!crashed_) sound_->Stop(0);
      crashed_ = true;
    } else {
      if (crashed_) started_ = crashed_ = false;  // a lesson goes on with the same bike
      UpdateRpmLoad(ride.throttleEngaged, ride.rearWheelAirborne);
      Backfire(rpm_ - before);
      PressExhaust(ride.linearVelocity.Length() < 2);
      UpdateGears(ride.throttleEngaged, ride.rearWheelAirborne);
    }
  } else if (state == GameSession::State::WaitToStart) {
    Start();  // it idles at the gate
    UpdateRpmLoad(false, false);
    PressExhaust(true);
    if (!StartMinigameController::Finished()) StartMinigameController::SetNormalizedRpm(NormalizedRpm());
  }
  float flutter = load_ * std::abs(std::sin(2.7f * static_cast<float>(Time::physicsNow)));
  sound_->SetEngine(rpm_, Clamp01(Lerp(load_, flutter, highRpmBlend.Evaluate(NormalizedRpm()))));
}

void EngineSimulation::UpdateRpmLoad(bool throttle, bool air) {
  float dt = Time::fixedStep, change;
  if (gearShiftTime_ > 0) {
    change = -kDropRate * dt * rpmDropRate_ShiftGear;
  } else if (throttle) {
    float ratio = gearRatios.empty() ? 1
                  : air              ? gearRatios[0] * 1.4f
                                     : gearRatios[static_cast<size_t>(gear_ - 1)];
    change = ratio * dt * kClimbRate * (startMinigame_ ? rpmClimbRate_StartMinigame : rpmClimbRate);
  } else {
    change = -kDropRate * dt * rpmDropRate;
  }
  float range = sound_->maxRpm - sound_->minRpm, before = rpm_;
  float lowest = sound_->minRpm + (air ? 0.15f * range : 0);
  rpm_ = std::clamp(rpm_ + change, lowest, Random::Range(0.99f, 1.0f) * sound_->maxRpm);

  change = rpm_ - before;
  if (gearShiftTime_ > 0) {
    load_ -= load_ * 0.3f;
  } else if (air) {
    load_ += ((throttle ? 0.2f : 0) - load_) * 0.2f;
  } else if (std::abs(change) < 10) {
    load_ += ((throttle ? 0.8f : 0.5f * neutralLoad) - load_) * 0.1f;
  } else {
    load_ = Clamp01(load_ + change * (startMinigame_ ? 0.01f : 0.002f));
  }
}

// The longer the revs fall, the likelier it bangs, once.
void EngineSimulation::Backfire(float change) {
  if (change >= 0) {
    stepsFalling_ = 0;
    backfired_ = false;
    return;
  }
  ++stepsFalling_;
  if (backfired_ || Random::Range(1, 300) >= stepsFalling_) return;
  backfired_ = true;
  sound_->PlayOneShot("backfire", 0.5f);
  if (exhaust_ && startMinigame_) exhaust_->TriggerBackfire();
}

void EngineSimulation::PressExhaust(bool idles) {
  idlePressure_ = idles ? idlePressure_ + (1 - idlePressure_) * 0.1f : idlePressure_ * 0.07f;
  if (idlePressure_ < 0.01f) idlePressure_ = 0;
  if (exhaust_) exhaust_->SetIdlePressure(idlePressure_);
}

void EngineSimulation::UpdateGears(bool throttle, bool air) {
  float dt = Time::fixedStep;
  int gears = static_cast<int>(gearRatios.size());
  if (gearShiftTime_ > 0) {
    gearShiftTimer_ += dt;
    if (gearShiftTimer_ > gearShiftTime_) {
      gearShiftTimer_ = gearShiftTime_ = 0;
      gear_ = std::min(gear_ + 1, gears);
    }
  } else if (!throttle) {
    if (!air) UpdateClutch();
    return;
  } else if (air || rpm_ <= 0.9f * sound_->maxRpm) {
    maxRpmTimer_ = maxRpmDuration_ = 0;
  } else {
    if (maxRpmDuration_ == 0)
      maxRpmDuration_ = gear_ >= gears - 1 ? Random::Range(0.3f, 0.7f) : Random::Range(0.1f, 0.5f);
    maxRpmTimer_ += dt;
    if (maxRpmTimer_ > maxRpmDuration_) {
      maxRpmTimer_ = maxRpmDuration_ = 0;
      gearShiftTime_ = gearShiftDuration * Random::Range(0.9f, 1.1f);
      sound_->PlayOneShot("gear_up", 0.4f);
    }
  }
  clutchTimer_ = clutchDuration_ = 0;
  neutralSoundDue_ = false;
}

// Coasting: one gear down after the other.
void EngineSimulation::UpdateClutch() {
  if (clutchDuration_ == 0) {
    clutchDuration_ = Random::Range(0.5f, 0.7f);
    neutralSoundDue_ = true;
  }
  clutchTimer_ += Time::fixedStep;
  if (clutchTimer_ <= clutchDuration_) return;
  if (neutralSoundDue_) sound_->PlayOneShot("gear_neutral", 0.4f);
  neutralSoundDue_ = false;
  clutchTimer_ = 0;
  gear_ = std::max(gear_ - 1, 1);
}

}  // namespace game
