/*
 * Builds the lines of the reward panel for the current race and lets a video double them.
 * SetRewards chooses the source by game mode, and its helpers all end in CreateOneReward, which
 * adds a line and files the first of each type in raceRewardItems_. That map is static, so a line
 * can be found by type without the component, and it is emptied on destruction. Once a video is
 * watched and its reward claimed, ShowDoubled looks up the lines in the same map and lets them
 * count on.
 */
#include "game/menus/results/race_reward_manager.h"

#include "engine/core/object.h"
#include "engine/ui/layout.h"
#include "game/data/data_constants.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/event_rules.h"
#include "game/data/races/race_event.h"
#include "game/data/rewards/shop.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/race/game_session.h"
#include "game/race/results/session_score.h"
#include "game/services/ad_service.h"
#include "game/services/purchases_service.h"

namespace game {

COMPONENT(RaceRewardManager);

namespace {
constexpr float kBetweenLines = 0.2f;  // seconds
}

void RaceRewardManager::OnStarted() { itemPrototype->object().SetActive(false); }

RaceRewardItem* RaceRewardManager::FindRewardItem(const std::string& key) {
  // Gives null for a type without a line, which happens whenever its amount was zero, so callers
  // have to test the result.
  const Ref<RaceRewardItem>* item = raceRewardItems_.Find(key);
  return item ? item->Get() : nullptr;
}

void RaceRewardManager::SetRewards(int positionIndex) {
  noRewardsText->SetActive(false);
  const RaceEvent* race = RaceEvent::Current();
  switch (GameSession::CurrentMode()) {
    case GameMode::PveStory:
    case GameMode::PveStoryline:
      // Index 0 is the first place; in both story modes the other places get no lines.
      if (positionIndex == 0 && race->PvERewards) CreatePvERewards(*race->PvERewards);
      break;
    case GameMode::PvpLadder:
      CreatePvpRewards(positionIndex);
      break;
    case GameMode::Event: {
      const EventData* event = race->EventData.get();
      // Leaving here skips the update of noRewardsText too, so an event with rewards per position
      // shows neither lines nor that text.
      if (!event || !event->parameters || RulesOf(*event).rewardsPerPosition) break;
      if (event->parameters->starsAsRewardPoints) {
        CreateStarEventRewards(*event);
      } else {
        CreateEventRewards(positionIndex, *event);
      }
      noRewardsText->SetActive(lines_.empty());
      break;
    }
    default:
      break;
  }
  doubleRewardsButton->SetActive(IsRewardDoublingPossible());
  rewardPanelLayoutGroup->object().SetActive(!lines_.empty());
  if (!lines_.empty()) ShowRewardPanel();
  techPointsWidget->RefreshTechPoints();
}

void RaceRewardManager::CreatePvERewards(const PvERewards& rewards) {
  for (const auto& [currency, amount] : rewards.currencies) CreateOneReward(currency, amount);
  CreateOneReward(KEY_CURRENCY_TECH_POINTS, rewards.techPoints);
  CreateOneReward(KEY_SCORE_BIKE_REPUTATION, rewards.bikeReputation);
}

void RaceRewardManager::CreatePvpRewards(int positionIndex) {
  const RaceEvent* race = RaceEvent::Current();
  const RewardPlacement* place =
      race->RaceRewardsPvp ? race->RaceRewardsPvp->ForPosition(positionIndex) : nullptr;
  if (!place) return;
  auto show = [this](const char* type, const ResourceGain* gain) {
    // The base gain decides alone: with a base of 0 there is no line, whatever the booster would
    // add.
    if (gain && gain->baseValue.baseGain > 0)
      CreateOneReward(type, gain->baseValue.TotalGain(), gain->boosterValue.TotalGain());
  };
  show(KEY_CURRENCY_SOFT, place->FindCurrency(KEY_CURRENCY_SOFT));
  show(KEY_CURRENCY_TECH_POINTS, place->GetTechPointsGain());
}

void RaceRewardManager::CreateEventRewards(int positionIndex, const EventData& event) {
  CreateOneReward(KEY_EVENT_RAFFLE_POINTS, event.parameters->vouchersForRaceFinish);
  // Tiers that can give reward points take precedence; otherwise the event's own points for the
  // position count.
  bool byTime = event.rewardTiers && event.rewardTiers->CanGetRewardPoints();
  CreateOneReward(KEY_CURRENCY_EVENT_REWARD, byTime ? SessionScore::GetReputationGain(positionIndex, true)
                                                    : event.GetRewardPoints(positionIndex));
}

void RaceRewardManager::CreateStarEventRewards(const EventData& event) {
  int stars = SessionScore::Stars();
  int total = PlayersPartIn(event).rewardPoints;
  // Without a positive total, the stars of this race stand in for it, and the line below then
  // starts at 0.
  if (total <= 0) total = stars;
  CreateOneReward(KEY_CURRENCY_EVENT_REWARD, stars);
  // The last argument is where the amount starts. With a total of 12 and 3 stars from this race,
  // it is 12 - 3 = 9.
  CreateOneReward(KEY_CURRENCY_EVENT_REWARD_TOTAL_STARS, total, 0, total - stars);
}

void RaceRewardManager::CreateOneReward(const std::string& type, int amount, int boosterAmount,
                                        int startAmount) {
  // Callers pass their amounts unchecked and rely on this: zero or less leaves no line, and lines_
  // stays empty if nothing was earned.
  if (amount <= 0) return;
  Object& line = Object::Copy(itemPrototype->object(), rewardContentPanel.Get());
  line.name = type;
  auto* item = line.Find<RaceRewardItem>();
  item->SetContent(type, amount, boosterAmount, "", startAmount);
  lines_.push_back(item);
  // A second line of the same type appears on the panel but is not found by its key, so it does
  // not count on after a video.
  if (!raceRewardItems_.Contains(type)) raceRewardItems_[type] = item;
}

void RaceRewardManager::ShowRewardPanel() {
  auto* row = rewardContentPanel->Find<LayoutGroup>();
  row->padding.left = row->padding.right =
      lines_.size() > 2 ? 0 : static_cast<float>(defaultRewardItemPadding);
}

void RaceRewardManager::AnimateRewards() {
  // The exchange sets the flag and gives its former value, so the first call finds false and
  // starts the routine, and later ones find true.
  if (!std::exchange(rewardsAnimated_, true)) task_AnimateRewards();
}

Routine RaceRewardManager::task_AnimateRewards() {
  // The loop keeps its place in lines_ across the waits, so no line may be added while it runs;
  // SetRewards has to come first.
  for (const Ref<RaceRewardItem>& line : lines_) {
    // A line may have been destroyed or hidden during the waits. It is then skipped, though its
    // pause is still kept.
    if (line && line->IsActive()) line->Animate();
    co_await Seconds(kBetweenLines);
  }
}

void RaceRewardManager::BeginMissionAndRewardsSequence() {
  if (std::exchange(sequenceBegun_, true)) return;
  techBoosterWidget->Setup();
  cashBoosterWidget->Setup();
  missionsProgressView->BeginSequence();
}

bool RaceRewardManager::IsRewardDoublingPossible() {
  const RaceEvent* race = RaceEvent::Current();
  return Flags::IsFlagEnabled(Flags::RaceRewardAd) && race && race->RaceRewardsPvp &&
         race->RaceRewardsPvp->CanDoubleViaAd() &&
         AdService::IsVideoAvailable(AdService::DOUBLE_RACE_RESULT_PLACEMENT);
}

void RaceRewardManager::OnClick_DoubleRewardButton() {
  // The offer goes at the first press, before anything is awaited, so a second press cannot start
  // a second video.
  doubleRewardsButton->SetActive(false);
  // The check also establishes that the race and its PvP rewards exist, which the call then
  // dereferences. Availability is asked again because it may have changed since the button was
  // shown.
  if (IsRewardDoublingPossible()) task_DoubleRewards(*RaceEvent::Current()->RaceRewardsPvp->adPlacement);
}

// Takes the placement by value, since the routine goes on after the click handler has returned.
Routine RaceRewardManager::task_DoubleRewards(RewardAdPlacement placement) {
  BusyScope busy;  // some videos tell only seconds after their end that they were watched
  bool earned = false;
  auto rewarded = [&earned](int) { earned = true; };
  co_await AdService::Async_WatchVideo(*this, AnalyticsHit::AdPlacement::RaceRewardAd,
                                       AdService::DOUBLE_RACE_RESULT_PLACEMENT, rewarded);
  // Without the reward callback the server is not asked for anything. Leaving the routine at any
  // point also ends busy, as it is a local.
  if (!earned) co_return;
  PurchaseResponse answer;
  co_await AdService::Async_GetRewardsForAd(*this, placement,
                                            [&answer](const PurchaseResponse& given) { answer = given; });
  if (!answer.rewards) co_return;  // the server has refused
  // Claimed before it is shown: the amounts count on only after this call has come back.
  co_await PurchasesService::Async_ClaimPurchase(*this, answer.purchaseItemId, answer.uniqueTransactionId);
  ShowDoubled(*answer.rewards);
}

// Lets the shown amounts count up to the doubled ones.
void RaceRewardManager::ShowDoubled(const LootboxReward& rewards) {
  missionsProgressView->AddAdRewards(rewards);
  UIObservables::Refresh();
  // Currencies without a line are passed over; doubling adds no new lines.
  for (const auto& [currency, amount] : rewards.currencies)
    if (RaceRewardItem* line = FindRewardItem(currency)) line->CountOn(amount);
  // The panel has one line for tech points, so the amounts of all trees go to it one after
  // another.
  for (const auto& [tree, amount] : rewards.techPoints)
    if (RaceRewardItem* line = FindRewardItem(KEY_CURRENCY_TECH_POINTS)) line->CountOn(amount);
}

}  // namespace game
