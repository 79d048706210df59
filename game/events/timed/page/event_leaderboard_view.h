#pragma once

#include <functional>
#include <map>
#include <optional>

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/event_leaderboard.h"
#include "game/events/timed/page/event_popup_tabs.h"
#include "game/events/timed/prizes/event_reward_tiers_view.h"
#include "game/widgets/lists/long_list_scroll_rect.h"
#include "game/widgets/players/player_icon_widget.h"
#include "game/widgets/rewards/team_leaderboard_reward_widget.h"

namespace game {

// What a leaderboard shows: its fifty places, by stars or times, and maybe with a prize for each.
struct EventBoard {
  EventLeaderboardEntryData::Leaderboard rows;
  bool isStarBased = false;
  bool isQuickEvent = false;                       // rows show what their place earns
  bool isOver = false;                             // nobody else will come
  bool playerIsListed = true;                      // by the server, which sends the best
  std::optional<EventData> eventData;              // whose prizes they are: either this
  std::optional<CustomEventData> customEventData;  // or that of a host
};

class EventLeaderboardItem : public LeaderboardItemBase, public engine::ActionTarget {
 public:
  FIELDS_OF(EventLeaderboardItem, LeaderboardItemBase, highlight, iconWidget, nameLabel, valueLabel, button,
            rewardLayout, rewardWidget)
  ACTIONS(OnClick)
  Ref<Object> highlight;  // of the player's own row
  Ref<PlayerIconWidget> iconWidget;
  Ref<Text> nameLabel, valueLabel;
  Ref<Button> button;
  Ref<Object> rewardLayout;
  Ref<TeamLeaderboardRewardWidget> rewardWidget;

  void SetContent(int index, const EventBoard& board);
  void OnClick();  // the rider's card

 private:
  std::optional<EventLeaderboardEntryData> leaderboardEntryData;
};

class EventLeaderboardScrollRect : public LongListScrollRect {
 public:
  FIELDS_OF(EventLeaderboardScrollRect, LongListScrollRect, itemPrototype)
  Ref<EventLeaderboardItem> itemPrototype;

  void SetupLeaderboard(EventBoard board);  // from its top
  void RegenerateItems() override;

 private:
  EventBoard board_;
};

// The riders of one phase. It asks the server at most once a minute.
class EventLeaderboardView : public engine::Component {
 public:
  static constexpr double REFRESH_INTERVAL = 60;  // seconds
  FIELDS(EventLeaderboardView, contentScrollRect)
  Ref<EventLeaderboardScrollRect> contentScrollRect;

  void SetActive(bool active);
  void Initialize(const EventData& eventData, const std::string& phaseId);
  // The same for a board that comes from elsewhere: `fetch` asks the server, `read` makes rows of what is
  // known.
  using Fetch = std::function<engine::Routine()>;
  using Read = std::function<EventBoard()>;
  void Initialize(const std::string& phaseId, Fetch fetch, Read read);

  // Counts as a refresh, so a caller that hears true must fetch.
  static bool NeedsRefresh(const std::string& phaseId);

 private:
  engine::Routine task_Load(std::string phaseId, Fetch fetch, Read read);
  static inline std::map<std::string, double>
      leaderboardQueryTimeStamps;  // by phase, seconds since the start
  engine::Routine loading_;
};

// How the riders stand, or, where only times count, what each time earns.
class EventLeaderboardTabView : public EventPopupTabView {
 public:
  FIELDS_OF(EventLeaderboardTabView, EventPopupTabView, leaderboardView, rewardTiersView)
  Ref<EventLeaderboardView> leaderboardView;
  Ref<EventRewardTiersView> rewardTiersView;
  void OnViewActivated() override;
};

}  // namespace game
