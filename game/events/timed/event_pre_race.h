#pragma once

#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/goals/event_data.h"
#include "game/events/timed/event_race_button.h"
#include "game/garage/selection/event_selection.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

// A time, and the rank that it gives.
class EventPreRaceInfoItem : public engine::Component {
 public:
  FIELDS(EventPreRaceInfoItem, valueLabel, ratingValueLabel, ratingObject)
  Ref<Text> valueLabel, ratingValueLabel;
  Ref<CanvasGroup> ratingObject;
  void Initialize(int value, int ratingValue, bool disableRating);
};

// What a race of an event is about, while its bike is chosen: the player's time and the next one to beat. Its
// button looks for a ticket.
class EventPreRaceInfo : public engine::Component, public EventSelectionPart {
 public:
  FIELDS(EventPreRaceInfo, myBestTimeItem, timeToBeatItem, raceButton)
  Ref<EventPreRaceInfoItem> myBestTimeItem, timeToBeatItem;
  Ref<EventRaceButton> raceButton;

  void Prepare(std::function<void()> startRace) override;

 private:
  void Initialize(const EventData& event);
  void PrepareHosted(const CustomEventData& event, std::function<void()> startRace);
  engine::Routine task_ShowTimeToBeat(CustomEventData event);  // others have ridden meanwhile
  void ShowTimes(bool shown);
};

// Tickets for an event, and the pieces of them that the coming ladder race may bring.
class EventPvpWidget : public engine::Component, public LadderEventPart {
 public:
  FIELDS(EventPvpWidget, ticketCountText, ticketFragmentCountText, ticketFragmentImage, logoWebImages,
         ticketFragmentsCanvasGroup)
  Ref<Text> ticketCountText, ticketFragmentCountText;
  Ref<Image> ticketFragmentImage;
  std::vector<Ref<WebImage>> logoWebImages;
  Ref<CanvasGroup> ticketFragmentsCanvasGroup;

  void ShowFor(const EventData* event) override;
  void Initialize(const PlayerEventData& record, const EventData& event);
};

}  // namespace game
