#pragma once

#include "engine/ui/input_field.h"
#include "engine/ui/selectable.h"
#include "game/ui/page.h"

namespace game {

// "NAME_QUERY_POPUP": changes the player's name alone.
class PlayerNamePopup : public Page {
 public:
  FIELDS_OF(PlayerNamePopup, Page, input)
  ACTIONS_OF(Page, OnClick_ChangeName)
  Ref<InputField> input;

  // Says so when the server would refuse the name.
  static bool Accepts(const std::string& name);

  void OnStart() override;
  void PreparePage() override;
  void OnClick_ChangeName();
};

// Opens it.
class NameChangeButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(NameChangeButton)
  ACTIONS(OnClick)
  void OnClick();
};

}  // namespace game
