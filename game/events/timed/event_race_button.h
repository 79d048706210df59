#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/ui/text.h"
#include "game/data/goals/event_data.h"
#include "game/data/player/player_event_data.h"
#include "game/services/event_service.h"
#include "game/ui/ui_button.h"

namespace game {

// The way into a race of an event, timed or hosted: <use template="events/race-button"/>. It sees to it that
// the phase is still on, that the player has the bike, and that he holds a ticket or buys one. Then it calls
// its owner, who starts the race. Initialize it again whenever the player's part in the event has changed.
class EventRaceButton : public UIButton, public engine::ActionTarget {
 public:
  using Action = std::function<void()>;
  FIELDS_OF(EventRaceButton, UIButton, buttonText, priceArea, currencyIcon, currencyText, ticketCountText)
  ACTIONS(OnClick)
  Ref<Text> buttonText, currencyText, ticketCountText;
  Ref<Object> priceArea;  // shown when the next race needs a ticket that can be bought
  Ref<Image> currencyIcon;

  // With `colorify` the button takes the colour of the event.
  void Initialize(const EventData& eventData, Action onClick, bool colorify);
  void InitializeCustomEvent(std::shared_ptr<const CustomEventData> hosted, Action onClick);
  void OnClick();

  // A bike was bought on the way: the views around the button have something to refresh.
  Action OnBikePurchaseSuccessCallback;

  void SetTicketCountText(int ticketCount);
  void ButtonLayout(Layout layout) override;

  // The bike that the phase names, when it must be the player's own.
  static bool CanUseBike(const EventData& event);
  static bool CanUseBike(const EventPhase* phase);

 private:
  struct Offer {
    std::string currencyId;
    int price = -1;
    bool IsAffordable() const;
  };
  void SetUp(Action onClick);
  const EventPhase* Phase() const;  // the current one, or else the last
  PlayerEventData PlayersPart() const;
  Offer TicketOffer() const;
  bool HasBike() const;
  bool TakeBikeOfPhase();  // or offers one
  void ShowPrice();
  void OfferTicket();
  void LeaveEndedPhase() const;
  engine::Routine task_BuyTicketAndRace(Offer offer);

  EventData event_;                                // or what stands in for a hosted one
  std::shared_ptr<const CustomEventData> hosted_;  // null for a timed event
  Action onClick_;
};

}  // namespace game
