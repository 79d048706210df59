/*
 * Guards the way into an event race. A click asks three things in turn: whether the phase the
 * player entered is the one now running, whether he has the bike, and whether he holds a ticket.
 * The first that fails opens a popup and ends the click, and only when all hold is onClick_
 * called. Timed and hosted events share this path: event_ is filled for both, and a non-null
 * hosted_ switches where the phase, the player's record and the purchase come from. The record is
 * read anew at each step, so one of the two initialisers must have run before anything else is
 * used.
 */
#include "game/events/timed/event_race_button.h"

#include "game/audio/ui_sounds.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/goals/custom_event.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/events/challenge/challenge_controller.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/event_message_box.h"
#include "game/events/timed/map_event_calls.h"
#include "game/events/timed/page/event_phase_views.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/text/localization_helper.h"
#include "game/race/game_session.h"
#include "game/services/custom_events_service.h"
#include "game/ui/page_manager.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(EventRaceButton);

namespace {

// The first that the event takes counts.
constexpr std::string_view kTicketCurrencies[] = {KEY_CURRENCY_SOFT, KEY_CURRENCY_HARD};

PlayerData& Player() { return *DataContext::Current().player; }

// By value: whoever is called may set the button up anew.
void Call(EventRaceButton::Action action) {
  if (action) action();
}

}  // namespace

// ---------------------------------------------------------------- how it looks

void EventRaceButton::Initialize(const EventData& eventData, Action onClick, bool colorify) {
  event_ = eventData;
  // Has to be cleared before SetUp, which reads the player's record and phase through hosted_. A
  // value left from an earlier hosted event would win over the new event_.
  hosted_ = nullptr;
  SetUp(std::move(onClick));
  const EventUIDefinitionData& look = LookOf(event_);
  buttonText->text = look.LocalizedName();
  // An icon colour with no alpha counts as none, and the button keeps the colour it has.
  if (colorify && look.EventIconColor().a > 0) ButtonColor(look.EventIconColor());
}

void EventRaceButton::InitializeCustomEvent(std::shared_ptr<const CustomEventData> hosted, Action onClick) {
  // Built from hosted before the move on the next line, which leaves the parameter empty.
  event_ = CustomEventDataWrapper(*hosted).GetEvent();
  hosted_ = std::move(hosted);
  SetUp(std::move(onClick));
  buttonText->text = LocalizationHelper::Find("CUSTOM_EVENTS_SINGLE_TITLE");
}

void EventRaceButton::SetUp(Action onClick) {
  onClick_ = std::move(onClick);
  const PlayerEventData part = PlayersPart();
  // A ticket or the money for one will do, but the bike is needed in either case. With no ticket,
  // a price of 50 and a balance of 49, the button is laid out as Disabled.
  const bool canEnter = (part.HasTickets() || TicketOffer().IsAffordable()) && HasBike();
  ButtonLayout(canEnter ? Layout::Enabled : Layout::Disabled);
  SetTicketCountText(part.ticketCount);
}

void EventRaceButton::SetTicketCountText(int ticketCount) {
  // Endless tickets are looked up for timed events alone; a hosted one shows its plain count.
  ticketCountText->text =
      EventTicketText(ticketCount, !hosted_ && InfiniteEventTickets(event_, PlayersPart()));
}

void EventRaceButton::ButtonLayout(Layout layout) {
  UIButton::ButtonLayout(layout);
  // Hooked in here so that each change of layout, from SetUp or from outside, also redoes the
  // price from the current record.
  ShowPrice();
}

void EventRaceButton::ShowPrice() {
  const Offer offer = TicketOffer();
  // A fixed bike that the player lacks hides the price, since a click would offer him the bike
  // before the ticket.
  const bool forSale = !PlayersPart().HasTickets() && !offer.currencyId.empty() && CanUseBike(Phase());
  priceArea->SetActive(forSale);
  if (!forSale) return;
  currencyIcon->sprite = UIBank::FindSprite(offer.currencyId);
  currencyText->text = std::to_string(offer.price);
  // The currency's id is also the name of its sprite and of its colour; red replaces the colour
  // when the balance is below the price.
  currencyText->color = UIBank::FindColor(offer.IsAffordable() ? offer.currencyId : "NOTIFY_RED");
}

