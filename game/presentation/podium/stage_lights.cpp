/*
 * Ties the StudioLights of its object, which must be present, to this component's enabled state.
 */
#include "game/presentation/podium/stage_lights.h"

namespace game {

COMPONENT(StageLights);

void StageLights::OnEnabled() { object().Find<StudioLights>()->SwitchOn(); }

void StageLights::OnDisabled() { object().Find<StudioLights>()->SwitchOff(); }

}  // namespace game
