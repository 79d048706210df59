#pragma once

#include "game/garage/wardrobe/avatar_animation_player.h"
#include "game/menus/map/map_panel.h"
#include "game/menus/map/story_view.h"
#include "game/widgets/missions/race_opponent_info.h"

namespace game {

// Below the missions: who waits in the selected one, or its box, and the way into it.
class StoryDetailsBottomBarView : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(StoryDetailsBottomBarView, raceButton, raceButtonCaption, opponentInfo, lootBoxView, lootBoxImage,
         lootBoxTitle, missionNotAvailableInfo, track)
  ACTIONS(OnClick_StartRace)
  engine::Ref<engine::Button> raceButton;
  engine::Ref<engine::Text> raceButtonCaption;
  engine::Ref<RaceOpponentInfo> opponentInfo;
  engine::Ref<engine::Object> lootBoxView;
  engine::Ref<engine::Image> lootBoxImage;
  engine::Ref<engine::Text> lootBoxTitle;
  engine::Ref<engine::Text> missionNotAvailableInfo;  // which bike it takes
  engine::Ref<TrackNameAndImageWidget> track;

  void Show(const PvERaceProgress& progress, const RaceInfoRewardBadge& selectedBadge);
  void Hide();
  void OnClick_StartRace();

 private:
  void OnClaimed(int act);
  PvERaceProgress progress_;
  const PvERaceMission* currentMission_ = nullptr;  // of the service, which outlives the map
};

// "Act 2 completed!", with the player's rider.
class StoryActCompletedCelebrationPopup : public engine::Component,
                                          public engine::ActionTarget,
                                          public IAndroidBackButtonListener {
 public:
  FIELDS(StoryActCompletedCelebrationPopup, titleText, animationPlayer, trophy)
  ACTIONS(HandleClickedClose)
  engine::Ref<engine::Text> titleText;
  engine::Ref<AvatarAnimationPlayer> animationPlayer;
  engine::Ref<engine::Object> trophy;  // for riders who have not chosen how they celebrate

  void Show(int actIndex);
  void HandleClickedClose();
  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { HandleClickedClose(); }
};

// The storyline's own screen over the map.
class StoryMissionsList : public MapPanel {
 public:
  FIELDS_OF(StoryMissionsList, MapPanel, storyView, storyDetailsBottomBarView, celebrationPopup)
  engine::Ref<StoryView> storyView;
  engine::Ref<StoryDetailsBottomBarView> storyDetailsBottomBarView;
  engine::Ref<StoryActCompletedCelebrationPopup> celebrationPopup;

  void Show(std::function<void()> closed);
  void Hide() override;
  void Refresh();
};

}  // namespace game
