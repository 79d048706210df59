#include "game/presentation/bike/surface_particles.h"

#include <algorithm>

#include "engine/core/time.h"

namespace game {

COMPONENT(SurfaceMaterialResolver);
COMPONENT(SurfaceParticlesDriver);

namespace {

constexpr float kFullLean = 6;          // degrees at which a drift throws the most
constexpr float kShortestJump = 0.35f;  // seconds; hops raise no cloud
constexpr float kShade = 0.4f;          // share of its light that dust loses out of the sun

void Tint(ParticleSystem& system, Color color, float shadowCoverage) {
  color = Lerp(color, Color{0, 0, 0, 1}, kShade * shadowCoverage);
  system.color = color.WithAlpha(system.color.a);
  system.endColor = color.WithAlpha(system.endColor.a);
}

}  // namespace

void SurfaceMaterialResolver::Activate() {
  if (auto* sensor = object().Find<Collider>()) sensor->SetEnabled(true);
}

void SurfaceMaterialResolver::EnterMaterialArea(SurfaceMaterialType material) {
  materials_.push_back(material);
  Resolve();
}

void SurfaceMaterialResolver::ExitMaterialArea(SurfaceMaterialType material) {
  if (auto found = std::ranges::find(materials_, material); found != materials_.end())
    materials_.erase(found);
  Resolve();
}

void SurfaceMaterialResolver::Resolve() {
  if (!materials_.empty()) currentMaterial_ = std::ranges::max(materials_);
}

void SurfaceParticlesDriver::Cease() {
  dustFront->rateMultiplier = dustRear->rateMultiplier = debrisRear->rateMultiplier = 0;
}

void SurfaceParticlesDriver::Tick(const UpdateData& ride) {
  bool flies = ride.frontWheelAirborne && ride.rearWheelAirborne;
  bool lands = !flies && airTime_ > kShortestJump;
  airTime_ = flies ? airTime_ + Time::delta : 0;
  auto ground = std::ranges::find(effects, ride.material, &Effect::material);
  if (!ride.emit || ground == effects.end()) return Cease();

  emitterFrontWheel->SetRotation(ride.emitterForward);
  emitterRearWheel->SetRotation(ride.emitterForward);
  for (ParticleSystem* dust : {dustFront.Get(), dustRear.Get(), dustLanding.Get()})
    Tint(*dust, ground->dustColor, ride.shadowCoverage);
  Tint(*debrisRear, ground->debrisColor, ride.shadowCoverage);

  float drift = Clamp01(std::abs(ride.drift) / kFullLean), pull = ride.throttle ? 1 : 0.35f;
  float front = ride.frontWheelAirborne ? 0 : density_ * Clamp01(ride.speed / 25);
  float rear = ride.rearWheelAirborne ? 0 : density_ * Clamp01(ride.speed / 12);
  dustFront->rateMultiplier = front * ground->dust * (0.15f + 0.6f * drift);
  dustRear->rateMultiplier = rear * ground->dust * (0.35f * pull + drift);
  debrisRear->rateMultiplier = rear * ground->debris * ((ride.throttle ? 0.5f : 0) + drift);
  if (lands) dustLanding->Emit(static_cast<int>(density_ * ground->dust * std::min(4 + ride.speed, 14.0f)));
}

}  // namespace game
