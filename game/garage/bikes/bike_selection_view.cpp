/*
 * Builds a card per bike, marks the selected one and scrolls to it. A click on a card comes back
 * through OnBikeSelectionChanged, which moves the mark and tells the host. The first selection
 * happens in Initialize if the list is active, else in OnEnabled. The selected card's rectangle is
 * kept for later scrolling, so it's renewed whenever the selection changes.
 */
#include "game/garage/bikes/bike_selection_view.h"

#include "engine/core/routine.h"
#include "engine/ui/ui.h"
#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/foundation/scenes/add_row.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(BikeSelectionView);

void BikeSelectionView::Initialize(IBikeSelectionViewContext& context) {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  viewContext_ = &context;
  if (bikeContainer) bikeContainer->DestroyChildren();
  if (fixedBikeContainer) fixedBikeContainer->DestroyChildren();
  bikeSelectionItems_.clear();
  selectedBikeRectTransform_ = nullptr;

  const RaceEvent* race = RaceEvent::Current();
  const bool lent = RaceEvent::HasBikeOverride();
  // -1 means no tier. Only then, and with no bike lent, are the locked bikes added: a race of tier
  // 3 lists just what AvailableBikes(3) returns.
  const int tier = lent || !race ? -1 : race->BikeTier;
  std::vector<const BikeData*> bikes =
      lent ? std::vector{race->BikeOverride->bikeData} : player->AvailableBikes(tier);
  Object* container = FixedBikeLayout && fixedBikeContainer ? fixedBikeContainer.Get() : bikeContainer.Get();
  for (const BikeData* bike : bikes) AddCard(bike, false, *container);
  if (tier == -1 && !lent)
    for (const BikeData* bike : player->LockedBikes()) AddCard(bike, true, *container);

  // Last: the drawer makes as many columns as there are cards.
  if (swipeDrawer) {
    swipeDrawer->Context = this;
    swipeDrawer->scrollRect = scrollRect;
    swipeDrawer->gridLayout = bikeContainer->Find<GridLayout>();
    swipeDrawer->Realign();
  }
  // Selecting also lays out and scrolls the list, so for a hidden one it waits for OnEnabled.
  selectWhenShown_ = !IsActive();
  if (!selectWhenShown_) SelectRecentBike();
}

void BikeSelectionView::AddCard(const BikeData* bike, bool locked, Object& container) {
  if (!bike) return;
  BikeSelectionItem& card = AddRow(bikeSelectionItemPrototype, container, bike->id);
  card.Initialize(bike, this, locked, ShowMissionIcon(canShowMissionIcons), false);
  bikeSelectionItems_.emplace_back(card);
}

bool BikeSelectionView::ShowMissionIcon(bool allowed) {
  return allowed && RaceEvent::Current() && RaceEvent::Current()->GameMode == GameMode::PvpLadder;
}

bool BikeSelectionView::HighlightByDefault() {
  // A lent bike with fixed upgrades gets no highlight: its card stays unselected and has no
  // upgrade callback.
  return !(RaceEvent::HasBikeOverride() && RaceEvent::Current()->BikeOverride->upgrades);
}

void BikeSelectionView::SelectRecentBike() {
  if (HighlightByDefault())
    selectedBikeRectTransform_ = RefreshSelectedState(PlayerDataService::PlayerData()->RecentBike(), true);
  FocusToSelected();
}

void BikeSelectionView::OnEnabled() {
  // The exchange clears the flag, so showing the list again keeps the player's selection.
  if (std::exchange(selectWhenShown_, false)) SelectRecentBike();
}

// Goes through all cards, so that the earlier choice is deselected in the same pass; a null bike
// deselects every card.
UiRect* BikeSelectionView::RefreshSelectedState(const BikeData* bike, bool initialSelection) {
  UiRect* selected = nullptr;
  for (const Ref<BikeSelectionItem>& item : bikeSelectionItems_) {
    if (!item) continue;
    if (bike && item->BikeId() == bike->id) {
      item->Select([this] { viewContext_->OpenUpgradePopup(); }, initialSelection);
      selected = &UiRect::Of(item->object());
    } else {
      item->Deselect(initialSelection);
    }
  }
  return selected;
}

void BikeSelectionView::OnBikeSelectionChanged(const BikeData* bike) {
  // With a bike lent by the race, a pick counts only in Challenge mode.
  if (RaceEvent::HasBikeOverride() && RaceEvent::Current()->GameMode != GameMode::Challenge) return;
  selectedBikeRectTransform_ = RefreshSelectedState(bike, false);
  viewContext_->OnBikeChanged(bike);
}

void BikeSelectionView::OnDrawerStateChanged(bool) {
  if (selectedBikeRectTransform_ && scrollRect)
    ScrollRectExtension::Ext_FocusToChild(*scrollRect, *selectedBikeRectTransform_);
}

Routine BikeSelectionView::task_Focus() {
  co_await EndOfFrame();
  if (FixedBikeLayout || !selectedBikeRectTransform_ || !scrollRect) co_return;
  // The scroll position is taken from the card's rectangle, so the layout must be up to date
  // first.
  Ui::Layout(scrollRect->object());
  ScrollRectExtension::Ext_FocusToChild(*scrollRect, *selectedBikeRectTransform_);
}

void BikeSelectionView::RefreshBikeItem(const BikeData* bike, bool skinChanged) {
  for (const Ref<BikeSelectionItem>& item : bikeSelectionItems_)
    if (item && bike && item->BikeId() == bike->id) item->SetInfo(bike);
  // SetInfo has removed the frame and enabled the button again, so the selection is applied anew,
  // as an initial one, which sends no MoveDown to the other cards.
  selectedBikeRectTransform_ = RefreshSelectedState(PlayerDataService::PlayerData()->RecentBike(), true);
  if (skinChanged) viewContext_->OnBikeChanged(bike);
}

void BikeSelectionView::SetRankForFixedBike(const IBikeUpgrades& upgrades) {
  for (const Ref<BikeSelectionItem>& item : bikeSelectionItems_)
    if (item) item->SetRankByBikeUpgrades(upgrades);
}

void BikeSelectionView::SetMaxedOutRankForFixedBike() {
  for (const Ref<BikeSelectionItem>& item : bikeSelectionItems_)
    if (item) item->SetMaxedOutRank();
}

}  // namespace game
