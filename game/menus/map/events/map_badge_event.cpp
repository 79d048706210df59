#include "game/menus/map/events/map_badge_event.h"

#include "game/data/data_context.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/events/timed/page/event_phase_views.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/map/map_controller.h"

namespace game {

COMPONENT(MapBadgeEvent);

// Only the clock counts: whoever hasn't joined sees the same.
MapBadgeEvent::State MapBadgeEvent::StateNow() const {
  if (eventData_->phases.empty() || eventData_->LastEventPhase()->HasEnded()) return State::EventEnded;
  return eventData_->FirstEventPhase()->HasStarted() ? State::PhaseOngoing : State::EventStarting;
}

void MapBadgeEvent::SetContent(const EventData& eventData) {
  eventData_ = eventData;
  eventState_ = StateNow();
  const EventUIDefinitionData look = eventData_->uiDefinition.value_or(EventUIDefinitionData());
  eventColor_ = look.EventIconColor();
  for (const Ref<Graphic>& part : {frame, timerViewBg})
    if (part) part->color = eventColor_;
  webImage->DownloadImage(look.common.logoImageUrl);
  title->text = look.LocalizedName();
  description->text = LocalizationHelper::Find("EVENT_GENERIC_SPECIAL_EVENT_HEADER");
  if (const std::string icon = look.EventRewardPointIcon(); !icon.empty()) {
    rewardPointIcon->sprite = icon;
    rewardPointIcon->color = eventColor_;
  }
  ShowPlayersPart(DataContext::Current().player->GetPlayerEventData(&*eventData_));
  switch (eventState_) {
    case State::EventStarting:
      CountDown(LocalizationHelper::Find("EVENT_STARTS_IN"), eventData_->FirstEventPhase()->startTime);
      break;
    case State::PhaseOngoing:
      CountDown("", eventData_->LastEventPhase()->endTime);
      break;
    default:
      CountDown("", 0);
  }
  Initialize_Shared();
}

void MapBadgeEvent::ShowPlayersPart(const PlayerEventData& part) {
  const bool shown = eventState_ == State::PhaseOngoing && !part.Empty();
  ticketsObject->SetActive(shown);
  rewardsObject->SetActive(shown && !RulesOf(*eventData_).rewardsPerPosition);
  eventTickets->text = EventTicketText(part.ticketCount, InfiniteEventTickets(*eventData_, part));
  eventRewards->text = std::to_string(part.rewardPoints);
}

void MapBadgeEvent::CountDown(const std::string& caption, int64_t end) {
  timerView->SetTimeEndCallback({});
  timerView->OverrideCaption = caption;
  timerView->withCaption = !caption.empty();
  timerView->ResetTimer();
  timerView->SetTime(end);
}

void MapBadgeEvent::OnFrame() {
  if (!eventData_ || StateNow() == eventState_) return;
  if (StateNow() == State::EventEnded &&
      EventService::GetEventState(&*eventData_) == State::EventNotRegistered)
    return object().SetActive(false);
  SetContent(EventData(*eventData_));
}

void MapBadgeEvent::SetAttentionMarker() {
  ShowMarker(EventService::GetEventState(&*eventData_) == State::PhaseClaimable ||
             Flags::IsFlagEnabled(Flags::NewEventRewardsAvailable));
}

void MapBadgeEvent::OnClick_Impl() {
  ShowMarker(false);
  MapController::OnMapBadgeSelected(*this);
}

}  // namespace game
