/*
 * Builds a scrolling list of an event's reward tiers and puts the player's own row in it.
 * Initialize empties the list, then either builds it at once or, when the event has no tiers yet,
 * lets task_Fetch ask the service first. On either path Build makes the rows and
 * task_CenterToPlayer then scrolls to playerRow_. running_ holds the view's current routine, so a
 * new Initialize stops what an earlier one left unfinished.
 */
#include "game/events/timed/prizes/event_reward_tiers_view.h"

#include "engine/ui/canvas.h"
#include "game/data/goals/event_rules.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/time_utils.h"
#include "game/services/event_service.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(EventRewardTierItem);
COMPONENT(EventRewardTiersView);

// ---------------------------------------------------------------- a row

void EventRewardTierItem::SetContent(const EventData& event, const EventRewardTier& tier, bool highlighted) {
  SetHighlight(highlighted);
  if (separator) separator->SetActive(!highlighted);
  SetRewards(event, tier);
  timeText->text = TimeUtils::MillisToFormattedEventTime(tier.time);
  rankingText->object().SetActive(tier.level >= 0);
  rankingText->text = LocalizationHelper::Format("EVENT_TOP_PERCENTAGE", {std::to_string(tier.level)});
}

void EventRewardTierItem::SetContent_PlayerTime(const EventData& event, const EventRewardTier& tier,
                                                int playerTimeMillis) {
  // Fills the whole row as for a tier first, then writes over the time and rank. The rank must be
  // switched on again, since a tier with a negative level has just hidden it.
  SetContent(event, tier, true);
  timeText->text = TimeUtils::MillisToFormattedEventTime(playerTimeMillis);
  rankingText->object().SetActive(true);
  rankingText->text = LocalizationHelper::Find(
      event.rewardTiers->CanGetRewardPoints() ? "EVENT_TIME_YOUR_TIME" : "EVENT_TIME_MY_BEST_TITLE");
}

void EventRewardTierItem::SetHighlight(bool highlighted) {
  constexpr float kOthers = 0.4f;
  highlightImage->SetActive(highlighted);
  vouchersIcon->color.a = vouchersAmountText->color.a = highlighted ? 1 : kOthers;
}

// Needs event.rewardTiers, which Initialize or task_Fetch has checked before Build. Vouchers and
// points show by what the tiers as a whole can give, so a tier with no vouchers may still show 0.
void EventRewardTierItem::SetRewards(const EventData& event, const EventRewardTier& tier) {
  const EventRewardTiers& tiers = *event.rewardTiers;
  const auto* box = tier.lootboxVisual.empty()
                        ? nullptr
                        : DataManager::LootboxVisualDefinitionDatabase().Find(tier.lootboxVisual);
  lootboxObject->SetActive(box != nullptr);
  if (box) lootboxIcon->sprite = box->sprite;

  vouchersObject->SetActive(tiers.CanGetVouchers());
  vouchersAmountText->text = std::to_string(tier.vouchers);

  rewardPointsObject->SetActive(tiers.CanGetRewardPoints());
  rewardPointsText->text = "+" + std::to_string(tier.rewardPoints);
  if (event.uiDefinition)
    rewardPointsIcon->color = rewardPointsText->color = event.uiDefinition->EventIconColor();

  // A box and vouchers without points make 2, so the spacing is 50 by default; all three get 15,
  // and a single reward gets 0.
  const int shown = int(box != nullptr) + int(tiers.CanGetVouchers()) + int(tiers.CanGetRewardPoints());
  rewardsLayout->spacing = float(shown == 3   ? rewardsSpacing_ThreeItems
                                 : shown == 2 ? rewardsSpacing_TwoItems
                                              : 0);
}

// ---------------------------------------------------------------- the list

void EventRewardTiersView::Initialize(const EventData& eventData, int playerTimeMillis) {
  running_.Stop();
  playerRow_ = nullptr;
  contentScrollRect->content->object().DestroyChildren();
  if (!eventData.rewardTiers || eventData.rewardTiers->tiers.empty()) {
    running_ = task_Fetch(eventData, playerTimeMillis);
    return;
  }
  Build(eventData, playerTimeMillis);
  CenterToPlayer();
}

// The event is taken by value because the routine outlives the call, and the caller's reference
// may be gone after the wait.
Routine EventRewardTiersView::task_Fetch(EventData eventData, int playerTimeMillis) {
  {
    BusyScope busy;
    co_await EventService::Async_GetPhaseTiers(*this, eventData);
  }
  // Looks the event up afresh, as the copy passed in still lacks the tiers.
  const EventData* known = EventService::FindEventById(eventData.id);
  if (!known || !known->rewardTiers) co_return;
  Build(*known, playerTimeMillis);
  // Awaited directly: CenterToPlayer() would assign running_, which holds this very routine.
  co_await task_CenterToPlayer();
}

void EventRewardTiersView::Build(const EventData& eventData, int playerTimeMillis) {
  if (RulesOf(eventData).rewardsPerPosition) return;
  auto add = [this](const Ref<Object>& prototype) {
    return &AddRow<EventRewardTierItem>(*prototype, contentScrollRect->content->object());
  };
  const EventRewardTiers& tiers = *eventData.rewardTiers;
  const int reached = tiers.GetTierIndex(playerTimeMillis);
  for (int i = 0; i < int(tiers.tiers.size()); ++i) {
    const EventRewardTier& tier = tiers.tiers[size_t(i)];
    // With three tiers and reached = 1 the rows are tier 0, the player, tier 1 highlighted, tier
    // 2. An index outside the list adds no player row and leaves playerRow_ null.
    if (i == reached) {
      playerRow_ = add(playerRowPrototype);
      playerRow_->SetContent_PlayerTime(eventData, tier, playerTimeMillis);
    }
    add(rowPrototype)->SetContent(eventData, tier, i == reached);
  }
}

void EventRewardTiersView::SetActive(bool active) { object().SetActive(active); }

void EventRewardTiersView::CenterToPlayer() { running_ = task_CenterToPlayer(); }

// Unseen until the rows have their places.
Routine EventRewardTiersView::task_CenterToPlayer() {
  CanvasGroup* group = object().Find<CanvasGroup>();
  if (group) group->SetVisible(false);
  co_await NextFrame();
  if (playerRow_)
    ScrollRectExtension::Ext_FocusToChild(*contentScrollRect, UiRect::Of(playerRow_->object()));
  else
    contentScrollRect->SetVerticalPosition(1);
  if (group) group->SetVisible(true);
}

}  // namespace game
