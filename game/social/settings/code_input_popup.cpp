/*
 * Redeems a code that the player types for the event of this page and gives out what it earns.
 * OnClick_EnterCode starts task_EnterCode, which waits for the service and then shows a failure or
 * calls LocalRewardClaim. That claims either points or a track reward and saves the player's event
 * data; the paths that show a reward end in CloseCodeReward. exhaustedEvent_ carries the news that
 * no code reward is left from the claim to that closing.
 */
#include "game/social/settings/code_input_popup.h"

#include "engine/text/unicode.h"
#include "game/data/goals/event_rules.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/data/text.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/garage/lootboxes/unlock_page.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/calls/event_calls.h"
#include "game/ui/page_manager.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(CodeInputPopup);

using Result = CodeRedemptionService::CodeRedemptionResult;

void CodeInputPopup::OnStart() {
  codeInputField->changed.Add(*this, [this](const std::string&) { AllowEntry(); });
}

void CodeInputPopup::Show() {
  Page::Show();
  AllowEntry();
  const EventData* event = EventService::GetEvent(eventContext);
  ShowWebImage(footer, event ? LookOf(*event).common.footerImageUrl : "");
}

void CodeInputPopup::OnClick_EnterCode() {
  if (!codeInputField->text.empty()) task_EnterCode(codeInputField->text);
}

Routine CodeInputPopup::task_EnterCode(std::string code) {
  const EventData* event = EventService::GetEvent(eventContext);
  if (!event) co_return ShowFailure(Result::Undefined);
  // The id is copied, because the event pointer may not be valid after the wait.
  const std::string eventId = event->id;
  {
    BusyScope busy;
    // Case doesn't matter to the player: "ab12" is sent as "AB12".
    co_await CodeRedemptionService::Async_RedeemCode(*this, eventId, ToUpperCase(code));
  }
  const Result result = CodeRedemptionService::LastCodeRedemptionResult();
  if (result != Result::Success) co_return ShowFailure(result);
  event = EventService::FindEventById(eventId);  // the list may have been fetched anew
  if (event) LocalRewardClaim(*event);
  AnalyticsHit::CodeEntrySuccess();
}

void CodeInputPopup::ShowFailure(Result result) {
  // Results without a text of their own share the last one.
  const char* reason = result == Result::IncorrectCode ? "EVENT_CODE_REDEMPTION_FAILED_CONTENT_INCORRECT"
                       : result == Result::AlreadyClaimed
                           ? "EVENT_CODE_REDEMPTION_FAILED_CONTENT_ALREADY_CLAIMED"
                           : "EVENT_CODE_REDEMPTION_FAILED_CONTENT_UNDEFINED";
  MessageBoxPopup::Tell(LocalizationHelper::Find("EVENT_CODE_REDEMPTION_FAILED_HEADER"),
                        LocalizationHelper::Find(reason));
  AnalyticsHit::CodeEntryFailed(result);
}

// A code is worth points for the event's track, or the next reward that the track keeps for codes.
void CodeInputPopup::LocalRewardClaim(const EventData& event) {
  PlayerEventData state = PlayersPartIn(event);
  // Points above zero win over the track reward; an event without parameters gives 0 and so falls
  // through to the track.
  const int points = event.parameters ? event.parameters->redeemRewardPoints : 0;
  if (points > 0) {
    state.LocalClaimCode(points);
    state.SyncPlayerEventData();
    Upstairs<EventCalls>().ShowCodeRewards(event, points, [this] { CloseCodeReward(); });
    return;
  }
  const LootboxReward* rewards = CodeRedemptionService::LastCodeRedemptionRewards();
  if (!rewards) return;
  const std::vector<int> scores =
      event.parameters ? event.parameters->redeemableTrackRewards : std::vector<int>();
  // -1 means that no listed reward is left to claim.
  const int score = state.GetFirstNonClaimedReward(scores);
  if (score == -1) {
    exhaustedEvent_ = event.id;
    return CloseCodeReward();
  }
  state.LocalClaimReward(score);
  state.SyncPlayerEventData();
  // Asked again after the claim: with scores 100 and 200 and 100 already claimed, 200 is claimed
  // now and the answer turns to -1, so the event is marked at once.
  if (state.GetFirstNonClaimedReward(scores) == -1) exhaustedEvent_ = event.id;
  if (const auto* item = RewardTrackItemBase::FindItem(event.rewardTrack, score))
    GiveRewards(*item, *rewards);
}

void CodeInputPopup::GiveRewards(const RewardTrackItemBase& item, const LootboxReward& reward) {
  if (item.IsCurrency()) {
    // Currency is given without a reveal, so this branch refreshes the display and doesn't call
    // CloseCodeReward.
    LootboxRewardsHandler::GiveSingleCurrencyRewards(reward, ItemSource::CodeRedeem);
    return UIObservables::Refresh();
  }
  LootboxRewardsHandler::Hook_CodeRedeemLootboxReward(reward);
  auto close = [this] { CloseCodeReward(); };
  if (!item.IsLootbox()) return UnlockPage::Announce(item, reward, ItemSource::CodeRedeem, close);
  LootboxController::SetupLootbox(reward, item.type, ItemSource::CodeRedeem, close);
}

void CodeInputPopup::CloseCodeReward() {
  if (const EventData* event = EventService::GetEvent(eventContext)) {
    PlayerEventData state = PlayersPartIn(*event);
    // Assigned at each closing, so the flag is true only when this event is the exhausted one and
    // goes back to false otherwise.
    state.codeRedemptionHidden = event->id == exhaustedEvent_;
    state.SyncPlayerEventData();
  }
  PageManager::CloseOverlay();
  Upstairs<EventCalls>().RefreshRewardPoints();
}

}  // namespace game
