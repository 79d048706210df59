#pragma once

#include <string>

#include "engine/core/component.h"
#include "game/services/event_service.h"

namespace game {

// Gives the pictures and the text beside it a colour of the UI bank.
class ColorFinder : public engine::Component {
 public:
  FIELDS(ColorFinder, colorID)
  std::string colorID;
  void OnStarted() override;
};

// Gives the pictures, the text and the mesh beside it the colour of the event that is on.
class EventColorHelper : public engine::Component {
 public:
  FIELDS(EventColorHelper, eventContext)
  EventService::EventContext eventContext = EventService::EventContext::Primary;
  // From now on it has this colour.
  void InitCustomEvent();                             // that of players' own events
  void InitEvent(const EventUIDefinitionData& look);  // of an event that may be over

  void OnEnabled() override;

 private:
  void Paint(engine::Color color);
  bool decided_ = false;
};

}  // namespace game
