#pragma once

#include <optional>

#include "engine/core/only.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/goals/event_data.h"
#include "game/widgets/counters/currency_view.h"

namespace game {

// What the player has in an event, in its colour: tickets, points, vouchers.
class EventTopBar : public engine::Component {
 public:
  FIELDS(EventTopBar, ticketsText, rewardPointsView, vouchersView, eventRewardIcon)
  Ref<Text> ticketsText;
  Ref<CurrencyView> rewardPointsView, vouchersView;
  Ref<Image> eventRewardIcon;

  // Waits until it is seen, so that the numbers count up before the player's eyes.
  void SetValues(const EventData& eventData, const PlayerEventData& record);
  void SetVisibility(bool visible);
  void OnEnabled() override;

 private:
  void Apply(const EventData& eventData, const PlayerEventData& record);
  struct Values {
    EventData eventData;
    PlayerEventData record;
  };
  std::optional<Values> waiting_;
};

// Lets the scene's bar be faded out from anywhere, such as while money flies into the menu's header.
class EventTopBarAccessor : public Only<EventTopBarAccessor> {
 public:
  FIELDS(EventTopBarAccessor, topBar)
  Ref<EventTopBar> topBar;
  static bool Exists() { return instance_ && instance_->topBar; }
  static void SetVisibility(bool visible);
};

}  // namespace game
