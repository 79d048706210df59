#pragma once

#include <functional>

#include "game/backend/player_data_service.h"
#include "game/data/player_data.h"
#include "game/foundation/flags.h"
#include "game/foundation/scene_loader.h"

// The first-time lessons. Until they are built the server lets every player begin behind them, and whoever
// stands in them all the same goes to the menu.
namespace game {

struct TutorialHelper {
  static bool IsFtueStepCompleted(FTUEProgress::Step step) {
    const PlayerData* player = PlayerDataService::PlayerData();
    return player && player->FtueProgress() > step;
  }
};

struct FtueController {
  static void StartFtueFlow() { SceneLoader::LoadMainMenu(LoadingSource::FtueLoadMainMenu); }
};

struct TutorialPhases {
  static void ShowIdfaConsent(std::function<void()> onComplete, bool /*reportStatus*/) { onComplete(); }
  static void CheckAndLaunchTutorial(Flags::Flag) {}
};

}  // namespace game
