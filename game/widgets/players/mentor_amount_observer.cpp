/*
 * Writes how many mentors the player has, and the total that the tables list, once everything is
 * loaded.
 */
#include "game/widgets/players/mentor_amount_observer.h"

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/foundation/boot_state.h"

namespace game {

COMPONENT(MentorAmountObserver);

Routine MentorAmountObserver::task_Refresh() {
  co_await Until(BootState::AllLoaded);
  const DataContext& context = DataContext::Current();
  // Without a player both texts stay as they were.
  if (!context.player) co_return;
  if (amountText) amountText->text = std::to_string(context.player->mentors.size());
  if (totalText) totalText->text = "/" + std::to_string(context.tables->mentors->mentors.size());
}

}  // namespace game
