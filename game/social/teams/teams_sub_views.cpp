/*
 * Picks one sub view of the page by its type and tells the views when they become active or
 * inactive. The active one is remembered, so that a change deactivates just that view.
 */
#include "game/social/teams/teams_sub_views.h"

namespace game {

COMPONENT(TeamsSubViewBase);
COMPONENT(LoginSubView);
COMPONENT(TeamsPageSubViews);

TeamsSubViewBase* TeamsPageSubViews::GetSubView(SubViewType type) const {
  for (const engine::Ref<TeamsSubViewBase>& view : subViews)
    if (view && view->subViewType == type) return view.Get();
  return nullptr;
}

void TeamsPageSubViews::ShowView(SubViewType type) {
  TeamsSubViewBase* view = GetSubView(type);
  if (!view) return;
  // Showing the active view again activates it once more, without deactivating it.
  view->OnViewActivated();
  if (activeView_ && activeView_ != view) activeView_->OnViewDeactivated();
  activeView_ = view;
}

void TeamsPageSubViews::OnPageFocusGained() {
  for (const engine::Ref<TeamsSubViewBase>& view : subViews) view->OnPageFocusGained();
}

void TeamsPageSubViews::OnStarted() {
  // Spares a view that was shown before this runs.
  for (const engine::Ref<TeamsSubViewBase>& view : subViews)
    if (activeView_ != view) view->OnViewDeactivated();
}

}  // namespace game
