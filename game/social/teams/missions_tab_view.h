#pragma once

#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/text.h"
#include "game/social/teams/mission_badge.h"
#include "game/social/teams/mission_tier_block.h"
#include "game/social/teams/mission_tooltip.h"
#include "game/social/teams/teams_page_tabs.h"
#include "game/widgets/counters/timer_view.h"

namespace game {

class TeamsPage;

// How much of the board the player and the others have done.
class MissionsHeaderBlock : public engine::Component {
 public:
  FIELDS(MissionsHeaderBlock, labelPlayerEffort, labelTeamEffort)
  Ref<Text> labelPlayerEffort, labelTeamEffort;
  void SetContent();
};

class TeamSeasonPointsWidget : public engine::Component {
 public:
  FIELDS(TeamSeasonPointsWidget, seasonPointsAmountLabel)
  Ref<Text> seasonPointsAmountLabel;
  void SetContent();
};

// The tab "Missions": the board that the team works on, what it pays, and how long its round and season last.
// Missions pay at once, and the server hears of them when the player leaves the tab. Boxes open when it has
// answered.
class MissionsTabView : public TeamsPageTabViewBase, public engine::ActionTarget {
 public:
  FIELDS_OF(MissionsTabView, TeamsPageTabViewBase, missionsContent, seasonPoints, tierBlock, headerBlock,
            missionBadgePrototype, missionTasksCompleteText, missionTooltip, roundNumberText, seasonEndTime,
            roundEndTime)
  ACTIONS(OnClick_OpenMissionTierRewards, OnClick_ShowTeamLeaderboardPopup)
  Ref<Object> missionsContent;
  Ref<TeamSeasonPointsWidget> seasonPoints;
  Ref<MissionTierBlock> tierBlock;
  Ref<MissionsHeaderBlock> headerBlock;
  Ref<MissionBadge> missionBadgePrototype;
  Ref<Text> missionTasksCompleteText, roundNumberText;
  Ref<MissionTooltip> missionTooltip;
  Ref<TimerView> seasonEndTime, roundEndTime;

  void OnViewActivated() override;
  void OnViewDeactivated() override;
  void OnPageFocusGained() override;
  void OnLateFrame() override;

  void ResetTimers();
  void Repopulate();  // a round has ended, and fresh data is here

  void OnMissionHighlighted(const MissionBadge& badge);
  void OnTooltipClosed();
  // One after the other. A claim that fails ends it, and leaves the later ones for another touch.
  void OpenBoardLootboxes(std::vector<RewardLootbox> lootboxData) { task_OpenBoardLootboxes(lootboxData); }

  void OnClick_OpenMissionTierRewards();
  void OnClick_ShowTeamLeaderboardPopup();

 private:
  void SetContent();
  void StartTimers();
  engine::Routine task_PopMissions();

  engine::Routine task_OpenBoardLootboxes(std::vector<RewardLootbox> lootboxData);
  engine::Routine task_OpenBoardLootbox(RewardLootbox lootbox);
  void OnLootboxPageClosed();
  void AutocollectUnclaimed();  // what waits on the board

  void OnTimerEnded(const char* titleKey, const char* descriptionKey, bool seasonEnd);
  engine::Routine task_WaitForAlertResponse(const char* titleKey, const char* descriptionKey);
  bool MenuHasTold();
  void ShowEndGenericPopup(const char* titleKey, const char* descriptionKey);
  void GoOnAfterTheEnd();
  TeamsPage& Page() const;

  std::vector<Ref<MissionBadge>> missions_;  // in the order of the board
  engine::Routine popping_;
  bool isPopping_ = false;  // stays when the page goes away in the middle of it
  bool lootboxClosed_ = false;
  bool roundEndRequested_ = false, seasonEndRequested_ = false;
  bool timerExpiredMessageVisible_ = false;
  int64_t followedAlert_ = 0;  // its message has led the player here
};

}  // namespace game
