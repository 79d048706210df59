#pragma once

#include <vector>

#include "engine/core/object.h"
#include "engine/core/routine.h"
#include "game/services/event_service.h"

namespace game {

// Shows some objects while an event is on, and others while none is.
class EventObjectHelper : public engine::Component {
 public:
  FIELDS(EventObjectHelper, eventContext, eventObjects, noEventObjects, currentRaceIsEvent)
  EventService::EventContext eventContext = EventService::EventContext::Primary;
  std::vector<Ref<Object>> eventObjects, noEventObjects;
  bool currentRaceIsEvent = false;  // it asks whether this race belongs to an event instead

  static void Refresh();  // all of them

  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override { Evaluate(); }

 private:
  void Evaluate();
  engine::Routine task_Decide();

  static inline std::vector<Ref<EventObjectHelper>> helpers_;
  engine::Routine deciding_;
  bool undecided_ = false;  // it was switched off before it knew
};

}  // namespace game
