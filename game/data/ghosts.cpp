/*
 * Names an opponent: the current race's character comes first, then the player's name, then
 * "Robin".
 */
#include "game/data/ghosts.h"

#include "game/data/race_event.h"

namespace game {

std::string OpponentData::Name() const {
  const RaceEvent* race = RaceEvent::Current();
  if (race && race->Opponent && race->Opponent->Character) return race->Opponent->Character->LocalizedName();
  return playerName.empty() ? "Robin" : playerName;
}

}  // namespace game
