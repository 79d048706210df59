/*
 * Declares the badge of a mission, made of three small groups of widgets that each fill themselves
 * from a mission. The badge owns a copy of its mission and chooses which groups are shown. The tab
 * view gets the badge itself on a touch and can read the mission and the tooltip's side from it.
 */
#pragma once

#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/data/teams/teams.h"
#include "game/social/teams/mission_tooltip.h"
#include "game/ui/localize.h"
#include "game/widgets/players/player_icon_widget.h"

namespace game {

// A mission on the team's board. A touch collects what it pays once the team has done it, and before that
// tells more about it.
class MissionBadge : public engine::Component, public engine::ActionTarget {
 public:
  // How far the team has come, with the player's own share beside the total.
  struct ProgressBar {
    FIELDS(ProgressBar, fillTotal, fillPlayerEffort, fillText)
    Ref<Slider> fillTotal, fillPlayerEffort;
    Ref<Text> fillText;
    void SetContent(const Mission& mission) const;
  };
  // What waits to be collected. Its root is active only while the mission can be claimed and pays
  // something.
  struct RewardArea {
    FIELDS(RewardArea, root, background, icon, label)
    Ref<Object> root;
    Ref<Image> background, icon;
    Ref<Text> label;
    void SetContent(const Mission& mission) const;
  };
  struct CompletedLayout {  // whoever did most
    FIELDS(CompletedLayout, playerName, playerIconWidget)
    Ref<LocalizeName> playerName;
    Ref<PlayerIconWidget> playerIconWidget;
    void SetContent(const Mission& mission) const;
  };
  FIELDS(MissionBadge, layoutDefault, layoutCompleted, progressBar, rewardArea, completedLayout, missionIcon,
         animator, completeAnimator)
  ACTIONS(OnClick)
  Ref<Object> layoutDefault, layoutCompleted;
  ProgressBar progressBar;
  RewardArea rewardArea;
  CompletedLayout completedLayout;
  // Several images that all get the same icon, so each layout can have its own.
  std::vector<Ref<Image>> missionIcon;
  Ref<Animator> animator, completeAnimator;

  // Inside the class this name hides the type Mission, hence the spelling game::Mission from here
  // on. The reference points to the badge's own copy and changes with the next SetContent.
  const game::Mission& Mission() const { return mission_; }
  MissionTooltip::Alignment TooltipAlignment() const { return alignment_; }

  void SetContent(const game::Mission& mission, MissionsTabView& tabView,
                  MissionTooltip::Alignment alignment);
  void OnClick();

 private:
  void SetDefaultLayout();
  void SetCompletedLayout();
  // Exactly one of the two layouts is active after this call; it does not fill them.
  void ShowLayout(bool completed);

  // A copy, so the badge does not depend on the lifetime of the board it was filled from.
  game::Mission mission_;
  // Set by SetContent, which must come before the first touch, as OnClick uses it without a test.
  Ref<MissionsTabView> tabView_;
  MissionTooltip::Alignment alignment_ = MissionTooltip::Alignment::Left;
};

}  // namespace game
