#pragma once

#include <vector>

#include "engine/ui/text.h"
#include "game/data/goals/custom_event.h"
#include "game/ui/page.h"

namespace game {

// "CUSTOM_EVENT_INFO": how a hosted event works, in a few steps.
class CustomEventInfoPopup : public Page {
 public:
  FIELDS_OF(CustomEventInfoPopup, Page, steps)
  std::vector<Ref<Text>> steps;

  using Page::Show;
  void Show(const CustomEventDataWrapper& event);
};

}  // namespace game
