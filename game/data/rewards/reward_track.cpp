/*
 * Tells what kind of reward an item on a track is, where it stands, and whether the current player
 * can collect it or already has. The kind is derived from the type string by Goal(), and the other
 * checks of kind build on that. Reputation and event items look into the current player's record
 * at each call. Items of custom tracks ask a shared rule, which SetRule must hand them first; the
 * loyalty rule passes the question on to the player's LoyaltyTrackState.
 */
#include "game/data/rewards/reward_track.h"

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/growth.h"
#include "game/data/tables.h"
#include "game/data/text.h"

namespace game {

namespace {

// Items of an event that isn't on have no state.
const PlayerEventData* StateOf(const EventRewardTrackItemData& item) {
  const DataContext& context = DataContext::Current();
  // A state in the player's record counts only while the context still knows its event, so the
  // event is checked first.
  if (!context.player || !context.FindEvent(item.eventId)) return nullptr;
  return FindById(context.player->eventStates, item.eventId);
}

}  // namespace

RewardTrackItemBase::GoalType RewardTrackItemBase::Goal() const {
  static constexpr std::pair<const char*, GoalType> kTypes[] = {
      {KEY_CURRENCY_SOFT, GoalType::SoftCurrency},
      {KEY_CURRENCY_HARD, GoalType::HardCurrency},
      {KEY_TYPE_RANK, GoalType::Rank},
      {KEY_TYPE_UNLOCK_MENTORS, GoalType::UnlockMentors},
      {KEY_TYPE_UNLOCK_TRICK, GoalType::UnlockTrick},
      {KEY_TYPE_UNLOCK_SCRUB, GoalType::UnlockScrub},
      {KEY_TYPE_UNLOCK_CLOTHING, GoalType::UnlockClothing},
      {KEY_TYPE_UNLOCK_DAILY, GoalType::UnlockDaily},
      {KEY_TYPE_UNLOCK_CLOTHING_CUSTOM, GoalType::UnlockClothingCustomVisuals},
      {KEY_TYPE_LOOTBOX_CUSTOM, GoalType::LootboxCustom},
      {KEY_CURRENCY_STORE_TOKENS, GoalType::TokenStoreCurrency},
      {KEY_TYPE_UNLOCK_TRAIL_EFFECT, GoalType::UnlockTrailEffect}};
  // Exact names are tried before the prefix below, so a custom lootbox keeps its own goal even if
  // its name begins with KEY_TYPE_LOOTBOX too.
  for (auto [text, value] : kTypes)
    if (type == text) return value;
  return type.starts_with(KEY_TYPE_LOOTBOX) ? GoalType::Lootbox : GoalType::Undefined;
}

bool RewardTrackItemBase::IsCurrency() const {
  GoalType goal = Goal();
  return goal == GoalType::SoftCurrency || goal == GoalType::HardCurrency ||
         goal == GoalType::TokenStoreCurrency;
}

bool RewardTrackItemBase::IsGoods() const {
  GoalType goal = Goal();
  return IsCurrency() || goal == GoalType::Lootbox || goal == GoalType::UnlockClothing ||
         goal == GoalType::UnlockClothingCustomVisuals || goal == GoalType::UnlockTrailEffect;
}

bool RewardTrackItemBase::IsLootbox() const {
  return Goal() == GoalType::Lootbox || Goal() == GoalType::LootboxCustom;
}

// With the parameter "a;b", place 1 gives "b" and place 2 gives nothing.
std::optional<std::string> RewardTrackItemBase::GetCustomParam(int i) const {
  if (parameter.empty() || i < 0) return {};
  std::vector<std::string> parts = Split(parameter, ';');
  if (i >= static_cast<int>(parts.size())) return {};
  return parts[i];
}

// A part that is there but empty counts as missing too.
bool RewardTrackItemBase::HasCustomParam(int i) const { return !GetCustomParam(i).value_or("").empty(); }

int ReputationTrackItemData::Index() const {
  // The search goes by score, so a sub-item gets the index of the item it hangs under. An item
  // that isn't in the table gets -1.
  return FindIndex(DataContext::Current().tables->reputationTrack->rewardTrackItems, score);
}

bool ReputationTrackItemData::CanCollect() const {
  const PlayerData* player = DataContext::Current().player;
  return player && Contains(player->reputationTrack.unclaimed, score);
}

bool ReputationTrackItemData::AlreadyClaimed() const {
  const PlayerData* player = DataContext::Current().player;
  return player && Contains(player->reputationTrack.claimed, score);
}

ReputationTrackData::ReputationTrackData(std::vector<ReputationTrackItemData> items)
    : rewardTrackItems(std::move(items)) {
  // Fold compares neighbours only, so items must arrive with equal scores side by side: 10, 10, 20
  // become two items, the first with a sub-item.
  RewardTrackItemBase::Fold(rewardTrackItems);
}

// Null for the first item, and for a score that isn't on the track.
const ReputationTrackItemData* ReputationTrackData::GetPreviousReward(const RewardTrackItemBase& item) const {
  return RewardTrackItemBase::FindItemBefore(rewardTrackItems, item.score);
}

const ReputationTrackItemData* ReputationTrackData::GetLowestUnclaimedReward() const {
  const PlayerData* player = DataContext::Current().player;
  // CanCollect is false without a player, so it must stay ahead of the use of the player pointer.
  // The first match is the lowest only because the items are in order of score.
  for (const ReputationTrackItemData& item : rewardTrackItems)
    if (item.Collectable() && item.CanCollect() && item.score <= player->GetPlayerReputation()) return &item;
  return nullptr;
}

std::string ReputationTrackData::LeagueAt(int score) const {
  std::string league;
  for (const ReputationTrackItemData& item : rewardTrackItems)
    if (item.type == KEY_TYPE_RANK && item.score <= score) league = item.parameter;
  return league;
}

const ReputationTrackItemData* ReputationTrackData::FindItemOfType(std::string_view type) const {
  return FindBy(rewardTrackItems, &RewardTrackItemBase::type, type);
}

int EventRewardTrackItemData::Index() const {
  const DataContext& context = DataContext::Current();
  // Events of the context are searched first, then the hosted ones; an item whose event is in
  // neither gets -1.
  if (const EventData* event = context.FindEvent(eventId)) return FindIndex(event->rewardTrack, score);
  const CustomEventData* hosted = context.customEvents ? FindById(*context.customEvents, eventId) : nullptr;
  return hosted ? FindIndex(hosted->rewardTrack, score) : -1;
}

bool EventRewardTrackItemData::CanCollect() const {
  const PlayerEventData* state = StateOf(*this);
  // Without a state the points count as 0. There is no list of unclaimed rewards here: enough
  // points and no claim make an item collectable.
  return (state ? state->rewardPoints : 0) >= score && !AlreadyClaimed();
}

bool EventRewardTrackItemData::AlreadyClaimed() const {
  const PlayerEventData* state = StateOf(*this);
  return state && Contains(state->claimed, score);
}

void CustomRewardTrackData::SetRule(const std::shared_ptr<const ICustomRewardTrackRule>& rule) {
  for (CustomRewardTrackItemData& item : rewardTrack) item.Rule = rule;
}

CustomRewardTrackData* CustomRewardTracksData::GetCustomRewardTrack(
    std::string_view trackId, const std::shared_ptr<const ICustomRewardTrackRule>& rule) {
  CustomRewardTrackData* track = FindById(customTracks, trackId);
  // The rule is written into the table's own track, not into a copy, and stays there until another
  // call for this track replaces it.
  if (track) track->SetRule(rule);
  return track;
}

CustomRewardTrackData* CustomRewardTracksData::CurrentLoyaltyTrack() {
  const DataContext& context = DataContext::Current();
  if (!context.player) return nullptr;
  CustomRewardTrackData* track = context.tables->customRewardTracks->GetCustomRewardTrack(
      context.player->loyaltyTrackState.trackId, std::make_shared<LoyaltyTrackRewardTrackRule>());
  if (!track) return nullptr;
  // The best tier can rise between calls, so it is set anew each time the track is fetched.
  for (CustomRewardTrackItemData& item : track->rewardTrack) item.lootboxTier = BestTier(*context.player);
  return track;
}

// The rule keeps no player of its own and asks for the current one at each call, so it still holds
// after the player changes.
bool LoyaltyTrackRewardTrackRule::CanCollect(int index) const {
  const PlayerData* player = DataContext::Current().player;
  return player && player->loyaltyTrackState.CanCollect(index);
}

bool LoyaltyTrackRewardTrackRule::AlreadyClaimed(int index) const {
  const PlayerData* player = DataContext::Current().player;
  return player && player->loyaltyTrackState.IsClaimed(index);
}

bool LoyaltyTrackState::CanCollect(int index) const {
  // All three must agree: with trackIndex 3, reward 2 can't be collected even if it is still in
  // unclaimed.
  return canClaim && index == trackIndex && Contains(unclaimed, index);
}

bool LoyaltyTrackState::IsClaimed(int index) const { return Contains(claimed, index); }

// Nothing is checked here, so callers ask CanCollect first. Clearing canClaim blocks further
// rewards until a new state sets it again, while trackIndex stays where it was.
void LoyaltyTrackState::LocalClaimReward(int rewardIndex) {
  AddOnce(claimed, rewardIndex);
  std::erase(unclaimed, rewardIndex);
  canClaim = false;
}

}  // namespace game
