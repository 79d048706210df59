#pragma once

#include "game/ui/popups/popup.h"

namespace game {

// What a new rider should know, in pictures and few words.
class HowToPlayPopup : public Popup {
 public:
  FIELDS_OF(HowToPlayPopup, Popup)
};

}  // namespace game
