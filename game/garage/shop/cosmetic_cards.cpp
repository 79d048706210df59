/*
 * Fills the shop's cards for clothes, trail effects, victory animations and token conversions.
 * Each Initialize begins with Offer(item) and then puts its own texts and pictures on the card.
 * Helpers that also run later, or without the argument, read shopItem, so they count on it being
 * set by then. The first three cards mark what the player has as owned; the last shows his tech
 * points instead, and writes them again when it is enabled and when a purchase ends.
 */
#include "game/garage/shop/cosmetic_cards.h"

#include <algorithm>

#include "game/backend/player_data_service.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/riders/cosmetic_tracks.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/garage/bikes/getting/get_bike_popup.h"
#include "game/garage/lootboxes/clothing_icons_streamer.h"
#include "game/services/purchases_service.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(UIShopItemOutfit);
COMPONENT(UIShopItemTrailEffect);
COMPONENT(UIShopItemVictoryAnimation);
COMPONENT(UIShopItemTokenConversion);

// ---------------------------------------------------------------- clothes

void UIShopItemOutfit::Initialize(const PurchasesItem& item) {
  Offer(item);
  const PlayerData* player = PlayerDataService::PlayerData();
  const ClothingData* clothing = item.contents.gear ? ClothingData::Find(item.contents.gear->id) : nullptr;
  // With no gear in the offer, an unknown id or no player, the card stays as Offer left it.
  if (!clothing || !player) return;
  face().titleLabel->text = clothing->LocalizedName();
  face().descriptionLabel->text = clothing->LocalizedGroupName();
  const bool male = player->SelectedGender() == ClothingData::Gender::Male;
  const auto& worn = clothing->ForGender(male ? ClothingData::Gender::Male : ClothingData::Gender::Female);
  // A piece may have no version for the rider's gender; then the picture isn't replaced.
  if (worn) ShowPicture(ClothingIconsStreamer::IconPath(worn->icon));
  if (IsClothingOwned(clothing))
    SetAsOwned();
  else
    face().newOfferBadge->SetActive(item.newOffer);
}

// ---------------------------------------------------------------- trails

void UIShopItemTrailEffect::Initialize(const PurchasesItem& item) {
  Offer(item);
  face().titleLabel->text = item.LocalizedPopupDescription();
  SetupImages();
  face().newOfferBadge->SetActive(item.newOffer);
  // Comes after the badge is set, so that the owned state has the last word on the card's looks.
  if (item.contents.trailEffect && IsEffectOwned(item.contents.trailEffect->id)) SetAsOwned();
}

void UIShopItemTrailEffect::SetupImages() {
  const auto& effect = shopItem.contents.trailEffect;
  const TrailEffectDefinition* look = effect ? DataManager::TrailEffectDatabase().Find(effect->id) : nullptr;
  // Without a definition or an icon both images are left untouched.
  if (!look || look->shopItemIcon.empty()) return;
  ShowPicture(look->shopItemIcon);
  tintedImage->sprite = look->shopItemIcon;
  tintedImage->color = look->iconColor;
  // Both images carry the same icon, and useColor decides which one is seen: the tinted one if it
  // is set, the plain one otherwise. Switching both each time keeps them from being shown
  // together.
  tintedImage->object().SetActive(look->useColor);
  face().itemImage->object().SetActive(!look->useColor);
}

// ---------------------------------------------------------------- victory moves

void UIShopItemVictoryAnimation::Initialize(const PurchasesItem& item) {
  Offer(item);
  face().titleLabel->text = item.LocalizedPopupDescription();
  face().descriptionLabel->text = LocalizationHelper::Find("SHOP_ITEM_VICTORY_ANIMATION_DESCRIPTION");
  const auto& animation = item.contents.victoryAnimation;
  if (const auto* look = animation ? DataManager::VictoryAnimationDatabase().Find(animation->id) : nullptr)
    ShowPicture(look->shopItemIcon);
  face().newOfferBadge->SetActive(item.newOffer);
  // Called by hand because the check needs the offer, which a card enabled before it was filled
  // didn't have yet.
  OnEnabled();
}

// The player may have got it elsewhere since.
void UIShopItemVictoryAnimation::OnEnabled() {
  const auto& animation = shopItem.contents.victoryAnimation;
  if (animation && IsAnimationOwned(animation->id)) SetAsOwned();
}

// ---------------------------------------------------------------- tokens

void UIShopItemTokenConversion::Initialize(const PurchasesItem& item) {
  Offer(item);
  SetupIcon();
  const Color color = UIBank::FindColor(item.priceData.currencyKey);
  // The title is the number of store tokens that the player gets, not the price.
  face().titleLabel->text = std::to_string(item.contents.currencies.Get(KEY_CURRENCY_STORE_TOKENS));
  face().descriptionLabel->text = TextUtil::ColorAccentTags(LocalizationHelper::Find(item.label), color);
  // Icon and colour both come from the currency of the price, so the count of owned points matches
  // the accents in the description.
  ownedIcon->sprite = UIBank::FindSprite(item.priceData.currencyKey);
  ownedIcon->color = ownedText->color = color;
  ShowOwned();
}

const TechTreeData* UIShopItemTokenConversion::Tree() const {
  // The currency key names a tech tree only when the price is in tech points, so the type is
  // tested before the lookup. Callers take null to mean that there are no points to show or to
  // check.
  const bool takesPoints = shopItem.PriceType() == PurchasesItem::PriceTypeEnum::TechPoints;
  return takesPoints ? TechTreeData::Find(shopItem.priceData.currencyKey) : nullptr;
}

void UIShopItemTokenConversion::ShowOwned() {
  const TechTreeData* tree = Tree();
  owned->SetActive(tree != nullptr);
  if (tree) ownedText->text = std::to_string(tree->TechPoints());
}

void UIShopItemTokenConversion::OnClick_BuyItem() {
  const TechTreeData* tree = Tree();
  // Too few points lead to a popup instead of the purchase: at a price of 50, a player with 49
  // gets the popup, and one with 50 goes on to buy. Without a tree the check is skipped and the
  // base class handles the click alone.
  if (tree && tree->TechPoints() < shopItem.priceData.priceUnitValue)
    return GetBikePopup::ShowNotEnoughTechPopup(*tree);
  UIShopItem::OnClick_BuyItem();
}

}  // namespace game
