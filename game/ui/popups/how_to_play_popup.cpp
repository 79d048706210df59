/*
 * Declares the component for a dialog that adds no behaviour to Popup.
 */
#include "game/ui/popups/how_to_play_popup.h"

namespace game {

COMPONENT(HowToPlayPopup);

}  // namespace game
