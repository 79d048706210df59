/*
 * Shows a bike and carries out what its button calls for: buying, a trip to the garage or a hint
 * at what is missing. SetContent passes the popup to the button, which calls back one of three
 * methods; each closes the overlay before it goes on. A purchase then runs as a routine that
 * unlocks, buys, shows the new bike and finally runs the callback given with the content.
 */
#include "game/garage/bikes/getting/get_bike_popup.h"

#include "game/backend/player_data_service.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/ui/follow_redirect.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(GetBikePopup);
COMPONENT(GetBikeForTierPopup);

void GetBikePopup::SetContent(const BikeData* bike, std::function<void()> onPurchaseSuccess) {
  onPurchaseSuccess_ = std::move(onPurchaseSuccess);
  const TechTreeData* tree = bike->TechTree();
  if (bikeImage) bikeImage->sprite = bike->BikeSpecialImage();
  if (bikeModelLabel) bikeModelLabel->text = bike->LocalizedModelName();
  if (bikeNicknameLabel) bikeNicknameLabel->text = bike->LocalizedNickname();
  if (bikeNicknameLabel && tree) bikeNicknameLabel->color = tree->Color();
  if (manufacturerLogo && tree) manufacturerLogo->sprite = tree->ManufacturerSprite();
  getBikeButton->SetContent(bike, *this, AlwaysRedirectsToGarage());
}

void GetBikeForTierPopup::SetContent(const BikeData* bike, std::function<void()> onPurchaseSuccess) {
  GetBikePopup::SetContent(bike, std::move(onPurchaseSuccess));
  if (tierText) tierText->text = bike->TierRoman();
  if (tierBadge) tierBadge->color = bike->TierColor();
}

void GetBikePopup::OpenGarage(const BikeData* bike) {
  PageManager::CloseOverlay();
  // The bike's id travels with the redirect, and the garage's tabs find the tree to open by it.
  MenuRedirect::SetRedirect("GARAGE", MenuRedirect::Type::Tab, MenuRedirect::RedirectScene::MainMenu,
                            bike->id);
  FollowRedirect();
}

// ---------------------------------------------------------------- buying

void GetBikePopup::PurchaseBike(const BikeData* bike) {
  PageManager::CloseOverlay();
  task_PurchaseBike(bike);
}

Routine GetBikePopup::task_PurchaseBike(const BikeData* bike) {
  // For a bike already owned nothing is bought, and neither the unlock view nor the callback
  // follows.
  if (PlayerDataService::PlayerData()->IsBikeAvailable(bike)) co_return;
  co_await task_GetBike(*this, bike, ItemSource::GetBikePopup);
  BikeUnlockView::Show(bike, nullptr, {});
  if (onPurchaseSuccess_) onPurchaseSuccess_();
}

Routine GetBikePopup::task_GetBike(RunsOn, const BikeData* bike, ItemSource source) {
  // Lives in the routine's frame, so it spans both requests and ends with the routine.
  BusyScope busy;
  const TechTreeData* tree = bike->TechTree();
  // Tree and node must exist; the button offers a purchase only when they do. A node unlocked
  // earlier skips this request, while otherwise the purchase waits until the unlocking has come
  // back.
  if (!tree->IsNodeUnlocked(tree->FindNodeByUnlock(bike)))
    co_await Succeeded(PlayerDataService::SendUnlockBike(bike, "TechPoints", source));
  co_await Succeeded(PlayerDataService::SendPurchaseBike(bike, KEY_CURRENCY_SOFT, source));
}

// ---------------------------------------------------------------- too little to buy

void GetBikePopup::RedirectToShop(const BikeData* bike) {
  PageManager::CloseOverlay();
  const TechTreeData* tree = bike->TechTree();
  auto [currency, amount] = tree->FindNodeByUnlock(bike)->PurchasePrice();
  // The button comes here if cash or points are short, so enough cash means that the points are.
  // With a price of 500, 600 in cash leads to the points' popup and 400 to the shop, even if
  // points are short too.
  if (PlayerDataService::PlayerData()->GetCurrency(currency) >= amount) return ShowNotEnoughTechPopup(*tree);
  MessageBoxPopup::OfferShopFor(currency);
}

void GetBikePopup::ShowNotEnoughTechPopup(const TechTreeData& techTree) {
  std::string points = LocalizationHelper::Format("TECH_TREE_TECH_POINTS", {techTree.LocalizedName()});
  points = TextUtil::CreateNoBrString(TextUtil::ColorizeText(points, techTree.Color()));
  std::string text = LocalizationHelper::Format("NOT_ENOUGH_TECH_POINTS_DESCRIPTION", {points});
  MessageBoxPopup::Tell(LocalizationHelper::Format("SHOP_NOT_ENOUGH_CURRENCY_TITLE", {points}),
                        TextUtil::ColorAccentTags(text, UIBank::FindColor("HIGHLIGHT_YELLOW")));
}

}  // namespace game
