#pragma once

#include <functional>

#include "engine/core/routine.h"

namespace game {

// Lets code that is no component run delayed work. Its object survives scene loads.
class RoutineRunner : public engine::Component {
 public:
  FIELDS(RoutineRunner)
  // A new object that carries a runner.
  static RoutineRunner& Make(std::string_view name);
  void OnCreated() override;

  // Nothing calls this one.
  engine::Routine DoActionAfter(float seconds, std::function<void()> onComplete);
  engine::Routine DoActionAfterAFrame(std::function<void()> onComplete);
  // On any component; the time is the game's, so it stands still while the game does.
  static engine::Routine WaitAndDoAction(engine::Component& host, float seconds,
                                         std::function<void()> onComplete);
  static engine::Routine WaitAFrameAndDoAction(engine::Component& host, std::function<void()> onComplete);
};

// Makes one copy of a template that outlives scene loads; never a second one of that name in the same
// process.
class CreatePersistentObject : public engine::Component {
 public:
  FIELDS(CreatePersistentObject, templateName, overrideName, nameOverride)
  std::string templateName;
  bool overrideName = false;
  std::string nameOverride;

  void OnCreated() override;
  std::string ObjectName() const;
  static bool InstanceExists(std::string_view name);
};

}  // namespace game
