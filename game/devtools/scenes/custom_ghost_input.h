#pragma once

#include <string>
#include <vector>

#include "engine/ui/input_field.h"

namespace game {

// On the choice of bikes before a race: names the players whose rides shall be the opponents.
class CustomGhostInput : public Component, public ActionTarget {
 public:
  static constexpr size_t ID_LENGTH = 36;  // characters of a player's id
  FIELDS(CustomGhostInput, inputContent, inputField, errorMessage)
  ACTIONS(OnClick_OpenInput, OnClick_Race, OnClick_Close)
  Ref<Object> inputContent;
  Ref<InputField> inputField;  // ids with commas between them
  Ref<Text> errorMessage;

  void OnClick_OpenInput();
  void OnClick_Race();
  void OnClick_Close();
  // None when one of them is no id; the message then says which.
  std::vector<std::string> ParseOpponentIds();
  // What stands before an id is cut off. False when it is too short to be one.
  bool ValidateOpponentIds(const std::string& text, std::string& result);
  void ShowMessage(const std::string& text);
};

}  // namespace game
