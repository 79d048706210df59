#pragma once

#include <vector>

#include "game/events/achievements/achievement_update_progress_item.h"
#include "game/events/season/season_update_mission_progress_item.h"

namespace game {

// The cards of all that has advanced, below each other: achievements first, then missions of the season.
class ProgressUpdateView : public Component {
 public:
  FIELDS(ProgressUpdateView, progressItemsContainer, achievementItemPrototype, seasonItemPrototype,
         lowerInMenu)
  static constexpr float APPEAR_PREDELAY = 0.2f;  // real seconds between two cards
  Ref<Object> progressItemsContainer;
  Ref<AchievementUpdateProgressItem> achievementItemPrototype;
  Ref<SeasonUpdateMissionProgressItem> seasonItemPrototype;
  float lowerInMenu = 0;  // where the player's name and counters stand in that corner

  void OnAchievementUpdated(const AchievementTrack::AchievementData* old,
                            const AchievementTrack::AchievementData& now, const AchievementItemData& item);
  void OnMissionUpdated(const MissionData* old, const MissionData& now);

  void OnCreated() override;

 private:
  float BeginCard();  // gives its delay in seconds
  void cb_OnItemDisappeared(ProgressItemBase& item);

  std::vector<Ref<ProgressItemBase>> gone_;  // they stay until the last one has left, so that nothing jumps
  int nextAchievementIndex_ = 0;
  float top_ = 0;
};

}  // namespace game
