/*
 * Lets the player change his name, or leave it by confirming an empty field. The field is emptied
 * whenever the page is prepared, and its text goes through Accepts before it is sent. Accepts is
 * static and shows the refusal itself, so the settings page applies the same rule.
 */
#include "game/social/profile/player_name_popup.h"

#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/player/names.h"
#include "game/data/player/player_data.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(PlayerNamePopup);
COMPONENT(NameChangeButton);

// A name from before today's rules may stay.
bool PlayerNamePopup::Accepts(const std::string& name) {
  // The present name is compared first, so it passes even where IsValidName would turn it down.
  if (name == PlayerDataService::PlayerData()->playerName || IsValidName(name, PLAYER_NAME_MAX_CHARACTERS))
    return true;
  MessageBoxPopup::Tell(LocalizationHelper::Find("PROFILE_NAME_REFUSED_HEADER"),
                        LocalizationHelper::Find("PROFILE_NAME_REFUSED_CONTENT"));
  return false;
}

void PlayerNamePopup::OnStart() { input->characterLimit = PLAYER_NAME_MAX_CHARACTERS; }

void PlayerNamePopup::PreparePage() { input->Set("", false); }

void PlayerNamePopup::OnClick_ChangeName() {
  const std::string name = input->text;
  // A refusal returns here and leaves the popup open with the text still in it.
  if (!name.empty() && !Accepts(name)) return;
  // An empty or unchanged name sends nothing, yet the popup still closes.
  if (!name.empty() && name != PlayerDataService::PlayerData()->playerName) {
    PlayerDataService::SendSetPlayerName(name);
    UIObservables::Refresh();
  }
  PageManager::CloseOverlay();
}

void NameChangeButton::OnClick() {
  if (Page* popup = PagesStack::Find("NAME_QUERY_POPUP")) popup->Show();
}

}  // namespace game
