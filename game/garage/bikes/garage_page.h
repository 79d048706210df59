#pragma once

#include "game/garage/bikes/garage_bike_stats_panel.h"
#include "game/garage/bikes/garage_page_main_tabs.h"
#include "game/garage/bikes/upgrades/bike_upgrade_page.h"

namespace game {

// The tab "GARAGE": the player's bike on its stage, what it can do, the bikes that he has, and those that he
// could win.
class GaragePage : public MainViewPage, public IBikesList {
 public:
  // The stage's object. It also has the StudioLights of the workshop.
  static constexpr std::string_view COMBINER_TAG = "COMBINER_TARGET_GARAGE";
  FIELDS_OF(GaragePage, MainViewPage, bikeStatsPanel, bikeName, mainTabs, shelf, stageAboveShelf, stageTilt)
  ACTIONS_OF(MainViewPage, OnClick_OpenUpgrade)
  Ref<GarageBikeStatsPanel> bikeStatsPanel;
  Ref<engine::CanvasGroup> bikeName;  // makes room for the bike while the shelf is open
  Ref<GaragePageMainTabs> mainTabs;
  Ref<SwipeDrawer> shelf;
  engine::Vec3 stageAboveShelf;  // metres that the stage gives way to the open shelf
  float stageTilt = 0;           // degrees, so that its floor stays in sight

  static AvatarSet* CombinerTarget() { return FindCombinerTarget(COMBINER_TAG); }
  const BikeData* StreamedBike() const { return streamedBike_; }  // nothing calls it
  // Puts a bike on the stage, as it is painted now.
  void StreamBike(const BikeData* bike);

  void ShowUpgradeBike(const BikeData* bike);
  void OnClick_OpenUpgrade();
  // The player rides that bike from now on.
  void OnBikeChanged(const BikeData* bike, bool alignImmediately);
  void RefreshBikesList(bool bikeSkinChanged) override;

  void PreparePage() override;
  void InitializeCombiners() override;
  void OnFocusGained(Page* previous) override;
  void OnFocusLost() override;
  void OnFocusLostImmediate() override;
  void OnTransitionFinished() override;
  void OnFrame() override;

 private:
  engine::Routine task_FinishLoading();
  engine::Routine task_ShowSelectedItem(bool immediately);
  static void SwitchStage(bool on);
  static void SwitchLights(bool on);

  const BikeData* streamedBike_ = nullptr;
  const AvatarAssembly* streamedAssembly_ = nullptr;
};

}  // namespace game
