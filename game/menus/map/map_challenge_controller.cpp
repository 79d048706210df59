/*
 * Leads the player from the daily challenge's badge to its panels, races, lootboxes and further
 * attempts. Open picks a panel by the state of the challenge, and entering a tier or closing a
 * lootbox moves on to the race panel. Fetches and retries rebuild the badge through
 * RefreshChallenges. Waits may change the service's data, so routines carry the challenge's id
 * across them and look the challenge up again. The callback of the last touch is kept, as later
 * panels need it too.
 */
#include "game/menus/map/map_challenge_controller.h"

#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/dialogue/mentor_dialog.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/menus/map/map_view.h"
#include "game/services/ad_service.h"
#include "game/services/challenge_service.h"
#include "game/services/lootbox_service.h"

namespace game {

COMPONENT(MapChallengeController);

namespace {

// An ended challenge with an unclaimed reward is not over yet, so the player can still reach the
// box.
bool IsOver(const ChallengeData& challenge) {
  return !challenge.Available() && !challenge.HasUnclaimedRewards();
}

// The challenge may have ended while its panel was open.
bool CanContinue(const std::string& challengeId) {
  // Stricter than IsOver: rewards left to claim do not allow another attempt, only a challenge
  // that is still available does.
  const ChallengeData* challenge = ChallengeService::GetChallengeData(challengeId);
  return challenge && challenge->Available();
}

// A touch of the badge takes its marker away for good.
void ClearAlerts(const std::string& challengeId) {
  if (Flags::IsFlagEnabled(Flags::DailyChallengeMarker))
    Flags::SetLocalFlag(Flags::DailyChallengeMarker, false);
  // Walks a copy of the list, so that clearing an alert cannot disturb the loop. Alerts for other
  // challenges stay.
  for (const Alert& alert : std::vector(DataContext::Current().player->alerts))
    if (alert.category == ALERT_TYPE_NEW_DAILY_CHALLENGE && alert.id == challengeId)
      PlayerDataService::SendClearAlert(alert);
}

}  // namespace

// ---------------------------------------------------------------- the badge

void MapChallengeController::CreateBadges() {
  const ChallengeData* challenge = ChallengeService::DailyChallengeData();
  const bool lacking = !challenge && Flags::IsFlagEnabled(Flags::DailyChallenges);
  // Old or lacking data is fetched before a badge is made. task_Fetch then goes straight to
  // RefreshChallenges and does not come back here, so an answer that is lacking or over again
  // cannot start an endless round of fetches.
  if (lacking || (challenge && IsOver(*challenge))) return FetchAndRefreshChallenges();
  RefreshChallenges();
}

void MapChallengeController::RefreshChallenges() {
  // Panels close and the old badge goes before a new one is made, so that neither shows the former
  // state. badge_ stays null when there is no daily challenge, and its users check for that.
  ClosePanels();
  if (badge_) MapView::RemoveBadge(*badge_);
  badge_ = nullptr;
  if (ChallengeService::HasDailyChallenge()) {
    badge_ = MapView::CreateBadge<MapBadgeDailyChallenge>(
        BadgeType::DailyChallenge, MapView::GetMapPoint(MapBadgeDailyChallenge::DEPLOYMENT_POINT));
    if (badge_) badge_->SetContent(*ChallengeService::DailyChallengeData());
  }
  MapBadgeBase::FollowRedirect(MAP_CHALLENGE_RACE_INFO_REDIRECT_ID, badge_.Get());
}

void MapChallengeController::ShowAgain() {
  RefreshChallenges();
  // RefreshChallenges has just closed the panels, so the new badge is touched to bring the player
  // back to his races.
  if (badge_) badge_->Touch();
}

void MapChallengeController::FetchAndRefreshChallenges() {
  if (instance_) instance_->task_Fetch();
}

Routine MapChallengeController::task_Fetch() {
  BusyScope busy;
  co_await ChallengeService::Async_GetDailyChallengeData(*this, false);
  RefreshChallenges();
}

// ---------------------------------------------------------------- panels

std::optional<float> MapChallengeController::Open(MapBadgeBase&, std::function<void()> closed) {
  // Copied before the branches below move the parameter away: task_ShowTiers, task_EnterTier and
  // OnLootboxClosed hand the same callback to panels that open later.
  cbOnMapRaceInfoClosed_ = closed;
  const ChallengeData* challenge = ChallengeService::DailyChallengeData();
  if (!challenge) return {};
  ClearAlerts(challenge->id);
  if (!ChallengeService::DailyChallengesUnlocked()) {
    dailyChallengeLockedView->Show(LocalizationHelper::Find("DAILY_CHALLENGE_TITLE"),
                                   NPCCharacter::FindCharacter(challenge->host).Sprite(PortraitType::Small),
                                   MapBadgeBase::UnlockHint(MapBadgeDailyChallenge::UnlockScore(), true),
                                   UIBank::FindColor("DAILY_CHALLENGE"), std::move(closed));
  } else if (IsOver(*challenge)) {
    // No panel opens here, so the callback runs at once to end the selection, and the fetch brings
    // the badge up to date.
    closed();
    FetchAndRefreshChallenges();
  } else if (ChallengeService::HasEnteredChallenge()) {
    challengeRaceInfoPanel->Initialize(challenge->id, std::move(closed));
  } else {
    task_ShowTiers();
  }
  return MapController::OPEN_DURATION_DAILY_CHALLENGES;
}

Routine MapChallengeController::task_ShowTiers() {
  // With a new bike the data is fetched again before the tiers are shown. The challenge is looked
  // up only after that wait, as an earlier pointer might not outlive it.
  if (ChallengeService::HasNewBike()) {
    BusyScope busy;
    co_await ChallengeService::Async_GetDailyChallengeData(*this, false);
  }
  ShowTiers(*ChallengeService::DailyChallengeData());
}

void MapChallengeController::ShowTiers(const ChallengeData& challenge) {
  auto enter = [this](int tier) { task_EnterTier(tier); };
  dailyChallengeView->Initialize(challenge, cbOnMapRaceInfoClosed_, enter);
  dailyChallengeView->Show();
  if (!Flags::IsFlagEnabled(Flags::DailyChallengeIntro)) return;
  MentorDialog::Say(challenge.host, LocalizationHelper::Find(INTRO_TEXT));
  PlayerDataService::SendGameFlagEvent("DAILY_INTRO_SHOWN");
}

void MapChallengeController::ClosePanels() {
  // Hides all three panels, as the controller does not note which one is open.
  challengeRaceInfoPanel->Hide();
  dailyChallengeView->Hide(false);
  dailyChallengeLockedView->Hide();
}

std::optional<Vec2> MapChallengeController::FocusPoint(BadgeType) const {
  // Follows the order of the choices in Open: locked, entered, then tiers. MapController asks for
  // this point before it calls Open, so a change to one must be made in the other, or the map
  // makes room for the wrong panel.
  if (!ChallengeService::DailyChallengesUnlocked()) return dailyChallengeLockedView->FocusPoint();
  if (ChallengeService::HasEnteredChallenge()) return challengeRaceInfoPanel->FocusPoint();
  return dailyChallengeView->FocusPoint();
}

// ---------------------------------------------------------------- races and boxes

Routine MapChallengeController::task_EnterTier(int tier) {
  const ChallengeData* challenge = ChallengeService::DailyChallengeData();
  // The challenge may have ended while the tiers were on view.
  if (!challenge || !challenge->Available()) co_return FetchAndRefreshChallenges();
  // Copied because the pointer may not outlive the wait below.
  const std::string id = challenge->id;
  {
    BusyScope busy;
    co_await ChallengeService::Async_EnterChallengeTier(*this, id, tier, {});
  }
  dailyChallengeView->Hide(true);
  challengeRaceInfoPanel->Initialize(id, cbOnMapRaceInfoClosed_);
  AnalyticsHit::DailyChallengeEnterTier(*ChallengeService::GetChallengeData(id), tier);
}

void MapChallengeController::Race(const ChallengeData& challenge) {
  // The event has to exist first, since the level is read from it.
  RaceEvent::CreateNewChallengeRaceEvent(challenge);
  if (const LevelData* level = RaceEvent::Current()->Level) SceneLoader::LoadGameplay(level->scene);
}

void MapChallengeController::ClaimAndOpenLootbox(const std::string& challengeId) {
  const ChallengeData* challenge = ChallengeService::GetChallengeData(challengeId);
  const ChallengeMission* mission = challenge ? challenge->LatestUnclaimedMission() : nullptr;
  if (!mission || !instance_) return;
  // Keeps the id by value and looks for the controller only when it runs, as the map may be gone
  // by then. It also undoes the hiding of the UI below.
  auto closed = [challengeId] {
    MapController::ToggleUIVisibility(true);
    if (instance_) instance_->OnLootboxClosed(challengeId);
  };
  // The claim is made before the popup opens and is handed to it.
  Routine claim = LootboxService::Async_SendClaimLootbox_ChallengeMission(*NetworkClient::Instance(),
                                                                          challengeId, *mission, {});
  MapController::ToggleUIVisibility(false);
  LootboxController::OpenLootboxPopup(closed, ItemSource::Challenge, "", claim);
}

void MapChallengeController::OnLootboxClosed(const std::string& challengeId) {
  UIObservables::Refresh();
  const ChallengeData* challenge = ChallengeService::GetChallengeData(challengeId);
  // Once the last reward of an ended challenge is claimed, the challenge is over and fresh data is
  // fetched. Otherwise the badge is rewritten in place and the race panel comes back.
  if (!challenge || IsOver(*challenge)) return FetchAndRefreshChallenges();
  if (badge_) badge_->SetContent(*challenge);
  challengeRaceInfoPanel->Initialize(challengeId, cbOnMapRaceInfoClosed_);
}

// ---------------------------------------------------------------- another attempt

void MapChallengeController::PurchaseRetry(const std::string& challengeId) {
  if (instance_) instance_->task_PurchaseRetry(challengeId);
}

Routine MapChallengeController::task_PurchaseRetry(std::string challengeId) {
  BusyScope busy;
  // Nothing is bought for a challenge that has ended, but ShowAgain runs in either case.
  if (CanContinue(challengeId)) co_await ChallengeService::Async_PurchaseRetryAttempt(*this, challengeId, {});
  ShowAgain();
}

bool MapChallengeController::AdRetryAvailable() {
  return AdService::IsVideoAvailable(AdService::DAILY_CHALLENGE_VIDEO_PLACEMENT);
}

void MapChallengeController::WatchRetryAd(const std::string& challengeId,
                                          AnalyticsHit::AdPlacement placement) {
  if (!instance_) return;
  // The former watch is stopped first, so two never run side by side.
  instance_->watching_.Stop();
  instance_->watching_ = instance_->task_WatchRetryAd(challengeId, placement);
}

Routine MapChallengeController::task_WatchRetryAd(std::string challengeId,
                                                  AnalyticsHit::AdPlacement placement) {
  ClosePanels();
  bool earned = false;
  // The reference is good while the routine waits, as earned lives in its frame.
  auto rewarded = [&earned](int) { earned = true; };
  co_await AdService::Async_WatchVideo(*this, placement, AdService::DAILY_CHALLENGE_VIDEO_PLACEMENT,
                                       rewarded);
  // Needs both a reward reported during the video and a challenge that is still available after
  // it. The busy scope covers the claim alone, not the video.
  if (earned && CanContinue(challengeId)) {
    BusyScope busy;
    co_await ChallengeService::Async_ClaimRetryForVideo(*this, challengeId, {});
  }
  ShowAgain();
}

}  // namespace game
