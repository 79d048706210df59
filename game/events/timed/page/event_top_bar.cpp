/*
 * Shows a player's tickets, points and vouchers in an event, and lets other code change whether
 * the bar is visible. Values that arrive while the bar is inactive are kept in waiting_, where a
 * later set replaces an earlier one, until OnEnabled applies them. On an active bar they are
 * applied at once.
 */
#include "game/events/timed/page/event_top_bar.h"

#include "game/data/goals/event_rules.h"
#include "game/events/timed/page/event_phase_views.h"

namespace game {

COMPONENT(EventTopBar);
COMPONENT(EventTopBarAccessor);

namespace {

void Show(CurrencyView& counter, bool shown) {
  if (counter.object().activeSelf() != shown) counter.object().SetActive(shown);
}

}  // namespace

void EventTopBar::SetValues(const EventData& eventData, const PlayerEventData& record) {
  if (object().IsActive()) return Apply(eventData, record);
  waiting_ = {eventData, record};
}

void EventTopBar::OnEnabled() {
  if (!waiting_) return;
  // waiting_ is emptied here, so the same old values are not applied again the next time the bar
  // is enabled.
  const Values values = *std::exchange(waiting_, std::nullopt);
  Apply(values.eventData, values.record);
}

void EventTopBar::Apply(const EventData& eventData, const PlayerEventData& record) {
  const Parameters& rules = RulesOf(eventData);
  if (eventData.uiDefinition) {
    const Color color = eventData.uiDefinition->EventIconColor();
    const std::string sprite = eventData.uiDefinition->EventRewardPointIcon();
    if (!sprite.empty()) eventRewardIcon->sprite = sprite;
    eventRewardIcon->color = color;
    rewardPointsView->IconColor = color;
  }
  ticketsText->text = EventTicketText(record.ticketCount, InfiniteEventTickets(eventData, record));

  // Where prizes go by position, the points counter is hidden and gets no value.
  Show(*rewardPointsView, !rules.rewardsPerPosition);
  if (!rules.rewardsPerPosition) rewardPointsView->UpdateValue(record.rewardPoints);
  // Either source is enough: with vouchersForRaceFinish at 5 and no reward tiers the counter is
  // still shown.
  const bool vouchers =
      (eventData.rewardTiers && eventData.rewardTiers->CanGetVouchers()) || rules.vouchersForRaceFinish > 0;
  Show(*vouchersView, vouchers);
  if (vouchers) vouchersView->UpdateValue(record.vouchers);
}

void EventTopBar::SetVisibility(bool visible) {
  if (auto* group = object().Find<CanvasGroup>()) group->SetVisible(visible);
}

void EventTopBarAccessor::SetVisibility(bool visible) {
  // Does nothing when there is no bar, so callers need not ask Exists first.
  if (Exists()) instance_->topBar->SetVisibility(visible);
}

}  // namespace game
