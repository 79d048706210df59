/*
 * Shows a player what his latest registered phase of an event has brought, and claims it when the
 * page is closed. Initialize hides the rewards and then takes one of two paths. Where prizes go by
 * position, task_ShowPlace waits for the leaderboard and looks up the prize for the player's row;
 * otherwise his standing and the tier rewards come straight from his record. Both paths work on
 * the copies in event_ and part_ and end in Show.
 */
#include "game/events/timed/prizes/event_phase_complete_popup.h"

#include <algorithm>

#include "game/data/data_constants.h"
#include "game/data/goals/event_rules.h"
#include "game/data/races/level_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/text.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/page/event_phase_views.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/time_utils.h"
#include "game/ui/page_manager.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(EventPhaseCompletePopup);

void EventPhaseCompletePopup::Initialize(const EventData& event) {
  event_ = event;
  part_ = PlayersPartIn(event);
  // Hidden first, because ShowPlaceReward switches on what was won but does not switch off the
  // vouchers or a currency from before.
  for (Component* reward :
       std::initializer_list<Component*>{rewardVouchers.Get(), rewardCurrency.Get(), rewardLootbox.Get()})
    reward->object().SetActive(false);
  rewardPanel->SetActive(false);
  const PlayerEventData::Phase* phase = part_.LatestRegisteredPhase();
  // Without a registered phase or a look for the event, the page does not show itself.
  if (!phase || !event_.uiDefinition) return;
  ShowTrack(*phase);
  for (const Ref<WebImage>& logo : logos) ShowWebImage(logo, event_.uiDefinition->common.logoImageUrl);
  if (RulesOf(event_).rewardsPerPosition) {
    task_ShowPlace();
    return;
  }
  titleText->text = EventPhaseTitle(event_, event_.FindPhase(phase->id));
  ShowStanding(*phase);
  ShowTierRewards(*phase);
  Show();
}

void EventPhaseCompletePopup::ShowTrack(const PlayerEventData::Phase& phase) {
  const EventPhase* raced = event_.FindPhase(phase.id);
  // If the phase or its track is not found, the name stays empty and the image widget gets a null
  // level.
  const LevelData* level = raced ? LevelData::FindLevel(raced->track) : nullptr;
  trackNameText->text = level ? level->LocalizedNameOnOneLine() : "";
  trackImageWidget->SetContent(level);
}

void EventPhaseCompletePopup::ShowStanding(const PlayerEventData::Phase& phase) {
  const bool byStars = RulesOf(event_).starBasedLeaderboard;
  totalStarsObject->SetActive(byStars);
  rankObject->SetActive(!byStars);
  bestTimeObject->SetActive(!byStars);
  starsLabel->text = std::to_string(part_.rewardPoints);
  rankingText->text = EventRankText(phase.percentile);
  bestTimeText->text = TimeUtils::MillisToFormattedEventTime(phase.bestTimeMillis);
}

void EventPhaseCompletePopup::ShowTierRewards(const PlayerEventData::Phase& phase) {
  // Goes by what the tiers can give, not by what this phase gave, so a count of 0 vouchers is
  // shown too.
  const bool vouchers = event_.rewardTiers && event_.rewardTiers->CanGetVouchers();
  rewardVouchers->object().SetActive(vouchers);
  if (vouchers)
    rewardVouchers->SetContent(LocalizationHelper::Find(KEY_EVENT_RAFFLE_POINTS), phase.GetRewardVouchers(),
                               UIBank::FindSprite(KEY_EVENT_RAFFLE_POINTS));
  const bool box = ShowLootbox(phase.GetRewardLootbox(&event_));
  rewardPanel->SetActive(vouchers || box);
}

// Tells whether there is a box to show, which the callers need for the panel around it. An empty
// name and one that the database lacks both hide the box.
bool EventPhaseCompletePopup::ShowLootbox(const std::string& visual) {
  const auto* look = visual.empty() ? nullptr : DataManager::LootboxVisualDefinitionDatabase().Find(visual);
  rewardLootbox->object().SetActive(look != nullptr);
  if (look) rewardLootbox->SetContent(*look);
  return look != nullptr;
}

// ---------------------------------------------------------------- by the place

Routine EventPhaseCompletePopup::task_ShowPlace() {
  // Initialize has made sure that there is a phase. It is copied because the routine waits below,
  // and another Initialize could fill part_ anew in the meantime.
  const PlayerEventData::Phase phase = *part_.LatestRegisteredPhase();
  {
    BusyScope busy;
    co_await EventService::Async_GetLeaderboard(*this, event_, phase.id, true);
  }
  titleText->text = event_.uiDefinition->LocalizedName();
  totalStarsObject->SetActive(false);
  rankObject->SetActive(false);
  bestTimeObject->SetActive(phase.HasResult());
  bestTimeText->text = TimeUtils::MillisToFormattedEventTime(phase.bestTimeMillis);
  if (const auto* rows = EventService::GetLeaderboardData(phase.id)) {
    const auto board = EventLeaderboardEntryData::GetLeaderBoardWithPlayerEntry(event_, *rows, false);
    const auto own = std::ranges::find_if(board, [](const auto& row) { return row && row->player; });
    // When Lists is false for these rows, a player in the board's last row gets no prize. With 51
    // rows and his own at index 50, beyond is true; at index 49 it is false, and he gets the prize
    // of place 49.
    const bool beyond = !EventLeaderboardEntryData::Lists(*rows) && own + 1 == board.end();
    if (own != board.end() && !beyond) ShowPlaceReward(int(own - board.begin()));
  }
  Show();
}

// The place counts from 0, since it is the row's index in the board: the first row asks for place
// 0.
void EventPhaseCompletePopup::ShowPlaceReward(int place) {
  const EventRewardTrackItemData* won = PrizeOfPlace(event_.rewardTrack, place);
  if (!won) return;
  if (won->IsCurrency()) {
    rewardCurrency->SetContent("", WholeNumber(won->parameter).value_or(0), UIBank::FindSprite(won->type),
                               Color{1, 1, 1, 1});
    rewardCurrency->object().SetActive(true);
  }
  const bool box = won->Goal() == RewardTrackItemBase::GoalType::Lootbox && ShowLootbox(won->type);
  // A prize that is neither a currency nor a box with a known look leaves the panel hidden.
  rewardPanel->SetActive(won->IsCurrency() || box);
}

void EventPhaseCompletePopup::OnClick_Close() {
  PageManager::CloseOverlay();
  EventController::Async_ClaimPhase(*this, event_);
}

}  // namespace game
