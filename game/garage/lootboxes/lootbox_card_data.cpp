/*
 * Splits a lootbox reward into cards and works out what each card shows. CardsOf makes one card
 * for each kind of reward and id, and the other methods switch on its type to find caption,
 * colour, sprite, texture and texts. Helpers turn reward ids into ids of the UI bank or paths of
 * files, and an empty string from them means that there is nothing to look up. What a type doesn't
 * support ends in KEY_UNDEFINED, white, an empty string or null.
 */
#include "game/garage/lootboxes/lootbox_card_data.h"

#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/shipped/npc_character.h"
#include "game/data/tables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/clothing_icons_streamer.h"
#include "game/ui/ui_bank.h"

namespace game {

using Type = LootboxCardData::Type;

namespace {

constexpr engine::Color kWhite{1, 1, 1, 1}, kGrey{0.5f, 0.5f, 0.5f, 1};

// Without a player no bike counts as available, so its card stays grey.
bool Available(const BikeData* bike) {
  const PlayerData* player = DataContext::Current().player;
  return player && player->IsBikeAvailable(bike);
}

// Only these three trees have entries of their own. Another one gives an empty string, which leads
// to a white text and no texture.
std::string BankIdOfTree(std::string_view techTree) {
  for (std::string_view known : {KEY_TECHPOINTS_DEBUG, KEY_TECHPOINTS_KTM_1, KEY_TECHPOINTS_UNBRANDED_2})
    if (techTree == known) return "TECH_TREE_" + std::string(known);
  return "";
}

// Caption, Sprite, Texture and Description all build on this id, so a new kind of booster has to
// be added here first.
std::string BankIdOfBooster(std::string_view booster) {
  return booster == KEY_CURRENCY_SOFT || booster == KEY_CURRENCY_TECH_POINTS
             ? "BOOSTER_" + std::string(booster)
             : "";
}

std::string BankIdOfCurrency(std::string_view currency) {
  return currency == KEY_CURRENCY_HARD           ? "REWARD_GOLD"
         : currency == KEY_CURRENCY_SOFT         ? "REWARD_CASH"
         : currency == KEY_CURRENCY_STORE_TOKENS ? "REWARD_STORE_TOKENS"
                                                 : "";
}

std::shared_ptr<engine::Texture> FromBank(const std::string& id) {
  // The empty id of an unknown currency, tree or booster stops here and is never looked up.
  return id.empty() ? nullptr : UIBank::FindTexture(id);
}

std::shared_ptr<engine::Texture> FromFile(const std::string& path) {
  return path.empty() ? nullptr : engine::Texture::Load(path);
}

std::string TokenSprite(const std::string& mentorId) {
  return NPCCharacter::FindCharacter(mentorId).Sprite(PortraitType::Token);
}

std::string IconOf(const ClothingData* clothing) {
  const PlayerData* player = DataContext::Current().player;
  if (!clothing || !player) return "";
  bool male = player->SelectedGender() == ClothingData::Gender::Male;
  // A piece may exist for one gender only. For the other the path is empty, and the card gets no
  // picture.
  const std::optional<GenderAssembly>& look = male ? clothing->male : clothing->female;
  return look ? ClothingIconsStreamer::IconPath(look->icon) : "";
}

}  // namespace

LootboxCardData::CardRewards LootboxCardData::CardRewards::Create(const ConvertableReward& tokens) {
  CardRewards rewards{tokens.defaultReward};
  // Tokens that were not converted leave conversionReward as it was made by default.
  if (tokens.convertedReward) rewards.conversionReward = *tokens.convertedReward;
  return rewards;
}

std::string LootboxCardData::Caption() const {
  switch (type) {
    case Type::Currency:
      return LocalizationHelper::Find(Id());
    case Type::TechPoints:
      return LocalizationHelper::Find(KEY_CURRENCY_TECH_POINTS);
    case Type::MentorToken:
      return LocalizationHelper::Find(KEY_SCORE_MENTOR_TOKEN);
    case Type::Booster:
      // A booster without a bank id gets the undefined key in place of a lookup with an empty one.
      return BankIdOfBooster(boosterType).empty() ? KEY_UNDEFINED
                                                  : LocalizationHelper::Find(BankIdOfBooster(boosterType));
    case Type::Fuel:
      return LocalizationHelper::Find(KEY_BOOSTER_FUEL);
    case Type::BikeRankToken:
      return LocalizationHelper::Find(KEY_CURRENCY_BIKE_RANK_TOKEN);
    case Type::Bike:
      return LocalizationHelper::Find(KEY_NEW_BIKE);
    case Type::Clothing:
      return LocalizationHelper::Find("UNLOCK_TITLE_GEAR");
    case Type::Evopart:
    case Type::Undefined:
      break;
  }
  return KEY_UNDEFINED;
}

engine::Color LootboxCardData::TextColor() const {
  switch (type) {
    case Type::Currency:
      return UIBank::FindColor(Id());
    case Type::TechPoints:
      // Comes before the general case because this tree takes its colour from a different key than
      // its bank id.
      if (Id() == KEY_TECHPOINTS_KTM_1) return UIBank::FindColor("KTM_ORANGE");
      return BankIdOfTree(Id()).empty() ? kWhite : UIBank::FindColor(BankIdOfTree(Id()));
    case Type::Booster:
      return UIBank::FindColor(boosterType);
    case Type::Fuel:
      return UIBank::FindColor(KEY_BOOSTER_FUEL);
    case Type::BikeRankToken:
    case Type::Bike: {
      const BikeData* bike = BikeData::Find(Id());
      // Covers rank tokens too, which can be won for a bike that the player doesn't have yet.
      if (!Available(bike)) return kGrey;
      return bike->TechTree() ? bike->TechTree()->Color() : kWhite;
    }
    case Type::Clothing:
      return UIBank::FindColor(KEY_TYPE_UNLOCK_CLOTHING);
    default:
      return kWhite;
  }
}

// Bikes, rank tokens and clothing have no sprite and give an empty string; their picture comes
// from Texture().
std::string LootboxCardData::Sprite() const {
  switch (type) {
    case Type::Currency:
      return UIBank::FindSprite(Id());
    case Type::TechPoints:
      return UIBank::FindSprite(BankIdOfTree(Id()));
    case Type::Booster:
      return UIBank::FindSprite(BankIdOfBooster(boosterType));
    case Type::MentorToken:
      return TokenSprite(Id());
    case Type::Fuel:
      return UIBank::FindSprite(KEY_BOOSTER_FUEL);
    default:
      return "";
  }
}

// Currencies, tech points, boosters and fuel take their texture from the UI bank, the other
// supported types load theirs from a file. Null is a normal answer, and LootboxCard then hides its
// picture.
std::shared_ptr<engine::Texture> LootboxCardData::Texture() const {
  switch (type) {
    case Type::Currency:
      return FromBank(BankIdOfCurrency(Id()));
    case Type::TechPoints:
      return FromBank(BankIdOfTree(Id()));
    case Type::Booster:
      return FromBank(BankIdOfBooster(boosterType));
    case Type::Fuel:
      return FromBank(KEY_BOOSTER_FUEL);
    case Type::MentorToken:
      return FromFile(TokenSprite(Id()));
    case Type::BikeRankToken:
    case Type::Bike: {
      const BikeData* bike = BikeData::Find(Id());
      // Rank tokens show the same image as the bike they belong to.
      return bike ? FromFile(bike->BikeRewardImage()) : nullptr;
    }
    case Type::Clothing:
      return ClothingIcon(Id());
    default:
      return nullptr;
  }
}

std::shared_ptr<engine::Texture> LootboxCardData::ClothingIcon(std::string_view clothingId) {
  // Loads the file directly. It shares the path with ClothingIconsStreamer, but neither needs nor
  // fills the icons held there.
  return FromFile(IconOf(ClothingData::Find(clothingId)));
}

std::string LootboxCardData::Description() const {
  // Clothing with an unknown id is null here, passes the checks below and ends as undefined.
  const ClothingData* clothing = type == Type::Clothing ? ClothingData::Find(Id()) : nullptr;
  if (clothing) return clothing->LocalizedName();
  if (type == Type::MentorToken) return NPCCharacter::FindCharacter(Id()).LocalizedName();
  if (type == Type::Booster && !BankIdOfBooster(boosterType).empty())
    return LocalizationHelper::Find(BankIdOfBooster(boosterType) + "_DESCRIPTION");
  return KEY_UNDEFINED;
}

std::string LootboxCardData::AmountText() const {
  const BikeData* bike = type == Type::Bike ? BikeData::Find(Id()) : nullptr;
  // A bike card shows a name where others show a number. If the bike isn't found, the amount is
  // shown, which is 1 for the cards that CardsOf makes.
  return bike ? bike->LocalizedNickname() : std::to_string(Amount());
}

// Cards come out in the order of the blocks below, from currencies to clothing. Two currencies,
// one kind of mentor token and 3 fuel tokens make four cards, the last with the amount 3.
std::vector<LootboxCardData> LootboxCardData::CardsOf(const LootboxReward& reward) {
  std::vector<LootboxCardData> cards;
  auto add = [&cards](Type type, CardRewards rewards, std::string booster = "") {
    cards.push_back({type, std::move(rewards), nullptr, std::move(booster)});
  };
  for (const auto& [id, amount] : reward.currencies) add(Type::Currency, CardRewards::Create(id, amount));
  for (const auto& [id, amount] : reward.techPoints) add(Type::TechPoints, CardRewards::Create(id, amount));
  for (const ConvertableReward& tokens : reward.convertableRewards.mentorTokens)
    add(Type::MentorToken, CardRewards::Create(tokens));
  for (const ConvertableReward& tokens : reward.convertableRewards.bikeRankTokens)
    add(Type::BikeRankToken, CardRewards::Create(tokens));
  // The id goes in twice, as the reward's id and as boosterType, which is what the booster cases
  // above read.
  for (const auto& [id, count] : reward.boosters.oneShot)
    add(Type::Booster, CardRewards::Create(id, count), id);
  if (reward.boosters.fuelTokens > 0)
    add(Type::Fuel, CardRewards::Create(KEY_BOOSTER_FUEL, reward.boosters.fuelTokens));
  for (const std::string& id : reward.bikes) add(Type::Bike, CardRewards::Create(id, 1));
  // An unlock names a group and not a piece, so one unlock can make several cards, or none if no
  // clothing belongs to the group.
  for (const std::string& group : reward.unlocks)
    for (const ClothingData* clothing : DataContext::Current().tables->clothing->FindWithUnlockGroup(group))
      add(Type::Clothing, CardRewards::Create(clothing->id, 1));
  return cards;
}

}  // namespace game
