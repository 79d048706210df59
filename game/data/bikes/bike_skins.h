#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/bikes/bike_upgrades.h"
#include "game/data/riders/clothing_data.h"

namespace game {

struct PurchasesItem;

// A bonus that comes with some skins.
struct BikeSkinPerkData {
  FIELDS(BikeSkinPerkData, id, title, description, simpleDescription, icon, color, category, rollChance,
         value)
  std::string id;
  std::string title, description, simpleDescription;  // text keys
  std::string icon, color;
  std::string category;  // "MULTIPLY_SOFT_CURRENCY"
  int rollChance = 0;    // per cent
  std::string value;

  std::string LocalizedTitle() const;
  std::string LocalizedDescription() const;
  std::string LocalizedSimpleDescription() const;
  engine::Color Color() const;
  std::string Icon() const;  // sprite
  static const BikeSkinPerkData* Find(std::string_view perkId);
};

// A look of one bike.
struct BikeSkinData {
  FIELDS(BikeSkinData, id, name, bikeId, defaultSkin, price, avatarAssembly, perks)
  std::string id;
  std::string name;  // text key
  std::string bikeId;
  bool defaultSkin = false;  // the look a bike comes with
  PriceMap price;
  AvatarAssembly avatarAssembly;
  std::vector<std::string> perks;

  enum class PurchaseMode { Undefined, Currency, StoreTokens };

  std::string LocalizedName() const;
  std::string Image() const;  // sprite of the bike in this look
  std::vector<const BikeSkinPerkData*> Perks() const;
  bool Locked() const;
  bool IsSelected() const;
  int PurchasePrice(std::string_view currencyKey) const;  // -1: not sold for that currency
  bool CanAfford(std::string_view currencyKey) const;
  const PurchasesItem* FindDiscountPurchaseItem() const;
  int DiscountedTokensPrice(const PurchasesItem* discountItem = nullptr) const;
  int DiscountPercentage() const;
  int PriceToPay(std::string_view currencyKey) const;  // PurchasePrice, or less while the shop offers it
  std::string ToString() const;

  static const BikeSkinData* Find(std::string_view id);
  static const BikeSkinData* FindDefaultSkinForBike(const BikeData* bike);
  static std::vector<const BikeSkinData*> FindSkinsForBike(const BikeData* bike);
  static std::string GetCurrencyKey(PurchaseMode mode);
  static PurchaseMode DeserializePurchaseMode(std::string_view name);

  // Trying a skin on before it is bought: one bike at a time.
  static void SetAsPreview(const BikeData* bike, const BikeSkinData* skin);
  static void ClearPreviews();
  static const BikeSkinData* GetPreviewFor(const BikeData* bike);
  static bool PreviewActive();
  static bool IsPreviewed(const BikeSkinData* skin);
};

struct BikeSkinDataResponse {
  FIELDS(BikeSkinDataResponse, skins)
  std::vector<BikeSkinData> skins;
};

}  // namespace game
