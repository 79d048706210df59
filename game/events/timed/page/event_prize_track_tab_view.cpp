/*
 * Fills the prize tab of an event's page, lets the player claim prizes and shows the way to enter
 * codes. RefreshView reads the player's record and uses it twice: to decide whether the code panel
 * is seen, and for the points that the scroller fills the rows with. A row enters its claim in the
 * record first and then asks the server, in a way that depends on the kind of prize. Rows get
 * their event through the scroller, and without one they neither colour themselves nor collect.
 */
#include "game/events/timed/page/event_prize_track_tab_view.h"

#include "game/backend/logins/zar_service.h"
#include "game/backend/requests/network_client.h"
#include "game/data/goals/event_rules.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/page/event_info_popup.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/services/code_redemption_service.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(EventRewardTrackScroller);
COMPONENT(EventRewardTrackUiItem);
COMPONENT(CodeEntryPanel);
COMPONENT(EventPrizeTrackTabView);

// ---------------------------------------------------------------- a prize

void EventRewardTrackUiItem::SetContent(const RewardTrackItemBase* item, const Track& track, int playersScore,
                                        ItemSource source) {
  RewardTrackUIItemBase::SetContent(item, track, playersScore, source);
  const EventData* event = Scroller() ? Scroller()->Event() : nullptr;
  if (!item || !event || !event->uiDefinition) return;
  // A prize counts as reached while it waits to be collected and also once it has been taken, so a
  // claim does not turn it grey again.
  const bool reached = item->CanCollect() || item->AlreadyClaimed();
  const Color color = reached ? event->uiDefinition->EventIconColor() : Color(0.5f, 0.5f, 0.5f, 1);
  if (scoreLimit) scoreLimit->color = color;
  if (barSeparator) barSeparator->color = color;
}

void EventRewardTrackUiItem::OnCollect(ReputationTrackCollectButton* button) {
  const auto* prize = dynamic_cast<const EventRewardTrackItemData*>(rewardTrackItemData);
  const EventData* event = Scroller() ? Scroller()->Event() : nullptr;
  if (!prize || !event || !prize->CanCollect()) return;
  const EventRewardTrackItemData item = *prize;  // the rows may be filled anew before the server answers
  // The claim is entered in a copy of the record, so it is synced before the flags are worked out
  // anew. All this comes before the request to the server below.
  PlayerEventData record = PlayersPartIn(*event);
  record.LocalClaimReward(item.score);
  record.SyncPlayerEventData();
  EventController::RefreshRewardFlags(*event);
  RewardTrackUIItemBase::OnCollect(button);

  NetworkClient& host = *NetworkClient::Instance();
  using enum RewardTrackItemBase::GoalType;
  // Currencies bring up the menu's header before the claim is sent, unlocks go on in the row when
  // the claim calls back, and a lootbox is opened with what the claim call returns.
  switch (item.Goal()) {
    case SoftCurrency:
    case HardCurrency:
    case TokenStoreCurrency:
      EventController::task_ActivateMenuHeaderForHoover(host);
      EventService::Async_ClaimEventRewardTrack(host, item, {});
      break;
    case UnlockClothing:
    case UnlockClothingCustomVisuals:
    case UnlockTrailEffect: {
      // The row is held by Ref and tested, since it may be gone when the answer comes. The item is
      // a copy, and the busy scope lasts as long as the callback is kept.
      auto claimed = [row = Ref<EventRewardTrackUiItem>(this), item, busy = BusyScope()] {
        if (row) row->cb_OnUnlockClaimComplete(item);
      };
      EventService::Async_ClaimEventRewardTrack(host, item, claimed);
      break;
    }
    case Lootbox:
      OpenLootbox(ItemSource::EventRewardTrack, EventService::Async_ClaimEventRewardTrack(host, item, {}));
      // Needs no test for null: the event above was found through the scroller, and without an
      // event the method has returned already.
      Scroller()->Focus(currentScore);  // behind the box it goes on to what waits next
      break;
    default:
      break;
  }
}

