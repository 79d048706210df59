/*
 * Keeps a shared list of views and has them refresh together. An ObserverBase is in the list while
 * it is enabled, and refreshes at once when it joins. Its Refresh starts task_Refresh, which
 * derived views override; MentorAmountObserver waits there for the data and then writes its
 * numbers.
 */
#include "game/ui/ui_observables.h"

#include <algorithm>

#include "game/data/data_context.h"
#include "game/data/player_data.h"
#include "game/data/tables.h"
#include "game/foundation/boot_state.h"

namespace game {

COMPONENT(ObserverBase);
COMPONENT(MentorAmountObserver);

using namespace engine;

// A second registration is ignored, so one Refresh does not reach the same view twice.
void UIObservables::RegisterObserver(IObserver* observer) {
  if (std::find(observables_.begin(), observables_.end(), observer) == observables_.end())
    observables_.push_back(observer);
}

void UIObservables::UnRegisterObserver(IObserver* observer) { std::erase(observables_, observer); }

void UIObservables::Refresh() {
  std::vector<IObserver*> current = observables_;  // a view may leave while the others are told
  // Looking each one up again in the live list skips a view that has left since the copy was made
  // and may no longer exist.
  for (IObserver* observer : current)
    if (std::find(observables_.begin(), observables_.end(), observer) != observables_.end())
      observer->Refresh();
}

// The list holds plain pointers, so a destroyed view must not stay in it.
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
  // An older run may still be waiting for data; stopping it keeps two runs from writing to the
  // same view.
  refreshRoutine_.Stop();
  refreshRoutine_ = task_Refresh();
}

Routine ObserverBase::task_Refresh() { co_return; }

Routine MentorAmountObserver::task_Refresh() {
  auto loaded = [] { return BootState::allLoaded; };
  co_await Until(loaded);
  const DataContext& context = DataContext::Current();
  if (!context.player) co_return;
  if (amountText) amountText->text = std::to_string(context.player->mentors.size());
  if (totalText) totalText->text = "/" + std::to_string(context.tables->mentors->mentors.size());
}

}  // namespace game
