#pragma once

#include <optional>
#include <string>

#include "game/data/data_constants.h"
#include "game/garage/bikes/garage_page_tab.h"
#include "game/ui/menu_redirect.h"
#include "game/widgets/lists/swipe_drawer.h"

namespace game {

class GarageView;
class TechTreeView;

// The garage's own tabs: the player's bikes, and the two tech trees, which share one view.
class GaragePageMainTabs : public engine::Component, public engine::ActionTarget {
 public:
  static constexpr const char *TECH_TREE_ID_KTM = KEY_TECHPOINTS_KTM_1,
                              *TECH_TREE_ID_VVL = KEY_TECHPOINTS_UNBRANDED_2;
  FIELDS(GaragePageMainTabs, garageTab, techTreeTabKTM, techTreeTabVVL)
  ACTIONS(OnClick_ActivateGarage, OnClick_ActivateTechKTM, OnClick_ActivateTechTreeVVL)
  Ref<GaragePageTab> garageTab, techTreeTabKTM, techTreeTabVVL;

  void Initialize(GaragePage& page);
  // A redirect that names a bike opens its tree.
  void OnPageFocusGained(const std::optional<MenuRedirect::RedirectData>& redirectData);
  void ActivateTechTree(const std::string& techTreeId, const std::string& bikeId);
  void ActivateGarage();
  void OnClick_ActivateGarage();
  void OnClick_ActivateTechKTM() { Open(TECH_TREE_ID_KTM); }
  void OnClick_ActivateTechTreeVVL() { Open(TECH_TREE_ID_VVL); }

  game::GarageView* GarageView() const;
  game::TechTreeView* TechTreeView() const;

 private:
  void Open(const char* techTreeId);
  void ShowTabs(const GaragePageTab* active);
};

}  // namespace game
