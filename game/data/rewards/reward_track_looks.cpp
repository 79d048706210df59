/*
 * Turns a reward track item into what a screen shows of it. Color, LocalizedTitle and Sprite each
 * switch on Goal() and read parameter as the id that this goal calls for: a league, a character, a
 * piece of clothing or a trail effect. Custom boxes and clothing with custom visuals take their
 * looks from numbered custom params instead. A title or sprite that can't be found comes out as an
 * empty string, so callers must be ready for one. FindItemLeagueColor stands apart: it colours a
 * score by the items around it.
 */
#include "game/data/data_constants.h"
#include "game/data/look_up.h"
#include "game/data/player/league.h"
#include "game/data/rewards/reward_track.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/riders/cosmetics.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/npc_databases.h"
#include "game/data/text.h"

// Title, colour and picture of a track's reward.
namespace game {

namespace {

using Item = RewardTrackItemBase;
using Goal = Item::GoalType;

// An absent param reads as an empty string. Where absence itself matters, HasCustomParam is asked
// instead.
std::string Param(const Item& item, int place) { return item.GetCustomParam(place).value_or(""); }

std::optional<NPCCharacter> CharacterIn(const Item& box) {
  const NPCCharacterEntry* entry = DataManager::NPCCharacterDatabase().Find(box.parameter);
  return entry ? std::optional(NPCCharacter::GetNewNPCCharacter(*entry)) : std::nullopt;
}

const LootboxVisualDefinition* LookOf(const Item& box) {
  return DataManager::LootboxVisualDefinitionDatabase().Find(box.type);
}

// A box with a parameter belongs to a character, whose name is filled into the badge text. If the
// character is unknown the title is empty, so no text with an unfilled gap is shown.
std::string BoxTitle(const Item& box) {
  const LootboxVisualDefinition* look = LookOf(box);
  std::string key = look ? look->BadgeTitle() : KEY_UNDEFINED;
  if (box.parameter.empty()) return Localize(key);
  std::optional<NPCCharacter> character = CharacterIn(box);
  return character ? Localize(key, {character->LocalizedName()}) : "";
}

std::string PlainBoxSprite(const Item& box) { return LookOf(box) ? LookOf(box)->sprite : ""; }

// The portrait of the character replaces the box's own picture. There is no falling back to that
// picture when the character is unknown.
std::string BoxSprite(const Item& box) {
  if (box.parameter.empty()) return PlainBoxSprite(box);
  std::optional<NPCCharacter> character = CharacterIn(box);
  return character ? character->Sprite(PortraitType::Small) : "";
}

std::string CustomBoxTitle(const Item& box) {
  std::string title = box.CustomLocalizedTitle();
  // The title is coloured before the other part is put in front, so each part keeps its own
  // colour. With "2x" as the unlocalized part and "Crate" as the title, the result reads "2x
  // Crate" in two colours.
  if (box.HasCustomParam(Item::CUSTOM_COLOR_INDEX)) title = Colorized(title, box.CustomColor());
  if (!box.HasCustomParam(Item::CUSTOM_UNLOCALIZED_TITLE_INDEX)) return title;
  return Colorized(box.CustomUnlocalizedTitle(), box.CustomSecondaryColor()) + " " + title;
}

}  // namespace

std::string Item::CustomLocalizedTitle() const { return LocalizeOr(Param(*this, CUSTOM_TITLE_INDEX), ""); }
std::string Item::CustomUnlocalizedTitle() const { return Param(*this, CUSTOM_UNLOCALIZED_TITLE_INDEX); }
engine::Color Item::CustomColor() const { return BankColor(Param(*this, CUSTOM_COLOR_INDEX)); }
engine::Color Item::CustomSecondaryColor() const { return BankColor(Param(*this, CUSTOM_SECONDARY_COLOR)); }

// A text key names an address for each language.
std::string Item::CustomImageUrl() const {
  // A slash marks the entry as an address, which is returned as it stands; an entry without one is
  // looked up as a text key. An unknown key gives an empty string.
  std::string entry = Param(*this, CUSTOM_IMAGE_URL_INDEX);
  return entry.find('/') != entry.npos ? entry : LocalizeOr(entry, "");
}

bool Item::WideItem() const {
  return Goal() == Goal::LootboxCustom && EqualIgnoringCase(Param(*this, CUSTOM_WIDTH_INDEX), "true");
}

// Sprite relies on this to leave the picture of a custom box empty when the image has to come from
// CustomImageUrl.
bool Item::NeedsDownloadedResource() const {
  return Goal() == Goal::UnlockClothingCustomVisuals ||
         (Goal() == Goal::LootboxCustom && HasCustomParam(CUSTOM_IMAGE_URL_INDEX));
}

engine::Color Item::Color() const {
  switch (Goal()) {
    case Goal::Rank:
      return League::Color(parameter);
    case Goal::UnlockClothingCustomVisuals:
      return BankColor(KEY_TYPE_UNLOCK_CLOTHING);
    case Goal::UnlockDaily:
      return BankColor("DAILY_CHALLENGE");
    case Goal::Lootbox:
    case Goal::LootboxCustom:
    case Goal::UnlockVictoryAnimation:
    case Goal::Undefined:
      // Boxes and victory animations have no colour in the bank; the all-zero colour stands for
      // none.
      return {0, 0, 0, 0};
    default:
      // For the remaining goals the type doubles as the colour's name in the bank, so a new type
      // needs an entry there.
      return BankColor(type);
  }
}

std::string Item::LocalizedTitle() const {
  switch (Goal()) {
    case Goal::Rank:
      return Localize("LEAGUE_LINES", {League::Name(parameter)});
    case Goal::Lootbox:
      return BoxTitle(*this);
    case Goal::LootboxCustom:
      return CustomBoxTitle(*this);
    case Goal::UnlockMentors:
    case Goal::UnlockTrick:
    case Goal::UnlockScrub:
    case Goal::UnlockDaily:
      return Localize(type);
    case Goal::UnlockClothing: {
      const ClothingData* clothing = ClothingData::Find(parameter);
      return clothing ? clothing->LocalizedName() : "";
    }
    case Goal::UnlockClothingCustomVisuals:
      return CustomLocalizedTitle();
    case Goal::UnlockTrailEffect: {
      const TrailEffectData* effect = TrailEffectData::FindEffectById(parameter);
      return effect ? Localize(effect->title) : "";
    }
    default:
      return "";
  }
}

std::string Item::Sprite() const {
  // Currencies are dealt with before the switch, by name: a type "GOLD" would ask the bank for
  // "GOLD_PILE".
  if (IsCurrency()) return BankSprite(type + "_PILE");
  switch (Goal()) {
    case Goal::Rank:
      return League::Sprite(parameter);
    case Goal::Lootbox:
      return BoxSprite(*this);
    case Goal::LootboxCustom:
      return NeedsDownloadedResource() ? "" : PlainBoxSprite(*this);
    case Goal::UnlockMentors:
    case Goal::UnlockTrick:
    case Goal::UnlockScrub:
    case Goal::UnlockDaily:
      return BankSprite(type);
    case Goal::UnlockTrailEffect: {
      const TrailEffectDefinition* look = DataManager::TrailEffectDatabase().Find(parameter);
      return look ? look->selectorIcon : "";
    }
    default:
      return "";
  }
}

// Expects items in ascending order of score, since the last one is taken as the top and the search
// runs down from it. With ranks at 0, 100, 500 and 1000, a score of 600 gets the colour of the
// rank at 500, 1000 that of the last rank, and 1001 the grandmaster colour.
engine::Color Item::FindItemLeagueColor(const std::vector<const Item*>& items, int score) {
  constexpr int kBronzeBelow = 100;
  if (score < kBronzeBelow) return BankColor("REP_BRONZE");
  if (!items.empty() && score > items.back()->score) return BankColor("REP_GRANDMASTER");
  // Runs from the last index down to 1, so the first item is never looked at. The test comes
  // before the decrement, which lets an empty list end the loop at once although place is
  // unsigned.
  for (size_t place = items.size(); place-- > 1;) {
    const Item& item = *items[place];
    // A rank whose parameter has no league key is passed over, and the search goes on to a lower
    // one.
    if (item.Goal() == Goal::Rank && item.score <= score && !League::Key(item.parameter).empty())
      return League::Color(item.parameter);
  }
  return {1, 1, 1, 1};
}

}  // namespace game
