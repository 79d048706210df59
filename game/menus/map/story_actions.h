#pragma once

#include <functional>
#include <string>

#include "game/data/goals/story.h"
#include "game/widgets/missions/race_info_reward_badge.h"
#include "game/widgets/missions/race_opponent_info.h"

namespace game {

// What the story's panel and the storyline's screen have in common.
struct StoryActions {
  static constexpr const char* kColor = "HIGHLIGHT_YELLOW";  // of the bank, where a storyline has none

  // The elements that tell of one mission, and lead into it.
  struct Details {
    Ref<RaceOpponentInfo> opponent;
    Ref<Object> lootbox;  // in place of the opponent
    Ref<Image> lootboxImage;
    Ref<Text> lootboxTitle;
    Ref<Button> button;
    Ref<Text> buttonCaption;
  };
  static void ShowMission(const PvERaceMission* mission, const Details& details);    // null: none
  static const LootboxVisualDefinition* LootboxLook(const PvERaceMission& mission);  // null: it brings none

  // Starts the mission's race. Of one without a race it fetches the box and opens it; `closed` runs when the
  // player has seen it.
  static void Begin(const PvERaceMission& mission, const std::string& storylineId,
                    std::function<void()> closed);

  // "Race 3", or that only a reward is left.
  static std::string StepOf(const PvERaceProgress& progress);
  // A badge for each mission of the act, made from `badge`; the present one, or null when all is done.
  static RaceInfoRewardBadge* ListMissions(const PvERaceProgress& progress, const RaceInfoRewardBadge& badge,
                                           engine::Object& list, IRewardBadgeParent& parent,
                                           const std::string& color);
  static void Select(const RaceInfoRewardBadge& badge, const engine::Object& list);  // and no other
  static const PvERaceMission* MissionAt(const PvERaceProgress& progress, int missionOrder);
};

}  // namespace game
