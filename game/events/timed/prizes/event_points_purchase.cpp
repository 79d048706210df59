/*
 * Sells the player the points he lacks to reach an offer's score. The button shows the price of
 * the offer that OfferFor finds, or hides when there is none, and a click hands event and offer to
 * the popup. The popup keeps both, compares the price with the player's balance and sends the
 * purchase to the server; after that the event's page and the observables are refreshed.
 */
#include "game/events/timed/prizes/event_points_purchase.h"

#include "game/data/data_context.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/events/challenge/challenge_controller.h"
#include "game/events/timed/page/event_popup.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/services/event_service.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(PurchaseEventPointsButton);
COMPONENT(EventPointsPurchasePopup);

namespace {

using Offer = PlayerEventData::PurchasableRewardPoints;

PlayerData& Player() { return *DataContext::Current().player; }

void ShowPrice(PriceView& view, const Offer& offer) {
  view.SetContent(UIBank::FindSprite(offer.currency), offer.price, UIBank::FindColor("TEXT_WHITE"));
}

// Returns the offer by value, since the pointer may lead into part, which ends with this function.
std::optional<Offer> OfferFor(const EventData& event) {
  const PlayerEventData part = PlayersPartIn(event);
  const Offer* offer = part.FirstReputationTrackInstantPurchaseTarget();
  return offer ? std::optional(*offer) : std::nullopt;
}

}  // namespace

void PurchaseEventPointsButton::SetContent(const EventData& eventData) {
  eventData_ = eventData;
  const auto offer = OfferFor(eventData);
  object().SetActive(offer.has_value());
  if (offer) ShowPrice(*price, *offer);
}

void PurchaseEventPointsButton::OnClick() {
  auto* popup = PagesStack::Find<EventPointsPurchasePopup>("PURCHASE_EVENT_POINTS");
  // Looked up again, because the player's points may have changed since the button was filled.
  const auto offer = OfferFor(eventData_);
  if (!popup || !offer) return;
  popup->SetContent(eventData_, *offer);
  popup->Show();
}

void EventPointsPurchasePopup::SetContent(const EventData& eventData, const Offer& offer) {
  eventData_ = eventData;
  offer_ = offer;
  ShowPrice(*price, offer);
  // The offer's score is a total, so the points in hand are taken off: for a score of 1200 with
  // 450 points the text says 750.
  const int missing = offer.score - PlayersPartIn(eventData).rewardPoints;
  auto highlight = [color = UIBank::FindColor("HIGHLIGHT_YELLOW")](int number) {
    return TextUtil::ColorizeText(std::to_string(number), color);
  };
  content->text = LocalizationHelper::Format(
      "EVENT_BUY_ALL_DESCRIPTION",
      {highlight(missing), highlight(offer.price), LocalizationHelper::Find(offer.currency + "_COUNTED")});
}

void EventPointsPurchasePopup::OnClick_Purchase() {
  // A balance equal to the price is enough. With less, the shop is offered and no purchase is
  // begun.
  if (Player().GetCurrency(offer_.currency) < offer_.price)
    return MessageBoxPopup::OfferShopFor(offer_.currency);
  task_Purchase();
}

// After a failure the popup stays, to try again.
Routine EventPointsPurchasePopup::task_Purchase() {
  {
    // The busy scope ends with this block, before the popup is closed and the success message is
    // told.
    BusyScope busy;
    co_await EventService::Async_PurchaseRewardTrack(*this, eventData_);
  }
  PageManager::CloseOverlay();
  if (auto* page = PagesStack::Find<EventPopup>("EVENT")) page->RefreshRewardPoints();
  UIObservables::Refresh();
  MessageBoxPopup::Tell("", LocalizationHelper::Find("EVENT_BUY_ALL_SUCCESS_DESCRIPTION"));
}

void EventPointsPurchasePopup::OnClick_Cancel() { PageManager::CloseOverlay(); }

}  // namespace game
