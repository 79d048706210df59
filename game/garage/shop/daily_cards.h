#pragma once

#include "engine/animation/animator.h"
#include "game/dialogue/tutorial_button.h"
#include "game/garage/shop/ui_shop_item.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

// A deal of the day: sold once, and then it stays there as collected.
class UIShopDailyDealItem : public UIShopItem {
 public:
  FIELDS_OF(UIShopDailyDealItem, UIShopItem, tutorialButton, titleIconImage, collectedLabel)
  Ref<TutorialButton> tutorialButton;
  Ref<Image> titleIconImage;
  Ref<Object> collectedLabel;

  void Initialize(const PurchasesItem& item) override;
  void OnClick_BuyItem() override;
  void OnCreated() override;

 protected:
  void SetupTitle() override;
  void OnPurchaseEnded() override;

 private:
  const PurchasesItem* SetTutorial(const PurchasesItem& item);
  void SetVisualState();

  bool ftueInProgress_ = false;
  std::string originalId_;  // of the item that the lesson's present stands for
};

// Base of the cards that are paid with a rewarded video.
class VideoPaidItem : public UIShopItem {
 protected:
  // The goods come when this one video was watched to its end. Whoever skips it may try again.
  engine::Routine task_WatchVideo();
  virtual void OnVideoSkipped() {}
  // What is left of the day's videos, once the server has told it.
  engine::Routine task_TakeNewCatalogue();
  static const PurchasesItem* VideoOffer();  // null when it isn't for sale, or sold out
};

// The sponsor's box: free once a day, and then again for a video.
class UIShopSponsorBoxItem : public VideoPaidItem {
 public:
  using Type = AnalyticsHit::SponsorBoxState;
  static constexpr std::string_view FREE_BOX_ID = "reward.daily.box";
  FIELDS_OF(UIShopSponsorBoxItem, UIShopItem, freeButton, adButton, naButton, freeColor, adColor, naColor,
            tutorialButton)
  Ref<Object> freeButton, adButton, naButton;
  engine::Color freeColor, adColor, naColor;
  Ref<TutorialButton> tutorialButton;

  void Initialize(const PurchasesItem& item) override;
  void OnClick_BuyItem() override;
  void OnCreated() override;
  void OnDisabled() override;
  void OnEnabled() override;

 protected:
  void SetupTitle() override;
  void OnPurchaseEnded() override;

 private:
  Type FindType() const;
  void ListenToAdAvailability(bool listen);
  void ShowGenericNotAvailablePopup();
  engine::Routine task_WaitForAdService();

  Type type_ = Type::NotAvailable;
  bool ftueBoxClaimed_ = false;
  engine::Routine waiting_;
};

// The same video offer where no block of the shop stands: it sleeps until there is a video.
class UIShopMenuAdItem : public VideoPaidItem {
 public:
  FIELDS_OF(UIShopMenuAdItem, UIShopItem, canvasGroup, animator, button, claimButton)
  ACTIONS_OF(UIShopItem, OnClick_WatchAd)
  Ref<CanvasGroup> canvasGroup;
  Ref<Animator> animator;  // with a switch "Enabled"
  Ref<Button> button;
  Ref<Object> claimButton;

  void Initialize(const PurchasesItem& item) override;
  void OnClick_WatchAd();
  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  void OnPurchaseEnded() override;
  void OnVideoSkipped() override { OnEnabled(); }

 private:
  void Activate(bool enable);
  engine::Routine task_Initialize();
  engine::Routine initializing_;
};

}  // namespace game
