/*
 * Lists the pictures that have to do with events: the menu's event, the map's event and those that
 * players host. An entry pairs a picture's name with a function that drives the player to the
 * screen. The helpers build on one another: time passes or a login comes first, then the event's
 * data is bent where needed, and then buttons are pressed. Some popups are filled and shown
 * directly instead. What they share is the game's own services, so a change to that data has to be
 * made before the page that reads it opens.
 */
#include "tests/journeys/pictures/sights.h"

#include "game/backend/requests/network_client.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/event_message_box.h"
#include "game/events/timed/prizes/event_points_purchase.h"
#include "game/events/timed/promos/event_promo_view.h"
#include "game/menus/main/event_main_menu_widget.h"
#include "game/services/custom_events_service.h"
#include "game/ui/calls/event_calls.h"
#include "game/ui/pages_stack.h"
#include "tests/journeys/pictures/ways.h"

namespace journeys {

using namespace game;

namespace {

// On the page of the menu's event. `change` sets the stage before it opens.
Phone::Doing InTheEvent(std::vector<std::string> buttons, std::function<void(EventData&)> change = {}) {
  // Everything is captured by copy, because the returned function runs after the arguments of this
  // call are gone. The event is taken by reference, so `change` alters the entry in CurrentEvents
  // itself, before the registration and before the page comes up. The list must hold at least one
  // event, and its first is the one used.
  return [=](Player& player) {
    Flags::SetFlag(Flags::Event, 1);
    EventData& event = EventService::CurrentEvents.at(0);
    if (change) change(event);
    EventController::task_RegisterToPhase(*NetworkClient::Instance(), event);
    player.WaitFor("Event/Content");
    player.Settle();
    Pressing(buttons)(player);
    player.Wait(1);
  };
}

// InTheEvent does the way to the page and the press on Start/Race. With `onlyChoosing` he stays
// where Event/Start is on the screen; otherwise he goes on to the start, which is how far the ways
// handed to Finishing have to lead.
Phone::Doing RacingInTheEvent(bool onlyChoosing, std::function<void(EventData&)> change = {}) {
  return [=](Player& player) {
    InTheEvent({"Start/Race"}, change)(player);
    player.WaitFor("Event/Start", 40);
    player.Settle();
    onlyChoosing ? player.Wait(1) : player.GoToTheStart();
  };
}

// These two fit the `change` parameter of the helpers. Both write through the pointer to the
// parameters, so the event must have some.
void PlacesCount(EventData& event) { event.parameters->rewardsPerPosition = true; }
void StarsCount(EventData& event) { event.parameters->starBasedLeaderboard = true; }

// Its last phase has ended so many seconds ago, or its first one begins in so many.
std::function<void(EventData&)> EndedFor(int seconds) {
  // A positive number is measured from the end of the last phase, zero or a negative one from the
  // start of the first, so there must be at least one phase. The shift puts that edge at now -
  // seconds: with 60 the last phase ended a minute ago, with -7200 the first begins in two hours.
  // All phases move by the same amount, which keeps their lengths and the gaps between them.
  return [seconds](EventData& event) {
    const int64_t edge = seconds > 0 ? event.phases.back().endTime : event.phases.front().startTime;
    const int64_t shift = NetworkClient::ServerTimeStamp() - seconds - edge;
    for (EventPhase& phase : event.phases) phase.startTime += shift, phase.endTime += shift;
  };
}

// All phases get the bike, so it doesn't matter which of them is on when the page opens.
void OneBikeForAll(EventData& event) {
  for (EventPhase& phase : event.phases) {
    phase.bikeTier = 0;
    phase.fixedBike = FixedBikeSetup{.id = "BIKE_TIER_1_KTM_85SX", .ownershipRequired = true};
  }
}

// Somebody who is in an event collects pieces of tickets for it in ladder races.
void ChooseABikeBesideAnEvent(Player& player) {
  // The event's page is opened only to get him registered. TopBar/Back leaves it again, and the
  // ladder's choice of bikes is opened from there.
  InTheEvent({"TopBar/Back"})(player);
  ChooseABike(player);
}

// The map's event is another one each week.
Phone::Doing OnTheMapAfterWeeks(int weeks, std::vector<std::string> buttons) {
  // The weeks pass before he goes home, since a long absence has the game loaded anew and a page
  // opened earlier would be lost. Two weeks are 2 * 604,800 = 1,209,600 seconds; with 0 the clock
  // is left alone.
  return [weeks, buttons](Player& player) {
    constexpr int kWeek = 7 * 86'400;
    Flags::SetFlag(Flags::Event, 1);
    if (weeks > 0) player.LetPass(weeks * kWeek);
    player.GoHome();
    OnTheMap(buttons)(player);
  };
}

// He is in it, and its panel is open.
Phone::Doing InTheMapsEvent(int weeks, std::vector<std::string> buttons,
                            std::function<void(EventData&)> change = {}) {
  // The map is visited twice: first without buttons, so that its event can be looked up and
  // joined, then again to open the panel with that event's data in place.
  return [=](Player& player) {
    OnTheMapAfterWeeks(weeks, {})(player);
    // This is a copy, because signing in and going home may fill the list anew while the event is
    // still needed.
    const EventData event = *EventService::GetEvent(EventService::EventContext::Map);
    if (event.requireZar) {
      player.GoHome();
      SignedIn(player);
    }
    EventController::task_RegisterToPhase(*NetworkClient::Instance(), event);
    player.Settle();
    player.GoHome();
    // `change` must reach the list's own entry and not the copy, so the entry is found again by
    // its id, which has to be there still. Unlike in InTheEvent, this comes after the
    // registration: with EndedFor he joins while the phases have their own times, and they are
    // moved just before the panel opens.
    if (change) change(*std::ranges::find(EventService::CurrentEvents, event.id, &EventData::id));
    OnTheMap({"GlobalEvent/Plate"})(player);
    Pressing(buttons)(player);
    player.Wait(1);
  };
}

// Events that players host: his own, which has just begun.
void HostAnEvent(Player& player) {
  // This ends with CustomEventCreated still open. The callers count on that: the first button they
  // press is its Close, Race or Share.
  OnTheMap({"Hosted/Plate", "Tabs/Host", "Bikes/Options/Option", "LentBikes/Options/Option", "Foot/Create"})(
      player);
  player.WaitFor("CustomEventCreated/Content");
}

Phone::Doing AfterHosting(std::vector<std::string> buttons, int secondsLater = 0) {
  return [=](Player& player) {
    HostAnEvent(player);
    // Only for the server: whoever leaves the game that long finds it loaded anew.
    if (secondsLater) player.LetPassOnServer(secondsLater);
    // The buttons come after the shift, so the pages they open already meet the later server time.
    // With 0 no time is added.
    Pressing(buttons)(player);
    player.Settle();
  };
}

// The code to search for is read from the game's list after hosting, so none has to be known
// beforehand. The popup must be closed first to get at the tabs.
void FindAnEvent(Player& player) {
  HostAnEvent(player);
  player.Press("CustomEventCreated/Close");
  player.Press("Tabs/Join");
  player.Type("Search/Field", CustomEventsService::CustomEvents.at(0).code);
  player.Press("Search/Find");
}

// He has ridden in his event; its page is open again.
void RaceInAnEvent(Player& player) {
  // It leaves him on CustomEventLanding with a ride to his name, which the pictures of the raced
  // event and its riders start from.
  AfterHosting({"CustomEventCreated/Race", "CustomEventLanding/EventRace"})(player);
  player.GoToTheStart();
  player.Ride(SimulatedRider::kGood);
  player.Press("ResultsPage/Panel/Buttons/BackToMenu", 40);
  player.WaitFor("CustomEventLanding/Content", 40);
  player.Settle();
}

// Here the time passes in the game too, not just on the server, so the open page can't be relied
// on and the way begins at the map again. It ends where the prize is claimed, with
// CustomEventClaim left open for the caller.
void WinAnEvent(Player& player) {
  RaceInAnEvent(player);
  player.LetPass(2400);
  OnTheMap({"Hosted/Plate", "Mine/EventCard", "Enter/Go", "Ended/Claim"})(player);
  player.Settle();
}

// The pause after each button lets a page come to rest before the next one is pressed, which
// matters where the same Next button is pressed twice in a row.
Phone::Doing Joining(std::vector<std::string> buttons) {
  return [buttons](Player& player) {
    for (const std::string& button : buttons) {
      player.Press(button);
      player.Settle();
      player.Wait(1);
    }
  };
}

// In the week of that event.
void WaitForEvent(Player& player, std::string_view id) {
  // The event is checked before a week passes, so one that is already on costs no time, and one
  // two weeks away takes two rounds and stops at the third check. A missing event ends the search
  // as well. After eight weeks the function returns with whatever event is on then, without an
  // error.
  for (int week = 0; week < 8; ++week) {
    const EventData* event = EventService::GetEvent(EventService::EventContext::Primary);
    if (!event || event->id.starts_with(id)) break;
    const EventData ended = *event;  // the game's own clock may fetch the next one meanwhile
    player.LetPass(7 * 86400);
    EventController::OnEventTimeEnded(ended);
    player.Settle();
  }
}

// The login decides how far he gets: with one, the way stops after the third button; without one,
// he goes on through Registration/Join to the choice of a region. Signing in has to come before
// the event's pages are opened.
Phone::Doing JoiningTheOpen(bool signedIn) {
  return [signedIn](Player& player) {
    if (signedIn) SignedIn(player);
    player.GoHome();
    WaitForEvent(player, "KELVORA_OPEN");
    Joining({"Signs/Event", "Pager/Controls/Next", "Pager/Controls/Next"})(player);
    if (!signedIn) Joining({"Registration/Join", "EVENT_REGION_FOREST"})(player);
  };
}

// On the page of a certain event, with a login.
Phone::Doing InTheEventCalled(std::string_view id, std::vector<std::string> buttons) {
  // `id` is only a view, and the function that holds it runs later, so the text must live that
  // long, as the literals in the list below do.
  return [id, buttons](Player& player) {
    SignedIn(player);
    player.GoHome();
    WaitForEvent(player, id);
    InTheEvent(buttons)(player);
  };
}

// The view is put on a canvas made just for it, not reached by buttons. The two seconds at the end
// leave time for what BeginDownload has begun.
void Promoting(Player& player) {
  Object& canvas = Object::Make("Promotion");
  canvas.Add<Canvas>().sortingOrder = 190;
  auto* view = Object::Instantiate("events/promo-view", &canvas).Find<EventPromoView>();
  view->BeginDownload(*EventService::GetEvent(EventService::EventContext::Primary));
  view->SetContent({});
  player.Wait(2);
}

// As if he had ridden well in the phase that is on.
PlayerEventData TakePart() {
  // The result is entered for the event's first phase, so there has to be one: 52,340 milliseconds
  // are 52.34 seconds. The points for sale are set here because BuyingPoints offers the first of
  // them. The object is returned for callers that need its contents after the sync.
  const EventData* event = EventService::GetEvent(EventService::EventContext::Primary);
  PlayerEventData part{.id = event->id, .rewardPoints = 60};
  part.phases = {{.id = event->phases[0].id, .bestTimeMillis = 52340, .percentile = 12}};
  part.purchasableRewardPoints = {{"HARD_CURRENCY", 45, 150}};
  part.SyncPlayerEventData();
  return part;
}

// The main page, for somebody who does well in the event.
void ComeBackFromTheEvent(Player& player) {
  // The widgets were drawn before TakePart changed his standing, so they are told to refresh;
  // otherwise the picture could show the old one.
  InTheEvent({"TopBar/Back"})(player);
  TakePart();
  for (EventMainMenuWidget* news : Scenes::FindComponents<EventMainMenuWidget>()) news->Refresh();
  player.Wait(1);
}

// TakePart comes first, so that there is a result when the popup is asked for.
void StageOver(Player& player) {
  TakePart();
  EventController::ShowPhaseCompletePopup(*EventService::GetEvent(EventService::EventContext::Primary));
  player.Settle();
  player.Wait(1);
}

void BuyingPoints(Player& player) {
  const PlayerEventData part = TakePart();
  // The popup gets its content before it is shown. The event is looked up by the id in `part`, so
  // both belong together.
  auto* popup = PagesStack::Find<EventPointsPurchasePopup>("PURCHASE_EVENT_POINTS");
  popup->SetContent(*EventService::FindEventById(part.id), part.purchasableRewardPoints[0]);
  popup->Show();
  player.Wait(1);
}

}  // namespace

// The names become the names of the files and are matched by their beginning, so "event-page"
// takes all of that group, and a name used twice would overwrite its own picture. A sight starts
// with a server and a phone of its own, which is why each way is complete from the first step.
std::vector<Sight> EventSights() {
  return {
      {"menu-event", ComeBackFromTheEvent},
      {"event-page", InTheEvent({})},
      {"event-page-prizes", InTheEvent({"Heads/Prizes"})},
      {"event-page-riders", InTheEvent({"Heads/Riders"})},
      {"event-page-places", InTheEvent({}, PlacesCount)},
      {"event-page-places-riders", InTheEvent({"Heads/Riders"}, PlacesCount)},
      {"event-page-choice", RacingInTheEvent(true)},
      {"event-page-choice-lent", RacingInTheEvent(true, OneBikeForAll)},
      {"event-page-ladder", ChooseABikeBesideAnEvent},
      {"event-page-tickets",
       [](Player& player) {
         ChooseABikeBesideAnEvent(player);
         player.Press("EventTickets");
         player.Wait(1);
       }},
      {"event-page-result", Finishing(0, false, RacingInTheEvent(false))},
      {"event-page-reward", Finishing(1, true, RacingInTheEvent(false))},
      {"event-page-result-places", Finishing(1, false, RacingInTheEvent(false, PlacesCount))},
      {"event-page-bike", InTheEvent({}, OneBikeForAll)},
      {"event-page-stars", InTheEvent({}, StarsCount)},
      {"event-page-starting", InTheEvent({}, EndedFor(-7'200))},
      {"event-page-counting", InTheEvent({}, EndedFor(60))},
      {"event-page-over", InTheEvent({}, EndedFor(9'000))},
      {"event-page-jam", InTheEventCalled("STAR_JAM", {})},
      {"event-page-open", InTheEventCalled("KELVORA_OPEN", {})},
      {"event-page-codes", InTheEventCalled("KELVORA_OPEN", {"Heads/Prizes"})},
      {"event-landing", [](Player&) { PagesStack::Find("EVENT_LANDING")->Show(); }},
      {"event-time-up", [](Player&) { EventMessageBox::ShowTimeUp({}); }},
      {"event-no-tickets", [](Player&) { EventMessageBox::ShowOutOfTickets({}); }},
      {"event-promo", Promoting},
      {"event-sign",
       Joining({"Signs/Event", "Pager/Controls/Next", "Pager/Controls/Next", "Registration/Join"})},
      {"event-info", Joining({"Signs/Event"})},
      {"event-prizes", Joining({"Signs/Event", "Pager/Controls/Next"})},
      {"event-rules", Joining({"Signs/Event", "Pager/Controls/Next", "Pager/Controls/Next"})},
      {"event-form", JoiningTheOpen(true)},
      {"event-region", JoiningTheOpen(false)},
      {"event-stage-over", StageOver},
      {"event-points", BuyingPoints},
      {"event-code",
       [](Player&) {
         // The rewards are shown through the call itself, so no code has to be typed in. Nothing
         // is to follow, hence the empty callback.
         const EventData* event = EventService::GetEvent(EventService::EventContext::Primary);
         Upstairs<EventCalls>().ShowCodeRewards(*event, 50, [] {});
       }},
      {"map-event", InTheMapsEvent(0, {})},
      {"map-event-riders", InTheMapsEvent(0, {"Heads/Riders"})},
      {"map-event-info", InTheMapsEvent(0, {"Panel/Info"})},
      {"map-event-own-bike", InTheMapsEvent(1, {})},
      {"map-event-prizes", InTheMapsEvent(1, {"Heads/Prizes"})},
      {"map-event-stars", InTheMapsEvent(2, {})},
      {"map-event-starting", InTheMapsEvent(1, {}, EndedFor(-7'200))},
      {"map-event-counting", InTheMapsEvent(1, {}, EndedFor(60))},
      {"map-event-login",
       OnTheMapAfterWeeks(2, {"GlobalEvent/Plate", "Pager/Controls/Next", "Pager/Controls/Next"})},
      {"hosted", OnTheMap({"Hosted/Plate"})},
      {"hosted-form", OnTheMap({"Hosted/Plate", "Tabs/Host", "Bikes/Options/Option"})},
      {"hosted-form-rule", OnTheMap({"Hosted/Plate", "Tabs/Host", "Bikes/Options/Option/Info"})},
      {"hosted-form-tier",
       OnTheMap({"Hosted/Plate", "Tabs/Host", "Bikes/Options/Option", "LentBikes/Options/Option"})},
      {"hosted-join", OnTheMap({"Hosted/Plate", "Tabs/Join"})},
      {"hosted-found", FindAnEvent},
      {"hosted-created", HostAnEvent},
      {"hosted-mine", AfterHosting({"CustomEventCreated/Close", "Mine/EventCard"})},
      {"hosted-page", AfterHosting({"CustomEventCreated/Race"})},
      {"hosted-info", AfterHosting({"CustomEventCreated/Race", "PageHeader/Info"})},
      {"hosted-share", AfterHosting({"CustomEventCreated/Share"})},
      {"hosted-waiting", AfterHosting({"CustomEventCreated/Race"}, 1810)},
      {"hosted-ended", AfterHosting({"CustomEventCreated/Race"}, 2400)},
      {"hosted-result", AfterHosting({"CustomEventCreated/Race", "Ended/Claim"}, 2400)},
      {"hosted-choice",
       [](Player& player) {
         // The same way as in RaceInAnEvent, but it stops at Event/Start instead of going to the
         // start.
         AfterHosting({"CustomEventCreated/Race", "CustomEventLanding/EventRace"})(player);
         player.WaitFor("Event/Start", 40);
         player.Settle();
       }},
      {"hosted-raced", RaceInAnEvent},
      {"hosted-rider",
       [](Player& player) {
         RaceInAnEvent(player);
         Pressing({"Row/Plate"})(player);
         player.Settle();
       }},
      {"hosted-prize", WinAnEvent},
      {"hosted-box",
       [](Player& player) {
         // WinAnEvent leaves the claim open, and closing it brings on what the picture is of; the
         // extra two seconds let that appear.
         WinAnEvent(player);
         Pressing({"CustomEventClaim/Close"})(player);
         player.Settle();
         player.Wait(2);
       }},
  };
}

}  // namespace journeys
