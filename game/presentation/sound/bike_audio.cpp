/*
 * Passes a fully visualized bike to its surface sounds, readies its impact sounds, and looks up an
 * engine sound by engine class.
 */
#include "game/presentation/sound/bike_audio.h"

namespace game {

COMPONENT(BikeAudio);

void BikeAudio::Initialize(const AudibleBike& bikeVisualization) {
  if (!bikeVisualization.UseFullVisualization()) return;
  surfaceSounds->Initialize(bikeVisualization);
  impactSounds->Prepare();
}

EngineSound* BikeAudio::GetEngineSound(const BikeData& bike) const {
  return engineSoundCollection->GetEngineSound(bike.Engine());
}

}  // namespace game
