#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "game/garage/shop/content_text_container.h"
#include "game/ui/page.h"

namespace game {

struct TechTreeNode;

// "POPUP_PURCHASE": shows what an offer gives and costs, and asks before anything is paid. It buys nothing
// itself: OK runs the callback.
class PurchaseBoxPopup : public Page {
 public:
  struct PriceLayout {
    FIELDS(PriceLayout, root, icon, priceLabel)
    Ref<Object> root;
    Ref<Image> icon;
    Ref<Text> priceLabel;

    void SetContent(const std::string& currencyIcon, engine::Color color, const std::string& priceValue);
  };

  FIELDS_OF(PurchaseBoxPopup, Page, contentTextContainer, descriptionLabel, spacer, scaleCurve, infoButton,
            infoArrow, priceButton, background, glow, imageContainer, image, tintedImage, garageTexts,
            skinUnlockDescription, renderTargetContainer, replayButton, priceLayouts)
  ACTIONS_OF(Page, OnClick_Ok, OnClick_MoreInfo, OnClick_Replay)
  Ref<ContentTextContainer> contentTextContainer;
  Ref<Text> descriptionLabel;
  Ref<LayoutElement> spacer;  // its height opens and closes the description
  engine::Curve scaleCurve = engine::Curve::Linear({{0, 0}, {1, 1}});
  Ref<Object> infoButton, infoArrow;
  Ref<Image> priceButton, background, glow;
  Ref<Object> imageContainer;
  Ref<Image> image, tintedImage;
  std::vector<Ref<Object>> garageTexts;  // instead of prices: the bike can't be had yet
  Ref<Text> skinUnlockDescription;
  Ref<Object> renderTargetContainer, replayButton;  // a rider who shows an emote
  std::vector<PriceLayout> priceLayouts;            // the offer's own, cash and tech points

  // Both before Show. `priceString` is what the card has shown.
  void SetContent(const PurchasesItem& shopItem, const std::string& priceString, bool closeOnOk,
                  std::function<void()> okCallback);
  void SetContentForReroll(const std::string& priceString, bool closeOnOk, std::function<void()> okCallback,
                           const std::string& description);

  void OnClick_Ok();
  void OnClick_Close() override;
  void OnClick_MoreInfo();
  void OnClick_Replay();

 private:
  static constexpr float INFO_SCALE_TIME = 0.3f;  // seconds

  void Begin(bool closeOnOk, std::function<void()> okCallback, const std::string& info);
  void ShowPicture(const PurchasesItem& shopItem);
  void SetPrices(int count);
  void CreatePurchaseButton_Default(const PurchasesItem& shopItem, const std::string& priceString);
  void CreatePurchaseButton_BikeSkin(const PurchasesItem& shopItem, const std::string& priceString);
  engine::Routine task_scaleSpacer(float height, float alpha);
  void SetDescription(float height, float alpha);
  void SetWordsColor(engine::Color color);
  void TurnArrow();
  engine::Routine task_ShowRider();
  void HideRider();

  std::function<void()> cb_Ok;
  bool closeOnOk_ = true, descriptionOpen_ = false;
  std::string victoryAnimation_;
  engine::Routine scaling_, preview_;
};

}  // namespace game
