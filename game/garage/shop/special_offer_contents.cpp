/*
 * Turns the goods of an offer into a flat list of entries with texts and pictures ready to show.
 * Of goes through them in a fixed order, tokens first, then currencies, boosters and fuel, and
 * amounts of zero or less get no entry. Both kinds of tokens pass through AddTokens, which also
 * hands back the featured mentor or bike. Title needs those names, so it has to be called on the
 * result of Of for the same offer.
 */
#include "game/garage/shop/special_offer_contents.h"

#include "game/data/bikes/bike_data.h"
#include "game/data/data_constants.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/npc_character.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"

namespace game {

namespace {

using Item = SpecialOfferContents::Item;

// A float holds every whole number only up to 16,777,216, so larger amounts may be rounded
// slightly before they are shortened.
std::string Short(int64_t amount) { return TextUtil::AbbreviateNumber(static_cast<float>(amount)); }
struct Kind {
  LootItemType type;
  const char *bundle, *nameKey;  // its information and picture in the shop
};
constexpr Kind kMentors{LootItemType::MentorToken, KEY_PURCHASE_MENTOR_BUNDLE, "SHOP_MENTOR_TOKENS"};
constexpr Kind kBikes{LootItemType::RankToken, KEY_PURCHASE_RANK_BUNDLE, "SHOP_BIKE_TOKENS"};

struct Featured {
  std::string name, image, icon;
};

// A bike gets no icon of its own, and an unknown bike gives empty strings, which AddTokens takes
// as having no name.
Featured FindFeatured(const Kind& kind, const std::string& id) {
  if (kind.type == LootItemType::MentorToken) {
    const NPCCharacter mentor = NPCCharacter::FindCharacter(id);
    return {mentor.LocalizedName(), mentor.Sprite(PortraitType::Special), mentor.Sprite(PortraitType::Token)};
  }
  const BikeData* bike = BikeData::Find(id);
  return bike ? Featured{bike->LocalizedNickname(), bike->BikeSpecialImage()} : Featured{};
}

// The featured one is the last fixed entry with a positive count. With fixed a: 10, b: 0, c: 5 and
// a draw of 20, `each` gives entries of 10, 5 and 20; without it there is one entry of 35 under
// the name of c. The result names c both times.
Featured AddTokens(std::vector<Item>& items, const Kind& kind, const LootboxPurchase::Tokens& tokens,
                   bool each) {
  Featured featured;
  const std::string info = LocalizationHelper::GetShopInfoText(kind.bundle);
  int64_t all = 0;
  for (const auto& [id, count] : tokens.fixed) {
    if (count <= 0) continue;
    featured = FindFeatured(kind, id);
    all += count;
    if (each) items.push_back({kind.type, Short(count), featured.name, info, featured.image, featured.icon});
  }
  const int drawn = tokens.draw ? tokens.draw->count : 0;
  all += drawn;
  const std::string bundle =
      DataManager::PurchasesImageDatabase().FindSprite(std::string(kind.bundle) + "_MEDIUM");
  // Drawn tokens are listed under the name of their kind with the picture of a bundle, since only
  // fixed ones come with an id to look up.
  if (each && drawn > 0)
    items.push_back({kind.type, Short(drawn), LocalizationHelper::Find(kind.nameKey), info, bundle});
  // The name of the kind steps in when there were only drawn tokens or the bike was not found.
  if (!each && all > 0)
    items.push_back({kind.type, Short(all),
                     featured.name.empty() ? LocalizationHelper::Find(kind.nameKey) : featured.name, info, "",
                     featured.icon});
  return featured;
}

}  // namespace

SpecialOfferContents SpecialOfferContents::Of(const PurchasesItem& offer, bool each) {
  SpecialOfferContents contents;
  std::vector<Item>& items = contents.items;
  const LootboxPurchase& goods = offer.contents;
  // Drops amounts that are not positive, so callers can pass on what they have without checking;
  // fuelTokens of 0 simply adds nothing.
  auto add = [&items](LootItemType type, int amount, const char* nameKey, const char* infoId) {
    if (amount > 0)
      items.push_back({type, Short(amount), LocalizationHelper::Find(nameKey),
                       LocalizationHelper::GetShopInfoText(infoId), ""});
  };
  if (goods.mentors) {
    Featured mentor = AddTokens(items, kMentors, *goods.mentors, each);
    contents.mentorName = mentor.name;
    contents.mentorImage = mentor.image;
  }
  if (goods.bikeRankTokens) {
    Featured bike = AddTokens(items, kBikes, *goods.bikeRankTokens, each);
    contents.bikeName = bike.name;
    contents.bikeImage = bike.image;
  }
  // Currencies other than these three are passed over without a trace, so a new one needs its own
  // line here to be listed.
  for (const auto& [key, amount] : goods.currencies) {
    if (key == KEY_CURRENCY_STORE_TOKENS)
      add(LootItemType::Chain, amount, KEY_CURRENCY_STORE_TOKENS, KEY_PURCHASE_STORE_TOKENS);
    if (key == KEY_CURRENCY_HARD) add(LootItemType::Gold, amount, KEY_CURRENCY_HARD, KEY_PURCHASE_GOLD);
    if (key == KEY_CURRENCY_SOFT) add(LootItemType::Cash, amount, KEY_CURRENCY_SOFT, KEY_PURCHASE_CASH);
  }
  // The keys are those of currencies, but here they say what a booster works on: KEY_CURRENCY_SOFT
  // gives BoosterCash, not Cash as in the loop above.
  for (const auto& [key, amount] : goods.boosters.oneShot) {
    if (key == KEY_CURRENCY_SOFT)
      add(LootItemType::BoosterCash, amount, "SHOP_CASH_BOOSTERS", KEY_PURCHASE_CASH_BOOSTER);
    if (key == KEY_CURRENCY_TECH_POINTS)
      add(LootItemType::BoosterTech, amount, "SHOP_TECH_BOOSTERS", KEY_PURCHASE_TECH_BOOSTER);
  }
  add(LootItemType::Fuel, goods.boosters.fuelTokens, "SHOP_FUEL", KEY_PURCHASE_FUEL);
  return contents;
}

// An offer without specialOfferInfo uses its label as the title. The sets put the name found by Of
// into their text, and a fixed placeholder is returned when that name is empty.
std::string SpecialOfferContents::Title(const PurchasesItem& offer) const {
  const SpecialOfferInfo info = offer.specialOfferInfo.value_or(SpecialOfferInfo{.title = offer.label});
  if (info.subType == SPECIAL_OFFER_BIKE_SET)
    return bikeName.empty() ? "NULL_BIKENAME" : LocalizationHelper::Format(info.title, {bikeName});
  if (info.subType == SPECIAL_OFFER_MENTOR_SET)
    return mentorName.empty() ? "NULL_MENTORNAME" : LocalizationHelper::Format(info.title, {mentorName});
  return LocalizationHelper::Find(info.title);
}

// There is no default case, so compilers that check switches over enums can point out a kind that
// was forgotten. Kinds that break out share the last look.
LootLook LootLook::Of(LootItemType type) {
  switch (type) {
    case LootItemType::MentorToken:
      return {"pictures/Streamable/CharacterPortraits/kelune/token", "TEXT_WHITE"};
    case LootItemType::Cash:
      return {"pictures/rewards/cash", KEY_CURRENCY_SOFT};
    case LootItemType::Gold:
      return {"pictures/rewards/gold", KEY_CURRENCY_HARD};
    case LootItemType::BoosterCash:
      return {"pictures/rewards/booster_cash", KEY_CURRENCY_SOFT};
    case LootItemType::BoosterTech:
      return {"pictures/rewards/booster_tech", KEY_CURRENCY_TECH_POINTS};
    case LootItemType::Fuel:
      return {"pictures/rewards/fuel", KEY_CURRENCY_TECH_POINTS};
    case LootItemType::Chain:
      return {"pictures/rewards/tokens", KEY_CURRENCY_STORE_TOKENS};
    case LootItemType::RankToken:
    case LootItemType::Evopart:
      break;
  }
  return {"pictures/rewards/parts_halbrek", "TEXT_ACCENT"};
}

}  // namespace game
