/*
 * Passes a request to leave the race on to GameSession.
 */
#pragma once

#include "game/foundation/calls/race_calls.h"
#include "game/race/game_session.h"

namespace game {

struct RaceAnswers : RaceCalls {
  void Leave() override { GameSession::LeaveRace(); }
};

}  // namespace game
