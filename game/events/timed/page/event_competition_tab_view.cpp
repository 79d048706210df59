/*
 * Picks one of three layouts by the event's state and, while a phase is on, fills in the rules,
 * times, ranks or stars and the race button. One record of the player is read per pass and handed
 * to the steps, so they agree with each other. The race button and the bike widget refresh one
 * another after a purchase. When prizes go by position, the time to beat arrives later through a
 * routine kept in refreshing_, which Initialize stops before it starts over.
 */
#include "game/events/timed/page/event_competition_tab_view.h"

#include "game/audio/ui_sounds.h"
#include "game/data/goals/event_rules.h"
#include "game/events/timed/event_controller.h"
#include "game/foundation/scenes/optional_parts.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/time_utils.h"
#include "game/services/event_service.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(EventCompetitionTabView);

namespace {

void SetTime(const Ref<Text>& text, int milliseconds) {
  Write(text, TimeUtils::MillisToFormattedEventTime(milliseconds));
}

}  // namespace

void EventCompetitionTabView::Initialize() {
  // A leaderboard request from an earlier pass could otherwise still write its times over the new
  // ones.
  refreshing_.Stop();
  if (!eventData) return;
  switch (EventService::GetEventState(&*eventData)) {
    case EventService::State::PhaseOngoing:
      return HandleEvent();
    case EventService::State::EventStarting:
      ShowLayout(eventStartingLayout.Get());
      if (eventStartingLayout) eventStartingLayout->SetContent(*eventData);
      return;
    // Each state but the two above is shown as ended.
    default:
      ShowLayout(eventEndedLayout.Get());
      if (eventEndedLayout) eventEndedLayout->SetContent(*eventData);
  }
}

void EventCompetitionTabView::ShowLayout(const Component* layout) {
  // Null stands for the ongoing layout. That is also what shows when the wanted panel is missing
  // from the file, since its Get() gives null.
  Show(eventStartingLayout, layout && layout == eventStartingLayout.Get());
  Show(eventEndedLayout, layout && layout == eventEndedLayout.Get());
  Show(eventOngoingLayout, !layout);
}

void EventCompetitionTabView::HandleEvent() {
  ShowLayout(nullptr);
  const PlayerEventData record = PlayersPart();
  InitializePhase(record);
  InitializeRaceButton(record);
  ShowRaceName(record);
  TintRewardPointIcon();
}

void EventCompetitionTabView::HandleCustomEvent() {
  const PlayerEventData record = PlayersPart();
  InitializePhase(record);
  ShowRaceName(record);
  TintRewardPointIcon();
}

void EventCompetitionTabView::ShowRaceName(const PlayerEventData& record) {
  std::string name = LookOf(*eventData).LocalizedName();
  if (eventData->HasSelectableRegions()) {
    const std::vector<EventRegionData>& regions = eventData->parameters->regions;
    // A negative region wraps round to a huge number, so one comparison covers both ends: with 3
    // regions, -1 and 3 fail, while 0 to 2 pass.
    const auto chosen = static_cast<size_t>(record.selectedRegion);  // below 0: none
    if (chosen < regions.size()) name += " (" + LocalizationHelper::Find(regions[chosen].name) + ")";
  }
  Write(raceNameText, name);
}

void EventCompetitionTabView::InitializePhase(const PlayerEventData& record) {
  const EventPhase* phase = eventData->CurrentPhase();
  if (eventPhaseHeader) eventPhaseHeader->Initialize(*eventData);
  if (eventPhaseContent && phase) eventPhaseContent->Initialize(*eventData, *phase, record);
  if (eventCollectContent)
    eventCollectContent->Initialize(record, eventData->IsCustomEvent ? &*eventData : nullptr);
  if (fixedBikeWidget) {
    // A bike bought here can unlock the race, so the button is set up again. The other way round,
    // the button's own callback runs InitializePhase to refresh this widget.
    fixedBikeWidget->SetPurchaseSuccessListener([this] { InitializeRaceButton(PlayersPart()); });
    fixedBikeWidget->SetContent(phase ? phase->fixedBike : std::nullopt);
  }

  const Parameters& rules = RulesOf(*eventData);
  Show(starsObject, rules.starBasedLeaderboard);
  Show(myBestTimeObject, !rules.starBasedLeaderboard);
  Show(nextTimeToBeatObject, !rules.starBasedLeaderboard);
  Show(leaderboardButton, !rules.hideLeaderboard);
  // Stars replace times and ranks, so these events leave before either is written.
  if (rules.starBasedLeaderboard || eventData->IsCustomEvent) return SetStars(record);
  if (rules.rewardsPerPosition) {
    if (const PlayerEventData::Phase* entered = record.LatestRegisteredPhase())
      refreshing_ = task_RefreshLeaderboardAndSetTimes(*entered);
    return;
  }
  SetTimes(record, phase);
  SetRanks(record);
}

void EventCompetitionTabView::SetTimes(const PlayerEventData& record, const EventPhase* phase) {
  Show(myBestTimeRank, true);
  Show(nextTimeRank, true);
  // Times belong to the phase that is on, so a player who hasn't entered it sees 0. The ranks go
  // by the phase he entered last.
  const PlayerEventData::Phase* entered = phase ? record.FindPhase(phase->id) : nullptr;
  SetTime(bestTimeText, entered ? entered->bestTimeMillis : 0);
  SetTime(nextTimeText, entered ? entered->GetNextTimeMillis() : 0);
}

void EventCompetitionTabView::SetRanks(const PlayerEventData& record) {
  const PlayerEventData::Phase* entered = record.LatestRegisteredPhase();
  Write(bestTimeRankText, EventRankText(entered ? entered->percentile : 0));
  Write(nextTimeRankText, EventRankText(entered ? entered->GetNextRank() : 0));
}

void EventCompetitionTabView::SetStars(const PlayerEventData& record) {
  Write(totalStarsLabel, std::to_string(record.rewardPoints));
}

// Takes the phase by value: the record it comes from is a local of the caller and is gone before
// the answer arrives.
Routine EventCompetitionTabView::task_RefreshLeaderboardAndSetTimes(PlayerEventData::Phase phase) {
  Show(myBestTimeRank, false);
  Show(nextTimeRank, false);
  SetTime(bestTimeText, phase.bestTimeMillis);
  // Shows 0 until the leaderboard is there, and again if none came.
  SetTime(nextTimeText, 0);
  // A copy, as the tab may be given another event during the wait.
  const EventData event = *eventData;
  co_await EventService::Async_GetLeaderboard(*this, event, phase.id, false);
  const auto* riders = EventService::GetLeaderboardData(phase.id);
  SetTime(nextTimeText, riders ? NextTimeToBeat(*riders, phase.bestTimeMillis) : 0);
}

void EventCompetitionTabView::InitializeRaceButton(const PlayerEventData& record) {
  if (!raceButton || record.IsCustomEvent()) return;
  // The event is copied into the callback, so a click starts the race of the event the button was
  // set up for.
  auto start = [event = *eventData] {
    UISounds::Play(AudioEnum::StartRace);
    EventController::StartRace(event);
  };
  raceButton->OnBikePurchaseSuccessCallback = [this] { InitializePhase(PlayersPart()); };
  raceButton->Initialize(*eventData, start, true);
}

}  // namespace game
