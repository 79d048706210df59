#pragma once

#include <functional>
#include <string>

#include "game/data/goals/story.h"
#include "game/widgets/missions/race_info_reward_badge.h"

namespace game {

// What the story's panel and the storyline's screen have in common.
struct StoryActions {
  using MissionState = RaceInfoRewardBadge::State;

  static void StartRace(const PvERaceMission& mission, bool isStoryline);
  // Fetches the box of a mission without a race, and opens it. `closed` runs when the player has seen it.
  static void Claim(const PvERaceMission& mission, const std::string& storylineId,
                    std::function<void()> closed);

  // "Race 3", or that only a reward is left.
  static std::string StepOf(const PvERaceProgress& progress);
  static MissionState StateOf(int missionOrder, const PvERaceProgress& progress);
  // A badge for each mission of the act, made from `badge`; the present one, or null when all is done.
  static RaceInfoRewardBadge* ListMissions(const PvERaceProgress& progress, const RaceInfoRewardBadge& badge,
                                           engine::Object& list, IRewardBadgeParent& parent,
                                           const std::string& highlightColor);
  static const PvERaceMission* MissionAt(const PvERaceProgress& progress, int missionOrder);
};

}  // namespace game
