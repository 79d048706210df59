/*
 * Shows one hosted event and follows it through its states. PreparePage fills the page from
 * event_, and OnFrame switches the layout when the clock moves the event from one state to the
 * next. Claiming goes in a chain: task_ShowResult fetches the final standing and opens the claim
 * popup, closing that starts task_Claim, and OnClaimed opens the lootbox if there is a reward. The
 * chain ends in OnRewarded, which takes the event off the player's list.
 */
#include "game/events/hosted/custom_event_landing_page.h"

#include <algorithm>

#include "game/audio/ui_sounds.h"
#include "game/data/goals/event_leaderboard.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/events/hosted/custom_event_claim_popup.h"
#include "game/events/hosted/custom_event_info_popup.h"
#include "game/events/hosted/custom_event_link.h"
#include "game/events/hosted/map_custom_events_view.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/time_utils.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/race/event_race_setup.h"
#include "game/services/custom_events_service.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(CustomEventLandingPage);

void CustomEventLandingPage::Open(const CustomEventDataWrapper& event) {
  if (auto* page = PagesStack::Find<CustomEventLandingPage>("CUSTOM_EVENT_LANDING")) {
    page->event_ = event;
    return page->Show();
  }
  // The redirect is stored before the map is loaded, so that the event list there finds it and
  // opens this event.
  CustomEventLink::RedirectToMapPageAndShowEventLandingPage(*event);
  SceneLoader::LoadMap(LoadingSource::Undefined);
}

void CustomEventLandingPage::PreparePage() {
  details->SetDetails(event_);
  codeView->SetData(event_);
  ShowTimes();
  ShowLeaderboard();
  ShowState(StateNow());
}

void CustomEventLandingPage::OnFrame() {
  // The layouts are only touched on a change of state. Before the first event is set, or while the
  // page isn't in the stack, nothing is compared.
  if (event_ && PagesStack::IsInStack(this) && StateNow() != state_) ShowState(StateNow());
}

CustomEventLandingPage::State CustomEventLandingPage::StateNow() const {
  return event_.IsOnGoing() ? State::OnGoing : event_.IsOnCooldown() ? State::Waiting : State::Ended;
}

void CustomEventLandingPage::ShowState(State state) {
  // Set first, because ShowBike reads state_ to decide whether the card gets a bike.
  state_ = state;
  ongoingLayout->SetActive(state == State::OnGoing);
  waitingLayout->SetActive(state == State::Waiting);
  endedLayout->SetActive(state == State::Ended);
  ShowBike();
  if (state == State::OnGoing) SetUpRaceButton();
  // Reset in every state, and given a time only while waiting, so no countdown is carried over
  // into another state.
  waitingTimer->ResetTimer();
  if (state == State::Waiting) waitingTimer->SetTime(event_.GetCooldownTime());
}

// ---------------------------------------------------------------- into the race

// A card of its own, while he can still ride it.
void CustomEventLandingPage::ShowBike() {
  const std::optional<FixedBikeSetup>& bike = event_->phase.fixedBike;
  fixedBike->SetContent(state_ == State::OnGoing ? bike : std::nullopt);
  fixedBike->SetPurchaseSuccessListener([this] { SetUpRaceButton(); });
  // The card is filled anew after the upgrade window closes, which also sets these listeners
  // again.
  fixedBike->SetUpgradeWindowClosedListener([this] { ShowBike(); });
  // The rank comes from the upgrades that the event prescribes, and is left alone when it
  // prescribes none.
  if (bike && bike->upgrades)
    fixedBike->bikeSelectionItem->SetRankByBikeUpgrades(BikeUpgrades(bike->id, *bike->upgrades));
}

void CustomEventLandingPage::SetUpRaceButton() {
  // The button and the bike card tell each other of a purchase: one made on the card sets up the
  // button again, and one made through the button is passed on to the card.
  raceButton->InitializeCustomEvent(event_.Shared(), [this] { StartRace(); });
  raceButton->OnBikePurchaseSuccessCallback = [this] { fixedBike->OnPurchaseSuccess(); };
}

