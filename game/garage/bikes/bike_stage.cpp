/*
 * Lights a stage after activating it and darkens it before deactivating it, since the lights share
 * its object.
 */
#include "game/garage/bikes/bike_stage.h"

namespace game {

COMPONENT(BikeStage);

void BikeStage::SwitchOn() {
  object().SetActive(true);
  if (auto* lights = object().Find<StudioLights>()) lights->SwitchOn();
}

void BikeStage::SwitchOff() {
  if (auto* lights = object().Find<StudioLights>()) lights->SwitchOff();
  object().SetActive(false);
}

}  // namespace game
