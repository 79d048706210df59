/*
 * Fills the panels that describe an event's phases: title and countdown, track, rank and vouchers,
 * bike tier, and the states before the start and after the end. Each panel is filled by one call
 * with its data and keeps at most the bike id or raffle link that its button needs later. The free
 * functions hold the wording and icon rules, so that other event views can share them.
 */
#include "game/events/timed/page/event_phase_views.h"

#include <algorithm>

#include "game/backend/web/web_view_service.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/events/timed/page/event_popup_tabs.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/services/event_service.h"
#include "game/ui/follow_redirect.h"
#include "game/ui/menu_redirect.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(EventPhaseHeader);
COMPONENT(EventTierWidget);
COMPONENT(EventPhaseContent);
COMPONENT(EventStartingPanel);
COMPONENT(EventEndedPanel);

// In the slower half the player reads how many he has beaten: "Top 91%" would be no compliment.
std::string EventRankText(int percentile) {
  if (percentile <= 0) return LocalizationHelper::Find("EVENT_PHASE_NO_RANK");
  if (percentile <= 50)
    return LocalizationHelper::Format("EVENT_TOP_PERCENTAGE", {std::to_string(percentile)});
  // A percentile of 91 gives 100 - 91 = 9 beaten; at 100 the max keeps it at 1 rather than 0.
  const int behind = std::max(100 - percentile, 1);
  return LocalizationHelper::Format("EVENT_PERCENTAGE_BEHIND", {std::to_string(behind)});
}

std::string EventPhaseTitle(const EventData& event, const EventPhase* phase) {
  const std::string count = std::to_string(event.phases.size());
  // The phase's own override wins. Otherwise the second of three phases gives index 1 + 1 and so
  // "2/3", and no phase at all gives "3/3".
  std::string number = phase ? phase->phaseIndexOverride : "";
  if (number.empty())
    number = (phase ? std::to_string(event.FindPhaseIndex(phase->id) + 1) : count) + "/" + count;
  return LookOf(event).LocalizedPhaseDurationCaption() + " " + number;
}

std::string EventTicketText(int ticketCount, bool infinite) {
  return infinite ? "<sprite index=0>" : std::to_string(ticketCount);
}

bool InfiniteEventTickets(const EventData& event, const PlayerEventData& record) {
  return RulesOf(event).freeEntry || record.InfiniteTickets();
}

void ShowPointIcon(const Ref<Image>& icon, const EventData& event) {
  const std::string sprite = LookOf(event).EventRewardPointIcon();
  if (!icon || sprite.empty()) return;
  icon->sprite = sprite;
  icon->color = LookOf(event).EventIconColor();
}

// ---------------------------------------------------------------- the phase

void EventPhaseHeader::Initialize(const EventData& eventData) {
  const EventPhase* current = eventData.CurrentPhase();
  if (eventData.phases.empty()) return;
  // With less than an hour from start to end, the phase title is hidden and the timer takes its
  // other wording.
  const bool short_ = eventData.endTime - eventData.startTime < SECONDS_IN_HOUR;
  const std::string caption = LookOf(eventData).LocalizedPhaseDurationCaption();
  currentPhaseText->object().SetActive(!short_);
  currentPhaseText->text = EventPhaseTitle(eventData, current);
  // With no phase running the title has still been set, but the timer is left as it was, having no
  // end to count to.
  if (!current) return;
  phaseEndTimer->CountDown(
      current->endTime,
      LocalizationHelper::Format(short_ ? "EVENT_PHASE_TIME_LEFT" : "EVENT_PHASE_ENDS_IN", {caption}));
}

