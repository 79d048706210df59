#pragma once

#include "engine/core/routine.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/goals/event_data.h"
#include "game/data/player/player_event_data.h"
#include "game/ui/page.h"
#include "game/widgets/counters/price_view.h"

namespace game {

// On the track of an event's prizes: what the points up to the next prize cost. It is not there while there
// is nothing to buy.
class PurchaseEventPointsButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(PurchaseEventPointsButton, price)
  ACTIONS(OnClick)
  Ref<PriceView> price;

  void SetContent(const EventData& eventData);  // whenever the track is refreshed
  void OnClick();

 private:
  EventData eventData_;
};

// Explains that offer, and sells the points.
class EventPointsPurchasePopup : public Page {
 public:
  FIELDS_OF(EventPointsPurchasePopup, Page, content, price)
  ACTIONS_OF(Page, OnClick_Purchase, OnClick_Cancel)
  Ref<Text> content;
  Ref<PriceView> price;

  void SetContent(const EventData& eventData, const PlayerEventData::PurchasableRewardPoints& offer);
  void OnClick_Purchase();
  void OnClick_Cancel();

 private:
  engine::Routine task_Purchase();

  EventData eventData_;
  PlayerEventData::PurchasableRewardPoints offer_;
};

}  // namespace game
