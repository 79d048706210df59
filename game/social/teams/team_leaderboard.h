/*
 * Declares the parts of the team leaderboard, from the popup down to a single row. The popup
 * starts the tabs when it is shown; the tabs own the choice, the age of the data and the running
 * refresh, while a tab button reports its type back through SelectTab. Each tab has its own scroll
 * list, which fills rows by index, and global rows also show season prizes.
 */
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/teams/team_members.h"
#include "game/ui/localize.h"
#include "game/ui/page.h"
#include "game/widgets/lists/long_list_scroll_rect.h"
#include "game/widgets/players/team_icon_widget.h"
#include "game/widgets/rewards/team_leaderboard_reward_widget.h"

namespace game {

class TeamLeaderboardTabs;

// A team's place, and what it will win there. A touch opens the team.
class TeamLeaderboardItem : public LeaderboardItemBase, public engine::ActionTarget {
 public:
  static constexpr std::string_view TEAM_COOP_PLAYER_TEAM_COLOR = "LEADERBOARD_PLAYER_TEAM";
  FIELDS_OF(TeamLeaderboardItem, LeaderboardItemBase, highlight, highlightCG, iconWidget, teamName,
            pointsLabel, rewardWidget)
  ACTIONS(OnClick)
  Ref<Image> highlight;  // of prizes and of the player's own team
  // Hidden on rows with no reason to stand out; Highlight sets its alpha.
  Ref<CanvasGroup> highlightCG;
  Ref<Text> pointsLabel;
  Ref<TeamIconWidget> iconWidget;
  Ref<LocalizeName> teamName;
  Ref<TeamLeaderboardRewardWidget> rewardWidget;

  void SetContent(int index, const TeamInfo& info, bool isGlobal);
  void OnClick();

 private:
  void SetSeasonRewardsAndColor(int index);
  void Highlight(std::string_view color, float alpha);
  engine::Routine task_OpenOverview();
  // Stays -1 until SetContent, and OnClick ignores a row without a team.
  int teamId_ = -1;
};

class TeamLeaderboardScrollRect : public LongListScrollRect {
 public:
  FIELDS_OF(TeamLeaderboardScrollRect, LongListScrollRect, itemPrototype)
  Ref<TeamLeaderboardItem> itemPrototype;

  void Populate(const std::vector<TeamInfo>& leaderboardData, bool isRegional);
  void RegenerateItems() override;

 private:
  // A copy, since rows may be filled from it again after Populate has returned.
  std::vector<TeamInfo> leaderboard_;
  bool isRegional_ = false;
};

// A button above the leaderboards.
class TeamLeaderboardTab : public engine::Component, public engine::ActionTarget {
 public:
  // Undefined stands for no choice yet, and SelectTab ignores it.
  enum class Tab { Undefined, Global, Regional };
  FIELDS(TeamLeaderboardTab, tabType, active, button)
  ACTIONS(OnClick)
  Tab tabType = Tab::Undefined;
  Ref<Object> active;  // marks the chosen one
  Ref<Button> button;  // off while it is

  void SetTabs(TeamLeaderboardTabs* tabs);
  void SetActive(bool value);
  void OnClick();

 private:
  // Set by the owner's OnStarted; OnClick needs it.
  Ref<TeamLeaderboardTabs> tabs_;
};
ENUM_NAMES(TeamLeaderboardTab::Tab, Undefined, Global, Regional)

// The teams of the world and those of the player's region. They are fetched every few minutes at most.
class TeamLeaderboardTabs : public engine::Component {
 public:
  using Tab = TeamLeaderboardTab::Tab;
  static constexpr double DATA_LIFETIME = 300;  // seconds
  // A tab button with the list it opens and the group that hides that list.
  struct TeamLeaderboardTabView {
    FIELDS(TeamLeaderboardTabView, tab, scrollViewCanvasGroup, leaderboardScrollRect)
    Ref<TeamLeaderboardTab> tab;
    Ref<CanvasGroup> scrollViewCanvasGroup;
    Ref<TeamLeaderboardScrollRect> leaderboardScrollRect;
    void PopulateScrollView() const;
  };
  FIELDS(TeamLeaderboardTabs, defaultTab, globalTab, regionalTab)
  Tab defaultTab = Tab::Global;
  TeamLeaderboardTabView globalTab, regionalTab;

  void OnViewOpened();
  void SelectTab(Tab tab);
  void OnStarted() override;

 private:
  engine::Routine task_GetLeaderboardData();
  engine::Routine task_RefreshScrollView();
  // Undefined counts as global here.
  const TeamLeaderboardTabView& Selected() const {
    return selectedTab_ == Tab::Regional ? regionalTab : globalTab;
  }

  Tab selectedTab_ = Tab::Undefined;
  // Starts a whole lifetime in the past: at time 0 the age is 0 - (-300) = 300, which is not below
  // 300, so the first opening fetches.
  double leaderboardQueryTimeStamp_ = -DATA_LIFETIME;  // real seconds
  // Held so that SelectTab can stop it before starting another.
  engine::Routine refreshing_;
};

// "TEAM_LEADERBOARD"
class TeamLeaderboardPopup : public Page {
 public:
  FIELDS_OF(TeamLeaderboardPopup, Page, tabs)
  Ref<TeamLeaderboardTabs> tabs;
  void Show() override;
};

}  // namespace game
