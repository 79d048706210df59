#pragma once

#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/data/teams/teams.h"
#include "game/ui/localize.h"

namespace game {

class MissionsTabView;

// The bubble over a mission's badge: what the team has to do, and who has done how much of it.
class MissionTooltip : public engine::Component, public engine::ActionTarget {
 public:
  enum class Alignment { Left, Right };  // the side on which its tip is
  struct TipPoint {
    FIELDS(TipPoint, root, anchor)
    Ref<Object> root;    // the arrow
    Ref<Object> anchor;  // its very tip
  };
  FIELDS(MissionTooltip, bubble, tipPointLeft, tipPointRight, missionIcon, labelMissionDescription,
         labelPointsCollectedPlayer, labelPointsCollectedTotal, labelPointsCollectedTeam, labelBestEffort,
         inputBlocker, progressBarFillPlayer, progressBarFillTotal, missionPointsValue, progressMissionPoints)
  ACTIONS(OnClick_Close)
  Ref<Object> bubble;
  TipPoint tipPointLeft, tipPointRight;
  Ref<Image> missionIcon;
  Ref<Text> labelMissionDescription, labelPointsCollectedPlayer, labelPointsCollectedTotal,
      labelPointsCollectedTeam, missionPointsValue;
  Ref<LocalizeName> labelBestEffort;
  Ref<Object> inputBlocker;  // beside it: a touch there closes it
  Ref<Slider> progressBarFillPlayer, progressBarFillTotal, progressMissionPoints;

  void SetContent(const Mission& mission, engine::Vec3 anchorPoint, Alignment alignment,
                  MissionsTabView& tabView);
  void Hide();
  void OnClick_Close();

  static float Share(int effort, const Mission& mission);  // of what the mission asks for, 0 to 1
  static std::string BestEffort(const Mission& mission);

 private:
  Ref<MissionsTabView> tabView_;
};

}  // namespace game
