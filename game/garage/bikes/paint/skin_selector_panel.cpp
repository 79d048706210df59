/*
 * Shows the paint jobs of a bike in a row and keeps bike, row, price and perks in step with the
 * one touched. SetContent must run first: it stores the bike and the listener and builds the row.
 * A touch goes to OnSkinSelected, which tries on a locked skin or puts on an owned one, and
 * Refresh then lets each item read its state again. A purchase comes back from the price widget
 * through OnSkinPurchased and takes the same two steps.
 */
#include "game/garage/bikes/paint/skin_selector_panel.h"

#include "engine/core/routine.h"
#include "engine/ui/ui.h"
#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/bike_unlock_view.h"

namespace game {

COMPONENT(SkinSelectorItem);
COMPONENT(SkinSelectorPanel);

// ---------------------------------------------------------------- one paint job

void SkinSelectorItem::SetContent(const BikeSkinData& skin, SkinSelectorPanel& panel) {
  skinData_ = &skin;
  selectorPanel_ = &panel;
  if (label) label->text = skin.LocalizedName();
  if (picture) picture->sprite = skin.Image();
  Refresh();
}

void SkinSelectorItem::Refresh() {
  bool locked = skinData_->Locked();
  if (lockSymbol) lockSymbol->SetActive(locked);
  if (locked) {
    bool tried = BikeSkinData::IsPreviewed(skinData_);
    return ShowState(tried, "SKIN_PREVIEW", tried ? buttonColorPreview : buttonColorDefault, textColorLocked);
  }
  // While another skin is tried on, the saved one doesn't count as worn. Its button therefore
  // stays active, and a touch on it ends the preview.
  bool worn = !BikeSkinData::PreviewActive() && skinData_->IsSelected();
  ShowState(worn, "SKIN_SELECTED", worn ? buttonColorSelected : buttonColorDefault,
            worn ? textColorSelected : textColorAvailable);
}

void SkinSelectorItem::ShowState(bool chosen, const char* caption, Color face, Color text) {
  // The chosen item can't be touched again until another one takes its place.
  if (button) button->interactable = !chosen;
  if (selectedObject) selectedObject->SetActive(chosen);
  if (selectedText) selectedText->text = LocalizationHelper::Find(caption);
  if (buttonFace) buttonFace->color = face;
  if (label) label->color = text;
}

void SkinSelectorItem::OnClick() {
  if (selectorPanel_) selectorPanel_->OnSkinSelected(*skinData_);
}

// ---------------------------------------------------------------- all of them

void SkinSelectorPanel::SetContent(const BikeData* bike, IBikeSkinListener& upgradeView) {
  buttonsContainer->DestroyChildren();
  bikeData_ = bike;
  upgradeView_ = &upgradeView;
  const PlayerData* player = PlayerDataService::PlayerData();
  std::vector<const BikeSkinData*> skins = BikeSkinData::FindSkinsForBike(bike);
  // Hidden without a player, without the bike or without skins. Past the return below, player
  // isn't null.
  bool offered = player && player->IsBikeAvailable(bike) && !skins.empty();
  object().SetActive(offered);
  if (!offered) return;
  for (const BikeSkinData* skin : skins)
    AddRow(buttonPrototype, *buttonsContainer, skin->id).SetContent(*skin, *this);
  // Undoes the block that a purchase sets, in case the panel is filled again before the unlock
  // view calls back.
  if (input) input->interactable = true;
  const BikeSkinData* selected = player->GetSelectedSkin(bike);
  purchaseWidget->Initialize(selected, *this);
  perksWidget->SetContent(bike, selected);
  task_CheckScrollRect();
}

// A row that fits stays where it is.
Routine SkinSelectorPanel::task_CheckScrollRect() {
  // Waits a frame after the row was filled before it is laid out and measured.
  co_await NextFrame();
  Ui::Layout(object());
  scrollRect->SetHorizontalPosition(0);
  // A row 900 wide in a view of 600 can be scrolled, one of 500 can't.
  scrollRect->SetEnabled(scrollRect->content->Size().x > scrollRect->View().Size().x);
}

void SkinSelectorPanel::OnSkinSelected(const BikeSkinData& skin) {
  PlayerData* player = PlayerDataService::PlayerData();
  if (!player || !player->bikes.Contains(bikeData_->id)) return;
  // A locked skin becomes only a preview: the selectedSkin of the bike's track isn't touched, so
  // the player's own choice is kept.
  if (skin.Locked()) {
    BikeSkinData::SetAsPreview(bikeData_, &skin);
    upgradeView_->OnBikeSkinChanged(true);
  } else {
    SetSkin(skin);
  }
  Refresh(skin);
}

void SkinSelectorPanel::SetSkin(const BikeSkinData& skin) {
  // Previews go first. With one still active, Refresh would show no item as worn.
  BikeSkinData::ClearPreviews();
  if (BikeTrack* track = PlayerDataService::PlayerData()->bikes.Find(bikeData_->id))
    track->selectedSkin = skin.id;
  upgradeView_->OnBikeSkinChanged(false);
}

void SkinSelectorPanel::Refresh(const BikeSkinData& skin) {
  // All items are read again, because a touch changes two of them: the one that was chosen and the
  // one that is now.
  for (SkinSelectorItem* item : buttonsContainer->FindAllInChildren<SkinSelectorItem>(true)) item->Refresh();
  purchaseWidget->SetContent(&skin);
  perksWidget->SetContent(bikeData_, &skin);
}

void SkinSelectorPanel::OnSkinPurchased(const BikeSkinData& skin) {
  // Sets the skin before the repaint, since the items read the saved choice and the previews.
  SetSkin(skin);
  Refresh(skin);
  // The row takes no touches until the unlock view calls back.
  if (input) input->interactable = false;
  // Captures a Ref instead of the bare pointer, because the panel may be gone by the time the
  // callback runs. It is checked there before use.
  BikeUnlockView::Show(bikeData_, &skin, [panel = Ref<SkinSelectorPanel>(this)] {
    if (panel && panel->input) panel->input->interactable = true;
  });
}

}  // namespace game
