#pragma once

#include "engine/ui/input_field.h"
#include "engine/ui/scroll_rect.h"
#include "game/social/profile/profile_item_selector.h"
#include "game/ui/page.h"

namespace game {

// "PLAYER_SETTINGS": the player chooses his name, his symbol and its colours.
class PlayerSettingsPage : public Page {
 public:
  FIELDS_OF(PlayerSettingsPage, Page, iconSelector, foregroundColorSelector, backgroundColorSelector,
            playerNameInput, scrollRect)
  ACTIONS_OF(Page, OnClick_SaveProfile)
  Ref<ProfileItemSelector> iconSelector, foregroundColorSelector, backgroundColorSelector;
  Ref<InputField> playerNameInput;
  Ref<ScrollRect> scrollRect;

  void Initialize();  // what was chosen and not saved is still there the next time
  void PreparePage() override { Initialize(); }
  void OnStart() override;
  void OnClick_SaveProfile();

 private:
  void PreviewColors();
  bool initialized_ = false;
  std::string recordedName_;  // that the field was filled with
};

}  // namespace game
