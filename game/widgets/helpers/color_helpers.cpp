/*
 * Paints the graphics of an object in one colour, looked up by ID once at the start or taken from
 * an event at each enabling. A colour given through InitCustomEvent or InitEvent sets decided_ and
 * stays.
 */
#include "game/widgets/helpers/color_helpers.h"

#include "engine/ui/graphic.h"
#include "game/ui/ui_bank.h"
#include "game/ui/ui_button.h"

namespace game {

COMPONENT(ColorFinder);
COMPONENT(EventColorHelper);

void ColorFinder::OnStarted() {
  if (colorID.empty()) return;
  for (Graphic* graphic : object().FindAll<Graphic>()) graphic->color = UIBank::FindColor(colorID);
}

void EventColorHelper::OnEnabled() {
  // Once decided, no event is asked for, so enabling the object again can't paint over the chosen
  // colour.
  const EventData* event = decided_ ? nullptr : EventService::GetEvent(eventContext);
  if (event && event->uiDefinition) Paint(event->uiDefinition->EventIconColor());
}

void EventColorHelper::InitCustomEvent() {
  decided_ = true;
  Paint(UIBank::FindColor("EVENT_CUSTOM_COLOR"));
}

void EventColorHelper::InitEvent(const EventUIDefinitionData& look) {
  decided_ = true;
  Paint(look.EventIconColor());
}

void EventColorHelper::Paint(Color color) {
  for (Graphic* graphic : object().FindAll<Graphic>()) graphic->color = color;
  if (Renderer* renderer = object().Find<Renderer>())
    renderer->OwnMaterial().Set(ColorPropertyOf(renderer->OwnMaterial()), color);
}

}  // namespace game
