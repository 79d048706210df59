/*
 * Simulates revs, load and gears in each physics step and plays them through the bike's engine
 * sound. The session's state picks one of three steps (start minigame, race, finish line); each
 * goes through UpdateRpmLoad, except while the rider is crashed. OnPhysicsStep then shapes revs
 * and load with curves and sets them on the sound. Initialize must come first, and without an
 * engine sound the step does nothing.
 */
#include "game/presentation/bike/engine_simulation.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/presentation/bike/exhaust_particles.h"
#include "game/presentation/sound/bike_audio.h"
#include "game/presentation/sound/engine_sound.h"
#include "game/race/game_session.h"
#include "game/race/start/start_minigame.h"

namespace game {

COMPONENT(EngineSimulation);

void EngineSimulation::Initialize(BikeVisualization& bikeVisualization, const BikeData* bike) {
  bikeVisualization_ = bikeVisualization;
  const BikeAudio* audio = bikeVisualization.BikeAudio();
  engineSound_ =
      bike && audio && bikeVisualization.UseFullVisualization() ? audio->GetEngineSound(*bike) : nullptr;
  if (engineSound_) {
    minRpm_ = engineSound_->EngineMinRpm();
    maxRpm_ = engineSound_->EngineMaxRpm();
    engineSound_->Initialize();
  }
  rpm_ = minRpm_;
  load_ = 0;
}

float EngineSimulation::RpmClimb() const {
  if (!engineSound_) return RPM_CLIMB_RATE;
  return RPM_CLIMB_RATE *
         (isStartMinigame_ ? engineSound_->rpmClimbRate_StartMinigame : engineSound_->rpmClimbRate);
}

float EngineSimulation::RpmDown() const {
  if (!engineSound_) return RPM_DROP_RATE;
  return RPM_DROP_RATE *
         (isStartMinigame_ ? engineSound_->rpmDropRate_StartMinigame : engineSound_->rpmDropRate);
}

float EngineSimulation::Speed() const { return bikeVisualization_->LastUpdateData().linearVelocity.Length(); }

// Needs engineSound_. Gives null when the sound's hint turns the exhaust off, so callers have a
// single check for both cases.
ExhaustParticles* EngineSimulation::Exhaust() const {
  return engineSound_->simulateHint_Exhaust ? bikeVisualization_->ExhaustParticles() : nullptr;
}

void EngineSimulation::OnPhysicsStep() {
  if (!bikeVisualization_ || !engineSound_) return;
  using State = GameSession::State;
  State state = GameSession::SessionState();
  if (state == State::StartMinigame) {
    StepStartMinigame();
  } else if (state == State::RaceFinished || bikeVisualization_->LastUpdateData().finishLineCrossed) {
    StepFinishLine();
  } else if (state == State::Race) {
    StepRace();
  }
  float revs = NormalizedRpm();
  // Swings between 0 and the load, touching 0 about every 1.16 seconds (pi / 2.7). highRpmBlend
  // decides how much of it replaces the steady load at the current revs.
  float flutter = load_ * std::abs(std::sin(2.7f * static_cast<float>(Time::physicsNow)));
  engineSound_->SetEngineRpm(Lerp(minRpm_, maxRpm_, rpmResponse.Evaluate(revs)));
  engineSound_->SetEngineLoad(loadResponse.Evaluate(Lerp(load_, flutter, highRpmBlend.Evaluate(revs))));
}

void EngineSimulation::StartEngine() {
  if (engineStarted_) return;
  engineStarted_ = true;
  engineSound_->Play();
  engineSound_->PlayOneShot_Ignition();
  if (ExhaustParticles* exhaust = Exhaust()) exhaust->StartSystem();
}

void EngineSimulation::StepStartMinigame() {
  // Clearing both flags after a crash lets StartEngine play the ignition again.
  if (crashed_) engineStarted_ = crashed_ = false;
  StartEngine();
  isStartMinigame_ = true;
  gear_ = 1;
  maxRpmTimer_ = maxRpmDuration_ = gearShiftTimer_ = gearShiftDuration_ = 0;
  ResetClutch();
  float change = UpdateRpmLoad(StartMinigameController::ThrottleEngaged(), false);
  Backfire(change);
  PressExhaust(change < 0 || rpm_ <= minRpm_);
  StartMinigameController::SetNormalizedRpm(NormalizedRpm());
}

void EngineSimulation::StepRace() {
  const BikeSnapshot& ride = bikeVisualization_->LastUpdateData();
  if (crashed_ && !ride.isCrashed) engineStarted_ = crashed_ = false;  // a lesson goes on with the same bike
  StartEngine();
  isStartMinigame_ = false;
  if (ride.isCrashed) {
    // Stops the sound only on the first crashed step. The return below freezes revs and load until
    // the rider is back.
    if (!crashed_) engineSound_->Stop(0);
    crashed_ = true;
    return;
  }
  Backfire(UpdateRpmLoad(ride.throttleEngaged, ride.rearWheelAirborne));
  PressExhaust(Speed() < 2);
  // Comes after the revs are updated, so a gear change takes effect in the next step.
  if (engineSound_->simulateHint_Gears) UpdateGears(ride.throttleEngaged, ride.rearWheelAirborne);
}

void EngineSimulation::StepFinishLine() {
  // engineStarted_ makes the stop and its fade-out happen once, though this runs in every step
  // after the finish.
  if (engineStarted_) {
    engineStarted_ = false;
    engineSound_->Stop(1.5f);
    if (ExhaustParticles* exhaust = Exhaust()) exhaust->StopSystem(3.25f);
  }
  UpdateRpmLoad(false, false);
  if (Speed() < 1) PressExhaust(true);
}

float EngineSimulation::UpdateRpmLoad(bool throttle, bool air) {
  const EngineSound& engine = *engineSound_;
  float rate;
  // A gear shift overrides the throttle: the revs fall until UpdateGears ends it.
  if (gearShiftDuration_ > 0) {
    rate = -RPM_DROP_RATE * engine.rpmDropRate_ShiftGear;
  } else if (throttle) {
    // In the air the first gear's ratio applies, whatever the gear. On the ground gear_ counts
    // from 1 and must not exceed the number of ratios.
    float ratio = gearRatios.empty() ? 1 : gearRatios[air ? 0 : static_cast<size_t>(gear_ - 1)];
    rate = ratio * (air ? 1.4f : 1) * RpmClimb();
  } else {
    rate = air ? -RPM_DROP_RATE * engine.rpmDropRate_Air : -RpmDown();
  }
  // In the air the revs stay above 15% of the range: between 1000 and 11000 that is 2500.
  float before = rpm_, lowest = Lerp(minRpm_, maxRpm_, air ? 0.15f : 0);
  // The random ceiling makes the revs quiver at the limit instead of standing still.
  rpm_ = std::clamp(rpm_ + rate * Time::fixedStep, lowest, Random::Range(0.99f, 1.0f) * maxRpm_);

  // Measured after the clamp, so at either limit it is small and the load drifts to neutral below.
  float change = rpm_ - before;
  if (gearShiftDuration_ > 0) {
    load_ = Lerp(load_, 0, 0.3f);
  } else if (air) {
    load_ = Lerp(load_, throttle ? 0.2f : 0, 0.2f);
  } else if (std::abs(change) < 10) {
    load_ = Lerp(load_, engine.neutralLoad, 0.1f);
  } else {
    float factor = change > 0 ? engine.rpmToLoadFactor_Up : engine.rpmToLoadFactor_Down;
    // With a factor of 1, a rise of 50 adds 0.1 to the load in the race and 0.5 in the start
    // minigame.
    load_ = Clamp01(load_ + change * (isStartMinigame_ ? 0.01f : 0.002f) * factor);
  }
  return change;
}

// The longer the revs fall, the likelier it bangs, once.
void EngineSimulation::Backfire(float rpmDelta) {
  if (!engineSound_->simulateHint_Exhaust) return;
  if (rpmDelta >= 0) {
    ticksRpmDown_ = 0;
    backfireTriggered_ = false;
    return;
  }
  ++ticksRpmDown_;
  // The first falling step never bangs, as the draw is at least 1; by the 150th about every second
  // draw succeeds. The flag then blocks further bangs until the revs stop falling.
  if (backfireTriggered_ || Random::Range(1, 300) >= ticksRpmDown_) return;
  backfireTriggered_ = true;
  engineSound_->PlayOneShot_Backfire();
  if (ExhaustParticles* exhaust = Exhaust(); exhaust && isStartMinigame_) exhaust->TriggerBackfire();
}

void EngineSimulation::PressExhaust(bool idles) {
  // Builds up by a tenth of the gap in each step but collapses almost at once: from 1 to 0.07,
  // then to 0.0049, which the next line cuts to 0.
  idleParticlePressure_ = idles ? Lerp(idleParticlePressure_, 1, 0.1f) : idleParticlePressure_ * 0.07f;
  if (idleParticlePressure_ < 0.01f) idleParticlePressure_ = 0;
  if (ExhaustParticles* exhaust = Exhaust()) exhaust->SetIdlePressure(idleParticlePressure_);
}

void EngineSimulation::UpdateGears(bool throttle, bool air) {
  int gears = std::max(static_cast<int>(gearRatios.size()), 1);
  if (gearShiftDuration_ > 0) {
    gearShiftTimer_ += Time::fixedStep;
    if (gearShiftTimer_ > gearShiftDuration_) {
      gearShiftTimer_ = gearShiftDuration_ = 0;
      gear_ = std::min(gear_ + 1, gears);  // in the top gear this is the rev limiter
    }
  } else if (!throttle) {
    // Coasting on the ground returns without reaching ResetClutch, so the clutch timer can run on.
    // Coasting in the air leaves the timers and the gear as they are.
    if (!air) UpdateClutch();
    return;
  } else if (air || rpm_ <= 0.9f * maxRpm_) {
    maxRpmTimer_ = maxRpmDuration_ = 0;
  } else {
    // 0 means that no wait has been drawn yet, so it is drawn once per run at high revs, not in
    // every step. The top two gears hold longer: with five gears, from the fourth on.
    if (maxRpmDuration_ == 0)
      maxRpmDuration_ = gear_ >= gears - 1 ? Random::Range(0.3f, 0.7f) : Random::Range(0.1f, 0.5f);
    maxRpmTimer_ += Time::fixedStep;
    if (maxRpmTimer_ > maxRpmDuration_) {
      // A duration above 0 is what marks a shift as running, here and in UpdateRpmLoad.
      gearShiftDuration_ = engineSound_->gearShiftDuration * Random::Range(0.9f, 1.1f);
      engineSound_->PlayOneShot_GearUp();
    }
  }
  ResetClutch();
}

// Coasting: one gear down after the other.
void EngineSimulation::UpdateClutch() {
  // The wait is drawn once and kept for the whole descent: at 0.6 s, fourth gear becomes third
  // after 0.6 s and second after 1.2 s. Only the first of these plays the neutral sound.
  if (clutchDuration_ == 0) {
    clutchDuration_ = Random::Range(0.5f, 0.7f);
    playGearNeutralSound_ = true;
  }
  clutchTimer_ += Time::fixedStep;
  if (clutchTimer_ <= clutchDuration_) return;
  if (playGearNeutralSound_) engineSound_->PlayOneShot_GearNeutral();
  playGearNeutralSound_ = false;
  clutchTimer_ = 0;
  gear_ = std::max(gear_ - 1, 1);
}

void EngineSimulation::ResetClutch() {
  clutchTimer_ = clutchDuration_ = 0;
  playGearNeutralSound_ = false;
}

}  // namespace game
