/*
 * Works out whether a skin is unlocked, chosen and affordable, and what it costs, from the skin
 * tables, the player's bikes and the shop's offers. CanAfford takes its amount from PriceToPay,
 * which starts from the table price and turns to a running shop offer for store tokens. The file
 * also holds the one preview, which BikeData::Assembly asks for before the player's own choice.
 * The preview changes neither the player's record nor the tables.
 */
#include "game/data/bikes/bike_skins.h"

#include "engine/math/numbers.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/look_up.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/shop.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/tables.h"
#include "game/data/text.h"

namespace game {

namespace {
const std::vector<BikeSkinData>& Skins() { return *DataContext::Current().tables->bikeSkins; }
// Null both without a player and for a bike the player does not own.
const BikeTrack* OwnedBike(const std::string& bikeId) {
  const PlayerData* player = DataContext::Current().player;
  return player ? player->bikes.Find(bikeId) : nullptr;
}

// The game learns of new offers some time after the old ones have ended.
bool IsOver(const PurchasesItem& offer) {
  // Zero or less means that the offer has no end. The end itself is already too late: with an
  // expirationTime of 100, the offer runs at 99 and is over at 100.
  return offer.expirationTime > 0 && DataContext::Current().Now() >= offer.expirationTime;
}

struct Preview {
  std::string bikeId, skinId;  // no pointers: the tables may come anew meanwhile
};
// Each thread has its own preview, so it must be set, read and cleared on the same thread.
thread_local Preview preview;
}  // namespace

std::string BikeSkinPerkData::LocalizedTitle() const { return Localize(title); }

std::string BikeSkinPerkData::LocalizedDescription() const {
  std::string text = Localize(description);
  // Replaces every "{0}", three characters long, with the chance: "{0}% more" becomes "15% more"
  // at 15. Searching from the start again still ends, because digits never form a new placeholder.
  for (size_t place = text.find("{0}"); place != text.npos; place = text.find("{0}"))
    text.replace(place, 3, std::to_string(rollChance));
  return text;
}

std::string BikeSkinPerkData::LocalizedSimpleDescription() const {
  return LocalizeOr(simpleDescription, "null");
}

engine::Color BikeSkinPerkData::Color() const { return DataContext::Current().FindColor(color); }

std::string BikeSkinPerkData::Icon() const { return DataManager::PerkIconDatabase().FindSprite(icon); }

const BikeSkinPerkData* BikeSkinPerkData::Find(std::string_view perkId) {
  return FindById(*DataContext::Current().tables->perks, perkId);
}

std::string BikeSkinData::LocalizedName() const { return LocalizeOr(name, "NULL"); }

std::string BikeSkinData::Image() const { return DataManager::BikeSkinImageDatabase().FindSkinSprite(this); }

// Ids that no perk matches are left out, so the result can be shorter than perks.
std::vector<const BikeSkinPerkData*> BikeSkinData::Perks() const {
  std::vector<const BikeSkinPerkData*> found;
  for (const std::string& perkId : perks)
    if (const BikeSkinPerkData* perk = BikeSkinPerkData::Find(perkId)) found.push_back(perk);
  return found;
}

// A default skin counts as unlocked even on a bike that the player does not own.
bool BikeSkinData::Locked() const {
  if (defaultSkin) return false;
  const BikeTrack* bike = OwnedBike(bikeId);
  return !bike || !Contains(bike->unlockedSkins, id);
}

bool BikeSkinData::IsSelected() const {
  const BikeTrack* bike = OwnedBike(bikeId);
  if (!bike) return false;
  // An empty selectedSkin means that the player never left the default look.
  return bike->selectedSkin.empty() ? defaultSkin : bike->selectedSkin == id;
}

// A skin without any prices is free and gives 0; one with prices, but none in this currency, gives
// -1. Check for -1 before using the result as an amount.
int BikeSkinData::PurchasePrice(std::string_view currencyKey) const {
  if (currencyKey.empty()) return -1;
  return price.empty() ? 0 : price.Get(currencyKey, -1);
}

bool BikeSkinData::CanAfford(std::string_view currencyKey) const {
  if (currencyKey.empty()) return false;
  if (price.empty()) return true;
  const PlayerData* player = DataContext::Current().player;
  // A free skin has passed above without needing a player. The test with Contains matters:
  // PurchasePrice would give -1 for a currency not listed, and even an empty purse covers that.
  if (!player || player->currencies.empty() || !price.Contains(currencyKey)) return false;
  return player->GetCurrency(currencyKey) >= PriceToPay(currencyKey);
}

// Takes the first running offer, in shop order, that names this skin alone or within a list.
// Whether it is really cheaper is left to DiscountPercentage.
const PurchasesItem* BikeSkinData::FindDiscountPurchaseItem() const {
  const PurchasesData* shop = DataContext::Current().Shop();
  if (!shop) return nullptr;
  for (const PurchasesBlock& block : shop->blocks)
    for (const PurchasesItem& item : block.items)
      if (!IsOver(item) && ((item.contents.bikeSkin && item.contents.bikeSkin->id == id) ||
                            Contains(item.contents.bikeSkins, id)))
        return &item;
  return nullptr;
}

// Passing an offer already found saves a second search. Here 0 can mean that there is no offer,
// not that the skin is free.
int BikeSkinData::DiscountedTokensPrice(const PurchasesItem* discountItem) const {
  if (!discountItem) discountItem = FindDiscountPurchaseItem();
  return discountItem ? discountItem->priceData.priceUnitValue : 0;
}

int BikeSkinData::DiscountPercentage() const {
  const PurchasesItem* discount = FindDiscountPurchaseItem();
  if (!discount) return 0;
  int full = PurchasePrice(KEY_CURRENCY_STORE_TOKENS), discounted = DiscountedTokensPrice(discount);
  // Also keeps the division below from a full price of 0 or -1, as long as the offer's price is
  // not negative.
  if (discounted >= full) return 0;
  // An offer of 150 against 200 gives 0.75, rounded to 75, so the discount is 25.
  return 100 -
         engine::RoundToInt(engine::Clamp01(static_cast<float>(discounted) / static_cast<float>(full)) * 100);
}

int BikeSkinData::PriceToPay(std::string_view currencyKey) const {
  // For other currencies the comparison fails first and the shop is not searched.
  bool discounted = currencyKey == KEY_CURRENCY_STORE_TOKENS && DiscountPercentage() > 0;
  return discounted ? DiscountedTokensPrice() : PurchasePrice(currencyKey);
}

std::string BikeSkinData::ToString() const {
  std::string text = "Skin " + id + " of " + bikeId + " (" + name + ")" + (defaultSkin ? ", default" : "");
  for (const auto& [currency, amount] : price) text += "\n- " + currency + ": " + std::to_string(amount);
  if (price.empty()) text += "\n- No Currency price";
  return text + "\n" + avatarAssembly.ToString();
}

const BikeSkinData* BikeSkinData::Find(std::string_view id) { return FindById(Skins(), id); }

const BikeSkinData* BikeSkinData::FindDefaultSkinForBike(const BikeData* bike) {
  if (!bike) return nullptr;
  for (const BikeSkinData& skin : Skins())
    if (skin.defaultSkin && skin.bikeId == bike->id) return &skin;
  return nullptr;
}

std::vector<const BikeSkinData*> BikeSkinData::FindSkinsForBike(const BikeData* bike) {
  std::vector<const BikeSkinData*> found;
  if (!bike) return found;
  for (const BikeSkinData& skin : Skins())
    if (skin.bikeId == bike->id) found.push_back(&skin);
  return found;
}

// Undefined gives an empty key, which PurchasePrice answers with -1 and CanAfford with false.
std::string BikeSkinData::GetCurrencyKey(PurchaseMode mode) {
  return mode == PurchaseMode::Currency      ? KEY_CURRENCY_HARD
         : mode == PurchaseMode::StoreTokens ? KEY_CURRENCY_STORE_TOKENS
                                             : "";
}

BikeSkinData::PurchaseMode BikeSkinData::DeserializePurchaseMode(std::string_view name) {
  if (EqualIgnoringCase(name, "Currency")) return PurchaseMode::Currency;
  if (EqualIgnoringCase(name, "StoreTokens")) return PurchaseMode::StoreTokens;
  return PurchaseMode::Undefined;
}

// Replaces any earlier preview. A null skin leaves skinId empty, which is the same as having no
// preview.
void BikeSkinData::SetAsPreview(const BikeData* bike, const BikeSkinData* skin) {
  preview = {bike ? bike->id : "", skin ? skin->id : ""};
}
void BikeSkinData::ClearPreviews() { preview = {}; }
// Looks the skin up anew on each call, so the pointer belongs to the present tables.
const BikeSkinData* BikeSkinData::GetPreviewFor(const BikeData* bike) {
  return bike && PreviewActive() && bike->id == preview.bikeId ? Find(preview.skinId) : nullptr;
}
bool BikeSkinData::PreviewActive() { return !preview.skinId.empty(); }
bool BikeSkinData::IsPreviewed(const BikeSkinData* skin) {
  return skin && PreviewActive() && preview.skinId == skin->id;
}

}  // namespace game