// Its box has been closed.
void EventRewardTrackUiItem::RefreshItem() {
  RewardTrackUIItemBase::RefreshItem();
  const std::optional<LootboxReward>& shown = LootboxController::ShownRewards();
  if (shown && (!shown->currencies.empty() || shown->boosters.fuelTokens > 0))
    EventController::task_ActivateMenuHeaderForHoover(*NetworkClient::Instance());
}

// ---------------------------------------------------------------- codes

void CodeEntryPanel::BeginDownload(const EventData& eventData) {
  const auto& look = eventData.uiDefinition;
  if (!eventData.HasCampaign() || !look || !look->codeEntryPanel) return object().SetActive(false);
  ShowWebImage(decal, look->codeEntryPanel->panelImageUrl);
  SetTexts(eventData);
}

// A panel that is switched off counts as downloaded, so it does not hold up whoever waits for the
// pictures.
bool CodeEntryPanel::AllDownloaded() const { return !object().activeSelf() || HiddenOrDownloaded(decal); }

// Dereferences uiDefinition and codeEntryPanel untested, so the event must have both, as
// BeginDownload makes sure before it calls this.
void CodeEntryPanel::SetTexts(const EventData& eventData) {
  const EventUIDefinitionData::CodeEntryPanelUIData& look = *eventData.uiDefinition->codeEntryPanel;
  buttonCaption->text = LocalizationHelper::Find(look.buttonCaptionText);
  sellOut->text = TextUtil::ColorAccentTags(LocalizationHelper::Find(look.sellOutCaptionText),
                                            UIBank::FindColor("HIGHLIGHT_YELLOW"));
  footer->text = LocalizationHelper::Find(look.footerCaptionText);
}

// ---------------------------------------------------------------- the tab

void EventPrizeTrackTabView::OnViewClosed() { rewardTrackScroller->OnViewClosed(); }

void EventPrizeTrackTabView::RefreshView() {
  if (!eventData) return;
  const PlayerEventData record = PlayersPart();
  purchaseButton->SetContent(*eventData);
  ShowCodeEntry(record);
  shown_ = eventData;
  // Populate gets the member and not a local, so the event behind the rows lasts until the next
  // refresh.
  rewardTrackScroller->Populate(record.rewardPoints, *shown_, content.Get());
  TintRewardPointIcon();
}

void EventPrizeTrackTabView::ShowCodeEntry(const PlayerEventData& record) {
  const bool offered = Flags::IsFlagEnabled(Flags::CodeRedemption) && eventData->HasCampaign();
  const std::vector<int> byCode =
      eventData->parameters ? eventData->parameters->redeemableTrackRewards : std::vector<int>();
  const bool canEnter = offered && ZARService::LoggedIn() && CodeRedemptionService::CanRedeemCode() &&
                        !record.codeRedemptionHidden;
  // True when codes are offered but cannot be entered now, and at least one of their prizes is
  // claimed. A logged-out player with two such prizes still sees the panel; with none it is
  // hidden.
  codesAlreadyClaimed_ = !canEnter && offered && record.GetClaimedRewardCount(byCode) > 0;
  codeEntryPanel->object().SetActive(canEnter || codesAlreadyClaimed_);
}

void EventPrizeTrackTabView::OnClick_ShowCanActivationInstructions() {
  // Goes by what ShowCodeEntry found at the last refresh; login and flags are not looked up again
  // here.
  if (!codesAlreadyClaimed_) {
    if (auto* info = PagesStack::Find<EventInfoPopup>("EVENT_INFO")) info->ShowCanActivationInstructions();
    return;
  }
  MessageBoxPopup::Tell(LocalizationHelper::Find("EVENT_GENERIC_CAN_CODES"),
                        LocalizationHelper::Find("EVENT_CODE_ENTRY_PRIZES_ALREADY_CLAIMED"));
}

}  // namespace game
