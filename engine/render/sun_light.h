#pragma once

#include "engine/core/component.h"
#include "engine/math/vector.h"
#include "engine/render/render_quality.h"

namespace engine {

enum class ShadowKind { None, Hard, Soft };
ENUM_NAMES(ShadowKind, None, Hard, Soft)

// The one sun. It shines along its object's forward axis. Sets the globals _SunDirection and _SunColor.
class SunLight : public Component {
 public:
  FIELDS(SunLight, color, intensity, shadows, shadowDistance, closeDistance, shadowStrength, bias, normalBias)
  Color color{1, 0.86f, 0.66f, 1};
  float intensity = 1;
  ShadowKind shadows = ShadowKind::Soft;
  float shadowDistance = 60;  // metres in front of the camera that get shadows
  float closeDistance = 14;   // and up to here they are fine enough for spokes
  float shadowStrength = 0.75f;
  float bias = 0.04f, normalBias = 0.03f;

  static SunLight* Active();  // the first enabled one
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
