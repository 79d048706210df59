#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/data/item_source.h"
#include "game/data/rewards/lootbox.h"

namespace game {

struct AchievementClaimResponse;
struct BoardLootboxClaimResponse;
struct ChallengeRewardData;
struct EventRewardTrackRewardData;
struct LoyaltyTrackClaimResponse;
struct MapLootboxRewardData;
struct PurchaseResponse;
struct ReputationTrackRewardData;
struct RewardTrackItemBase;
struct SeasonClaimResponse;

// Puts a bag of goods into the current player's record. The server books every bag with GiveLootboxRewards,
// and the game does the same with the one in the answer, so both records stay equal.
class LootboxRewardsHandler {
 public:
  // What the opening of a box shows next. The game's alone: the server never touches them.
  static inline std::optional<LootboxReward> lastRewards;
  static inline std::string lastLootboxVisual;
  static void ClearLastRewards() { lastRewards.reset(); }
  // Before a claim: one that fails must not show what the one before has brought.
  static void Expect(std::string lootboxVisual) {
    ClearLastRewards();
    lastLootboxVisual = std::move(lootboxVisual);
  }

  static void GiveLootboxRewards(const LootboxReward& reward, ItemSource itemSource,
                                 std::string_view sourceItemId = "", std::string_view currencyType = "");
  static void AddCurrency(std::string_view currencyKey, int amount);  // "currencyFuel" goes into the tank
  static void GiveSingleCurrencyRewards(const LootboxReward& reward, ItemSource source);  // and shows it
  static LootboxReward CreateCurrencyReward(const RewardTrackItemBase& item);  // empty without an amount

  // For a reward of the reputation track that the game has credited before the answer came.
  static void LocalSyncRepTrack(const ReputationTrackRewardData& data);

  // One for each kind of answer.
  static void Hook_MapLootboxReward(const MapLootboxRewardData& data, bool isStoryline);
  static void Hook_GivePurchaseContents(const LootboxReward& contents, ItemSource overrideSource,
                                        std::string_view itemId, std::string_view currencyType);
  static void Hook_RepTrackLootboxReward(const ReputationTrackRewardData& data);
  static void Hook_GiveEventRewards(const LootboxReward& reward);  // only tests call it
  static void Hook_EventRewardTrackLootboxReward(const EventRewardTrackRewardData& data);
  static void Hook_LoyaltyTrackLootboxReward(const LoyaltyTrackClaimResponse& data);
  static void Hook_SeasonClaim(const SeasonClaimResponse& data);
  static void Hook_AchievementClaim(const AchievementClaimResponse& data);
  static void Hook_CustomEventsClaim(const LootboxReward& reward);
  static void Hook_ChallengeRewardLootboxReward(const ChallengeRewardData& data);
  static void Hook_CodeRedeemLootboxReward(const LootboxReward& reward);
  static void Hook_RaceRewardAdLootbox(const PurchaseResponse& data);
  static void Hook_TeamsBoardLootboxReward(const BoardLootboxClaimResponse& data);
  static void Hook_TeamsSeasonEndLootboxReward(const LootboxReward& reward);
};

}  // namespace game
