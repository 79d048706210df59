#pragma once

#include <functional>
#include <string>

#include "engine/core/component.h"
#include "engine/core/routine.h"

namespace game {

// Talks to the game server's bot, which changes a player's state there. Only a server for developers has it.
class ZeltbotHelper {
 public:
  enum class Commands {
    IncrementGameDay = 1,
    ResetSeason = 2,
    SetSeasonPoints = 3,
    AddSeasonPoints = 4,
    ExtendSeasonPass = 5,
    CompleteSeasonMission = 6,
    ExpireSeasonMissions = 7,
    AddCash = 8,
    AddGold = 9,
    AddTechPoints = 10,
    AddStoreTokens = 11,
    AdvanceStoryline = 12,
    ResetAchievements = 13,
    CompleteAchievement = 14,  // the bot has no words for it
    AddAchievementPoints = 15,
    SetAchievementPoints = 16,
    CompleteAchievements = 17,
    AddAchievementProgress = 18,
    SetAchievementProgress = 19,
    AddFlag = 20,
    GetAllGear = 21,
    GetAllTrails = 22,
  };

  // An amount of 0 and an empty target are left out. `onComplete` gets what the bot says, after success only.
  static Routine task_RunCommand(Component& host, std::string playerId, Commands command, int amount,
                                 std::string targetId, std::function<void(const std::string&)> onComplete);
};

}  // namespace game
