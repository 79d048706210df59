#pragma once

#include "game/presentation/weather/studio_lights.h"

namespace game {

// Switches the studio lights beside it on while its stage is shown.
class StageLights : public Component {
 public:
  FIELDS(StageLights)
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace game
