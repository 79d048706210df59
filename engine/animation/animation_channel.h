#pragma once

#include <string>
#include <string_view>

#include "engine/core/object.h"

namespace engine {

// One property of one object that clips move: a part of its pose, whether it is active, or a component's
// field. Inside the room only.
struct AnimationChannel {
  enum class Kind {
    Position,
    Rotation,
    Scale,
    PositionAxis,
    RotationAxis,
    ScaleAxis,
    ScaleAll,
    Active,
    Field
  };
  Kind kind = Kind::Field;
  std::string path, property;
  Ref<Object> object;
  Ref<Component> component;
  const Type* type = nullptr;
  void* address = nullptr;
  int axis = 0;
  Vec4 original;  // what it was when the animator first saw it

  bool IsRotation() const { return kind == Kind::Rotation; }
  // Finds a property by its name in clip files: "position.x", "CanvasGroup.alpha". False when the object has
  // none.
  bool Bind(std::string_view name);
  Vec4 Read() const;
  void Write(Vec4 value);

 private:
  Vec3 Angles() const;
  Vec3 angles_;  // the object's, for one that turns about an axis
};

}  // namespace engine
