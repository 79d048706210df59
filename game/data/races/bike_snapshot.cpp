#include "game/data/races/bike_snapshot.h"

#include "engine/math/numbers.h"

namespace game {

// Everything that places the bike in the picture; news and switches stay those of the later step.
BikeSnapshot BikeSnapshot::SmoothedFrom(const BikeSnapshot& before, float share) const {
  BikeSnapshot shown = *this;
  shown.physicsPosition = Lerp(before.physicsPosition, physicsPosition, share);
  shown.physicsOrientation = Slerp(before.physicsOrientation, physicsOrientation, share);
  for (float BikeSnapshot::*value :
       {&BikeSnapshot::horizontalOffset, &BikeSnapshot::driftAmount, &BikeSnapshot::leanAmount})
    shown.*value = Lerp(before.*value, this->*value, share);
  if (scrubEngaged && before.scrubProgress <= scrubProgress)
    shown.scrubProgress = Lerp(before.scrubProgress, scrubProgress, share);
  return shown;
}

}  // namespace game
