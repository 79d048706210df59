/*
 * Keeps a list of shown views and tells each to read its data again on a signal. Views built on
 * the base class join when enabled, refresh at once, and leave when disabled or destroyed, so the
 * list of plain pointers does not outlive them.
 */
#include "game/foundation/scenes/ui_observables.h"

#include <algorithm>

namespace game {

COMPONENT(ObserverBase);

void UIObservables::RegisterObserver(IObserver* observer) {
  if (std::find(observables_.begin(), observables_.end(), observer) == observables_.end())
    observables_.push_back(observer);
}

void UIObservables::UnRegisterObserver(IObserver* observer) { std::erase(observables_, observer); }

void UIObservables::Refresh() {
  std::vector<IObserver*> current = observables_;  // a view may leave while the others are told
  // Checks the live list again before each call, since an earlier view may have removed this one.
  for (IObserver* observer : current)
    if (std::find(observables_.begin(), observables_.end(), observer) != observables_.end())
      observer->Refresh();
}

ObserverBase::~ObserverBase() { UIObservables::UnRegisterObserver(this); }

void ObserverBase::OnEnabled() {
  UIObservables::RegisterObserver(this);
  Scenes::loaded.Add(*this, [this](Scene& scene, LoadMode mode) { OnSceneChange(scene, mode); });
  Refresh();
}

void ObserverBase::OnDisabled() {
  UIObservables::UnRegisterObserver(this);
  Scenes::loaded.Remove(*this);
}

void ObserverBase::Refresh() {
  // Stops an unfinished refresh, so that a newer signal replaces it.
  refreshRoutine_.Stop();
  refreshRoutine_ = task_Refresh();
}

Routine ObserverBase::task_Refresh() { co_return; }

}  // namespace game
