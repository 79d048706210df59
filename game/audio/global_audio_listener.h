#pragma once

#include "engine/core/object.h"

namespace game {

// Carries the ears along with an object, for sounds that come from a place.
class GlobalAudioListener : public engine::Component {
 public:
  FIELDS(GlobalAudioListener)
  static inline engine::Ref<engine::Object> followTarget;

  static constexpr int kOrder = 200;  // after cameras have moved
  void OnLateFrame() override;
};

}  // namespace game