// ---------------------------------------------------------------- what it asks for

const EventPhase* EventRaceButton::Phase() const {
  // For a hosted event this points into hosted_, so it must not be kept beyond the next
  // initialisation.
  return hosted_ ? &hosted_->phase : event_.CurrentOrLastPhase();
}

PlayerEventData EventRaceButton::PlayersPart() const {
  if (!hosted_) return PlayersPartIn(event_);
  const PlayerEventData* part = CustomEventsService::GetCustomEventState(hosted_->id);
  // Without a record for the hosted event the player gets a default one, so callers needn't test
  // for null.
  return part ? *part : PlayerEventData();
}

EventRaceButton::Offer EventRaceButton::TicketOffer() const {
  // An empty offer has no currency and a price of -1. IsAffordable tests the currency first,
  // because a balance of 0 would otherwise pass as enough for -1.
  if (!event_.CanBuyEntrance()) return {};
  // Soft currency is tried before hard. An event that takes both is offered for soft, even to a
  // player who could pay only in hard.
  for (std::string_view currency : kTicketCurrencies)
    if (event_.parameters->CanBuyTicketWith(currency))
      return {std::string(currency), event_.parameters->GetTicketPrice(currency)};
  return {};
}

bool EventRaceButton::Offer::IsAffordable() const {
  return !currencyId.empty() && Player().GetCurrency(currencyId) >= price;
}

bool EventRaceButton::CanUseBike(const EventData& event) { return CanUseBike(event.CurrentOrLastPhase()); }

bool EventRaceButton::CanUseBike(const EventPhase* phase) {
  // No phase, no fixed bike, or one that is lent: nothing to own, so the answer is yes.
  if (!phase || !phase->fixedBike || !phase->fixedBike->ownershipRequired) return true;
  return Player().IsBikeAvailable(BikeData::Find(phase->fixedBike->id));
}

bool EventRaceButton::HasBike() const {
  const EventPhase* phase = Phase();
  // A tier above 0 decides alone here, and the fixed bike is asked about only when there is no
  // tier.
  if (phase && phase->bikeTier > 0) return Player().HasEligibleBikeForTier(phase->bikeTier);
  return CanUseBike(phase);
}

// ---------------------------------------------------------------- into the race

void EventRaceButton::OnClick() {
  const PlayerEventData part = PlayersPart();
  const EventPhase* now = event_.CurrentPhase();
  const PlayerEventData::Phase* entered = part.LatestRegisteredPhase();
  const auto box = hosted_ ? EventMessageBox::Type::CustomEvent : EventMessageBox::Type::Event;
  // The popup may answer after the button has gone, so the callback holds a Ref and tests it.
  Ref<EventRaceButton> self(this);
  auto leave = [self] {
    if (self) self->LeaveEndedPhase();
  };
  // Compares ids, not pointers, because one phase comes from the event and the other from the
  // player's record. If "p2" is on and he last entered "p1", or nothing is on any more, his time
  // is up.
  if ((now ? now->id : "") != (entered ? entered->id : "")) {
    UISounds::Play(AudioEnum::PopupOpen);
    return EventMessageBox::ShowTimeUp(leave, box, true, &event_);
  }
  // The bike comes before the ticket, so that nobody pays for a race he can't ride in. On false an
  // offer for the bike has already been made, and the click ends there.
  if (!TakeBikeOfPhase()) return;
  if (part.HasTickets()) return Call(onClick_);
  if (event_.CanBuyEntrance()) return OfferTicket();
  UISounds::Play(AudioEnum::PopupOpen);
  EventMessageBox::ShowOutOfTickets(leave, box, &event_);
}

