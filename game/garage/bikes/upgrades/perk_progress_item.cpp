/*
 * Fills one row that tells what a bike skin's perk has paid out. There are two ways in:
 * SetContent_Resource for perks that multiply a resource, and SetContent_FlatPerk for fixed
 * amounts, which has helpers for mentor and bike tokens. Both look up the perk first and leave the
 * row untouched if it is unknown. SetBasicInfo then sets the common look and hides the optional
 * parts, and the later steps switch on what they need.
 */
#include "game/garage/bikes/upgrades/perk_progress_item.h"

#include "game/data/bikes/bike_skins.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/npc_character.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(PerkProgressItem);

void PerkProgressItem::PayoutArea::SetContent(const std::string& tokenSprite, int amount) const {
  if (root) root->SetActive(true);
  if (tokenSymbol) {
    // An empty sprite means that the amount stands alone, without a symbol beside it.
    tokenSymbol->object().SetActive(!tokenSprite.empty());
    tokenSymbol->sprite = tokenSprite;
  }
  // Negative numbers bring their own sign: 5 gives "+5", 0 gives "+0" and -3 gives "-3".
  if (payoutLabel) payoutLabel->text = (amount >= 0 ? "+" : "") + std::to_string(amount);
}

void PerkProgressItem::SetBasicInfo(const BikeSkinPerkData& perk) {
  const Color color = perk.Color();
  // Halves the brightness of the perk's colour and moves its alpha halfway to opaque: a red of 0.8
  // becomes 0.4, an alpha of 0.4 becomes 0.7, and an alpha of 1 stays 1.
  if (backgroundImage)
    backgroundImage->color = {color.r * 0.5f, color.g * 0.5f, color.b * 0.5f, color.a + (1 - color.a) * 0.5f};
  if (perkIcon) {
    perkIcon->sprite = perk.Icon();
    perkIcon->color = color;
  }
  if (doublerText) doublerText->color = color;
  if (perkTitleLabel)
    perkTitleLabel->text =
        LocalizationHelper::Stylize(perk.LocalizedTitle(), LocalizationHelper::StylizeOption::AllCaps);
  // Clears what an earlier perk may have switched on in this row. It must run before the icon and
  // payout are set, or it would hide them again.
  for (const Ref<Object>& part : {iconArea.background, iconArea.lockOverlay, iconArea.payoutArea.root})
    if (part) part->SetActive(false);
  if (iconArea.icon) iconArea.icon->object().SetActive(false);
}

void PerkProgressItem::ShowIcon(const std::string& sprite, Color color) {
  if (!iconArea.icon) return;
  // An empty sprite hides the icon, so callers can pass on a missing one.
  iconArea.icon->object().SetActive(!sprite.empty());
  iconArea.icon->sprite = sprite;
  iconArea.icon->color = color;
}

std::string PerkProgressItem::GetPayoutReading(int amount) {
  // The amount as it stands inside a description, so 5 becomes a yellow "+5".
  return TextUtil::ColorizeText("+" + std::to_string(amount), UIBank::FindColor("HIGHLIGHT_YELLOW"));
}

void PerkProgressItem::SetContent_Resource(const std::string& perkId, int perkPayout) {
  const BikeSkinPerkData* perk = BikeSkinPerkData::Find(perkId);
  if (!perk) return;
  SetBasicInfo(*perk);
  if (perkDescriptionLabel)
    perkDescriptionLabel->text =
        TextUtil::ColorAccentTags(perk->LocalizedSimpleDescription(), UIBank::FindColor("HIGHLIGHT_YELLOW"));
  const PlayerData* player = DataContext::Current().player;
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  // Tech points look different for each tech tree, so the sprite comes from the tree of the
  // player's recent bike. If player, bike or tree is missing, the sprite is empty and the icon
  // stays hidden, though the payout is still shown.
  const TechTreeData* tree = bike ? bike->TechTree() : nullptr;
  const std::pair<const char*, std::string> icons[] = {
      {"MULTIPLY_TECH_POINTS", tree ? tree->TechPointsSprite() : ""},
      {"MULTIPLY_TECH_BOOST", UIBank::FindSprite(KEY_BOOSTER_CURRENCY_TECH_POINTS)},
      {"MULTIPLY_CASH_BOOST", UIBank::FindSprite(KEY_BOOSTER_CURRENCY_SOFT)},
      {"MULTIPLY_SOFT_CURRENCY", UIBank::FindSprite(KEY_CURRENCY_SOFT)},
      {"MULTIPLY_REPUTATION", UIBank::FindSprite("TROPHIES_ICON")}};
  for (const auto& [category, sprite] : icons) {
    // The categories in the table differ, so at most one row applies. A perk of another category
    // keeps its icon and payout hidden.
    if (perk->category != category) continue;
    ShowIcon(sprite);
    iconArea.payoutArea.SetContent("", perkPayout);
  }
}

