#pragma once

#include <functional>

#include "engine/ui/scroll_rect.h"
#include "game/data/goals/story.h"
#include "game/widgets/missions/race_info_reward_badge.h"

namespace game {

// One act in the row above a storyline's races.
class ProgressDot : public engine::Component {
 public:
  FIELDS(ProgressDot, disabledColor, defaultEnabledColor, dotImage, circleImage, circle)
  engine::Color disabledColor{1, 1, 1, 0.3f}, defaultEnabledColor{1, 1, 1, 1};
  Ref<Graphic> dotImage, circleImage;
  Ref<Object> circle;  // around the present act

  void SetEnabled(const std::string& color) { Paint(color, false); }  // an id of the bank; "": the default
  void SetSelected(const std::string& color) { Paint(color, true); }
  void SetDisabled();

 private:
  void Paint(const std::string& color, bool circled);
};

class StoryHeaderProgressionView : public engine::Component {
 public:
  FIELDS(StoryHeaderProgressionView, progressDot, parent)
  Ref<ProgressDot> progressDot;  // is copied for each act
  Ref<Object> parent;
  void ShowProgress(int currentIndex, const StorylineData& storyline);
};

// The missions of a storyline's act. One of them is selected, at first the present one.
class RewardListView : public engine::Component, public IRewardBadgeParent {
 public:
  using SelectionHandler = std::function<void(RaceInfoRewardBadge&)>;
  FIELDS(RewardListView, missionBadge, rewardContentParent, scrollRect)
  Ref<RaceInfoRewardBadge> missionBadge;  // is copied for each mission
  Ref<Object> rewardContentParent;
  Ref<ScrollRect> scrollRect;

  void ShowRewards(const PvERaceProgress& progress, const std::string& color, SelectionHandler selected);
  void HandleClickedMission(RaceInfoRewardBadge& badge) override;

 private:
  SelectionHandler handleSelectedBadge_;
};

// A storyline: where the player is in it, and the missions of that act.
class StoryView : public engine::Component {
 public:
  FIELDS(StoryView, header, secondaryHeader, colored, rewardListView, storyHeaderProgressionView)
  Ref<Text> header, secondaryHeader;
  std::vector<Ref<Graphic>> colored;  // in the storyline's colour
  Ref<RewardListView> rewardListView;
  Ref<StoryHeaderProgressionView> storyHeaderProgressionView;

  void Initialize(const PvERaceProgress& progress, RewardListView::SelectionHandler selected);
};

}  // namespace game
