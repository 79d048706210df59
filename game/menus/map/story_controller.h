#pragma once

#include "engine/core/only.h"
#include "game/menus/map/map_badge_story.h"
#include "game/menus/map/map_controller.h"
#include "game/menus/map/map_race_info.h"
#include "game/menus/map/map_storyline_locked_view.h"
#include "game/menus/map/story_missions_list.h"

namespace game {

// Puts the main story and the storyline on the map, and opens their panels.
class StoryController : public Only<StoryController>, public MapBadgeOwner {
 public:
  FIELDS(StoryController, mapRaceInfoStory, storyMissionsList, mapStorylineLockedView)
  Ref<MapRaceInfoStory> mapRaceInfoStory;
  Ref<StoryMissionsList> storyMissionsList;
  Ref<MapStorylineLockedView> mapStorylineLockedView;

  static void CreateStory();    // anew: the badge stands where the act is
  static void LeadToNextAct();  // where the badge goes, the map follows
  static void CreateStoryline();
  static void UpdateStorylineMapBadgeView();

  bool Owns(BadgeType type) const override;
  void CreateBadges() override;
  std::optional<float> Open(MapBadgeBase& badge, std::function<void()> closed) override;
  void ClosePanels() override;
  std::optional<engine::Vec2> FocusPoint(BadgeType type) const override;

 private:
  void StorylineMapBadgeClicked(std::function<void()> closed);
  void ShowLocked(const StorylineData* storyline, const std::string& why, std::function<void()> closed);

  Ref<MapBadgeStory> storyBadge_;
  Ref<MapBadgeStoryline> storylineBadge_;
};

}  // namespace game
