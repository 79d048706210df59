#include "game/presentation/bike/exhaust_particles.h"

#include <algorithm>

#include "engine/core/object.h"

namespace game {

COMPONENT(ExhaustParticles);

void ExhaustParticles::OnStarted() { engine_ = object().Parent()->Descendant("BIKE_ENGINE"); }

void ExhaustParticles::OnLateFrame() {
  if (!engine_) return;
  object().SetPose(engine_->LocalToWorld().Point(pipeEnd),
                   Quat::Look(-engine_->Forward() + Vec3{0, 0.15f, 0}));
}

void ExhaustParticles::SetIdlePressure(float pressure) {
  idleParticles->rateMultiplier = std::max(pressure, 0.0f);
}

void ExhaustParticles::TriggerBackfire() {
  fireParticles->Emit(14);
  sparkParticles->Emit(10);
}

}  // namespace game
