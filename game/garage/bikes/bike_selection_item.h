/*
 * Holds what a bike's card needs between calls: the bike, the options it was set up with and what
 * clicks may do. Initialize comes first, since SetInfo reads the stored options; Select and
 * Deselect then follow the choice made by the list.
 */
#pragma once

#include <functional>
#include <optional>

#include "engine/animation/animator.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/goals/event_data.h"
#include "game/garage/bikes/upgrades/rank_bar.h"

namespace game {

// Only declared, because the view's header includes this one.
class BikeSelectionView;
struct TechTreeData;

// The card of a bike, in the garage's list and alone on other screens.
class BikeSelectionItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(BikeSelectionItem, button, bottomAnimator, frameSelected, bikeNameText, bikeNickNameText,
         bikeTrophiesText, bikePowerText, bikeTierText, bikeImage, contentCanvasGroup, tierBadge, rankBar,
         trophiesBadge, powerBadge, powerHeader, lockImage, missionIcon)
  ACTIONS(OnClick_Select, OnClick_Upgrade)
  Ref<Button> button;
  Ref<Animator> bottomAnimator;
  Ref<Object> frameSelected;
  Ref<Text> bikeNameText, bikeNickNameText, bikeTrophiesText, bikePowerText, bikeTierText;
  Ref<Image> bikeImage;
  Ref<CanvasGroup> contentCanvasGroup;
  Ref<Graphic> tierBadge;
  Ref<RankBar> rankBar;
  Ref<Object> trophiesBadge, powerBadge;
  Ref<Graphic> powerHeader;
  Ref<Object> lockImage, missionIcon;

  // `view` is none where the card stands alone. A fixed set-up is an event's bike.
  void Initialize(const BikeData* bike, BikeSelectionView* view, bool locked, bool showMissionIcon,
                  bool hideStats, std::optional<FixedBikeSetup> fixedBikeSetup = {});
  // Keeps the options from Initialize. Null blanks the card and disables its button, but doesn't
  // deactivate the object.
  void SetInfo(const BikeData* bike);
  void SetRankByBikeUpgrades(const IBikeUpgrades& upgrades) { rankBar->SetRank(upgrades); }
  void SetMaxedOutRank() { rankBar->SetMaxedOutRank(); }
  void HideRankBar() { rankBar->SetActive(false); }

  // The callback runs on OnClick_Upgrade and lasts until Deselect or the next Select.
  void Select(std::function<void()> upgradeCallback, bool initialSelection);
  void Deselect(bool initialSelection);
  void OnClick_Select();
  void OnClick_Upgrade();

  const BikeData* Bike() const { return bikeData_; }
  std::string BikeId() const { return bikeData_ ? bikeData_->id : ""; }
  const TechTreeData* TechTree() const;

 private:
  void ShowStatistics();
  void ToggleActive(bool active, bool initialSelection);

  const BikeData* bikeData_ = nullptr;
  // When set, it takes the place of the race's own lent bike.
  std::optional<FixedBikeSetup> fixedBikeSetup_;
  Ref<BikeSelectionView> view_;
  // The last two are worked out by SetInfo, not passed in: a lent bike isn't selectable, and fixed
  // levels rule out upgrades.
  bool locked_ = false, selected_ = false, selectable_ = false, upgradeable_ = false;
  bool showMissionIcon_ = false, hideStats_ = false;
  std::function<void()> upgradeCallback_;
};

}  // namespace game
