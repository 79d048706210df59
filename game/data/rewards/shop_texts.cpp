/*
 * Gives the contents of an offer a text with the amount, a text without it, and a short label of
 * amount, icon and picture. Each of the three functions walks through the kinds of goods in its
 * own order and returns at the first that fits, so the order of the tests decides what a mixed
 * offer is called. The popup text of a daily deal joins the text without amount to the label's
 * amount. Tables map currencies and boosters to their text keys; goods that can't be looked up are
 * mostly passed over in favour of the next kind.
 */
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_constants.h"
#include "game/data/look_up.h"
#include "game/data/rewards/shop.h"
#include "game/data/riders/cosmetics.h"
#include "game/data/shipped/npc_character.h"

// How the shop words and labels the contents of an offer. The first kind of goods that an offer has speaks
// for it.
namespace game {

namespace {

using Amounts = engine::OrderedMap<std::string, int>;
using Tokens = std::optional<LootboxPurchase::Tokens>;

struct Wording {
  std::string_view key, withAmount, withoutAmount;  // currency or booster, and its text keys
};
// A currency missing from this table is skipped by both descriptions, though DailyDealConfig still
// labels it.
constexpr Wording kCurrencies[] = {
    {KEY_CURRENCY_SOFT, "SHOP_DESCRIPTION_CASH_BUNDLE", "SHOP_SOFT_TITLE"},
    {KEY_CURRENCY_HARD, "SHOP_DESCRIPTION_GOLD_BUNDLE", "SHOP_HARD_TITLE"},
    {KEY_CURRENCY_FUEL, "SHOP_DESCRIPTION_FUEL_BUNDLE", "SHOP_FUEL"},
    {KEY_CURRENCY_STORE_TOKENS, "SHOP_DESCRIPTION_STORE_TOKENS_BUNDLE", KEY_CURRENCY_STORE_TOKENS}};
constexpr Wording kBoosters[] = {
    {KEY_CURRENCY_SOFT, "SHOP_DESCRIPTION_CASH_BOOSTER_BUNDLE", "SHOP_CASH_BOOSTERS"},
    {KEY_CURRENCY_TECH_POINTS, "SHOP_DESCRIPTION_TECH_BOOSTER_BUNDLE", "SHOP_TECH_BOOSTERS"}};

Wording WordingOf(std::string_view key, std::span<const Wording> known) {
  for (const Wording& wording : known)
    if (wording.key == key) return wording;
  // Empty views stand for an unknown key; callers test the text for emptiness before they use it.
  return {};
}

// Points into the given tokens, so the result is good only as long as they are. Null means there
// is nothing to draw.
const LootboxPurchase::Draw* DrawOf(const Tokens& tokens) {
  return tokens && tokens->draw ? &*tokens->draw : nullptr;
}

const Amounts::Entry* FixedOf(const Tokens& tokens) {
  // Only the first entry speaks for the offer, even if tokens for several mentors or bikes are
  // fixed.
  return tokens && !tokens->fixed.empty() ? &*tokens->fixed.begin() : nullptr;
}

std::string Counted(std::string_view key, int count) { return Localize(key, {std::to_string(count)}); }

std::string NicknameOf(std::string_view bikeId) {
  const BikeData* bike = BikeData::Find(bikeId);
  return bike ? bike->LocalizedNickname() : "";
}

// The animation comes before the trail effect. An id that isn't found falls through to the next
// kind, and at the end the fallback is returned as it stands, without a lookup.
std::string CosmeticTitle(const LootboxPurchase& contents, const char* otherwise) {
  if (contents.victoryAnimation)
    if (const auto* animation = VictoryAnimationData::FindAnimationById(contents.victoryAnimation->id))
      return Localize(animation->title);
  if (contents.trailEffect)
    if (const auto* effect = TrailEffectData::FindEffectById(contents.trailEffect->id))
      return Localize(effect->title);
  return otherwise;
}

}  // namespace

std::string LootboxPurchase::LocalizedDescriptionString() const {
  // A box id is itself the text key and hides whatever else the offer holds.
  if (!lootboxId.empty()) return Localize(lootboxId);
  // Entries with no amount or no wording are passed over. With 0 soft and 500 hard currency, the
  // text is the gold bundle with 500 filled in.
  for (const auto& [key, amount] : currencies)
    if (std::string_view text = WordingOf(key, kCurrencies).withAmount; amount > 0 && !text.empty())
      return Localize(text, {Abbreviated(static_cast<float>(amount))});
  // An id that isn't found leaves the pointer null, and the search goes on with the next kind.
  if (const ClothingData* item = gear ? ClothingData::Find(gear->id) : nullptr) return item->LocalizedName();
  if (const BikeSkinData* skin = bikeSkin ? BikeSkinData::Find(bikeSkin->id) : nullptr)
    return NicknameOf(skin->bikeId) + " - " + skin->LocalizedName();
  if (const Draw* draw = DrawOf(mentors)) return Counted("SHOP_DESCRIPTION_MENTORS_BUNDLE", draw->count);
  for (const auto& [type, count] : boosters.oneShot)
    if (std::string_view text = WordingOf(type, kBoosters).withAmount; !text.empty())
      return Counted(text, count);
  if (const Draw* draw = DrawOf(bikeRankTokens))
    return Counted("SHOP_DESCRIPTION_BIKE_RANK_TOKENS_BUNDLE", draw->count);
  if (boosters.fuelTokens > 0) return Counted("SHOP_DESCRIPTION_FUEL_BUNDLE", boosters.fuelTokens);
  if (FixedOf(bikeRankTokens)) return "UNSUPPORTED (FIXED BIKE RANK TOKEN)";
  if (FixedOf(mentors)) return "UNSUPPORTED (FIXED MENTOR TOKEN)";
  // The letter tells which of the two descriptions found nothing it could name; the one without
  // count ends in (a).
  return CosmeticTitle(*this, "UNDEFINED (b)");
}

std::string LootboxPurchase::LocalizedDescriptionStringNoCount() const {
  if (!lootboxId.empty()) return Localize(lootboxId);
  // The amount isn't shown here but must still be above zero for the currency to count.
  for (const auto& [key, amount] : currencies)
    if (std::string_view text = WordingOf(key, kCurrencies).withoutAmount; amount > 0 && !text.empty())
      return Localize(text);
  if (DrawOf(mentors)) return Localize("SHOP_MENTOR_TOKENS");
  for (const auto& [type, count] : boosters.oneShot)
    if (std::string_view text = WordingOf(type, kBoosters).withoutAmount; !text.empty())
      return Localize(text);
  if (DrawOf(bikeRankTokens)) return Localize("SHOP_BIKE_TOKENS");
  // Fixed tokens belong to one bike, so its nickname goes on a line above the general word for the
  // tokens.
  if (const auto* fixed = FixedOf(bikeRankTokens))
    return NicknameOf(fixed->first) + "\n" + Localize("SHOP_BIKE_TOKENS");
  if (boosters.fuelTokens > 0) return Localize("SHOP_FUEL");
  if (const auto* fixed = FixedOf(mentors))
    return NPCCharacter::FindCharacter(fixed->first).LocalizedName() + "\n" + Localize("SHOP_MENTOR_TOKENS");
  return CosmeticTitle(*this, "UNDEFINED (a)");
}

LootboxPurchase::DailyDealConfiguration LootboxPurchase::DailyDealConfig() const {
  using std::to_string;
  // The currency's key serves as the icon id. No wording is needed here, only an amount above
  // zero.
  for (const auto& [key, amount] : currencies)
    if (amount > 0) return {Abbreviated(static_cast<float>(amount)), key, ""};
  if (const Draw* draw = DrawOf(mentors)) return {to_string(draw->count), KEY_MENTOR_TOKEN_ICON, ""};
  // Fixed tokens have a known owner and so get a picture; drawn ones leave it empty.
  if (const auto* fixed = FixedOf(mentors))
    return {to_string(fixed->second), KEY_MENTOR_TOKEN_ICON,
            NPCCharacter::FindCharacter(fixed->first).Sprite(PortraitType::Small)};
  // Boosters other than those for soft currency get the tech points icon, so a third kind would
  // need a case of its own.
  for (const auto& [type, count] : boosters.oneShot)
    if (count > 0)
      return {to_string(count),
              type == KEY_CURRENCY_SOFT ? KEY_BOOSTER_CURRENCY_SOFT : KEY_BOOSTER_CURRENCY_TECH_POINTS, ""};
  if (const Draw* draw = DrawOf(bikeRankTokens))
    return {to_string(draw->count), KEY_CURRENCY_BIKE_RANK_TOKEN, ""};
  if (const auto* fixed = FixedOf(bikeRankTokens)) {
    const BikeData* bike = BikeData::Find(fixed->first);
    // An unknown bike costs the label only its picture; amount and icon remain.
    return {to_string(fixed->second), KEY_CURRENCY_BIKE_RANK_TOKEN, bike ? bike->BikeImage() : ""};
  }
  if (boosters.fuelTokens > 0) return {to_string(boosters.fuelTokens), KEY_BOOSTER_FUEL, ""};
  // The empty title tells LocalizedPopupDescription that there is no amount to add.
  return {};
}

std::string PurchasesItem::LocalizedPopupDescription() const {
  if (PurchaseType() != Type::DailyDeal) return contents.GetDescription(false);
  const std::string amount = contents.DailyDealConfig().title;  // a box has none
  // For 20 fixed tokens of one bike this gives its nickname, a line break, the word for bike
  // tokens and " +20". Without an amount the plus sign is left out too.
  return contents.GetDescription(true) + (amount.empty() ? "" : " +" + amount);
}

}  // namespace game
