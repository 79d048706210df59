#pragma once

#include <string>
#include <vector>

#include "engine/render/effects/particle_system.h"
#include "game/race/track/surface_material.h"

namespace game {

// The places at a wheel from which the ground is thrown: backwards, and to either side in a slide.
class SurfaceParticlesEmitter : public Component {
 public:
  FIELDS(SurfaceParticlesEmitter, emitterDefault, emitterSkidLeft, emitterSkidRight)
  Ref<Object> emitterDefault, emitterSkidLeft, emitterSkidRight;
};

// What wheels throw up from one kind of ground. Any of its systems may be missing.
class SurfaceParticlesEffect : public Component {
 public:
  struct UpdateData {
    SurfaceMaterialType material = SurfaceMaterialType::Undefined;
    float shadowCoverage = 0;
    bool emit = false, throttle = false, frontWheelAirborne = false, rearWheelAirborne = false;
    float speed = 0;  // m/s
    float drift = 0;  // degrees of lean; the sign is the side
    Quat emitterForward;
  };

  FIELDS(SurfaceParticlesEffect, dustFront, debrisFront, dustRear, debrisRear, skidRightFront, skidLeftFront,
         skidRightRear, skidLeftRear, minEmitSpeed, maxEmitSpeed, minDustEmissionDensity,
         maxDustEmissionDensity, minDebrisEmissionDensity, maxDebrisEmissionDensity, minSkidEmissionDensity,
         maxSkidEmissionDensity, throttleDebrisMultiplier, minVelocityInheritance, maxVelocityInheritance,
         landingParticles)
  Ref<ParticleSystem> dustFront, debrisFront, dustRear, debrisRear;
  Ref<ParticleSystem> skidRightFront, skidLeftFront, skidRightRear, skidLeftRear;
  float minEmitSpeed = 25, maxEmitSpeed = 60;  // km/h between which the following pairs grow
  float minDustEmissionDensity = 0.9f, maxDustEmissionDensity = 1.1f;
  float minDebrisEmissionDensity = 0.9f, maxDebrisEmissionDensity = 1.1f;
  float minSkidEmissionDensity = 0.9f, maxSkidEmissionDensity = 1.1f;
  float throttleDebrisMultiplier = 1.5f;
  float minVelocityInheritance = 0.9f, maxVelocityInheritance = 1.4f;
  int landingParticles = 0;  // of the rear wheel's dust, at once when a flight ends

  void SetOverallParticleDensity(float density) { overallParticleDensity_ = Clamp01(density); }
  bool IsEmiting() const { return emiting_; }
  bool HasParticles() const;
  void AlignToEmitters(const SurfaceParticlesEmitter& front, const SurfaceParticlesEmitter& rear);
  void Tick(const UpdateData& ride);
  void Land();
  void CeaseEmission();
  void OnCreated() override { CeaseEmission(); }

 private:
  std::vector<ParticleSystem*> Systems() const;  // those that are there
  void TickSystem(const Ref<ParticleSystem>& system, float factor, float inheritance, float shadowCoverage);

  float overallParticleDensity_ = 1;
  bool emiting_ = false;
};

// Lets the effect of the ground under the bike play, and no other. A race meets few of all grounds, so each
// effect is made when it is first needed, and sleeps once its last particle has fallen.
class SurfaceParticlesDriver : public Component {
 public:
  using UpdateData = SurfaceParticlesEffect::UpdateData;
  struct Effect {
    FIELDS(Effect, material, effect)
    SurfaceMaterialType material = SurfaceMaterialType::Undefined;
    std::string effect;  // a template with a SurfaceParticlesEffect
    Ref<SurfaceParticlesEffect> made;
  };
  FIELDS(SurfaceParticlesDriver, emitterFrontWheel, emitterRearWheel, effects)
  Ref<SurfaceParticlesEmitter> emitterFrontWheel, emitterRearWheel;
  std::vector<Effect> effects;  // ground that isn't listed gives nothing

  void Initialize() { initialized_ = true; }
  void SetOverallParticleDensity(float density) { overallParticleDensity_ = density; }
  void Tick(const UpdateData& ride);

 private:
  SurfaceParticlesEffect& Wake(Effect& entry);

  bool initialized_ = false;
  float overallParticleDensity_ = 1;
  float airTime_ = 0;  // seconds
};

}  // namespace game
