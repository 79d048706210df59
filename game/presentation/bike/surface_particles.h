#pragma once

#include <vector>

#include "engine/render/particle_system.h"
#include "game/race/track/surface_material.h"

namespace game {

// Knows what the bike rides on, from the volumes that the trigger on its object is in.
class SurfaceMaterialResolver : public Component, public SurfaceListener {
 public:
  FIELDS(SurfaceMaterialResolver)

  void Activate();
  // Of several the one with the highest number; outside all of them the last one.
  SurfaceMaterialType Material() const { return currentMaterial_; }

  void EnterMaterialArea(SurfaceMaterialType material) override;
  void ExitMaterialArea(SurfaceMaterialType material) override;

 private:
  void Resolve();

  std::vector<SurfaceMaterialType> materials_;
  SurfaceMaterialType currentMaterial_ = SurfaceMaterial::FALLBACK_MATERIAL;
};

// What the wheels throw up: dust, more of it in drifts and at landings, and clods under throttle.
class SurfaceParticlesDriver : public Component {
 public:
  struct UpdateData {
    SurfaceMaterialType material;
    float shadowCoverage;
    bool emit, throttle, frontWheelAirborne, rearWheelAirborne;
    float speed;  // m/s
    float drift;  // degrees of lean
    Quat emitterForward;
  };
  // Ground that isn't listed gives nothing.
  struct Effect {
    FIELDS(Effect, material, dust, dustColor, debris, debrisColor)
    SurfaceMaterialType material = SurfaceMaterialType::Undefined;
    float dust = 1, debris = 1;  // shares of the systems' rates
    Color dustColor, debrisColor;
  };
  FIELDS(SurfaceParticlesDriver, emitterFrontWheel, emitterRearWheel, dustFront, dustRear, debrisRear,
         dustLanding, effects)
  Ref<Object> emitterFrontWheel, emitterRearWheel;  // carry the systems, and are turned down the road
  Ref<ParticleSystem> dustFront, dustRear, debrisRear, dustLanding;
  std::vector<Effect> effects;

  void SetOverallParticleDensity(float density) { density_ = Clamp01(density); }
  void Tick(const UpdateData& ride);
  void OnCreated() override { Cease(); }

 private:
  void Cease();

  float density_ = 1;
  float airTime_ = 0;
};

}  // namespace game
