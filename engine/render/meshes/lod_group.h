#pragma once

#include "engine/core/component.h"
#include "engine/core/object.h"

namespace engine {

// Shows one of several objects (with all renderers below them), by the distance to the camera.
//   <LodGroup><levels object="Near" until="40"/><levels object="Far" until="250"/></LodGroup>
class LodGroup : public Component {
 public:
  struct Level {
    FIELDS(Level, object, until)
    Ref<Object> object;
    float until = 0;  // metres; 0 = for ever
  };
  FIELDS(LodGroup, levels)
  std::vector<Level> levels;  // near to far
  void OnStarted() override { Apply(); }
  void Apply();  // after a change of the levels or their objects
};

}  // namespace engine
