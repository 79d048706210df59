#pragma once

#include "game/backend/player_data_service.h"
#include "game/foundation/calls/tutorial_calls.h"

// A new player's step: it goes to the server, and whatever features hang on it come on.
namespace game {

inline void Record(int step) { PlayerDataService::SendSetFtueStep(step); }
inline void Report(std::string_view event) { PlayerDataService::SendGameFlagEvent(event); }

// The step that a player reaches who does this at his present one. Undefined when that doesn't wait for it.
int StepAfter(Milestone milestone);

}  // namespace game
