#pragma once

#include "engine/core/object.h"
#include "engine/ui/selectable.h"

namespace game {

// Stands where the progress of missions would be, and tells how to get some.
class JoinTeamNoMissionProgressItem : public Component, public ActionTarget {
 public:
  enum class Layout { Undefined, NoMissionProgress, JoinTeam, PlayDirtLeague, FtuePvp };
  FIELDS(JoinTeamNoMissionProgressItem, noMissionLayout, joinTeamLayout, playDirtLeagueLayout,
         missionsNotEnabledLayout)
  Ref<Object> noMissionLayout, joinTeamLayout, playDirtLeagueLayout, missionsNotEnabledLayout;

  void SetLayout(Layout layout);

  ACTIONS(OnClick_JoinTeam)
  void OnClick_JoinTeam();
};

}  // namespace game
