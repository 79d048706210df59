/*
 * Fills the settings page from the player's data and sends name and icon back together. Three
 * selectors hold the choices of symbol, foreground and background, and a touch on a colour tints
 * the symbols as a preview. Nothing reaches the player's data before OnClick_SaveProfile, which
 * reads the choices back from the selectors.
 */
#include "game/social/profile/player_settings_page.h"

#include "engine/ui/ui.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/social/profile/player_name_popup.h"
#include "game/ui/page_manager.h"

namespace game {

COMPONENT(PlayerSettingsPage);

void PlayerSettingsPage::OnStart() { playerNameInput->characterLimit = PLAYER_NAME_MAX_CHARACTERS; }

// Runs at each PreparePage. With "Ann" recorded, an unsaved "Bob" in the field survives as long as
// the data still says "Ann", and is replaced once it says "Cid".
void PlayerSettingsPage::Initialize() {
  const PlayerData* player = PlayerDataService::PlayerData();
  // Leaves initialized_ false, so the next opening tries again.
  if (!player) return;
  // Saving a new icon must not bring back a name that was changed elsewhere since.
  if (std::exchange(recordedName_, player->playerName) != player->playerName)
    playerNameInput->Set(player->playerName, false);
  // The selectors are filled once. Filling them again would reset choices that are not saved yet.
  if (initialized_) return;
  const ProfileDatabase& choices = DataManager::PlayerProfileDatabase();
  auto preview = [this] { PreviewColors(); };
  iconSelector->SetContent_PlayerIcons();
  foregroundColorSelector->SetContent_Colors(choices.foregroundColors, player->icon.foregroundColor.key,
                                             preview);
  backgroundColorSelector->SetContent_Colors(choices.backgroundColors, player->icon.backgroundColor.key,
                                             preview);
  // The tiles were only just added, so the layout is brought up to date before the scroll position
  // is set.
  Ui::Layout(object());
  scrollRect->SetVerticalPosition(1);
  initialized_ = true;
}

// Changes the look of the symbol tiles only. A selector without a chosen tile leaves their colour
// as it is.
void PlayerSettingsPage::PreviewColors() {
  if (const ProfileItemBase* color = foregroundColorSelector->SelectedItem())
    iconSelector->SetForegroundColors(color->ColorData().Color());
  if (const ProfileItemBase* color = backgroundColorSelector->SelectedItem())
    iconSelector->SetBackgroundColors(color->ColorData().Color());
}

void PlayerSettingsPage::OnClick_SaveProfile() {
  const PlayerData& player = *PlayerDataService::PlayerData();
  // An emptied field means that the name stays.
  const std::string name = playerNameInput->text.empty() ? player.playerName : playerNameInput->text;
  if (!PlayerNamePopup::Accepts(name)) return;
  // Works on a copy, so a part without a chosen tile keeps its present value and a refused name
  // has changed nothing.
  PlayerIcon icon = player.icon;
  if (const ProfileItemBase* item = iconSelector->SelectedItem()) icon.id = item->Id();
  if (const ProfileItemBase* item = foregroundColorSelector->SelectedItem())
    icon.foregroundColor = item->ColorData();
  if (const ProfileItemBase* item = backgroundColorSelector->SelectedItem())
    icon.backgroundColor = item->ColorData();
  PlayerDataService::SendSetPlayerProfile(name, icon);
  UIObservables::Refresh();
  PageManager::CloseOverlay();
}

}  // namespace game
