/*
 * Waits until the game has loaded, then writes the league's title into the text; without player
 * data the text stays as it was.
 */
#include "game/menus/main/league_badge_helper.h"

#include "game/backend/player_data_service.h"
#include "game/data/player/league.h"
#include "game/data/player/player_data.h"
#include "game/foundation/boot_state.h"

namespace game {

COMPONENT(LeagueBadgeHelper);

Routine LeagueBadgeHelper::task_Initialize() {
  co_await Until(BootState::AllLoaded);
  const PlayerData* player = PlayerDataService::PlayerData();
  if (player) leagueTitle->text = League::Title(player->reputationTrack.league);
}

}  // namespace game
