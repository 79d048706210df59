#pragma once

#include "engine/core/routine.h"
#include "engine/ui/toggle.h"
#include "game/foundation/device/graphics_detail.h"

namespace game {

// One of several switches, a graphics level each. The one switched on is kept and applied.
class DetailToggle : public engine::Component {
 public:
  FIELDS(DetailToggle, detailLevel, toggle)
  DetailLevel detailLevel = DetailLevel::Medium;
  Ref<Toggle> toggle;  // by default the one on the same object

  void OnEnabled() override;
  void OnValueChanged(bool isOn);

 private:
  engine::Routine task_Initialize();
  void ShowCurrent();
  bool initialized_ = false, listening_ = false;
};

}  // namespace game
