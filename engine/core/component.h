#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/ref.h"
#include "engine/core/type.h"

namespace engine {

class Object;
struct RoutineState;

// A piece of behaviour on an object. Override only the callbacks you need: those alone are ever called.
//
//   class Spinner : public Component {
//    public:
//     FIELDS(Spinner, speed)
//     float speed = 90;
//     void OnFrame() override { object().Rotate({0, speed * Time::delta, 0}); }
//   };
//   COMPONENT(Spinner);   // in the .cpp: makes <Spinner speed="30"/> work in scene files
//
// Order: all OnCreated of a scene (or template), then all OnEnabled, then the scene-loaded notification, and
// OnStarted before the component's first step or frame. On an inactive object none of them runs until the
// object becomes active. An exception ends the callback, is logged, and disturbs nobody else.
class Component : public Referable {
 public:
  ~Component() override;

  Object& object() const { return *object_; }

  // The component's own switch; it works only while the object is active too.
  bool enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool IsActive() const;  // enabled, and the object active in the tree
  const struct ComponentType& type() const { return *type_; }

  // Ends every routine that belongs to this component.
  void StopRoutines();

  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  virtual void OnStarted() {}
  virtual void OnPhysicsStep() {}
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}  // after all OnFrame and the animators
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}
  virtual void OnAppPaused(bool) {}  // pauses and resumes come in pairs
  virtual void OnAppFocus(bool) {}
  virtual void OnAppQuit() {}
  virtual void OnFieldsChanged() {}  // an animator or a debug view has written listed fields

  // Components with a smaller order get their callbacks earlier within a phase. Hide it to change it.
  static constexpr int kOrder = 0;

 protected:
  Component() = default;

 private:
  friend class Object;
  friend class World;
  friend class SceneReader;
  friend struct RoutineState;

  const struct ComponentType* type_ = nullptr;
  Object* object_ = nullptr;
  std::vector<RoutineState*> routines_;
  uint32_t places_[3] = {};  // in the world's lists of callbacks
  bool enabled_ = true;
  bool created_ = false;  // OnCreated has run
  bool awake_ = false;    // between OnEnabled and OnDisabled
  bool started_ = false;
  bool destroyed_ = false;
};

// What the engine knows of a component class.
struct ComponentType {
  std::string_view name;
  int order;
  uint32_t callbacks;  // bits of Callback
  Component* (*make)();
  const Type& (*fields)();
  void* (*self)(Component*);  // where the field offsets count from

  enum Callback : uint32_t {
    Started = 1,
    PhysicsStep = 2,
    Frame = 4,
    LateFrame = 8,
    Paused = 16,
    Focus = 32,
    Quit = 64,
  };

  static const ComponentType* Find(std::string_view name);
  static std::vector<std::string_view> Names();
  static bool Register(const ComponentType& type);
};

namespace detail {
template <class Function>
struct ClassOf;
template <class C, class... A>
struct ClassOf<void (C::*)(A...)> {
  using type = C;
};
template <class Function>
constexpr bool kOverridden = !std::is_same_v<typename ClassOf<Function>::type, Component>;
}  // namespace detail

template <class T>
const ComponentType& ComponentTypeOf() {
  using detail::kOverridden;
  using CT = ComponentType;
  static const ComponentType type{T::TypeName(),
                                  T::kOrder,
                                  (kOverridden<decltype(&T::OnStarted)> ? CT::Started : 0u) |
                                      (kOverridden<decltype(&T::OnPhysicsStep)> ? CT::PhysicsStep : 0u) |
                                      (kOverridden<decltype(&T::OnFrame)> ? CT::Frame : 0u) |
                                      (kOverridden<decltype(&T::OnLateFrame)> ? CT::LateFrame : 0u) |
                                      (kOverridden<decltype(&T::OnAppPaused)> ? CT::Paused : 0u) |
                                      (kOverridden<decltype(&T::OnAppFocus)> ? CT::Focus : 0u) |
                                      (kOverridden<decltype(&T::OnAppQuit)> ? CT::Quit : 0u),
                                  []() -> Component* {
                                    if constexpr (std::is_abstract_v<T>) {
                                      return nullptr;
                                    } else {
                                      return new T;
                                    }
                                  },
                                  &TypeOf<T>,
                                  [](Component* component) -> void* { return static_cast<T*>(component); }};
  return type;
}

// Makes the class known to scene files. One line in the class's .cpp, in its namespace.
#define COMPONENT(Class)                                 \
  [[maybe_unused]] static const bool registered##Class = \
      ::engine::ComponentType::Register(::engine::ComponentTypeOf<Class>())

}  // namespace engine
