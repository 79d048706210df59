#pragma once

#include <functional>

#include "game/garage/bikes/upgrades/bike_upgrade_view.h"
#include "game/ui/page.h"

namespace game {

// Whoever shows the player's bikes behind the upgrade page.
class IBikesList {
 public:
  virtual void RefreshBikesList(bool bikeSkinChanged) = 0;

 protected:
  virtual ~IBikesList() = default;
};

// The upgrade view as a page of the menus. Fill it first, then show it:
//
//   auto* page = PagesStack::Find<BikeUpgradePage>("OVERLAY_BIKE_UPGRADE");
//   page->SetBikesList(this);
//   page->SetContent(bike);
//   page->Show();
class BikeUpgradePage : public Page, public IBikeUpgradeViewContext {
 public:
  FIELDS_OF(BikeUpgradePage, Page, bikeUpgradeView)
  Ref<BikeUpgradeView> bikeUpgradeView;

  void SetBikesList(IBikesList* bikesList) { bikesList_ = bikesList; }  // it outlives the page, or is none
  void SetContent(const BikeData* bike) { bike_ = bike; }
  void SetOnClosedListener(std::function<void()> closed) { handleClosed_ = std::move(closed); }

  void RefreshBikesList() override;
  void CloseView() override;
  engine::CanvasGroup* ViewCanvasGroup() override { return CanvasGroup(); }

  void PreparePage() override;
  void Hide() override;
  void OnBackButtonPressed() override;

 private:
  engine::Routine task_LaunchRankIntro();

  const BikeData* bike_ = nullptr;
  IBikesList* bikesList_ = nullptr;
  std::function<void()> handleClosed_;
};

}  // namespace game
