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
  void InitCustomEvent();  // from now on it has the colour of players' own events
  void OnEnabled() override;

 private:
  void Paint(engine::Color color);
  bool customEvent_ = false;
};

}  // namespace game
