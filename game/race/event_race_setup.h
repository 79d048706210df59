#pragma once

#include <memory>

#include "game/data/event_data.h"
#include "game/data/race_event.h"

namespace game {

// Makes a race of an event's phase the current one. The phase may demand a level, riding moves, a lent bike
// or a tier; `minimumTier` above 0 also picks the player's first bike of that tier, if he comes with another.
struct EventRaceSetup {
  static void Create(std::shared_ptr<const EventData> event, const EventPhase& phase, int minimumTier);
  static void Create(std::shared_ptr<const CustomEventData> event, const EventPhase& phase, int minimumTier);
};

}  // namespace game
