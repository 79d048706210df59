#pragma once

#include "game/backend/player_data_service.h"

// How every phase ends: the player's step goes to the server, and whatever features hang on it come on.
namespace game {

inline void Record(int step) { PlayerDataService::SendSetFtueStep(step); }
inline void Report(std::string_view event) { PlayerDataService::SendGameFlagEvent(event); }

}  // namespace game
