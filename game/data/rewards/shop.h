#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/bikes/bike_upgrades.h"
#include "game/data/goals/achievements.h"
#include "game/data/goals/season.h"
#include "game/data/item_source.h"
#include "game/data/player/player_statistics.h"
#include "game/data/rewards/lootbox.h"

namespace game {

// What a shop offer gives: a bag, and goods that only the shop has.
struct LootboxPurchase : LootboxReward {
  struct Draw {
    FIELDS(Draw, count, piles)
    int count = 0, piles = 0;
  };
  struct Tokens {  // mentor or bike rank tokens: drawn, or fixed by mentor or bike id
    FIELDS(Tokens, draw, preroll, fixed)
    std::optional<Draw> draw;
    engine::OrderedMap<std::string, int64_t> preroll;
    engine::OrderedMap<std::string, int> fixed;
  };
  struct Item {
    FIELDS(Item, id)
    std::string id;
  };
  FIELDS_OF(LootboxPurchase, LootboxReward, mentors, bikeRankTokens, lootboxId, bikeSkin, gear,
            victoryAnimation, trailEffect)
  std::optional<Tokens> mentors, bikeRankTokens;
  std::string lootboxId;
  std::optional<Item> bikeSkin, gear, victoryAnimation, trailEffect;

  // A daily deal's label: the amount, its icon in the bank, and a picture of the mentor or bike.
  struct DailyDealConfiguration {
    std::string title, iconId, imageSprite;
  };

  LootboxReward GetAsLootboxReward() const;
  std::string LocalizedDescriptionString() const;
  std::string LocalizedDescriptionStringNoCount() const;
  std::string GetDescription(bool noCount) const {
    return noCount ? LocalizedDescriptionStringNoCount() : LocalizedDescriptionString();
  }
  DailyDealConfiguration DailyDealConfig() const;
};

struct SpecialOfferInfo {
  FIELDS(SpecialOfferInfo, title, description, value, background, subType)
  std::string title, description;
  int value = 0;
  std::string background, subType;
};

// The groups of players that offers are aimed at.
struct SpecialOfferGroups {
  FIELDS(SpecialOfferGroups, playerJourneyGroup, specialOfferGroup, targetableGroup)
  std::string playerJourneyGroup, specialOfferGroup, targetableGroup;
};

// One offer of the shop.
struct PurchasesItem {
  struct Behaviour {
    FIELDS(Behaviour, needClaimRequest, showLootbox)
    bool needClaimRequest = false;  // the goods come with the server's answer
    bool showLootbox = false;
  };
  struct PriceData {
    FIELDS(PriceData, type, currencyKey, priceUnitValue, IAPAppStorePriceTier)
    std::string type;  // "REAL_MONEY", "CURRENCY", "TECH_POINTS", "FREE", "WATCH_AD"
    std::string currencyKey;
    int priceUnitValue = 0, IAPAppStorePriceTier = 0;
  };
  FIELDS(PurchasesItem, id, type, prefabId, contents, icon, label, lootBoxVisual, bgColor, specialOfferInfo,
         expirationTime, purchased, behaviour, priceData, maxedOut, triggerAtMainMenu, newOffer, discount)
  std::string id;
  std::string type;  // "SPECIAL", "DAILYDEAL", "DAILYREWARD", "SUBSCRIPTION", "NORMAL"
  std::string prefabId;
  LootboxPurchase contents;
  std::string icon, label, lootBoxVisual;
  engine::Color bgColor;
  std::optional<SpecialOfferInfo> specialOfferInfo;
  int64_t expirationTime = 0;
  bool purchased = false;
  Behaviour behaviour;
  PriceData priceData;
  bool maxedOut = false, triggerAtMainMenu = false, newOffer = false;
  int discount = -1;  // per cent

  // Set by the screens.
  mutable std::string purchasePopupSprite;
  std::function<void()> cb_PurchaseEnded;
  ItemSource AnalyticsOverride = ItemSource::Undefined;

