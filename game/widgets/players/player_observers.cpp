/*
 * Two observers that wait for the player's record and then write one value of it, the name or the
 * reputation, into a text. The wait comes first because the record can still be null when a
 * refresh starts.
 */
#include "game/widgets/players/player_observers.h"

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/localize.h"

namespace game {

COMPONENT(PlayerNameObserver);
COMPONENT(PlayerRankAmountObserver);

Routine PlayerNameObserver::task_Refresh() {
  auto loaded = [] { return DataContext::Current().player != nullptr; };
  co_await Until(loaded);
  std::string name = DataContext::Current().player->playerName;
  if (name.empty()) name = LocalizationHelper::Find("TEAM_COOP_TEAM_NO_NAME");
  if (LocalizeName* localizer = object().Find<LocalizeName>()) {
    localizer->SetText(name);
  } else if (nameText) {
    // The player's name is shown letter by letter, so markup in it doesn't format the text.
    nameText->richText = false;
    nameText->text = name;
  }
}

Routine PlayerRankAmountObserver::task_Refresh() {
  auto loaded = [] { return BootState::allLoaded && DataContext::Current().player; };
  co_await Until(loaded);
  if (amountText) amountText->text = std::to_string(DataContext::Current().player->GetPlayerReputation());
}

}  // namespace game
