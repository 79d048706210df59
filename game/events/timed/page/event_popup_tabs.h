#pragma once

#include <optional>

#include "engine/ui/canvas.h"
#include "game/data/goals/event_data.h"
#include "game/widgets/controls/tab_head.h"

namespace game {

// Base of what the tabs of an event's page show. It keeps a copy of its event.
class EventPopupTabView : public engine::Component {
 public:
  FIELDS(EventPopupTabView, canvasGroup, rewardPointIcon)
  Ref<CanvasGroup> canvasGroup;
  Ref<Image> rewardPointIcon;  // optional
  std::optional<EventData> eventData;

  virtual void OnViewActivated() {}
  virtual void OnViewClosed() {}
  // The player's part in the event. Views of hosted events look it up elsewhere.
  virtual PlayerEventData PlayersPart() const;

 protected:
  void TintRewardPointIcon();
};

// The header of one tab.
class EventPopupTab : public TabHead {
 public:
  FIELDS_OF(EventPopupTab, TabHead, tabView, rewardPointIcon)
  Ref<EventPopupTabView> tabView;
  Ref<Image> rewardPointIcon;  // optional

  void Initialize(const EventData& eventData);
  void Hide();  // until it is initialised again
  void SetActive(bool active);
  bool Active() const { return active_; }

 private:
  bool active_ = false, hidden_ = false;
};

// An event's page in three tabs: the race that is on, the prizes, and how the riders stand.
class EventPopupTabs : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(EventPopupTabs, competitionTab, prizeTrackTab, leaderboardsTab)
  ACTIONS(OnClick_ActivateCompetition, OnClick_ActivatePrizeTrackView, OnClick_ActivateLeaderboards)
  Ref<EventPopupTab> competitionTab, prizeTrackTab, leaderboardsTab;

  template <class View = EventPopupTabView>
  View* CompetitionView() const {
    return ViewOf<View>(competitionTab);
  }
  template <class View = EventPopupTabView>
  View* PrizeTrackView() const {
    return ViewOf<View>(prizeTrackTab);
  }
  template <class View = EventPopupTabView>  // nothing calls it
  View* LeaderboardsView() const {
    return ViewOf<View>(leaderboardsTab);
  }

  void OnPageFocusGained(const EventData& eventData);  // by the page, each time it is seen
  void InitializeTabs(const EventData& eventData);
  void ActivateCompetitionView() { Activate(*competitionTab); }
  void ActivatePrizeTrackView() { Activate(*prizeTrackTab); }
  void ActivateLeaderboardsView() { Activate(*leaderboardsTab); }
  void OnClick_ActivateCompetition() { ActivateCompetitionView(); }
  void OnClick_ActivatePrizeTrackView() { ActivatePrizeTrackView(); }
  void OnClick_ActivateLeaderboards() { ActivateLeaderboardsView(); }

 private:
  template <class View>
  static View* ViewOf(const Ref<EventPopupTab>& tab) {
    return tab ? dynamic_cast<View*>(tab->tabView.Get()) : nullptr;
  }
  void Activate(EventPopupTab& chosen);
};

}  // namespace game
