/*
 * Holds the COMPONENT line of a class whose methods are inline.
 */
#include "game/social/profile/player_profile_button_tutorial_disabler.h"

namespace game {

COMPONENT(PlayerProfileButtonTutorialDisabler);

}  // namespace game
