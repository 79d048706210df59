/*
 * Switches between the tabs of a team and remembers the active one. ShowTabContent shows and
 * activates the new view before it deactivates and hides the old. ResetTabs marks all views for
 * rebuilding, hides them and forgets the active tab, so the next ShowTabContent starts afresh.
 */
#include "game/social/teams/teams_page_tabs.h"

#include "engine/core/object.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/flags.h"

namespace game {

COMPONENT(TeamsPageTabViewBase);
COMPONENT(TeamsPageTab);
COMPONENT(TeamsPageMainTabs);

void TeamsPageTab::SetContentVisible(bool visible) {
  ShowAsActive(visible);
  if (view && view->canvasGroup) view->canvasGroup->SetVisible(visible);
}

void TeamsPageTab::SetVisible(bool visible) {
  if (auto* group = object().Find<engine::CanvasGroup>()) group->SetVisible(visible);
}

void TeamsPageTab::Highlight(bool on) { interactionHighlight->SetEnabled(on); }

TeamsPageTab* TeamsPageMainTabs::GetTab(TeamsPageTabType type) const {
  for (const engine::Ref<TeamsPageTab>& tab : tabs)
    if (tab && tab->tabType == type) return tab.Get();
  return nullptr;
}

void TeamsPageMainTabs::ShowTabContent(TeamsPageTabType type) {
  TeamsPageTab* tab = GetTab(type);
  // A tab that is already active isn't activated again. That is why ResetTabs has to clear
  // activeTab_: otherwise the same tab would stay hidden when asked for after a reset.
  if (!tab || activeTab_ == tab) return;
  tab->SetContentVisible(true);
  tab->view->OnViewActivated();
  if (activeTab_) {
    activeTab_->view->OnViewDeactivated();
    activeTab_->SetContentVisible(false);
  }
  activeTab_ = tab;
}

void TeamsPageMainTabs::HideAllTabs() {
  for (const engine::Ref<TeamsPageTab>& tab : tabs) tab->SetContentVisible(false);
}

void TeamsPageMainTabs::ResetAllTabs() {
  for (const engine::Ref<TeamsPageTab>& tab : tabs) tab->view->Reset();
}

void TeamsPageMainTabs::ResetTabs() {
  ResetAllTabs();
  HideAllTabs();
  activeTab_ = nullptr;
}

void TeamsPageMainTabs::OnStarted() {
  // A tab may have been opened before this runs, and hiding all would blank it.
  if (!activeTab_) HideAllTabs();
  task_OfferChat();
}

Routine TeamsPageMainTabs::task_OfferChat() {
  // The chat flag is read only once AllLoaded holds.
  co_await Until(BootState::AllLoaded);
  GetTab(TeamsPageTabType::Chat)->object().SetActive(Flags::IsFlagEnabled(Flags::TeamChat));
}

}  // namespace game
