#pragma once

#include <vector>

#include "game/garage/bikes/bike_selection_item.h"
#include "game/widgets/lists/swipe_drawer_view_base.h"

namespace game {

// Who hosts a list of bikes.
class IBikeSelectionViewContext {
 public:
  virtual void OnBikeChanged(const BikeData* bike) = 0;  // the player has picked it
  virtual void OpenUpgradePopup() = 0;                   // for the bike that he has picked

 protected:
  virtual ~IBikeSelectionViewContext() = default;
};

// The player's bikes in a drawer: a row that scrolls sideways, or a grid once it is pulled up. Those that he
// could win follow, greyed. For a race that lends a bike there is only that one.
class BikeSelectionView : public SwipeDrawerViewBase, public ISwipeDrawerContext {
 public:
  FIELDS_OF(BikeSelectionView, SwipeDrawerViewBase, bikeSelectionItemPrototype, bikeContainer,
            fixedBikeContainer, canShowMissionIcons)
  Ref<BikeSelectionItem> bikeSelectionItemPrototype;
  Ref<Object> bikeContainer;       // a grid
  Ref<Object> fixedBikeContainer;  // for lent bikes; may be none
  bool canShowMissionIcons = false;
  bool FixedBikeLayout = false;

  void Initialize(IBikeSelectionViewContext& context);
  void OnBikeSelectionChanged(const BikeData* bike);
  // The selected card's rectangle, or null.
  engine::UiRect* RefreshSelectedState(const BikeData* bike, bool initialSelection);
  engine::UiRect* SelectedBikeRectTransform() const { return selectedBikeRectTransform_.Get(); }
  void FocusToSelected() { task_Focus(); }
  void RefreshBikeItem(const BikeData* bike, bool skinChanged);
  // For races on bikes with fixed upgrades.
  void SetRankForFixedBike(const IBikeUpgrades& upgrades);
  void SetMaxedOutRankForFixedBike();  // nothing calls it

  float TopMarginFudge() const override { return -17; }
  float BottomMarginFudge() const override { return 42; }
  void OnDrawerStateChanged(bool isOpened) override;
  void OnEnabled() override;

 private:
  void AddCard(const BikeData* bike, bool locked, engine::Object& container);
  void SelectRecentBike();
  static bool ShowMissionIcon(bool allowed);
  static bool HighlightByDefault();
  engine::Routine task_Focus();

  IBikeSelectionViewContext* viewContext_ = nullptr;  // it holds the view
  std::vector<Ref<BikeSelectionItem>> bikeSelectionItems_;
  Ref<UiRect> selectedBikeRectTransform_;
  bool selectWhenShown_ = false;  // the list was made while it was hidden
};

}  // namespace game
