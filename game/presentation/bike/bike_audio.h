#pragma once

#include "engine/core/component.h"

namespace game {

struct BikeData;
class EngineSound;

// What is heard when a bike hits the ground.
struct ImpactSounds {
  void PlayLandingSound(float landingVelocity) const;  // m/s downwards
  void PlayCrashSound() const;
};

// The sounds of one bike.
class BikeAudio : public Component {
 public:
  FIELDS(BikeAudio)
  ImpactSounds impactSounds;

  // The EngineSound on this object, set to the bike's kind of engine.
  EngineSound* GetEngineSound(const BikeData& bike) const;
};

}  // namespace game
