#pragma once

#include "engine/core/routine.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "game/events/season/season_mission_item.h"
#include "game/events/season/season_tabs.h"

namespace game {

struct MissionData;

// Counts down to the next day's missions, and asks for them then.
class SeasonMissionsRenewItem : public engine::Component {
 public:
  FIELDS(SeasonMissionsRenewItem, timerView)
  Ref<TimerView> timerView;
  void Initialize(SeasonTabViewMissions& view);
};

// The list's order: what begins anew, then the day's; the premium ones first. Others stay as the server has
// them.
struct MissionDataComparer {
  static bool Compare(const MissionData& a, const MissionData& b);
};

// All missions, or a word about the end of the season.
class SeasonTabViewMissions : public SeasonTabViewBase {
 public:
  FIELDS_OF(SeasonTabViewMissions, SeasonTabViewBase, scrollRect, scrollViewCanvasGroup,
            completedViewCanvasGroup, repeatingMissionDelimiterPrototype, dailyDelimiterPrototype,
            renewItemPrototype, missionItemPrototype, completedHeader, completedLabel)
  Ref<ScrollRect> scrollRect;
  Ref<CanvasGroup> scrollViewCanvasGroup, completedViewCanvasGroup;
  Ref<Object> repeatingMissionDelimiterPrototype, dailyDelimiterPrototype;
  Ref<SeasonMissionsRenewItem> renewItemPrototype;
  Ref<SeasonMissionItem> missionItemPrototype;
  Ref<Text> completedHeader, completedLabel;

  void OnFocusGained() override;
  void OnFocusLost() override;
  void Populate() override;
  void OnAllPointsCollected();
  void OnMissionsExpired() { task_Renew(); }
  void SetCompletedText();
  void SetEndedText();

 private:
  engine::Routine task_Renew();
  engine::Routine task_Reveal();
  void ShowList(bool list);  // or else the word about the end

  engine::Routine revealing_;
};

}  // namespace game
