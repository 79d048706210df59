#pragma once

#include "game/data/races/bike_snapshot.h"
#include "game/race/track/surface_material.h"

namespace game {

// What its sounds need to know of a visible bike.
class AudibleBike {
 public:
  virtual ~AudibleBike() = default;
  virtual bool UseFullVisualization() const = 0;  // opponents make no sound
  virtual const BikeSnapshot& LastUpdateData() const = 0;
  virtual SurfaceMaterialType CurrentSurfaceMaterial() const = 0;
};

}  // namespace game