void CustomEventLandingPage::StartRace() {
  UISounds::Play(AudioEnum::StartLevelButton);
  EventRaceSetup::Enter(event_.Shared(), event_->phase);
}

// ---------------------------------------------------------------- how the riders stand

void CustomEventLandingPage::ShowLeaderboard() {
  // The view gets two callbacks: one requests the standing, the other builds the board from what
  // the service holds. The second also renews the times, and passes an empty list on when there
  // are no rows yet.
  auto fetch = [this] { return CustomEventsService::Async_GetLeaderboards(*this, *event_, false); };
  auto read = [this] {
    ShowTimes();
    const auto* rows = CustomEventsService::GetLeaderboardData(event_->phase.id);
    EventBoard board;
    board.isQuickEvent = true;
    board.isOver = !event_.IsOnGoing();
    board.customEventData = *event_;
    board.rows = EventLeaderboardEntryData::GetCustomEventLeaderBoardWithPlayerEntry(
        *event_, rows ? *rows : EventLeaderboardEntryData::Rows());
    return board;
  };
  leaderboard->Initialize(event_->phase.id, fetch, read);
}

void CustomEventLandingPage::ShowTimes() {
  const CustomEventsService::Times times = CustomEventsService::GetTimes(*event_);
  bestTimeText->text = TimeUtils::MillisToFormattedEventTime(times.best);
  nextTimeText->text = TimeUtils::MillisToFormattedEventTime(times.next);
}

void CustomEventLandingPage::HandleClickedInfoPopup() {
  if (auto* popup = PagesStack::Find<CustomEventInfoPopup>("CUSTOM_EVENT_INFO")) popup->Show(event_);
}

// ---------------------------------------------------------------- the prize

Routine CustomEventLandingPage::task_ShowResult() {
  {
    // The scope has its own block, so that the busy state ends before the popup opens.
    BusyScope busy;
    co_await CustomEventsService::Async_GetLeaderboards(*this, *event_, true);
  }
  const auto* rows = CustomEventsService::GetLeaderboardData(event_->phase.id);
  // Without rows this is false before they are dereferenced. The index is looked up only if some
  // row is the player's own; otherwise the place stays -1.
  const bool ranked = rows && std::ranges::any_of(*rows, &EventLeaderboardEntryData::player);
  const int place =
      ranked ? EventLeaderboardEntryData::GetPlayerIndexInLeaderboardForCustomEvents(*event_, *rows) : -1;
  if (auto* popup = PagesStack::Find<CustomEventClaimPopup>("CUSTOM_EVENT_CLAIM_POPUP"))
    popup->Initialize(event_, place, [this] { task_Claim(); });
}

Routine CustomEventLandingPage::task_Claim() {
  BusyScope busy;
  auto claimed = [this](const LootboxReward* reward) { OnClaimed(reward); };
  co_await CustomEventsService::Async_ClaimPhase(*this, event_->phase.id, claimed);
}

void CustomEventLandingPage::OnClaimed(const LootboxReward* reward) {
  // Without a reward there is no lootbox to wait for, so the event is taken off at once.
  if (!reward) return OnRewarded();
  LootboxRewardsHandler::lastLootboxVisual = "LOOTBOX_MEDIUM";
  LootboxRewardsHandler::Hook_CustomEventsClaim(*reward);
  LootboxController::OpenLootboxPopup([this] { OnRewarded(); }, ItemSource::CustomEvent);
}

void CustomEventLandingPage::OnRewarded() {
  // Removed before the refresh, so that a list built from the service's events no longer holds it.
  CustomEventsService::RemoveEvent(event_->id);
  if (auto* panel = PagesStack::Find<MapCustomEventsView>("CUSTOM_EVENTS")) panel->RefreshEvents();
  UIObservables::Refresh();
  // CloseOverlay isn't told which page to close, so it is called only while this one is on top.
  if (PagesStack::TopmostPage() == this) PageManager::CloseOverlay();
}

}  // namespace game
