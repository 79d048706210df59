#include "game/presentation/podium/stage_lights.h"

namespace game {

COMPONENT(StageLights);

void StageLights::OnEnabled() { object().Find<StudioLights>()->Enable(); }

void StageLights::OnDisabled() { object().Find<StudioLights>()->Disable(); }

}  // namespace game
