/*
 * Names an opponent: the character of the current race goes before the recording's playerName, and
 * a fixed name fills in when that is empty.
 */
#include "game/data/races/ghosts.h"

#include "game/data/races/race_event.h"

namespace game {

std::string OpponentData::Name() const {
  const RaceEvent* race = RaceEvent::Current();
  if (race && race->Opponent && race->Opponent->Character) return race->Opponent->Character->LocalizedName();
  return playerName.empty() ? "Robin" : playerName;
}

}  // namespace game

template const engine::Type& engine::TypeOf<game::GhostDataResponseDev>();
template const engine::Type& engine::TypeOf<game::OpponentData>();
