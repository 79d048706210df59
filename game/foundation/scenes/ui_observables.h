#pragma once

#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/core/scene.h"

namespace game {

// A view that shows data of the player.
class IObserver {
 public:
  virtual void Refresh() = 0;

 protected:
  virtual ~IObserver() = default;
};

// Whoever changes the player's data calls Refresh; every view that is shown reads it again.
class UIObservables {
 public:
  static void RegisterObserver(IObserver* observer);
  static void UnRegisterObserver(IObserver* observer);
  static void Refresh();

 private:
  static inline std::vector<IObserver*> observables_;
};

// Base of such views: override task_Refresh. It runs when the view is switched on and after each signal; of
// several signals in a frame only the last one counts.
class ObserverBase : public engine::Component, public IObserver {
 public:
  FIELDS(ObserverBase)
  void Refresh() override;
  virtual void OnSceneChange(engine::Scene&, engine::LoadMode) {}
  virtual engine::Routine task_Refresh();

  void OnEnabled() override;
  void OnDisabled() override;
  ~ObserverBase() override;

 private:
  engine::Routine refreshRoutine_;
};

}  // namespace game