void PerkProgressItem::SetContent_FlatPerk(const FlatPerkOutcome& perk) {
  using Category = FlatPerkOutcome::ItemCategory;
  const BikeSkinPerkData* data = BikeSkinPerkData::Find(perk.perkId);
  if (!data) return;
  SetBasicInfo(*data);
  const std::string reading = GetPayoutReading(perk.amount);
  switch (perk.DeserializeCategory()) {
    case Category::SoftCurrency:
    case Category::HardCurrency:
    case Category::StoreTokens:
      // The token id serves twice, as the key of the sprite and as the key of the name in the
      // description.
      ShowIcon(UIBank::FindSprite(perk.tokenId));
      if (perkDescriptionLabel)
        perkDescriptionLabel->text =
            TextUtil::CapitalizeWord(LocalizationHelper::Find(perk.tokenId)) + " " + reading;
      iconArea.payoutArea.SetContent("", perk.amount);
      break;
    case Category::Fuel:
      // Fuel gives its amount only in the description; the payout area stays hidden.
      ShowIcon(UIBank::FindSprite("FUEL_ICON"));
      if (perkDescriptionLabel)
        perkDescriptionLabel->text = LocalizationHelper::Format("PERK_PAYOUT_FUEL", {reading});
      break;
    case Category::MentorToken:
      // The two token kinds write their own description, icon and payout on top of the basic look
      // set above.
      return SetContent_MentorToken(perk);
    case Category::BikeToken:
      return SetContent_BikeToken(perk);
    case Category::Undefined:
      break;
  }
}

void PerkProgressItem::SetContent_MentorToken(const FlatPerkOutcome& perk) {
  const NPCCharacter mentor = NPCCharacter::FindCharacter(perk.tokenId);
  // The plural text starts at 2; an amount of 1 takes the singular.
  const char* key = perk.amount > 1 ? "PERK_PAYOUT_MENTOR_TOKENS_PL" : "PERK_PAYOUT_MENTOR_TOKENS";
  if (perkDescriptionLabel)
    perkDescriptionLabel->text =
        LocalizationHelper::Format(key, {GetPayoutReading(perk.amount), mentor.LocalizedName()});
  ShowIcon(mentor.Sprite(PortraitType::Token));
  // Tokens stand on a background, which the plain currencies go without.
  if (iconArea.background) iconArea.background->SetActive(true);
  iconArea.payoutArea.SetContent(UIBank::FindSprite(KEY_MENTOR_TOKEN_ICON), perk.amount);
}

void PerkProgressItem::SetContent_BikeToken(const FlatPerkOutcome& perk) {
  const BikeData* bike = BikeData::Find(perk.tokenId);
  // For an unknown bike the row keeps just the basic look, with icon and payout hidden.
  if (!bike) return;
  const char* key = perk.amount > 1 ? "PERK_PAYOUT_BIKE_TOKENS_PL" : "PERK_PAYOUT_BIKE_TOKENS";
  if (perkDescriptionLabel)
    perkDescriptionLabel->text = LocalizationHelper::Format(
        key, {GetPayoutReading(perk.amount), TextUtil::CapitalizeWord(bike->LocalizedNickname())});
  const PlayerData* player = DataContext::Current().player;
  // Without player data the bike counts as not owned.
  const bool owned = player && player->IsBikeAvailable(bike);
  // A bike that the player doesn't own yet is drawn at half brightness, under the lock.
  ShowIcon(bike->BikeRewardImage(), owned ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 1});
  if (iconArea.lockOverlay) iconArea.lockOverlay->SetActive(!owned);
  if (iconArea.background) iconArea.background->SetActive(true);
  iconArea.payoutArea.SetContent(UIBank::FindSprite(KEY_CURRENCY_BIKE_RANK_TOKEN), perk.amount);
}

}  // namespace game
