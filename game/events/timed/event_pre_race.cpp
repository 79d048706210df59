/*
 * Fills what the player sees before racing in an event: the best time and the next one to beat,
 * the race button, and a widget with tickets and their fragments. Prepare reads the current race
 * and sends hosted and ordinary events down separate paths, each of which fills the time items and
 * gives startRace to the button. A hosted event shows the times already known and corrects the one
 * to beat when its leaderboard has arrived.
 */
#include "game/events/timed/event_pre_race.h"

#include "game/data/goals/event_leaderboard.h"
#include "game/data/goals/event_rules.h"
#include "game/data/races/race_event.h"
#include "game/events/timed/page/event_phase_views.h"
#include "game/events/timed/prizes/event_tickets.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/time_utils.h"
#include "game/services/custom_events_service.h"
#include "game/services/event_service.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

COMPONENT(EventPreRaceInfoItem);
COMPONENT(EventPreRaceInfo);
COMPONENT(EventPvpWidget);

void EventPreRaceInfoItem::Initialize(int value, int ratingValue, bool disableRating) {
  valueLabel->text = TimeUtils::MillisToFormattedEventTime(value);
  ratingObject->SetVisible(!disableRating);
  ratingValueLabel->text = EventRankText(ratingValue);
}

void EventPreRaceInfo::Prepare(std::function<void()> startRace) {
  // Needs a current race, as the pointer is used without a test.
  const RaceEvent& race = *RaceEvent::Current();
  if (race.CustomEventData) return PrepareHosted(*race.CustomEventData, std::move(startRace));
  if (!race.EventData) return;
  Initialize(*race.EventData);
  raceButton->Initialize(*race.EventData, std::move(startRace), false);
}

void EventPreRaceInfo::PrepareHosted(const CustomEventData& event, std::function<void()> startRace) {
  const CustomEventsService::Times times = CustomEventsService::GetTimes(event);
  ShowTimes(true);
  myBestTimeItem->Initialize(times.best, 0, true);
  timeToBeatItem->Initialize(times.next, 0, true);
  task_ShowTimeToBeat(event);
  raceButton->InitializeCustomEvent(std::make_shared<CustomEventData>(event), std::move(startRace));
}

Routine EventPreRaceInfo::task_ShowTimeToBeat(CustomEventData event) {
  co_await CustomEventsService::Async_GetLeaderboards(*this, event, false);
  timeToBeatItem->Initialize(CustomEventsService::GetTimes(event).next, 0, true);
}

void EventPreRaceInfo::Initialize(const EventData& event) {
  const Parameters& rules = RulesOf(event);
  const PlayerEventData record = PlayersPartIn(event);
  const PlayerEventData::Phase* phase = record.LatestRegisteredPhase();
  // Star-based events and players without a registered phase have no times to show. Prepare still
  // sets up the button for them.
  ShowTimes(!rules.starBasedLeaderboard && phase);
  if (rules.starBasedLeaderboard || !phase) return;
  const bool byPlaces = rules.rewardsPerPosition;
  // With rewards by place the rank is hidden, as byPlaces goes in as disableRating.
  myBestTimeItem->Initialize(phase->bestTimeMillis, phase->percentile, byPlaces);
  if (!byPlaces) return timeToBeatItem->Initialize(phase->GetNextTimeMillis(), phase->GetNextRank(), false);
  const auto* riders = EventService::GetLeaderboardData(phase->id);
  // The next time then comes from the riders on the leaderboard, or is 0 while there is none for
  // this phase.
  timeToBeatItem->Initialize(riders ? NextTimeToBeat(*riders, phase->bestTimeMillis) : 0, 0, true);
}

void EventPreRaceInfo::ShowTimes(bool shown) {
  myBestTimeItem->object().SetActive(shown);
  timeToBeatItem->object().SetActive(shown);
}

void EventPvpWidget::ShowFor(const EventData* event) {
  const bool shown = event && event->EventSupportsPVPFragments();
  object().SetActive(shown);
  if (shown) Initialize(PlayersPartIn(*event), *event);
}

void EventPvpWidget::Initialize(const PlayerEventData& record, const EventData& event) {
  const bool infinite = InfiniteEventTickets(event, record);
  ticketCountText->text = EventTicketText(record.ticketCount, infinite);
  if (infinite) {
    ticketFragmentCountText->text = LocalizationHelper::Find("GENERIC_NOT_APPLICABLE");
    // With infinite tickets no fragments are counted, so the picture is simply full.
    ticketFragmentImage->fillAmount = 1;
  } else {
    ShowTicketFragments(*ticketFragmentCountText, *ticketFragmentImage, record, RulesOf(event));
  }
  // Infinite tickets keep this group visible even for an event without fragments, which can get
  // here when Initialize is called directly and not through ShowFor.
  ticketFragmentsCanvasGroup->SetVisible(infinite || event.EventSupportsPVPFragments());
  for (const Ref<WebImage>& image : logoWebImages) ShowWebImage(image, LookOf(event).common.logoImageUrl);
  AnalyticsHit::BrandImpression(1);
}

}  // namespace game
