#pragma once

#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/goals/event_data.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

// Fragments of tickets that ladder races bring: "3/5" and a ring that fills.
class EventTicketFragmentWidget : public engine::Component {
 public:
  FIELDS(EventTicketFragmentWidget, ticketProgress, ticketFillImage)
  engine::Ref<engine::Text> ticketProgress;
  engine::Ref<engine::Image> ticketFillImage;
  // `eventData` is needed for events that the service doesn't list.
  void SetTicketProgress(const PlayerEventData& record, const EventData* eventData = nullptr);
};

// The same with a heading, for events that give fragments at all.
class EventCollectContent : public engine::Component {
 public:
  FIELDS(EventCollectContent, header, eventTicketFragmentWidget)
  engine::Ref<engine::Object> header;
  engine::Ref<EventTicketFragmentWidget> eventTicketFragmentWidget;
  void Initialize(const PlayerEventData& record, const EventData* eventData = nullptr);
};

}  // namespace game