void EventPhaseContent::Initialize(const EventData& eventData, const EventPhase& phase,
                                   const PlayerEventData& record) {
  const PlayerEventData::Phase* entered = record.FindPhase(phase.id);
  // True only when entered is not null, which is why the voucher count below may dereference it.
  const bool vouchers = entered && eventData.rewardTiers && eventData.rewardTiers->CanGetVouchers();
  if (vouchersBox) vouchersBox->SetActive(vouchers && phase.fixedBike);
  if (raffleRewardsBox) raffleRewardsBox->SetActive(vouchers);
  if (rewardsText) rewardsText->text = std::to_string(vouchers ? entered->GetRewardVouchers(-1) : 0);

  const LevelData* level = LevelData::FindLevel(phase.track);
  if (trackImageWidget) trackImageWidget->SetContent(level);
  if (trackNameText) trackNameText->text = level ? level->LocalizedNameOnOneLine() : "";

  const Parameters& rules = RulesOf(eventData);
  if (rankContainer) rankContainer->SetActive(!rules.starBasedLeaderboard && !rules.rewardsPerPosition);
  // -1 stands for no entry or no result, and EventRankText turns it into the no-rank text.
  if (rankingText)
    rankingText->text = EventRankText(entered && entered->HasResult() ? entered->percentile : -1);

  // Unlike the widgets above, which may be absent, the tier widget must be there whenever the
  // phase has a tier, and its container in any case. A tier of 0 or less shows the fixed bike box
  // instead.
  if (phase.bikeTier > 0) tierWidget->Initialize(phase.bikeTier);
  tierWidgetContainer->SetActive(phase.bikeTier > 0);
  if (fixedBikeBox) fixedBikeBox->SetActive(phase.bikeTier <= 0);

  const std::string& link = LookOf(eventData).common.raffleInfoUrl;
  // An empty link leaves raffleUrl_ empty, and a click then turns to the prize tab of the
  // enclosing tabs.
  raffleUrl_ = link.empty() ? "" : LocalizationHelper::Find(link, true);
}

void EventPhaseContent::OnClick_RaffleInfo() {
  if (!raffleUrl_.empty()) return WebViewService::OpenWebView(raffleUrl_);
  if (auto* tabs = object().FindInParents<EventPopupTabs>()) tabs->ActivatePrizeTrackView();
}

// ---------------------------------------------------------------- tiers

Color EventTierWidget::TierColor(int tier) {
  if (tier < 0 || tier >= static_cast<int>(std::size(TIERS))) return {1, 1, 1, 1};
  const Color color = UIBank::FindColor(TIERS[tier]);
  // A result equal to the default Color is replaced by white, the same as for a tier outside
  // TIERS.
  return color == Color() ? Color(1, 1, 1, 1) : color;
}

void EventTierWidget::Initialize(int tier) {
  tierText->text = TextUtil::NumberToRomanNumber(tier);
  tierText->color = TierColor(tier);
  image->color = TierColor(tier);
  const bool lacksBike = !DataContext::Current().player->HasEligibleBikeForTier(tier);
  // Looked up only for a player without a fitting bike. Otherwise the id is emptied, and the
  // button that would use it is hidden.
  const BikeData* offered = lacksBike ? BikeData::FindByTier(tier) : nullptr;
  bikeId_ = offered ? offered->id : "";
  bikeTierButton->SetActive(lacksBike);
}

void EventTierWidget::OnClick_GoToGarage() {
  // FollowRedirect is passed no target, so the redirect has to be set before it.
  MenuRedirect::SetRedirect("GARAGE", MenuRedirect::Type::Tab, MenuRedirect::RedirectScene::MainMenu,
                            bikeId_);
  FollowRedirect();
}

// ---------------------------------------------------------------- before and after

void EventStartingPanel::SetContent(const EventData& eventData) {
  const EventPhase* first = eventData.FirstEventPhase();
  if (!first) return;
  timerView->CountDown(first->startTime);
  track->SetContent(first->track);
}

void EventEndedPanel::SetContent(const EventData& eventData) {
  // This one flag picks the texts and the timer's goal: in cooldown it counts to when the last
  // phase's results are final, otherwise to the event's end time.
  const bool counting = EventService::GetEventState(&eventData) == EventService::State::EventCooldown;
  const std::string name = LookOf(eventData).LocalizedName();
  eventEndedLabel->text =
      LocalizationHelper::Format(counting ? "EVENT_WAITING_RESULTS" : "EVENT_ENDED_TITLE", {name});
  eventEndedTimerLabel->text = counting ? "" : LocalizationHelper::Format("EVENT_ENDED_TIME_LEFT", {name});
  eventEndedTimerLabel->object().SetActive(!counting);
  nextLabel->text = LocalizationHelper::Find(counting ? "EVENT_RESULTS_NEXT" : "EVENT_ENDED_NEXT");
  const EventPhase* last = eventData.LastEventPhase();
  timerView->CountDown(counting ? ResultsFinal(*last) : eventData.endTime);
}

}  // namespace game
