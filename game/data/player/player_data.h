#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/bikes/bike_upgrades.h"
#include "game/data/goals/story.h"
#include "game/data/item_source.h"
#include "game/data/player/alert.h"
#include "game/data/player/fuel.h"
#include "game/data/player/icons.h"
#include "game/data/player/player_event_data.h"
#include "game/data/player/player_progress.h"
#include "game/data/player/player_statistics.h"
#include "game/data/races/boosters.h"
#include "game/data/rewards/reward_track.h"
#include "game/data/rewards/shop.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/riders/mentors.h"

namespace game {

struct BikeSkinData;
struct SendGhostDataResponse;

// A bike that the player owns.
struct BikeTrack {
  FIELDS(BikeTrack, bikeReputation, unlockedSkins, selectedSkin)
  int bikeReputation = 0;
  std::vector<std::string> unlockedSkins;
  std::string selectedSkin;  // empty: the bike's default skin

  void UnlockAndSelectSkin(const BikeSkinData* skin);  // a skin that is owned already stays as it is
};

struct CurrencyObject {
  FIELDS(CurrencyObject, currencies)
  engine::OrderedMap<std::string, int> currencies;
};

struct TechTreeTrack {
  FIELDS(TechTreeTrack, techPoints, unlockedNodes)
  int techPoints = 0;
  std::vector<std::string> unlockedNodes;
};

struct VictoryAnimationTrack {
  FIELDS(VictoryAnimationTrack, unlockedAnimations, selectedAnimation)
  std::vector<std::string> unlockedAnimations;
  std::string selectedAnimation;  // empty: another of the unlocked ones in each race

  static inline int currentAnimationIndex = 0;  // that race's, among the unlocked ones
  static void SetNextRandomAnimation();
};

struct TrailEffectTrack {
  FIELDS(TrailEffectTrack, unlockedEffects, selectedEffect)
  std::vector<std::string> unlockedEffects;
  std::string selectedEffect;
};

// Everything a player has reached and owns, as the game server keeps it. The game changes its copy first and
// tells the server afterwards; nothing here sends anything.
class PlayerData {
 public:
  using UpgradeType = game::UpgradeType;

  FIELDS(PlayerData, id, playerName, bikes, techTrees, bikeUpgrades, mentors, fuel, currencies,
         reputationTrack, unfinishedPurchases, unlocks, language, characterCustomization, story, storyline,
         ftueProgress, recentBike, selectedTrick, boosters, icon, gameFlags, statistics, eventStates,
         eventPromo, bikeRankTokens, alerts, dateJoined, socialIds, publicId, loyaltyTrackState, earnedBadges,
         victoryAnimationTrack, trailEffectTrack, customEvents, shopRerollStates)
  std::string id;
  std::string playerName;
  engine::OrderedMap<std::string, BikeTrack> bikes;
  engine::OrderedMap<std::string, TechTreeTrack> techTrees;
  engine::OrderedMap<std::string, BikeUpgradeProgress> bikeUpgrades;
  engine::OrderedMap<std::string, MentorTrack> mentors;
  Fuel fuel;
  engine::OrderedMap<std::string, int> currencies;  // "SOFT_CURRENCY" cash, "HARD_CURRENCY" gold
  ReputationTrack reputationTrack;
  std::vector<UnfinishedPurchase> unfinishedPurchases;
  std::vector<std::string> unlocks;  // unlock groups of clothing
  std::string language;              // empty: the device's own
  CharacterCustomizationData characterCustomization;
  StoryProgress story, storyline;
  FTUEProgress ftueProgress;
  std::string recentBike;
  std::string selectedTrick;
  BoosterTrack boosters;
  PlayerIcon icon;
  std::vector<std::string> gameFlags;
  PlayerStatistics statistics;
  std::vector<PlayerEventData> eventStates;
  std::string eventPromo;
  engine::OrderedMap<std::string, int> bikeRankTokens;
  std::vector<Alert> alerts;
  int64_t dateJoined = 0;  // Unix seconds
  engine::OrderedMap<std::string, std::string> socialIds;
  std::string publicId;
  LoyaltyTrackState loyaltyTrackState;
  std::vector<SeasonBadgeData> earnedBadges;
  VictoryAnimationTrack victoryAnimationTrack;
  TrailEffectTrack trailEffectTrack;
  std::vector<PlayerEventData> customEvents;
  engine::OrderedMap<std::string, ShopRerollState> shopRerollStates;

