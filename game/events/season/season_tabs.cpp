/*
 * Registers the season's tab button and tab bar as components.
 */
#include "game/events/season/season_tabs.h"

namespace game {

COMPONENT(SeasonTabButton);
COMPONENT(SeasonTabs);

}  // namespace game
