#include "game/menus/main/league_badge_helper.h"

#include "game/backend/player_data_service.h"
#include "game/data/player_data.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/localization_helper.h"
#include "game/widgets/players/player_league_widget.h"

namespace game {

COMPONENT(LeagueBadgeHelper);

Routine LeagueBadgeHelper::task_Initialize() {
  auto loaded = [] { return BootState::allLoaded; };
  co_await Until(loaded);
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player || !leagueTitle) co_return;
  leagueTitle->text = PlayerLeagueWidget::FindLeagueName(player->reputationTrack.league, false, true) + " " +
                      LocalizationHelper::Find("GAME_MODE_PVP_LADDER");
}

}  // namespace game
