/*
 * Shows the selected tier of one challenge as a row of badges, with a layout below that depends on
 * the state of the mission in view. Fill works out the states, picks the mission that needs
 * attention and passes it to ShowInfo, which a touched badge also reaches through OnClick_Mission.
 * The buttons go on to MapChallengeController for races, claims, videos and purchases. The
 * challenge is looked up by its id on each use, so no pointer to it is kept between calls.
 */
#include "game/menus/map/map_race_info_challenge.h"

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/dialogue/mentor_dialog.h"
#include "game/events/challenge/challenge_controller.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/scenes/optional_parts.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/map/map_challenge_controller.h"
#include "game/services/challenge_service.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(MapRaceInfoChallenge);

namespace {

// A box is opened before the next race.
RaceInfoRewardBadge::State StateOf(const ChallengeMission& mission, const ChallengeProgress& progress) {
  using enum RaceInfoRewardBadge::State;
  // The order of these tests matters: a claimed mission may also count as complete, and must not
  // be offered for collection again.
  if (progress.IsMissionClaimed(mission)) return Completed;
  if (progress.IsMissionComplete(mission)) return Collectable;
  if (mission.order != progress.currentMission) return Locked;
  // A current mission without attempts left becomes Failed, which leads to the continue layout in
  // ShowInfo.
  return progress.AttemptsLeft() ? Current : Failed;
}

}  // namespace

// Callers that run on a touch test the result for null, whereas Fill and ShowInfo rely on their
// caller having done so, for the selected tier as well.
const ChallengeData* MapRaceInfoChallenge::Challenge() const {
  return ChallengeService::GetChallengeData(challengeId_);
}

void MapRaceInfoChallenge::Initialize(const std::string& challengeId, std::function<void()> closed) {
  challengeId_ = challengeId;
  Open(UIBank::FindColor("DAILY_CHALLENGE"), std::move(closed));
  const ChallengeData* challenge = Challenge();
  if (!challenge || !challenge->SelectedTier()) return Hide();
  // Fill comes before the header bar, which takes the currentMissionState_ that Fill works out.
  Fill();
  headerBar->Initialize(*challenge, currentMissionState_);
  headerBar->SetFailed(challenge->SelectedTierFailed());
  const std::vector<std::string>& lines = challenge->babble.onChallengeComplete;
  // The host speaks only when the tier is complete and has lines to choose from; the random pick
  // needs at least one.
  if (!challenge->SelectedTierComplete() || lines.empty()) return;
  MentorDialog::Say(challenge->host, LocalizationHelper::Find(Algorithms::RandomEntry(lines)));
}

void MapRaceInfoChallenge::Fill() {
  const ChallengeData& challenge = *Challenge();
  const ChallengeTier& tier = *challenge.SelectedTier();
  content->SetActive(true);
  rewardRoot->DestroyChildren();
  // Both results start empty, so that a refill doesn't carry over the state of an earlier tier.
  currentMissionState_ = State::Undefined;
  const ChallengeMission* chosen = nullptr;
  for (const ChallengeMission& mission : tier.missions) {
    State state = StateOf(mission, challenge.progress);
    // At most one mission can ask for attention. If the second holds an unopened box and its badge
    // counts as current, the third is Locked here, even though StateOf gives Current for it.
    if (chosen && state != State::Completed) state = State::Locked;
    RaceInfoRewardBadge& badge = AddRow(missionBadge, *rewardRoot);
    badge.SetChallengeContent(mission, tier.trackId, state, *this);
    badge.SetSelected(badge.Current());
    if (badge.Current()) {
      chosen = &mission;
      ScrollRectExtension::FocusToNewChild(*scrollRect, badge.object());
    }
    // The state follows the chosen mission, or the latest completed one while none is chosen. With
    // all missions completed it ends as Completed and chosen stays null; locked missions after the
    // chosen one don't change it.
    if (chosen == &mission || (!chosen && state == State::Completed)) currentMissionState_ = state;
  }
  ShowInfo(currentMissionState_, chosen);
}

void MapRaceInfoChallenge::ShowInfo(State state, const ChallengeMission* mission) {
  const ChallengeData& challenge = *Challenge();
  const ChallengeTier& tier = *challenge.SelectedTier();
  const bool complete = challenge.SelectedTierComplete();
  // Completed and locked missions share the race layout, so that their opponent can be looked at;
  // the button below is enabled for Current alone.
  const bool race = state == State::Current || state == State::Completed || state == State::Locked;
  Show(completeLayout, complete);
  Show(raceLayout, !complete && race);
  Show(collectLayout, !complete && state == State::Collectable);
  Show(continueLayout, !complete && state == State::Failed);
  // The layouts are switched before this return, so a complete tier still gets its own layout.
  // What follows reads the mission and needs one.
  if (complete || !mission) return;
  raceButton->interactable = state == State::Current;
  if (race) opponentInfo->SetChallengeInfo(challenge.host, tier.bikeId, mission->bikePower);
  attemptsText->text =
      LocalizationHelper::Format("CHALLENGE_ATTEMPTS", {std::to_string(challenge.progress.attemptsLeft)});
  const LootboxVisualDefinition* box =
      DataManager::LootboxVisualDefinitionDatabase().Find(mission->lootboxVisual);
  if (box) {
    lootboxImage->sprite = box->sprite;
    lootboxTitle->text = box->LocalizedTitle();
    lootboxTitle->color = box->color;
  }
  if (state == State::Failed) ShowContinue(challenge.progress);
}

