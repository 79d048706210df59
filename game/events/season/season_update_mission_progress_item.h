#pragma once

#include "game/widgets/progress/progress_item_base.h"

namespace game {

struct MissionData;

// Tells that a mission of the season has advanced.
class SeasonUpdateMissionProgressItem : public ProgressItemBase {
 public:
  FIELDS_OF(SeasonUpdateMissionProgressItem, ProgressItemBase, proMission)
  Ref<Object> proMission;  // marks a premium one

  void Show(const MissionData& mission, float predelay, int scoreFrom, int scoreTo,
            Disappeared onDisappeared);
};

}  // namespace game
