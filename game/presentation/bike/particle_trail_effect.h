#pragma once

#include <vector>

#include "engine/render/particle_system.h"

namespace game {

// The glitter that a rider has chosen to leave behind after a good move.
class ParticleTrailEffect : public Component {
 public:
  FIELDS(ParticleTrailEffect, parentParticlesToPause)
  std::vector<Ref<ParticleSystem>> parentParticlesToPause;

  void Play();
};

}  // namespace game
