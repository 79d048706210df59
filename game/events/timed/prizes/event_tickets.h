#pragma once

#include <string>

#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/goals/event_data.h"

namespace game {

// Fragments of tickets that ladder races bring: "3/5" and a ring that fills.
void ShowTicketFragments(engine::Text& progress, engine::Image& fill, const PlayerEventData& record,
                         const Parameters& rules);

class EventTicketFragmentWidget : public engine::Component {
 public:
  FIELDS(EventTicketFragmentWidget, ticketProgress, ticketFillImage)
  Ref<Text> ticketProgress;
  Ref<Image> ticketFillImage;
  // `eventData` is needed for events that the service doesn't list.
  void SetTicketProgress(const PlayerEventData& record, const EventData* eventData = nullptr);
};

// The same with a heading, for events that give fragments at all.
class EventCollectContent : public engine::Component {
 public:
  FIELDS(EventCollectContent, header, eventTicketFragmentWidget)
  Ref<Object> header;
  Ref<EventTicketFragmentWidget> eventTicketFragmentWidget;
  void Initialize(const PlayerEventData& record, const EventData* eventData = nullptr);
};

// Explains what they are when it is touched.
class EventTicketTooltip : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(EventTicketTooltip, localizationText, accentColor)
  ACTIONS(OnClick)
  std::string localizationText;  // text key
  engine::Color accentColor{1, 1, 1, 1};
  void OnClick();
};

}  // namespace game
