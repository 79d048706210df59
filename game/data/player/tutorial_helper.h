#pragma once

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"

namespace game {

// Where the player stands on a new player's way. Without a player's record every answer is no.
struct TutorialHelper {
  static bool IsFtueProgressCurrentOrLower(FTUEProgress::Step step, bool exact) {
    const PlayerData* player = DataContext::Current().player;
    return player && (exact ? player->FtueProgress() == step : player->FtueProgress() <= step);
  }
  static bool IsFtueStepCompleted(FTUEProgress::Step step) {
    const PlayerData* player = DataContext::Current().player;
    return player && player->FtueProgress() > step;
  }
};

}  // namespace game
