/*
 * Fills the map's event tab and keeps its bottom bar in step with the phase being looked at. On
 * activation the tabs and header are always filled, but the bar only while a phase is under way.
 * SetWidgetTimes and SetBikeWidget then work for the current phase, and ChoosePhase repeats both
 * for another. Racing is offered for the current phase alone. The methods past activation read
 * eventData without a test, so they need it to be set.
 */
#include "game/menus/map/events/event_competition_tab_view_map.h"

#include "game/audio/ui_sounds.h"
#include "game/data/goals/event_rules.h"
#include "game/events/timed/event_controller.h"

namespace game {

COMPONENT(EventCompetitionTabViewMap);

void EventCompetitionTabViewMap::OnViewActivated() {
  if (!eventData) return;
  eventPopupTabs->InitializeTabs(EventData(*eventData));
  Initialize();
  headerBar->SetContent(*eventData, PlayersPart());
  const bool racing = EventService::GetEventState(&*eventData) == EventService::State::PhaseOngoing;
  bottomBar->object().SetActive(racing);
  if (!racing) return;
  missionView->PopulateView(*eventData, *this);
  constexpr float kDelay = 0.15f;
  // The delay is used up by one activation; the next shows the bar at once unless it is asked for
  // again.
  if (std::exchange(PredelayBottomBarAnimation, false))
    task_ShowBottomBar(kDelay);
  else
    bottomBar->Show();
  // May be null. The race button is then disabled and the bike widget gets no bike.
  const EventPhase* current = eventData->CurrentPhase();
  SetWidgetTimes(current);
  SetBikeWidget(current);
}

void EventCompetitionTabViewMap::OnViewClosed() {
  EventCompetitionTabView::OnViewClosed();
  bottomBar->Hide();
}

Routine EventCompetitionTabViewMap::task_ShowBottomBar(float delay) {
  // Hidden first, so that the bar comes in afresh after the delay.
  bottomBar->Hide();
  co_await Seconds(delay);
  bottomBar->Show();
}

bool EventCompetitionTabViewMap::IsCurrent(const EventPhase* phase) const {
  const EventPhase* current = eventData->CurrentPhase();
  // Compared by id, so that a copy of the phase counts as the same one.
  return phase && current && phase->id == current->id;
}

void EventCompetitionTabViewMap::ChoosePhase(const EventPhase& phase) {
  SetWidgetTimes(&phase);
  SetBikeWidget(&phase);
}

void EventCompetitionTabViewMap::SetWidgetTimes(const EventPhase* phase) {
  const PlayerEventData record = PlayersPart();
  const bool byStars = RulesOf(*eventData).starBasedLeaderboard;
  MapEventRankWidget& ranks = *bottomBar->rankWidget;
  // Set both ways, since the widget may still be hidden from an earlier event that went by stars.
  ranks.SetActive(!byStars);
  if (!byStars) {
    ranks.SetTimes(record, phase);
    ranks.SetRanks(record, phase);
  }
  if (IsCurrent(phase)) return InitializeRaceButton(record);
  bottomBar->eventRaceButton->ButtonLayout(UIButton::Layout::Disabled);
  bottomBar->eventRaceButton->SetEnabled(false);
}

void EventCompetitionTabViewMap::InitializeRaceButton(const PlayerEventData& record) {
  if (record.IsCustomEvent()) return;
  // The event is captured by value, so the press starts this one even if the view has since been
  // given another.
  auto start = [event = *eventData] {
    UISounds::Play(AudioEnum::StartRace);
    EventController::StartRace(event);
  };
  bottomBar->eventRaceButton->Initialize(*eventData, start, false);
}

void EventCompetitionTabViewMap::SetBikeWidget(const EventPhase* phase) {
  Ref<MapEventFixedBikeItem> bike = bottomBar->fixedBikeWidget;
  // The button and the bike widget tell each other of a purchase: here one made at the button
  // reaches the widget, below one made at the widget sets up the button again.
  bottomBar->eventRaceButton->OnBikePurchaseSuccessCallback = [bike] {
    if (bike) bike->OnPurchaseSuccess();
  };
  bike->SetContent(phase ? phase->fixedBike : std::nullopt);
  // The listener is cleared for another phase, or a purchase there would set up the race button
  // that SetWidgetTimes has disabled.
  if (!IsCurrent(phase)) return bike->SetPurchaseSuccessListener({});
  bike->SetPurchaseSuccessListener([view = Ref<EventCompetitionTabViewMap>(this)] {
    if (view) view->InitializeRaceButton(view->PlayersPart());
  });
}

void EventCompetitionTabViewMap::SetTimes(const PlayerEventData& record, const EventPhase* phase) {
  bottomBar->rankWidget->SetTimes(record, phase);
}

void EventCompetitionTabViewMap::SetRanks(const PlayerEventData& record) {
  const PlayerEventData::Phase* latest = record.LatestRegisteredPhase();
  // Without a registered phase the ranks are set with none.
  bottomBar->rankWidget->SetRanks(record, latest ? eventData->FindPhase(latest->id) : nullptr);
  bottomBar->rankWidget->SetPoints(*eventData, record);
}

void EventCompetitionTabViewMap::SetStars(const PlayerEventData& record) {
  EventCompetitionTabView::SetStars(record);
  bottomBar->rankWidget->SetActive(false);
}

}  // namespace game
