/*
 * Finds an event's phase by id or by time; the start second belongs to a phase, the end second
 * does not.
 */
#include "game/data/event_data.h"

#include "game/data/find.h"

namespace game {

const EventPhase* EventData::FindPhase(std::string_view phaseId) const { return FindById(phases, phaseId); }

const EventPhase* EventData::CurrentPhase(int64_t now) const {
  for (const EventPhase& phase : phases)
    if (phase.startTime <= now && now < phase.endTime) return &phase;
  return nullptr;
}

}  // namespace game
