#pragma once

#include "game/presentation/sound/engine_sound.h"
#include "game/presentation/sound/impact_sounds.h"
#include "game/presentation/sound/surface_sounds.h"

namespace game {

// The sounds of one bike: content/audio/bike.xml.
class BikeAudio : public engine::Component {
 public:
  FIELDS(BikeAudio, engineSoundCollection, surfaceSounds, impactSounds)
  Ref<EngineSoundCollection> engineSoundCollection;
  Ref<SurfaceSounds> surfaceSounds;
  Ref<ImpactSounds> impactSounds;

  void Initialize(const AudibleBike& bikeVisualization);  // which must live as long as this
  EngineSound* GetEngineSound(const BikeData& bike) const;
};

}  // namespace game
