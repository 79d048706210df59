#pragma once

#include <functional>

#include "engine/ui/input_field.h"
#include "game/social/profile/profile_item_selector.h"
#include "game/ui/page.h"

namespace game {

// "TEAM_SETTINGS": founds a team, or changes the player's.
class TeamSettingsPage : public Page {
 public:
  static constexpr size_t MIN_CHARACTER_LENGTH = 3;
  FIELDS_OF(TeamSettingsPage, Page, titleText, buttonText, nameInput, descriptionInput, iconSelector,
            backgroundColorSelector)
  ACTIONS_OF(Page, OnClick_CreateSaveButton)
  Ref<Text> titleText, buttonText;
  Ref<InputField> nameInput, descriptionInput;
  Ref<ProfileItemSelector> iconSelector, backgroundColorSelector;

  void Initialize();
  void PreparePage() override { Initialize(); }
  void OnStart() override;
  void OnClick_CreateSaveButton();

 private:
  void FillSelectors();
  TeamIcon ChosenIcon() const;
  void Create();
  void Save();

  std::function<void()> onButtonClickCallback_;
  std::optional<TeamIcon> filledFor_;  // the team's icon when the choices were last made
};

}  // namespace game
