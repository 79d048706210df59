/*
 * Plays the particle effects listed for the ground under the bike and lets those of other grounds
 * run out. On each tick the driver turns the wheel emitters, wakes the matching effect, hands it
 * the density, moves its systems to the emitters and ticks it. The effect then turns speed,
 * throttle and drift into a rate for each system. The driver does nothing before Initialize.
 */
#include "game/presentation/bike/surface_particles.h"

#include <algorithm>

#include "engine/core/time.h"

namespace game {

COMPONENT(SurfaceParticlesEmitter);
COMPONENT(SurfaceParticlesEffect);
COMPONENT(SurfaceParticlesDriver);

namespace {

void Align(const Ref<ParticleSystem>& system, const Ref<Object>& node) {
  if (system && node) system->object().SetPose(node->Position(), node->Rotation());
}

}  // namespace

std::vector<ParticleSystem*> SurfaceParticlesEffect::Systems() const {
  std::vector<ParticleSystem*> systems;
  // Missing systems are left out here, so callers can use the pointers unchecked.
  for (const Ref<ParticleSystem>* system : {&dustFront, &debrisFront, &dustRear, &debrisRear, &skidRightFront,
                                            &skidLeftFront, &skidRightRear, &skidLeftRear})
    if (*system) systems.push_back(system->Get());
  return systems;
}

bool SurfaceParticlesEffect::HasParticles() const {
  return std::ranges::any_of(Systems(),
                             [](const ParticleSystem* system) { return system->ParticleCount() > 0; });
}

void SurfaceParticlesEffect::AlignToEmitters(const SurfaceParticlesEmitter& front,
                                             const SurfaceParticlesEmitter& rear) {
  Align(dustFront, front.emitterDefault);
  Align(debrisFront, front.emitterDefault);
  Align(skidLeftFront, front.emitterSkidLeft);
  Align(skidRightFront, front.emitterSkidRight);
  Align(dustRear, rear.emitterDefault);
  Align(debrisRear, rear.emitterDefault);
  Align(skidLeftRear, rear.emitterSkidLeft);
  Align(skidRightRear, rear.emitterSkidRight);
}

void SurfaceParticlesEffect::Tick(const UpdateData& ride) {
  constexpr float kSlides = 0.2f;  // degrees of lean
  float speed = ride.speed * 3.6f;
  // Too slow or in full flight the effect stops. 6 m/s is 21.6 km/h and stays below the default
  // 25. The rates are zeroed only once, when emiting_ changes.
  if (!ride.emit || speed < minEmitSpeed || (ride.frontWheelAirborne && ride.rearWheelAirborne)) {
    if (emiting_) CeaseEmission();
    return;
  }
  emiting_ = true;
  // With the defaults, 42.5 km/h gives a pace of 0.5, so dust gets 1.0, and debris 1.0 or, under
  // throttle, 1.5.
  float pace = InverseLerp(minEmitSpeed, maxEmitSpeed, speed);
  float dust = Lerp(minDustEmissionDensity, maxDustEmissionDensity, pace);
  float debris = Lerp(minDebrisEmissionDensity, maxDebrisEmissionDensity, pace) *
                 (ride.throttle ? throttleDebrisMultiplier : 1);
  float skid = Lerp(minSkidEmissionDensity, maxSkidEmissionDensity, pace);
  // At most one side is thrown at a time, and neither while the lean is within 0.2 degrees of
  // upright.
  float left = ride.drift < -kSlides ? skid : 0, right = ride.drift > kSlides ? skid : 0;
  float inheritance = Lerp(minVelocityInheritance, maxVelocityInheritance, pace);
  auto tick = [&](const Ref<ParticleSystem>& system, float factor, bool airborne) {
    // A lifted wheel gets rate 0 while the other goes on, as in a wheelie.
    TickSystem(system, airborne ? 0 : factor, inheritance, ride.shadowCoverage);
  };
  tick(dustFront, dust, ride.frontWheelAirborne);
  tick(debrisFront, debris, ride.frontWheelAirborne);
  tick(skidLeftFront, left, ride.frontWheelAirborne);
  tick(skidRightFront, right, ride.frontWheelAirborne);
  tick(dustRear, dust, ride.rearWheelAirborne);
  tick(debrisRear, debris, ride.rearWheelAirborne);
  tick(skidLeftRear, left, ride.rearWheelAirborne);
  tick(skidRightRear, right, ride.rearWheelAirborne);
}

void SurfaceParticlesEffect::TickSystem(const Ref<ParticleSystem>& system, float factor, float inheritance,
                                        float shadowCoverage) {
  if (!system) return;
  system->rateMultiplier = std::max(factor, 0.0f) * overallParticleDensity_;
  system->inheritVelocity = inheritance;
  if (system->MaterialOf(0)->Has("_ShadowCoverage"))
    system->OwnMaterial().Set("_ShadowCoverage", shadowCoverage);
}

void SurfaceParticlesEffect::Land() {
  // The fraction is dropped: 15 particles at density 0.5 give 7. An effect that isn't emitting, as
  // after a landing below minEmitSpeed, raises no cloud.
  if (emiting_ && dustRear)
    dustRear->Emit(static_cast<int>(static_cast<float>(landingParticles) * overallParticleDensity_));
}

void SurfaceParticlesEffect::CeaseEmission() {
  for (ParticleSystem* system : Systems()) system->rateMultiplier = 0;
  emiting_ = false;
}

SurfaceParticlesEffect& SurfaceParticlesDriver::Wake(Effect& entry) {
  if (!entry.made) entry.made = Object::Instantiate(entry.effect, &object()).Find<SurfaceParticlesEffect>();
  entry.made->object().SetActive(true);
  return *entry.made;
}

void SurfaceParticlesDriver::Tick(const UpdateData& ride) {
  constexpr float kShortestJump = 0.35f;  // seconds; hops raise no cloud
  if (!initialized_) return;
  // Uses the air time before the next line resets it. After 0.5 s in the air the first frame with
  // a wheel down is a landing, after 0.2 s it isn't.
  bool flies = ride.frontWheelAirborne && ride.rearWheelAirborne, lands = !flies && airTime_ > kShortestJump;
  airTime_ = flies ? airTime_ + Time::delta : 0;
  emitterFrontWheel->object().SetRotation(ride.emitterForward);
  emitterRearWheel->object().SetRotation(ride.emitterForward);
  for (Effect& entry : effects) {
    if (entry.material == ride.material) {
      SurfaceParticlesEffect& effect = Wake(entry);
      effect.SetOverallParticleDensity(overallParticleDensity_);
      effect.AlignToEmitters(*emitterFrontWheel, *emitterRearWheel);
      effect.Tick(ride);
      // Has to follow Tick: the flight cleared emiting_, and only Tick sets it again, without
      // which Land does nothing.
      if (lands) effect.Land();
    } else if (entry.made && entry.made->IsActive()) {
      // Emission ends at once, but the object stays active until its last particle is gone, or the
      // cloud would vanish when the ground changes.
      if (entry.made->IsEmiting()) entry.made->CeaseEmission();
      if (!entry.made->HasParticles()) entry.made->object().SetActive(false);
    }
  }
}

}  // namespace game
