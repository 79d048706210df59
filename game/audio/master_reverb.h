#pragma once

#include "engine/audio/reverb_filter.h"
#include "engine/core/routine.h"

namespace game {

// Gives a scene its echo.
class MasterReverb : public engine::Component {
 public:
  FIELDS(MasterReverb, reverb)
  engine::ReverbPreset reverb = engine::ReverbPreset::Off;

  void OnStarted() override { task_Apply(); }

 private:
  engine::Routine task_Apply();
};

}  // namespace game
