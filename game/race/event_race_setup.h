#pragma once

#include <memory>

#include "game/data/goals/event_data.h"
#include "game/data/races/race_event.h"

namespace game {

// Makes a race of an event's phase the current one. The phase may demand a level, riding moves, a lent bike
// or a tier, of which it picks the player's first bike when he comes with another.
struct EventRaceSetup {
  static void Create(std::shared_ptr<const EventData> event, const EventPhase& phase);
  static void Create(std::shared_ptr<const CustomEventData> event, const EventPhase& phase);

  // Creates the race and loads its scene.
  template <class Event>
  static void Enter(std::shared_ptr<const Event> event, const EventPhase& phase) {
    Create(std::move(event), phase);
    Load();
  }

 private:
  static void Load();
};

}  // namespace game