  // Currencies and counters. Balances may go below zero: callers check first.
  int GetCurrency(std::string_view currencyId) const;
  void SetCurrency(std::string_view currencyId, int value);
  void AdjustCurrency(std::string_view currencyId, int delta, ItemSource source = ItemSource::Undefined,
                      std::string_view itemId = "", std::string_view currencyType = "");
  void AdjustTechPoints(std::string_view techTreeId, int delta, ItemSource source = ItemSource::Undefined,
                        std::string_view itemId = "", std::string_view currencyType = "");
  void AdjustBikeRankTokens(std::string_view bikeId, int delta, ItemSource source = ItemSource::Undefined,
                            std::string_view currencyType = "");
  int GetBikeTokens(std::string_view bikeId) const;
  void AdjustMentorTokenCount(std::string_view mentorId, int delta, ItemSource source = ItemSource::Undefined,
                              std::string_view currencyType = "");

  // Tutorial, rider and cosmetics.
  std::string CurrentLanguage() const;  // the stored one, or the device's
  int FtueProgress() const { return ftueProgress.ftueStepCompleted; }
  bool IsFtueCompleted() const { return FtueProgress() >= FTUEProgress::Done; }
  ClothingData::Gender SelectedGender() const;
  int SkinTone() const;  // -1 without a gender
  void ChangeGender(ClothingData::Gender gender);
  void ChangeSkinTone(int skinTone);
  void ChangeClothing(const ClothingData* item);
  const AvatarAssembly& RiderAssembly() const { return characterCustomization.PlayerAvatarAssembly(); }
  const AvatarAssembly* BikeAssembly() const;
  void ChangeVictoryAnimation(std::string animation);
  void ChangeTrailEffect(std::string effect);

  // Statistics, shop, alerts, events.
  void UpdatePurchaseStatistics(const PurchaseResponse& answer);
  void UpdateGamePlayStatistics(bool win);                                      // after a ladder race
  bool CanRerollShopBlock(const std::string& id, const PurchasesBlock& block);  // remembers a first query
  void Hook_ShopRerollState(const std::string& rerollId, const ShopRerollState& state) {
    shopRerollStates[rerollId] = state;
  }
  void SyncLoyaltyTrackState(const LoyaltyTrackState& trackState) { loyaltyTrackState = trackState; }
  void AddAlerts(const std::vector<Alert>& newAlerts);  // all or, when one is known already, none
  void LocalClearAlert(const Alert& alert);
  bool HasAlert(std::string_view category) const { return GetAlert(category) != nullptr; }
  const Alert* GetAlert(std::string_view category) const;
  PlayerEventData GetPlayerEventData(std::string_view eventId) const;  // an empty one when there is none
  PlayerEventData GetPlayerEventData(const EventData* eventData) const;
  // Takes over an event's state after a race, and tells the results what it has brought of tickets.
  void HandleGhostResponseEventState(const EventData* eventData, const PlayerEventData& updated);

  // Bikes: player_bikes.cpp.
  std::vector<const BikeData*> AvailableBikes(int tier = -1) const;
  std::vector<int> AvailableTiers() const;
  std::vector<const BikeData*> LockedBikes() const;
  bool IsBikeAvailable(const BikeData* bike) const;
  bool HasBikes() const { return !AvailableBikes().empty(); }  // nothing calls it
  bool HasEligibleBikeForTier(int tier) const;
  bool HasEligibleBikeForMinimumTier(int minTier) const;
  const BikeData* GetEligibleBikeForTier(int minBikeTier) const;
  const BikeData* RecentBike() const;  // the race's forced bike, when it has one
  void SetRecentBike(const BikeData* bike);

