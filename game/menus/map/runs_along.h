#pragma once

#include <vector>

#include "engine/core/object.h"

namespace game {

// Moves its object along a line, looking ahead, and begins again at its end.
class RunsAlong : public engine::Component {
 public:
  FIELDS(RunsAlong, points, speed, closed)
  std::vector<engine::Vec3> points;  // in the parent's space
  float speed = 1;                   // metres a second
  bool closed = true;                // from the last point it goes on to the first; otherwise it jumps there

  void OnFrame() override;

 private:
  size_t next_ = 1;
  float gone_ = 0;  // since the last point
};

}  // namespace game
