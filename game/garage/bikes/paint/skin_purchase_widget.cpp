/*
 * Offers a locked paint job for gold, store tokens or either, and sends the purchase. The widget's
 * SetContent sees from the skin's prices which buttons to show and fills them. A button passes its
 * mode to the widget above it and shakes when the answer is false. After a purchase the panel is
 * told, and it puts the paint on the bike.
 */
#include "game/garage/bikes/paint/skin_purchase_widget.h"

#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/bikes/paint/skin_selector_panel.h"
#include "game/ui/ui_bank.h"
#include "game/widgets/helpers/shake.h"

namespace game {

COMPONENT(SkinPurchaseButton);
COMPONENT(SkinPurchaseWidget);

void SkinPurchaseButton::SetContent(const BikeSkinData& skin, PurchaseMode mode) {
  purchaseMode_ = mode;
  std::string currency = BikeSkinData::GetCurrencyKey(mode);
  // Only the token price carries a discount label. With gold the value is 0, which hides the area.
  int discount = mode == PurchaseMode::StoreTokens ? skin.DiscountPercentage() : 0;
  if (discountArea) discountArea->SetActive(discount > 0);
  if (discountLabel)
    discountLabel->text = LocalizationHelper::Format("SHOP_DISCOUNT_PERCENTAGE", {std::to_string(discount)});
  if (priceSymbol) priceSymbol->sprite = UIBank::FindSprite(currency);
  if (!priceLabel) return;
  // This text is also the record of the price that the player saw: PurchaseSkin compares it with
  // the current one.
  priceLabel->text = std::to_string(skin.PriceToPay(currency));
  priceLabel->color = UIBank::FindColor(skin.CanAfford(currency) ? currency : "NOTIFY_RED");
}

void SkinPurchaseButton::OnClick() {
  auto* widget = object().FindInParents<SkinPurchaseWidget>();
  if (widget && !widget->PurchaseSkin(purchaseMode_)) Shake(shakeAnimator);
}

void SkinPurchaseWidget::Initialize(const BikeSkinData* skin, SkinSelectorPanel& panel) {
  skinSelectorPanel_ = &panel;
  SetContent(skin);
}

void SkinPurchaseWidget::SetContent(const BikeSkinData* skin) {
  // Null leaves the widget as it was, with the skin it had before.
  if (!skin) return;
  skinData_ = skin;
  bool gold = skin->price.Contains(KEY_CURRENCY_HARD);
  // A token price counts only while the store's flag is on. A skin with both prices then shows
  // gold alone, without the word between them, and one with only a token price hides the widget.
  bool tokens = skin->price.Contains(KEY_CURRENCY_STORE_TOKENS) && Flags::IsFlagEnabled(Flags::TokenStore);
  object().SetActive(skin->Locked() && (gold || tokens));
  tokensButton->object().SetActive(tokens);
  goldButton->object().SetActive(gold);
  if (orLabel) orLabel->SetActive(gold && tokens);
  if (tokens) tokensButton->SetContent(*skin, PurchaseMode::StoreTokens);
  if (gold) goldButton->SetContent(*skin, PurchaseMode::Currency);
}

bool SkinPurchaseWidget::PurchaseSkin(PurchaseMode mode) {
  // True although nothing is bought, so that the button doesn't shake.
  if (!skinData_ || !skinData_->Locked()) return true;  // a second touch before the widget went
  const std::string currency = BikeSkinData::GetCurrencyKey(mode);
  const SkinPurchaseButton& button = mode == PurchaseMode::StoreTokens ? *tokensButton : *goldButton;
  // If the label says 80 and the price is now 100, the texts differ: the buttons are filled again
  // and nothing is sent. The next touch compares 100 with 100 and goes on.
  if (button.priceLabel && button.priceLabel->text != std::to_string(skinData_->PriceToPay(currency))) {
    SetContent(skinData_);  // the shop's offer has ended under his eyes: first he reads the new price
    return false;
  }
  if (!skinData_->CanAfford(currency)) return false;
  UISounds::Play(AudioEnum::TechtreePurchaseBike);
  PlayerDataService::SendPurchaseSkin(skinData_, mode, ItemSource::Garage);
  // Told only after the purchase was sent, because the panel selects the skin and repaints its row
  // from the data.
  if (skinSelectorPanel_) skinSelectorPanel_->OnSkinPurchased(*skinData_);
  UIObservables::Refresh();
  return true;
}

}  // namespace game