  BikeUpgradeProgress GetUpgrades(const BikeData* bike) const;
  int GetUpgradeLevel(const BikeData* bike, UpgradeType upgrade) const {
    return GetUpgrades(bike).GetLevel(upgrade);
  }
  bool IsMaxedOut(const BikeData* bike, UpgradeType upgrade) const;
  const BikeUpgrade* GetNextUpgrade(const BikeData* bike, UpgradeType upgrade) const;  // null at the top
  // Every entry of the price is there; rank tokens count when they are this bike's.
  bool CanAfford(const PriceMap& price, std::string_view bikeId = "") const;
  void Pay(const PriceMap& price, ItemSource source, std::string_view itemId);
  // One step up, and its price. False, with nothing changed, unless `targetLevel` is the next level.
  bool UpgradeBike(const BikeData* bike, UpgradeType upgradeType, int targetLevel, bool free);

  BikeStats GetBikeStats(const BikeData* bike, const BikeUpgradeProgress& levels) const;
  BikeStats GetBikeStats(const BikeData* bike) const { return GetBikeStats(bike, GetUpgrades(bike)); }
  BikeStats CurrentBikeStats() const;  // what the race rides with: mentors included
  int GetBikePower(const BikeData* bike) const { return GetPowerByStats(GetBikeStats(bike), 1); }
  int GetBikePower(const BikeData* bike, const BikeUpgradeProgress& levels) const {
    return GetPowerByStats(GetBikeStats(bike, levels), 1);
  }
  static int GetPowerByStats(const BikeStats& stats, int minimum);
  static BikeStats ConvertToVisualStats(const BikeStats& stats);
  BikeStats GetCombinedMentorBoostStats() const;
  BikeStats GetCombinedMaxMentorBoostStats() const;
  BikeStats GetVisualCombinedMentorBoostStats() const {
    return ConvertToVisualStats(GetCombinedMentorBoostStats());
  }
  BikeStats GetVisualCombinedMaxMentorBoostStats() const {
    return ConvertToVisualStats(GetCombinedMaxMentorBoostStats());
  }
  int GetOverallMentorPower() const { return GetPowerByStats(GetCombinedMentorBoostStats(), 0); }
  int GetOverallMentorMaxPower() const { return GetPowerByStats(GetCombinedMaxMentorBoostStats(), 0); }

  const BikeSkinData* GetSelectedSkin(const BikeData* bike) const;
  int GetBikeReputation(const BikeData* bike) const;

  // Bikes of the tech trees: what the game does at once and the server repeats.
  void LocalUnlockBike(const BikeData& bike, bool useCurrency, std::string_view currencyType = "");
  void LocalPurchaseBike(const BikeData& bike, bool adjustCurrency, std::string_view currencyType = "");
  void LocalGiveBike(std::string_view bikeId, std::string_view currencyType = "");

  // Story, reputation, mentors: player_story.cpp.
  static PvERaceProgress GetPveProgress(const StoryProgress& progress, std::vector<PvERaceAct>& acts);
  std::optional<PvERaceProgress> GetPveRaceProgress() const;
  std::optional<PvERaceProgress> GetStorylineProgress() const;
  PvERaceMission* GetCurrentMission() const;
  PvERaceMission* GetCurrentStorylineMission() const;
  bool IsCurrentPvEActComplete() const;
  bool IsCurrentPvEStorylineActComplete() const;
  // The mission after the one at `progress`, in the story or the storyline; null after the last.
  const PvERaceMission* GetNextMission(const PvERaceProgress& progress) const;
  void AdvanceStory_Local();
  void AdvanceStoryline_Local();

  int GetPlayerReputation() const { return reputationTrack.playerReputation; }
  void SetReputationTrack(const ReputationTrack& track);
  static void HandleReputationChange(int oldValue, int newValue);
  const RewardTrackItemBase* GetNextReward() const;
  int GetMentorLevel(std::string_view mentorId) const;       // 0 without that mentor
  int GetMentorTokenCount(std::string_view mentorId) const;  // -1 without that mentor
  bool CanLevelUpMentor(std::string_view mentorId, int level) const;
  // One level up, for tokens and money. False, with nothing changed, when he lacks either.
  bool LevelUpMentor(std::string_view mentorId);
  std::vector<std::string> GetUnlockedTricks() const;  // everybody's, then those of the mentors

  // Takes over what the server made of a finished race.
  void Hook_SentGhostDataResponse(const SendGhostDataResponse& response);
};

}  // namespace game

// Describing the whole record takes the compiler seconds; player_data.cpp does it for everybody.
extern template const engine::Type& engine::TypeOf<game::PlayerData>();
