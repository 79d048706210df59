/*
 * Takes typed player ids and makes them the opponents of the next race. OnClick_Race starts it
 * through the bike menu only when every id holds; otherwise the input stays open with a message.
 */
#include "game/devtools/scenes/custom_ghost_input.h"

#include <algorithm>

#include "engine/core/object.h"
#include "game/data/races/race_event.h"
#include "game/data/text.h"
#include "game/garage/selection/bike_selection_menu.h"

namespace game {

COMPONENT(CustomGhostInput);

void CustomGhostInput::OnClick_OpenInput() {
  errorMessage->object().SetActive(false);
  inputField->Set("");
  inputContent->SetActive(true);
}

void CustomGhostInput::OnClick_Close() { inputContent->SetActive(false); }

void CustomGhostInput::OnClick_Race() {
  errorMessage->object().SetActive(false);
  std::vector<std::string> ids = ParseOpponentIds();
  if (ids.empty()) return;
  RaceEvent::OverrideOpponents(std::move(ids));
  inputContent->SetActive(false);
  if (BikeSelectionMenu* menu = BikeSelectionMenu::Instance()) menu->OnClick_Race();
}

std::vector<std::string> CustomGhostInput::ParseOpponentIds() {
  if (inputField->text.empty()) {
    ShowMessage("No opponent ids provided!");
    return {};
  }
  std::vector<std::string> ids = Split(inputField->text, ',');
  // Each id is replaced by its trimmed form in place; a single bad one discards the whole list.
  for (std::string& id : ids)
    if (!ValidateOpponentIds(id, id)) return {};
  return ids;
}

bool CustomGhostInput::ValidateOpponentIds(const std::string& text, std::string& result) {
  constexpr const char* kSpace = " \t\n";
  // Blank text ends up as an empty id and is refused below.
  const size_t first = std::min(text.find_first_not_of(kSpace), text.size());
  std::string id = text.substr(first, text.find_last_not_of(kSpace) + 1 - first);
  if (id.size() < ID_LENGTH) {
    ShowMessage("\"" + id + "\" is no player's id");
    return false;
  }
  // Only the last 36 characters count: from 40, the first 4 are dropped.
  result = id.substr(id.size() - ID_LENGTH);
  return true;
}

void CustomGhostInput::ShowMessage(const std::string& text) {
  errorMessage->text = text;
  errorMessage->object().SetActive(true);
}

}  // namespace game
