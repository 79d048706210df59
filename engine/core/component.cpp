/*
 * Switches components on and off, stops their routines, and keeps the registry that finds
 * component types by name.
 */
#include "engine/core/component.h"

#include <map>

#include "engine/core/world.h"

namespace engine {

Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  // Without an active object only the flag changes, and the world isn't told.
  if (!object_ || !object_->IsActive()) return;
  if (enabled) {
    World::Get().Enable(*this);
  } else {
    World::Get().Disable(*this);
  }
}

bool Component::IsActive() const { return enabled_ && !destroyed_ && object_->IsActive(); }

void Component::StopRoutines() {
  // Stopping a routine may change routines_ or release other routines, so the loop walks a copy
  // and holds every one of them beforehand.
  std::vector<RoutineState*> routines = routines_;
  for (RoutineState* routine : routines) routine->Retain();
  for (RoutineState* routine : routines) {
    routine->Stop();
    routine->Release();
  }
}

namespace {
std::map<std::string_view, const ComponentType*>& Registry() {
  // Created at first use, so types can register during static initialization in whatever order
  // their files come.
  static std::map<std::string_view, const ComponentType*> registry;
  return registry;
}
}  // namespace

const ComponentType* ComponentType::Find(std::string_view name) {
  auto found = Registry().find(name);
  return found == Registry().end() ? nullptr : found->second;
}

std::vector<std::string_view> ComponentType::Names() {
  std::vector<std::string_view> names;
  for (auto [name, type] : Registry()) names.push_back(name);
  return names;
}

bool ComponentType::Register(const ComponentType& type) {
  // On a duplicate name the first type stays registered. The map keeps only a pointer, so the type
  // must live on.
  if (!Registry().emplace(type.name, &type).second)
    Log::Error("Component", "two components are called " + std::string(type.name));
  return true;
}

}  // namespace engine
