/*
 * Books a bag of goods into the current player's record, one kind of goods after the other, and
 * reports currencies and boosters to the statistics on the way. The Hook_ methods take the bag out
 * of an answer, name its source and pass it to GiveLootboxRewards. Some of them then copy the
 * track or story state that came with it, keep the bag in lastRewards or refresh the views. The
 * player comes from DataContext::Current(), so the right context must be current before a hook
 * runs. Without a player no goods are booked, but the hook's steps after that still run.
 */
#include "game/data/rewards/lootbox_rewards_handler.h"

#include "game/data/bikes/bike_skins.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/text.h"

namespace game {

namespace {

using Handler = LootboxRewardsHandler;

// Where a bag comes from, as statistics name it.
struct Origin {
  ItemSource source;
  // These are views into the caller's strings, so an Origin must not outlive the
  // GiveLootboxRewards call that builds it.
  std::string_view itemId, currencyType;
};

void GiveCurrency(std::string_view key, int amount, const Origin& from) {
  Handler::AddCurrency(key, amount);
  DataContext::Current().Report({key, amount, from.source, from.itemId, from.currencyType});
}

using AdjustTokens = void (PlayerData::*)(std::string_view, int, ItemSource, std::string_view);

// The member pointer lets one loop serve both kinds of tokens, which differ only in the PlayerData
// method that books them.
void GiveTokens(PlayerData& player, const std::vector<ConvertableReward>& tokens, AdjustTokens adjust,
                const Origin& from) {
  for (const auto& [plain, converted] : tokens) {
    // A conversion replaces the tokens: five that were turned into 100 cash bring the cash and no
    // tokens.
    if (converted)
      GiveCurrency(converted->id, converted->amount, from);
    else
      (player.*adjust)(plain.id, plain.amount, from.source, from.currencyType);
  }
}

void GiveBoosters(PlayerData& player, const BoosterTrack& boosters, const Origin& from) {
  const DataContext& context = DataContext::Current();
  for (const auto& [type, count] : boosters.oneShot) {
    AddTo(player.boosters.oneShot[type], count);
    // The booster's type takes the place of the item id here, as "Booster" alone doesn't tell
    // which one was given.
    context.Report({"Booster", count, from.source, type, from.currencyType});
  }
  // A fuel count of 0 or less is neither credited nor reported.
  if (boosters.fuelTokens <= 0) return;
  Fuel::CreditFuel(boosters.fuelTokens);
  context.Report({"FUEL", boosters.fuelTokens, from.source, from.itemId, from.currencyType});
}

void GiveSkin(PlayerData& player, const BikeSkinData* skin) {
  // An unknown skin, or one for a bike that the player doesn't have, is passed over.
  if (BikeTrack* bike = skin ? player.bikes.Find(skin->bikeId) : nullptr) bike->UnlockAndSelectSkin(skin);
}

void AddEach(std::vector<std::string>& owned, const std::vector<std::string>& more) {
  for (const std::string& id : more) AddOnce(owned, id);
}

// The record and lastRewards are both up to date before the views refresh, so the views can read
// either.
void GiveAndShow(const LootboxReward& reward, ItemSource source) {
  Handler::GiveLootboxRewards(reward, source);
  Handler::lastRewards = reward;
  DataContext::Current().calls->RefreshViews();
}

}  // namespace

void Handler::GiveLootboxRewards(const LootboxReward& reward, ItemSource itemSource,
                                 std::string_view sourceItemId, std::string_view currencyType) {
  const DataContext& context = DataContext::Current();
  if (!context.player) return;
  PlayerData& player = *context.player;
  const Origin from{itemSource, sourceItemId, currencyType};
  // This call comes before the first booking, while the record still holds the old amounts.
  context.calls->RewardsComing();

  for (const auto& [key, amount] : reward.currencies) GiveCurrency(key, amount, from);
  GiveTokens(player, reward.convertableRewards.mentorTokens, &PlayerData::AdjustMentorTokenCount, from);
  GiveTokens(player, reward.convertableRewards.bikeRankTokens, &PlayerData::AdjustBikeRankTokens, from);
  for (const auto& [tree, amount] : reward.techPoints)
    player.AdjustTechPoints(tree, amount, itemSource, sourceItemId, currencyType);
  GiveBoosters(player, reward.boosters, from);
  // Bikes go before skins, because GiveSkin looks for the bike in the player's record and would
  // skip the skin of a bike from the same bag.
  for (const std::string& bikeId : reward.bikes) player.LocalGiveBike(bikeId, currencyType);
  for (const std::string& skinId : reward.bikeSkins) GiveSkin(player, BikeSkinData::Find(skinId));
  player.AddAlerts(reward.newAlerts);
  for (const std::string& event : reward.gameEvents) context.calls->SetLocalFlags(event);
  AddEach(player.unlocks, reward.unlocks);
  AddEach(player.victoryAnimationTrack.unlockedAnimations, reward.victoryAnimations);
  // The event is sent once for the bag, however many animations it holds.
  if (!reward.victoryAnimations.empty()) context.calls->GameEvent("VICTORY_ANIMATION_SELECTOR_RESET");
  AddEach(player.trailEffectTrack.unlockedEffects, reward.trailEffects);
}

void Handler::AddCurrency(std::string_view currencyKey, int amount) {
  if (currencyKey == KEY_CURRENCY_FUEL) return Fuel::CreditFuel(amount);
  if (PlayerData* player = DataContext::Current().player)
    player->SetCurrency(currencyKey, Sum(player->GetCurrency(currencyKey), amount));
}

// Unlike GiveAndShow, this leaves lastRewards as it was.
void Handler::GiveSingleCurrencyRewards(const LootboxReward& reward, ItemSource source) {
  GiveLootboxRewards(reward, source);
  DataContext::Current().calls->RefreshViews();
}

LootboxReward Handler::CreateCurrencyReward(const RewardTrackItemBase& item) {
  LootboxReward reward;
  // A parameter that isn't a whole number leaves the bag without an entry instead of one with 0.
  // With "250" the bag holds 250 under the item's type.
  if (std::optional<int> amount = WholeNumber(item.parameter)) reward.currencies[item.type] = *amount;
  return reward;
}

void Handler::LocalSyncRepTrack(const ReputationTrackRewardData& data) {
  PlayerData* player = DataContext::Current().player;
  if (player && data.reputationTrack) player->reputationTrack.UpdateReputationTrack(*data.reputationTrack);
}

void Handler::Hook_MapLootboxReward(const MapLootboxRewardData& data, bool isStoryline) {
  GiveLootboxRewards(data.rewards, ItemSource::Map);
  PlayerData* player = DataContext::Current().player;
  // The story state in the answer replaces the player's own as a whole; isStoryline picks which of
  // the two fields it goes to.
  if (player && data.story) (isStoryline ? player->storyline : player->story) = *data.story;
}

void Handler::Hook_GivePurchaseContents(const LootboxReward& contents, ItemSource overrideSource,
                                        std::string_view itemId, std::string_view currencyType) {
  // Undefined means that the caller names no source of its own, and the shop is taken.
  ItemSource source = overrideSource == ItemSource::Undefined ? ItemSource::Shop : overrideSource;
  GiveLootboxRewards(contents, source, itemId, currencyType);
}

void Handler::Hook_RepTrackLootboxReward(const ReputationTrackRewardData& data) {
  GiveLootboxRewards(data.rewards, ItemSource::RepTrack);
  // The track in the answer is applied after the bag, so it has the last word on the reputation
  // track.
  LocalSyncRepTrack(data);
  lastRewards = data.rewards;
  DataContext::Current().calls->RefreshViews();
}

// This one refreshes the views but doesn't set lastRewards.
void Handler::Hook_LoyaltyTrackLootboxReward(const LoyaltyTrackClaimResponse& data) {
  GiveLootboxRewards(data.rewards, ItemSource::LoyaltyTrack);
  PlayerData* player = DataContext::Current().player;
  if (player && data.loyaltyState) player->SyncLoyaltyTrackState(*data.loyaltyState);
  DataContext::Current().calls->RefreshViews();
}

void Handler::Hook_GiveEventRewards(const LootboxReward& reward) {
  GiveAndShow(reward, ItemSource::EventPhaseEnd);
}

void Handler::Hook_EventRewardTrackLootboxReward(const EventRewardTrackRewardData& data) {
  GiveAndShow(data.rewards, ItemSource::EventRewardTrack);
}

void Handler::Hook_SeasonClaim(const SeasonClaimResponse& data) {
  GiveAndShow(data.rewards, ItemSource::Season);
}

void Handler::Hook_AchievementClaim(const AchievementClaimResponse& data) {
  GiveAndShow(data.rewards, ItemSource::Achievements);
}

void Handler::Hook_CustomEventsClaim(const LootboxReward& reward) {
  GiveAndShow(reward, ItemSource::CustomEvent);
}

// This hook and the three after it just book the bag. A caller that wants lastRewards set or the
// views refreshed has to do it itself.
void Handler::Hook_ChallengeRewardLootboxReward(const ChallengeRewardData& data) {
  GiveLootboxRewards(data.reward, ItemSource::Challenge);
}

void Handler::Hook_CodeRedeemLootboxReward(const LootboxReward& reward) {
  GiveLootboxRewards(reward, ItemSource::CodeRedeem);
}

void Handler::Hook_RaceRewardAdLootbox(const PurchaseResponse& data) {
  if (data.rewards) GiveLootboxRewards(*data.rewards, ItemSource::RaceRewardAd);
}

void Handler::Hook_TeamsBoardLootboxReward(const BoardLootboxClaimResponse& data) {
  GiveLootboxRewards(data.lootbox, ItemSource::TeamsLootBox);
}

void Handler::Hook_TeamsSeasonEndLootboxReward(const LootboxReward& reward) {
  // The bag is stored before it is given, so calls made during the booking already find it in
  // lastRewards.
  lastRewards = reward;
  GiveLootboxRewards(reward, ItemSource::TeamSeasonEndReward);
}

}  // namespace game