  enum class Type { Undefined, SpecialOffer, DailyDeal, FreeDailySponsorBox, Subscription, Generic };
  enum class PriceTypeEnum { Undefined, RealMoney, Currency, TechPoints, Free, Ad };
  enum class OutputType { Direct = 1, Lootbox, DirectAfterBackendResponse, LootboxAfterBackendResponse };
  Type PurchaseType() const;
  PriceTypeEnum PriceType() const;
  OutputType PurchaseOutputType() const;
  bool NeedClaiming() const { return behaviour.needClaimRequest; }

  bool CanAfford() const;
  bool ShowPurchasePopup() const;  // the player is asked before he buys
  std::string LocalizedPopupDescription() const;
  std::string PurchasePopupSprite() const;
  bool HasMentorTokensPreroll() const { return contents.mentors && !contents.mentors->preroll.empty(); }
  bool HasBikeRankTokensPreroll() const {
    return contents.bikeRankTokens && !contents.bikeRankTokens->preroll.empty();
  }
  // Nothing calls it.
  bool HasMentorsOrBikeRankTokensPrerolled() const {
    return HasMentorTokensPreroll() || HasBikeRankTokensPreroll();
  }
  std::string IapId() const;  // the product of a real-money offer in the store
};

struct PurchasesBlock {
  FIELDS(PurchasesBlock, id, hidden, title, tab, items, tags, expirationTime)
  std::string id;
  bool hidden = false;
  std::string title, tab;
  std::vector<PurchasesItem> items;
  std::vector<std::string> tags;  // "REROLL"
  int64_t expirationTime = 0;

  bool HasReroll() const;
};

// The shop's catalogue.
struct PurchasesData {
  FIELDS(PurchasesData, blocks)
  std::vector<PurchasesBlock> blocks;
  std::optional<std::vector<std::string>> mainMenuTriggerItems;  // ids of the offers still to be presented

  const PurchasesItem* FindItemById(std::string_view id) const;
  PurchasesItem* FindItemById(std::string_view id);
  std::vector<PurchasesItem*> FindAllItems(std::optional<std::string_view> tabId = {});
  std::vector<PurchasesItem*> FindRealMoneyItems();
  std::vector<PurchasesItem*> FindMainMenuTriggerItems();
  PurchasesItem* GetMainMenuTriggerItem();  // each of them once
  void ReplaceBlock(const PurchasesBlock& block);
};

struct PurchaseResponse {
  struct Error {
    FIELDS(Error, message)
    std::string message;
  };
  FIELDS(PurchaseResponse, rewards, mustCallClaimEndpoint, error, purchaseStatistics, uniqueTransactionId,
         purchaseItemId, seasonState, achievementState)
  std::optional<LootboxReward> rewards;
  bool mustCallClaimEndpoint = false;
  std::optional<Error> error;
  std::optional<PurchaseStatistics> purchaseStatistics;
  std::string uniqueTransactionId, purchaseItemId;
  std::optional<SeasonTrack> seasonState;
  std::optional<AchievementTrack> achievementState;
};

// A purchase whose goods the player hasn't been shown yet.
struct UnfinishedPurchase {
  FIELDS(UnfinishedPurchase, purchaseItemId, reward, uniqueTransactionId)
  std::string purchaseItemId;
  LootboxReward reward;
  std::string uniqueTransactionId;
};

struct ShopRerollData {
  FIELDS(ShopRerollData, id, retries, price)
  std::string id;
  int retries = 0;
  PriceMap price;
};

struct ShopRerollsConfiguration {
  FIELDS(ShopRerollsConfiguration, rerolls)
  std::vector<ShopRerollData> rerolls;
  int GetRerollMaxRetries(std::string_view id) const;
  const PriceMap* GetPriceForReroll(std::string_view id) const;
};

// How often a player has rerolled a block of the shop in the current window.
struct ShopRerollState {
  FIELDS(ShopRerollState, rerollCount, nextExpirationTime)
  int rerollCount = 0;
  int64_t nextExpirationTime = 0;
  bool CanReroll(std::string_view id);  // also moves a window that has ended on by one day
};

struct RerollResponse {
  FIELDS(RerollResponse, block, rerollState)
  std::optional<PurchasesBlock> block;
  ShopRerollState rerollState;
};

}  // namespace game
