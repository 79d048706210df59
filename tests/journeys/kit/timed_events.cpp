/*
 * Leads a player through the event of the main page by pressing what he would press and waiting
 * for the screen to follow. EnterTheEvent() goes home and presses the sign; when an invitation
 * opens, it turns to its end and joins, otherwise he is in already. RaceInTheEvent() adds one race
 * and the way back.
 */
#include "tests/journeys/kit/timed_events.h"

#include <stdexcept>

#include "game/events/timed/page/event_info_popup.h"
#include "game/services/event_service.h"
#include "game/ui/pages_stack.h"

namespace journeys {

using namespace game;

EventData MenusEvent() { return *EventService::GetEvent(EventService::EventContext::Primary); }

PlayerEventData PartOnServer(Player& player, const EventData& event) {
  return player.RecordOnServer().GetPlayerEventData(&event);
}

void TurnToTheLastPage(Player& player) {
  const Pager& pager = *PagesStack::Find<EventInfoPopup>("EVENT_INFO")->pager;
  // With 3 pages it presses at 0 and at 1 and stops at 2; a single page needs no press.
  while (pager.CurrentPage() + 1 < pager.PageCount()) {
    player.Press("Pager/Controls/Next");
    player.Wait(1);
  }
}

void ReadTheInvitation(Player& player) {
  player.Press("Signs/Event");
  player.Settle();
  TurnToTheLastPage(player);
}

void JoinTheEvent(Player& player) {
  // Else he is being asked for his region already.
  if (player.Exists("Registration/Join")) player.Press("Registration/Join");
  player.Settle();
  // Without a question for the region he goes straight on to the start button.
  if (player.Exists("EVENT_REGION_FOREST")) {
    player.Press("EVENT_REGION_FOREST");
    player.Press("Regions/Ok");
  }
  player.WaitFor("Start/Race");
  player.Settle();
}

void EnterTheEvent(Player& player) {
  player.GoHome();
  player.Press("Signs/Event");
  player.Settle();
  if (player.Exists("EventInfo/Content")) {
    TurnToTheLastPage(player);
    JoinTheEvent(player);
  }
  player.WaitFor("Start/Race");
}

void RaceInTheEvent(Player& player) {
  EnterTheEvent(player);
  player.Press("Start/Race");
  player.GoToTheStart();
  if (!player.Ride()) throw std::runtime_error("the rider didn't arrive");
  player.WaitFor("Results", 40);
  player.GoHome();
}

}  // namespace journeys
