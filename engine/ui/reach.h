#pragma once

#include <optional>

#include "engine/math/vector.h"

namespace engine {

class Camera;
class Object;

// Where the things on the screen can be touched, on canvases and in the 3D scene: for tests and lessons,
// which point at them.
struct Reach {
  // What a touch at that place of the window lands on. Null: nothing.
  static Object* Under(Vec2 pixel);
  // The middle of what is seen of the object: of its rectangle, or of its collider. None: it is out of sight.
  static std::optional<Vec2> PlaceOf(Object& object);
  // The camera that shows it on the window.
  static Camera* CameraSeeing(const Object& object);
};

}  // namespace engine
