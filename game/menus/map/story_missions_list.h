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
  Ref<Button> raceButton;
  Ref<Text> raceButtonCaption;
  Ref<RaceOpponentInfo> opponentInfo;
  Ref<Object> lootBoxView;
  Ref<Image> lootBoxImage;
  Ref<Text> lootBoxTitle;
  Ref<Text> missionNotAvailableInfo;  // which bike it takes
  Ref<TrackNameAndImageWidget> track;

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
  Ref<Text> titleText;
  Ref<AvatarAnimationPlayer> animationPlayer;
  Ref<Object> trophy;  // for riders who have not chosen how they celebrate

  void Show(int actIndex);
  void HandleClickedClose();
  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { HandleClickedClose(); }
};

// The storyline's own screen over the map.
class StoryMissionsList : public MapPanel {
 public:
  FIELDS_OF(StoryMissionsList, MapPanel, storyView, storyDetailsBottomBarView, celebrationPopup)
  Ref<StoryView> storyView;
  Ref<StoryDetailsBottomBarView> storyDetailsBottomBarView;
  Ref<StoryActCompletedCelebrationPopup> celebrationPopup;

  void Show(std::function<void()> closed);
  void Hide() override;
  void Refresh();
};

}  // namespace game
