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
    engine::Ref<engine::Object> root;
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> priceLabel;

    void SetContent(const std::string& currencyIcon, engine::Color color, const std::string& priceValue);
  };

  FIELDS_OF(PurchaseBoxPopup, Page, contentTextContainer, descriptionLabel, spacer, scaleCurve, infoButton,
            infoArrow, priceButton, background, glow, imageContainer, image, tintedImage, garageTexts,
            skinUnlockDescription, renderTargetContainer, replayButton, priceLayouts)
  ACTIONS_OF(Page, OnClick_Ok, OnClick_MoreInfo, OnClick_Replay)
  engine::Ref<ContentTextContainer> contentTextContainer;
  engine::Ref<engine::Text> descriptionLabel;
  engine::Ref<engine::LayoutElement> spacer;  // its height opens and closes the description
  engine::Curve scaleCurve = engine::Curve::Linear({{0, 0}, {1, 1}});
  engine::Ref<engine::Object> infoButton, infoArrow;
  engine::Ref<engine::Image> priceButton, background, glow;
  engine::Ref<engine::Object> imageContainer;
  engine::Ref<engine::Image> image, tintedImage;
  std::vector<engine::Ref<engine::Object>> garageTexts;  // instead of prices: the bike can't be had yet
  engine::Ref<engine::Text> skinUnlockDescription;
  engine::Ref<engine::Object> renderTargetContainer, replayButton;  // a rider who shows an emote
  std::vector<PriceLayout> priceLayouts;                            // the offer's own, cash and tech points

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
