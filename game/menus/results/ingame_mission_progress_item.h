#pragma once

#include "engine/core/routine.h"
#include "game/widgets/progress/mission_progress_bar.h"

namespace game {

struct MissionProgress;

// A line after a ladder race: a mission of the player's team, filling from what it was to what it is now.
class IngameMissionProgressItem : public Component, public AnimationListener {
 public:
  static constexpr float FILL_DURATION = 1;  // seconds
  FIELDS(IngameMissionProgressItem, missionIcon, descriptionText, progressBar, bgImage, completeColor)
  Ref<Image> missionIcon;
  Ref<Text> descriptionText;
  MissionProgressBar progressBar;
  Ref<Image> bgImage;
  Color completeColor;

  void SetContent(const MissionProgress& mission);  // of the last race
  void OnAnimationEvent(std::string_view name, std::string_view value) override;

 private:
  Routine task_AnimateProgress();
  Routine task_Fill(MissionProgressBar::FillBarType bar, float from, float to, float fullAfter,
                    float duration);

  float initialFill_ = 0, normalFill_ = 0, perkFill_ = 0;  // 0 to 1
  int target_ = 0;
};

}  // namespace game
