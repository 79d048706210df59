#pragma once

#include "engine/audio/reverb_filter.h"
#include "engine/core/object.h"
#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "game/frame_order.h"

namespace game {

// Carries the ears along with an object, for sounds that come from a place. Without one they rest at the
// world's origin.
class GlobalAudioListener : public Only<GlobalAudioListener> {
 public:
  FIELDS(GlobalAudioListener, repositionCurve)
  engine::Curve repositionCurve = engine::Curve::Linear({{0, 0}, {1, 1}});

  static inline Ref<Object> followTarget;

  // Glides over to another target within so many real seconds. Only tests call it.
  static void MoveTo(engine::Object* where, float duration);
  static engine::ReverbFilter* ReverbFilter();

  static constexpr int kOrder = FrameOrder::Ears;
  void OnLateFrame() override;

 private:
  engine::Routine task_Relocate(Ref<Object> where, float duration);
  void Follow();
  void Place(engine::Vec3 position, engine::Quat rotation);

  engine::Routine listenerRelocateTask_;
};

}  // namespace game
