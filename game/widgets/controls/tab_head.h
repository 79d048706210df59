#pragma once

#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace game {

// Base of the buttons along the top of a page. That of the shown tab rests, and looks the part.
class TabHead : public engine::Component {
 public:
  FIELDS(TabHead, textColorActive, textColorInactive, activeIndicator, button, tabText, icons)
  engine::Color textColorActive{1, 1, 1, 1}, textColorInactive{1, 1, 1, 1};
  Ref<Object> activeIndicator;
  Ref<Button> button;
  Ref<Text> tabText;
  std::vector<Ref<Image>> icons;  // coloured like the text

 protected:
  void ShowAsActive(bool active) {
    button->interactable = !active;
    activeIndicator->SetActive(active);
    tabText->color = active ? textColorActive : textColorInactive;
    for (const Ref<Image>& icon : icons) icon->color = tabText->color;
  }
};

}  // namespace game
