/*
 * Carries an object along its points by speed and frame time, taking what is left over past a
 * corner, so one long frame can pass several points.
 */
#include "game/menus/map/runs_along.h"

#include "engine/core/time.h"

namespace game {

COMPONENT(RunsAlong);

void RunsAlong::OnFrame() {
  if (points.size() < 2) return;
  gone_ += speed * Time::delta;
  for (size_t i = 0; i < points.size(); ++i) {
    // Adding the size first keeps the unsigned index from wrapping: with four points and next_ at
    // 0, the start is point 3.
    const Vec3 from = points[(next_ + points.size() - 1) % points.size()], way = points[next_] - from;
    const float length = way.Length();
    if (gone_ <= length) {
      object().SetLocalPose(from + way * (gone_ / std::max(length, 0.001f)), Quat::Look(way));
      return;
    }
    gone_ -= length;
    next_ = (next_ + 1) % points.size();
    // On an open line the stretch from last to first is skipped, and the walk resumes from point 0
    // towards point 1.
    if (next_ == 0 && !closed) next_ = 1;
  }
}

}  // namespace game
