/*
 * Switches between the competition, prize track and leaderboard tabs. Gaining focus hands the
 * event to each tab the rules allow, hides the others and then opens the competition tab. Views
 * work from that stored event when activated, so initializing must come first.
 */
#include "game/events/timed/page/event_popup_tabs.h"

#include "game/data/goals/event_rules.h"
#include "game/events/timed/page/event_phase_views.h"

namespace game {

COMPONENT(EventPopupTabView);
COMPONENT(EventPopupTab);
COMPONENT(EventPopupTabs);

PlayerEventData EventPopupTabView::PlayersPart() const {
  return eventData ? PlayersPartIn(*eventData) : PlayerEventData();
}

void EventPopupTabView::TintRewardPointIcon() {
  if (eventData) ShowPointIcon(rewardPointIcon, *eventData);
}

void EventPopupTab::Initialize(const EventData& eventData) {
  hidden_ = false;
  if (!object().activeSelf()) object().SetActive(true);
  tabView->eventData = eventData;
  ShowPointIcon(rewardPointIcon, eventData);
}

void EventPopupTab::Hide() {
  SetActive(false);
  hidden_ = true;
  object().SetActive(false);
}

void EventPopupTab::SetActive(bool active) {
  // A hidden tab refuses to become active until Initialize clears the flag; deactivating goes
  // through regardless.
  if (active && hidden_) return;
  active_ = active;
  ShowAsActive(active);
  tabView->canvasGroup->SetVisible(active);
}

void EventPopupTabs::OnPageFocusGained(const EventData& eventData) {
  InitializeTabs(eventData);
  ActivateCompetitionView();
}

void EventPopupTabs::InitializeTabs(const EventData& eventData) {
  const Parameters& rules = RulesOf(eventData);
  auto offer = [&eventData](EventPopupTab& tab, bool offered) {
    offered ? tab.Initialize(eventData) : tab.Hide();
  };
  offer(*competitionTab, true);
  offer(*prizeTrackTab, !rules.disablePrizeTrack);
  offer(*leaderboardsTab, !rules.hideLeaderboard);
}

void EventPopupTabs::Activate(EventPopupTab& chosen) {
  chosen.tabView->OnViewActivated();
  const std::array tabs{competitionTab.Get(), prizeTrackTab.Get(), leaderboardsTab.Get()};
  // Active() still tells the old state here, so the closing calls must come before the loop that
  // sets the new one. Choosing the open tab again activates its view anew without closing it.
  for (EventPopupTab* tab : tabs)
    if (tab != &chosen && tab->Active()) tab->tabView->OnViewClosed();
  for (EventPopupTab* tab : tabs) tab->SetActive(tab == &chosen);
}

}  // namespace game
