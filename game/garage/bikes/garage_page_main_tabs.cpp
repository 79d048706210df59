/*
 * Switches the garage between the player's bikes and the tech trees. Initialize has to come first,
 * as it gives the views their page, which the garage view needs once activated. A change of tab
 * marks the new head, swaps the visible view, closes the one that goes and activates the other.
 */
#include "game/garage/bikes/garage_page_main_tabs.h"

#include "game/audio/ui_sounds.h"
#include "game/data/bikes/tech_tree.h"
#include "game/garage/bikes/garage_page.h"
#include "game/garage/bikes/garage_view.h"
#include "game/garage/bikes/getting/tech_tree_view.h"
#include "game/widgets/markers/simple_ui_states_resolver.h"

namespace game {

COMPONENT(GaragePageMainTabs);

GarageView* GaragePageMainTabs::GarageView() const {
  return dynamic_cast<game::GarageView*>(garageTab->View());
}

TechTreeView* GaragePageMainTabs::TechTreeView() const {
  return dynamic_cast<game::TechTreeView*>(techTreeTabKTM->View());
}

void GaragePageMainTabs::Initialize(GaragePage& page) {
  GarageView()->garagePage = &page;
  TechTreeView()->garagePage = &page;
  techTreeTabKTM->ShowAttentionMarker(SimpleUIStatesResolver::CanUnlockBikeForTechTree(TECH_TREE_ID_KTM));
  techTreeTabVVL->ShowAttentionMarker(SimpleUIStatesResolver::CanUnlockBikeForTechTree(TECH_TREE_ID_VVL));
}

void GaragePageMainTabs::ShowTabs(const GaragePageTab* active) {
  for (const Ref<GaragePageTab>* tab : {&garageTab, &techTreeTabKTM, &techTreeTabVVL})
    (*tab)->SetActive(tab->Get() == active);
  GarageView()->canvasGroup->SetVisible(active == garageTab);
  // Both trees are drawn by the one view, so either of their tabs shows it.
  TechTreeView()->canvasGroup->SetVisible(active != garageTab);
}

void GaragePageMainTabs::OnPageFocusGained(const std::optional<MenuRedirect::RedirectData>& redirectData) {
  const BikeData* bike = redirectData ? BikeData::Find(redirectData->extraParam) : nullptr;
  // A redirect wins over the tab that was open. Without one, or with a bike outside the trees, an
  // open tree is activated again; at the first visit, with no tab active yet, the garage tab is
  // taken.
  if (bike && bike->TechTree()) return ActivateTechTree(bike->TechTree()->id, bike->id);
  if (techTreeTabKTM->Active()) return TechTreeView()->OnViewActivated("");
  if (techTreeTabVVL->Active()) return TechTreeView()->OnViewActivated("");
  ShowTabs(garageTab.Get());
  GarageView()->OnViewActivated("");
}

void GaragePageMainTabs::ActivateTechTree(const std::string& techTreeId, const std::string& bikeId) {
  // Any id but KTM's falls to the other tree's tab.
  GaragePageTab* tab = (techTreeId == TECH_TREE_ID_KTM ? techTreeTabKTM : techTreeTabVVL).Get();
  ShowTabs(tab);
  tab->ShowAttentionMarker(false);
  GarageView()->OnViewClosed();
  // Set before the activation, as the shared view has to know which of the trees it is to show.
  TechTreeView()->techTreeId = techTreeId;
  TechTreeView()->OnViewActivated(bikeId);
}

void GaragePageMainTabs::ActivateGarage() {
  TechTreeView()->OnViewClosed();
  ShowTabs(garageTab.Get());
  GarageView()->OnViewActivated("");
}

void GaragePageMainTabs::OnClick_ActivateGarage() {
  UISounds::Play(AudioEnum::TabChange);
  ActivateGarage();
}

void GaragePageMainTabs::Open(const char* techTreeId) {
  UISounds::Play(AudioEnum::TabChange);
  ActivateTechTree(techTreeId, "");
}

}  // namespace game
