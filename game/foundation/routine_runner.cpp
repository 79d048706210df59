/*
 * Runs callbacks later through coroutines, and makes copies of templates that stay when scenes
 * change. The member functions only pass the runner on to the static coroutines, which other
 * components can call directly. CreatePersistentObject shares one list of names over the whole
 * process.
 */
#include "game/foundation/routine_runner.h"

#include "engine/core/object.h"
#include "engine/core/scene.h"

namespace game {

COMPONENT(RoutineRunner);
COMPONENT(CreatePersistentObject);

RoutineRunner& RoutineRunner::Make(std::string_view name) {
  return Object::Make(std::string(name)).Add<RoutineRunner>();
}

void RoutineRunner::OnCreated() { Scenes::Keep(object()); }

Routine RoutineRunner::DoActionAfter(float seconds, std::function<void()> onComplete) {
  return WaitAndDoAction(*this, seconds, std::move(onComplete));
}

Routine RoutineRunner::DoActionAfterAFrame(std::function<void()> onComplete) {
  return WaitAFrameAndDoAction(*this, std::move(onComplete));
}

Routine RoutineRunner::WaitAndDoAction(Component&, float seconds, std::function<void()> onComplete) {
  co_await Seconds(seconds);
  if (onComplete) onComplete();
}

Routine RoutineRunner::WaitAFrameAndDoAction(Component&, std::function<void()> onComplete) {
  co_await NextFrame();
  if (onComplete) onComplete();
}

namespace {
std::vector<std::string>& CreatedNames() {
  static std::vector<std::string> names;
  return names;
}
}  // namespace

std::string CreatePersistentObject::ObjectName() const {
  if (overrideName && !nameOverride.empty()) return nameOverride;
  // Without a slash, rfind gives npos, and npos + 1 wraps to 0, so the whole name stays;
  // "ui/Popup" becomes "Popup".
  return templateName.substr(templateName.rfind('/') + 1);
}

bool CreatePersistentObject::InstanceExists(std::string_view name) {
  for (const std::string& known : CreatedNames())
    if (known == name) return true;
  return false;
}

void CreatePersistentObject::OnCreated() {
  std::string name = ObjectName();
  if (InstanceExists(name)) return;
  // Names are never taken out again, so a copy that has been destroyed is not replaced by a later
  // component of that name.
  CreatedNames().push_back(name);
  Object& made = Object::Instantiate(templateName);
  made.name = name;
  Scenes::Keep(made);
}

}  // namespace game
