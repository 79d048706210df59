#include "game/garage/bikes/bike_stage.h"

namespace game {

COMPONENT(BikeStage);

void BikeStage::SwitchOn() {
  object().SetActive(true);
  auto* lights = object().Find<StudioLights>();
  if (!lights || StudioLights::AlreadyEnabled()) return;
  lights->Enable();
  enabledStudioLights_ = true;
}

void BikeStage::SwitchOff() {
  if (std::exchange(enabledStudioLights_, false)) object().Find<StudioLights>()->Disable();
  object().SetActive(false);
}

}  // namespace game
