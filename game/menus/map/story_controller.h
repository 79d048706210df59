#pragma once

#include "game/menus/map/map_badge_story.h"
#include "game/menus/map/map_controller.h"
#include "game/menus/map/map_race_info.h"
#include "game/menus/map/map_storyline_locked_view.h"
#include "game/menus/map/story_missions_list.h"

namespace game {

// Puts the main story and the storyline on the map, and opens their panels.
class StoryController : public engine::Component, public MapBadgeOwner {
 public:
  FIELDS(StoryController, mapRaceInfoStory, storyMissionsList, mapStorylineLockedView)
  engine::Ref<MapRaceInfoStory> mapRaceInfoStory;
  engine::Ref<StoryMissionsList> storyMissionsList;
  engine::Ref<MapStorylineLockedView> mapStorylineLockedView;

  static void CreateStory();    // anew: the badge stands where the act is
  static void LeadToNextAct();  // where the badge goes, the map follows
  static void CreateStoryline();
  static void UpdateStorylineMapBadgeView();

  bool Owns(BadgeType type) const override;
  void CreateBadges() override;
  std::optional<float> Open(MapBadgeBase& badge, std::function<void()> closed) override;
  void ClosePanels() override;
  std::optional<engine::Vec2> FocusPoint(BadgeType type) const override;

  void OnCreated() override;

 private:
  void StorylineMapBadgeClicked(std::function<void()> closed);
  void ShowLocked(const StorylineData* storyline, const std::string& why, std::function<void()> closed);

  static inline engine::Ref<StoryController> instance_;
  engine::Ref<MapBadgeStory> storyBadge_;
  engine::Ref<MapBadgeStoryline> storylineBadge_;
};

}  // namespace game
