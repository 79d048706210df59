/*
 * Passes a race's Quit on to PvpManager, if there is one.
 */
#pragma once

#include "game/live/pvp_manager.h"
#include "game/race/live/live_race_calls.h"

namespace game {

struct LiveRaceAnswers : LiveRaceCalls {
  void Quit() override {
    if (PvpManager::Instance()) PvpManager::Instance()->Quit();
  }
};

}  // namespace game
