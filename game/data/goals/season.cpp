/*
 * Tracks a player's way through a season: missions bring points, points reach steps of the reward
 * track, and each step can hold a free and a paid prize. The steps come from the season in the
 * current DataContext, the points and claims from its seasonTrack, and either may be null. Claims
 * are stored by a step's score, while the rule and the screens' questions go by index, so the
 * methods translate between the two. The methods marked local change the state held here, without
 * a word from the server.
 */
#include "game/data/goals/season.h"

#include "game/data/data_constants.h"
#include "game/data/find.h"
#include "game/data/look_up.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/data/text.h"

namespace game {

namespace {

// The static empty list gives the reference something to lead to while there is no season, so
// callers can loop without a test.
const std::vector<SeasonRewardTrackItemData>& Steps() {
  static const std::vector<SeasonRewardTrackItemData> none;
  const SeasonData* season = DataContext::Current().season;
  return season ? season->seasonRewardTrack.rewardTrack : none;
}

// The first hit is the lowest only while the track is sorted by score. Steps beyond the player's
// points are passed over even if they are listed as unclaimed.
const RewardTrackItemBase* LowestUnclaimed(const std::vector<SeasonRewardTrackItemData>& steps,
                                           const SeasonTrack& state) {
  for (const SeasonRewardTrackItemData& step : steps) {
    if (!step.Collectable() || step.score > state.rewardPoints) continue;
    // The paid prize sits in the subItem and is offered before the free one of the same step; the
    // free one follows once the paid one has left its unclaimed list.
    if (step.subItem && Contains(state.paidTrackState.unclaimed, step.score)) return step.subItem.get();
    if (Contains(state.freeTrackState.unclaimed, step.score)) return &step;
  }
  return nullptr;
}

std::string Listed(const std::vector<int>& scores) {
  std::string text;
  for (int score : scores) text += (text.empty() ? "" : ", ") + std::to_string(score);
  return text.empty() ? "none" : text;
}

}  // namespace

int SeasonRewardTrackItemData::Index() const { return FindIndex(Steps(), score); }

// Both halves of the step must be open: if either one has been claimed already, this is false.
bool SeasonRewardItemRule::CanCollect(int index) const {
  const SeasonTrack* state = DataContext::Current().seasonTrack;
  return state && state->paidTrackState.CanCollect(index) && state->freeTrackState.CanCollect(index);
}

// The step is looked up first because the claimed lists hold scores, not indexes. An index outside
// the track counts as not claimed.
bool SeasonRewardItemRule::AlreadyClaimed(int index) const {
  const SeasonTrack* state = DataContext::Current().seasonTrack;
  const RewardTrackItemBase* step = ElementAt(Steps(), index);
  return state && step && state->paidTrackState.IsClaimed(step->score) &&
         state->freeTrackState.IsClaimed(step->score);
}

void SeasonRewardTrackData::PrepareData() {
  RewardTrackItemBase::Fold(rewardTrack);
  // One rule object can serve all steps, as it is handed the index with each call and reads the
  // rest from the DataContext. It is set after Fold, so it goes onto the steps as Fold leaves
  // them.
  auto rule = std::make_shared<SeasonRewardItemRule>();
  for (SeasonRewardTrackItemData& step : rewardTrack) step.SetRule(rule);
}

const SeasonRewardTrackItemData* SeasonRewardTrackData::GetPreviousReward(
    const RewardTrackItemBase& item) const {
  // A step at score 0 is the start of the track, so nothing is searched for before it.
  return item.score == 0 ? nullptr : RewardTrackItemBase::FindItemBefore(rewardTrack, item.score);
}

const RewardTrackItemBase* SeasonRewardTrackData::GetLowestUnclaimedReward() const {
  const SeasonTrack* state = DataContext::Current().seasonTrack;
  // This searches the track it is called on, whereas SeasonTrack::CanCollectRewards searches that
  // of the current season.
  return state ? LowestUnclaimed(rewardTrack, *state) : nullptr;
}

std::string SeasonData::LocalizedName() const { return Localize(seasonName); }

std::string SeasonData::ToString() const {
  return "Id: " + OrNull(id) + "\nMain image url: " + OrNull(mainImageURL) +
         "\nSeason number: " + std::to_string(number) + "\nSeason name: " + OrNull(seasonName) +
         "\nStart timestamp: " + std::to_string(startsAt) + ", end timestamp: " + std::to_string(endsAt) +
         "\nSeason reward track: Id (" + OrNull(seasonRewardTrack.id) + "), Item count (" +
         std::to_string(seasonRewardTrack.rewardTrack.size()) + ")";
}

bool SeasonRewardTrackState::CanCollect(int index) const {
  const SeasonTrack* state = DataContext::Current().seasonTrack;
  const RewardTrackItemBase* step = ElementAt(Steps(), index);
  // Being listed as unclaimed is not enough, the points must reach the step as well: at 25 points
  // a step of 20 passes and one of 30 does not.
  return state && step && state->rewardPoints >= step->score && Contains(unclaimed, step->score);
}

std::string SeasonRewardTrackState::ToString() const {
  return "Claimed: " + Listed(claimed) + "; unclaimed: " + Listed(unclaimed);
}

bool SeasonRewardTrackState::IsClaimed(int itemScore) const { return Contains(claimed, itemScore); }

// The score moves from one list to the other, so that IsClaimed and CanCollect change together.
// Claiming a score that is no longer in unclaimed leaves that list as it is.
void SeasonRewardTrackState::LocalClaimReward(int itemScore) {
  AddOnce(claimed, itemScore);
  std::erase(unclaimed, itemScore);
}

std::string MissionRewards::ToString() const {
  std::string text =
      std::to_string(rewardPoints) + " points, box " + (lootbox ? OrNull(lootbox->id) : "null");
  for (const auto& [currency, amount] : currencies) text += ", " + currency + ": " + std::to_string(amount);
  return text;
}

std::string MissionData::LocalizedName() const { return Localize(name); }
std::string MissionData::LocalizedDescription() const {
  std::string text = Localize(description);
  // Only a text with the placeholder is formatted; others are returned as they stand.
  return text.find("{0}") == text.npos ? text : FormatText(text, {std::to_string(target)});
}

void MissionData::GiveCurrencies_Local() const {
  if (rewards.currencies.empty()) return;
  // The currencies are wrapped in a lootbox reward so that the handler for boxes can pay them out;
  // the mission's own box is not given here.
  LootboxReward bag;
  bag.currencies = rewards.currencies;
  LootboxRewardsHandler::GiveSingleCurrencyRewards(bag, ItemSource::Season);
}

void MissionData::GiveRewardPoints_Local() const {
  const DataContext& context = DataContext::Current();
  if (rewards.rewardPoints <= 0 || !context.seasonTrack) return;
  // The points have to be added before the flag is set, because CanCollectRewards compares the
  // steps with the new total.
  AddTo(context.seasonTrack->rewardPoints, rewards.rewardPoints);
  context.calls->SetLocalFlag("PersonalSeasonCanCollectRewards", context.seasonTrack->CanCollectRewards());
}

std::string MissionData::ToString() const {
  return "Mission " + OrNull(id) + " (" + OrNull(type) + "): " + std::to_string(score) + " of " +
         std::to_string(target) + (claimed ? ", claimed" : "") + "; " + rewards.ToString();
}

// A repeatable mission starts again from 0 and is never marked as claimed here. Any other keeps
// its score and is marked, which takes it out of HasCompletedMissions.
void MissionData::OnCollected_Local() {
  if (repeatable)
    score = 0;
  else
    claimed = true;
}

// Counts only missions whose reward is still to be collected, unlike AllMissionsCompleted, which
// includes claimed ones.
bool SeasonTrack::HasCompletedMissions() const {
  return std::any_of(missions.begin(), missions.end(),
                     [](const MissionData& mission) { return !mission.claimed && mission.IsCompleted(); });
}

// With no missions at all this is true.
bool SeasonTrack::AllMissionsCompleted() const {
  return std::all_of(missions.begin(), missions.end(),
                     [](const MissionData& mission) { return mission.IsCompleted(); });
}

bool SeasonTrack::MissionsExpired() const {
  // A deadline of 0 means that none is set and counts as expired, as does the very second of the
  // deadline.
  return missionsDeadline == 0 || DataContext::Current().Now() >= missionsDeadline;
}

bool SeasonTrack::NewMissionsAvailable() const {
  const PlayerData* player = DataContext::Current().player;
  return player && FindById(player->alerts, ALERT_TYPE_NEW_SEASON_MISSIONS);
}

// Without a season this is false, however many points there are.
bool SeasonTrack::AllPointsCollected() const {
  const SeasonData* season = DataContext::Current().season;
  return season && rewardPoints >= season->seasonRewardTrack.TotalPoints();
}

bool SeasonTrack::CanCollectRewards() const { return LowestUnclaimed(Steps(), *this) != nullptr; }

// With steps at 10, 20 and 30 and 25 points this gives 20, and below 10 points it gives 0. Taking
// the maximum makes it independent of the order of the steps.
int SeasonTrack::PrevScoreTarget() const {
  int reached = 0;
  for (const RewardTrackItemBase& step : Steps())
    if (step.score <= rewardPoints) reached = std::max(reached, step.score);
  return reached;
}

// In the same example this gives 30. Past the last step it stays at that step's score, and without
// steps it is 0. Unlike the method above, it relies on rising scores.
int SeasonTrack::NextScoreTarget() const {
  for (const RewardTrackItemBase& step : Steps())
    if (step.score > rewardPoints) return step.score;
  return Steps().empty() ? 0 : Steps().back().score;
}

std::string SeasonTrack::ToString() const {
  std::string text = std::to_string(rewardPoints) + " points\nFree: " + freeTrackState.ToString() +
                     "\nPremium: " + paidTrackState.ToString() + "\nMissions until " +
                     std::to_string(missionsDeadline) + ":" + (missions.empty() ? " none" : "");
  for (const MissionData& mission : missions) text += "\n  " + mission.ToString();
  return text;
}

}  // namespace game

template const engine::Type& engine::TypeOf<game::SeasonTrack>();
