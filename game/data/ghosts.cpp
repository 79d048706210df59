#include "game/data/ghosts.h"

#include "game/data/data_context.h"
#include "game/data/race_event.h"

namespace game {

std::string OpponentData::Name() const {
  const RaceEvent* race = RaceEvent::Current();
  const auto& characterName = DataContext::Current().characterName;
  if (race && race->Opponent && characterName) return characterName(race->Opponent->characterId);
  return playerName.empty() ? "Robin" : playerName;
}

}  // namespace game
