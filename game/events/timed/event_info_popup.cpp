/*
 * Defines the invitation's component; its behaviour comes from Page.
 */
#include "game/events/timed/event_info_popup.h"

namespace game {

COMPONENT(EventInfoPopup);

}  // namespace game
