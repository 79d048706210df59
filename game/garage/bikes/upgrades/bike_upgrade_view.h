#pragma once

#include <functional>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "game/foundation/device/back_key.h"
#include "game/garage/bikes/bike_performance_panel.h"
#include "game/garage/bikes/bike_stage.h"
#include "game/garage/bikes/paint/skin_selector_panel.h"
#include "game/garage/bikes/upgrades/bike_upgrade_tab.h"
#include "game/garage/bikes/upgrades/part_upgrade_panel.h"
#include "game/garage/bikes/upgrades/rank_upgrade_panel.h"
#include "game/widgets/models/podium_input_controller.h"

namespace game {

// Who hosts an upgrade view: the garage, the choice of a bike before a race, the results of a lost one.
class IBikeUpgradeViewContext {
 public:
  virtual void RefreshBikesList() = 0;
  virtual void CloseView() = 0;  // the player has closed it
  // Unseen while the view fills itself; may be none.
  virtual engine::CanvasGroup* ViewCanvasGroup() = 0;

 protected:
  virtual ~IBikeUpgradeViewContext() = default;
};

// On a button that buys the shown step.
class BikeUpgradeButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(BikeUpgradeButton, shakeAnimator)
  ACTIONS(OnClick)
  Ref<Animator> shakeAnimator;
  void OnClick();
};

// Where a bike gets better: its parts, its rank and its paint, beside the bike itself on a turntable.
// Everything that is bought changes the player's record at once. The server hears of it when the view closes.
//
//   view->SetContent(bike, *this);      // the template is "garage/upgrade-view"
class BikeUpgradeView : public engine::Component,
                        public engine::ActionTarget,
                        public IAndroidBackButtonListener,
                        public IBikeSkinListener {
 public:
  FIELDS(BikeUpgradeView, stage, upgradeAnimator, performancePanel, upgradePanel, rankUpgradePanel,
         bikeNameLabel, bikeNicknameLabel, bikeTierLabel, tierBadge, skinSelectorPanel, rotateController,
         upgradeAnimationDelay)
  ACTIONS(OnClick_Close, OnClick_SkipAnimation, OnClick_SkipAnimationRank)
  Ref<BikeStage> stage;
  Ref<Animator> upgradeAnimator;  // triggers "Upgrade" and "UpgradeRank"
  Ref<BikePerformancePanel> performancePanel;
  Ref<PartUpgradePanel> upgradePanel;
  Ref<RankUpgradePanel> rankUpgradePanel;
  Ref<Text> bikeNameLabel, bikeNicknameLabel, bikeTierLabel;
  Ref<Graphic> tierBadge;
  Ref<SkinSelectorPanel> skinSelectorPanel;
  Ref<PodiumInputController> rotateController;
  float upgradeAnimationDelay = 0.3f;  // seconds until the panels show the next step

  void SetContent(const BikeData* bike, IBikeUpgradeViewContext& viewContext,
                  std::function<void()> closeCallback = {});
  const game::BikeData* BikeData() const { return bikeData_; }
  // Since it was opened: the paint job that the bike wears now, and whether something was upgraded.
  const BikeSkinData* NewBikeSkinData() const { return newBikeSkin_; }
  bool BikesUpgraded() const { return bikesUpgraded_; }

  void ActivateTab(UpgradeType tab);
  void SelectTab(UpgradeType tab);  // a touch on it
  void UpgradeBike(BikeUpgradeButton& button);
  void OnBikeSkinChanged(bool isPreview) override;
  static bool CanAfford(const game::BikeData& bike, const BikeUpgrade& step);

  void OnClick_Close();
  // For hosts that go without being asked by the view: ends previews, lights and the back key, and tells the
  // server. Does nothing when the view is closed.
  void Leave();
  void OnClick_SkipAnimation();
  void OnClick_SkipAnimationRank();

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { OnClick_Close(); }
  ~BikeUpgradeView() override;

 private:
  void RefreshTabs();
  void ShowPanelOf(UpgradeType tab, float delay);
  void Apply(UpgradeType type, bool free);
  void Changed();
  engine::Routine task_StreamBike(bool entrance);

  const game::BikeData* bikeData_ = nullptr;
  const BikeSkinData* newBikeSkin_ = nullptr;
  bool open_ = false, bikesUpgraded_ = false;
  UpgradeType currentTab_ = UpgradeType::Engine;
  std::function<void()> callbackOnClose_;
  IBikeUpgradeViewContext* viewContext_ = nullptr;  // it holds the view
  engine::Routine streaming_;
};

}  // namespace game