bool EventRaceButton::TakeBikeOfPhase() {
  const EventPhase* phase = Phase();
  Ref<EventRaceButton> self(this);
  // A purchase only tells the owner. It doesn't go on to the race; that takes another click.
  auto bought = [self] {
    if (self) Call(self->OnBikePurchaseSuccessCallback);
  };
  if (!CanUseBike(phase)) {
    // CanUseBike is false only for a phase with a fixed bike, so both can be dereferenced here.
    ChallengeController::GetBike(BikeData::Find(phase->fixedBike->id), bought);
    return false;
  }
  const int tier = phase ? phase->bikeTier : 0;
  if (tier <= 0) return true;
  if (Player().GetEligibleBikeForTier(tier)) return true;
  ChallengeController::GetBikeForTier(BikeData::FindByTier(tier), bought);
  return false;
}

void EventRaceButton::OfferTicket() {
  UISounds::Play(AudioEnum::PopupOpen);
  const Offer offer = TicketOffer();
  if (offer.IsAffordable()) {
    const std::string name =
        hosted_ ? LocalizationHelper::Find("CUSTOM_EVENTS_SINGLE_TITLE") : LookOf(event_).LocalizedName();
    // The offer is captured by value: what gets bought is what the popup named, even if the button
    // is set up anew meanwhile.
    auto buy = [self = Ref<EventRaceButton>(this), offer] {
      if (self) self->task_BuyTicketAndRace(offer);
    };
    MessageBoxPopup::Ask(
        LocalizationHelper::Find("SHOP_CONFIRM_PURCHASE"),
        LocalizationHelper::Format(
            "CONTINUE_POPUP_CONTENT_DYNAMIC",
            {name, std::to_string(offer.price), LocalizationHelper::Find(offer.currencyId + "_COUNTED")}),
        "BUTTON_CONTINUE", "SHOP_CANCEL", buy);
  } else {
    MessageBoxPopup::OfferShopFor(offer.currencyId, "SHOP_NOT_ENOUGH_HEADER");
  }
}

// The offer is taken by value because the routine still needs it after the caller has returned.
Routine EventRaceButton::task_BuyTicketAndRace(Offer offer) {
  UISounds::Play(AudioEnum::NewLootbox);
  const int tickets = PlayersPart().ticketCount;
  {
    // The inner block ends the busy state before onClick_ runs.
    BusyScope busy;
    Routine purchase =
        hosted_ ? CustomEventsService::Async_PurchaseTicket(*this, *hosted_, tickets, offer.currencyId,
                                                            offer.price)
                : EventService::Async_PurchaseTicket(*this, event_, tickets, offer.currencyId, offer.price);
    co_await purchase;
  }
  // The purchase hands back no result, so the record is read again. Without a ticket in it nothing
  // more happens, and the player stays where he is.
  if (PlayersPart().HasTickets()) Call(onClick_);
}

// A race ends in the menu. A menu shows what has become of the event.
void EventRaceButton::LeaveEndedPhase() const {
  // Outside the menu and the map there are no views to bring up to date, so the way back to the
  // menu is all that is done.
  if (!SceneLoader::IsMainMenuLoaded() && !SceneLoader::IsMapSceneLoaded())
    return GameSession::ReturnToMenu();
  const EventData event = event_;  // the page may go
  PageManager::CloseAllOverlays();
  Upstairs<MapEventCalls>().HideOpenPanel();
  if (event.IsCustomEvent) return;
  // The state is refreshed before the views are, and both before the event is opened, so that what
  // opens shows the phase as it is now.
  EventService::RefreshEventState(event);
  EventRefreshHelper::Refresh();
  if (EventService::GetEventContext(&event) == EventService::EventContext::Primary)
    EventController::OnEventButton(&event);
  else
    EventController::OpenEventView(event);
}

}  // namespace game