// Offers up to two ways to another attempt, a video and a purchase. The word between them appears
// only if both are there: with a price but no video, the purchase button stands alone.
void MapRaceInfoChallenge::ShowContinue(const ChallengeProgress& progress) {
  const bool video = progress.canWatchAd && MapChallengeController::AdRetryAvailable();
  const bool sold = !progress.attemptPurchasePrice.empty();
  Show(watchAdButton, video);
  Show(orText, video && sold);
  Show(continueButton, sold);
  continueDescription->text = LocalizationHelper::Find(
      Flags::IsFlagEnabled(Flags::DailyChallengeFuel) ? "CHALLENGE_CONTINUE_FUEL" : "CHALLENGE_CONTINUE");
  // The price is read from the first entry of the container, which must not be empty.
  if (!sold) return;
  const auto& [currency, price] = *progress.attemptPurchasePrice.begin();
  // The last argument tells the price item whether the player's balance covers it; a balance equal
  // to the price is enough.
  continuePrice->SetContent(currency, price, DataContext::Current().player->GetCurrency(currency) >= price);
}

void MapRaceInfoChallenge::OnClick_Mission(RaceInfoRewardBadge& badge) {
  const ChallengeData* challenge = Challenge();
  if (!challenge || !challenge->SelectedTier()) return;
  // The state comes from the badge and not from StateOf, so a mission that Fill locked behind the
  // chosen one stays locked when touched.
  ShowInfo(badge.BadgeState(), challenge->SelectedTier()->GetMission(badge.MissionOrder()));
  headerBar->SetFailed(challenge->SelectedTierFailed());
}

void MapRaceInfoChallenge::OnClick_StartRace() {
  const ChallengeData* challenge = Challenge();
  // Availability is tested at the touch, because the challenge can run out while the panel is
  // open.
  if (challenge && challenge->Available()) return MapChallengeController::Race(*challenge);
  TellEndOfChallenge();
}

// The refresh is handed to the message box as its action, so this method itself changes nothing on
// the map.
void MapRaceInfoChallenge::TellEndOfChallenge() {
  MessageBoxPopup::Tell(LocalizationHelper::Find("CHALLENGE_ENDED"),
                        LocalizationHelper::Find("CHALLENGE_TIME_UP_DESCRIPTION"), "BUTTON_CONTINUE",
                        &MapChallengeController::FetchAndRefreshChallenges);
}

void MapRaceInfoChallenge::OnClick_Collect() { MapChallengeController::ClaimAndOpenLootbox(challengeId_); }

void MapRaceInfoChallenge::OnClick_WatchAd() {
  const ChallengeData* challenge = Challenge();
  if (!challenge || !challenge->Available()) return TellEndOfChallenge();
  MapChallengeController::WatchRetryAd(challengeId_, AnalyticsHit::AdPlacement::ChallengeRetryMap);
}

void MapRaceInfoChallenge::OnClick_Continue() {
  const ChallengeData* challenge = Challenge();
  if (!challenge || !challenge->Available()) return TellEndOfChallenge();
  // Guards the begin() below, which may not be dereferenced when there is no price.
  if (challenge->progress.attemptPurchasePrice.empty()) return;
  const auto& [currency, price] = *challenge->progress.attemptPurchasePrice.begin();
  // The balance is read again here, as it may have changed since ShowContinue drew the price. Too
  // little leads to the shop offer and no question is asked.
  if (DataContext::Current().player->GetCurrency(currency) < price)
    return MessageBoxPopup::OfferShopFor(currency);
  // The id is captured by value, so the answer to the question doesn't depend on this panel still
  // being there.
  MessageBoxPopup::Ask(
      LocalizationHelper::Find("CHALLENGE_RETRY_TITLE"),
      LocalizationHelper::Format("CHALLENGE_RETRY_PRICE",
                                 {std::to_string(price), LocalizationHelper::Find(currency + "_COUNTED")}),
      "BUTTON_CONTINUE", "SHOP_CANCEL", [id = challengeId_] { MapChallengeController::PurchaseRetry(id); });
}

}  // namespace game
