/*
 * Lists the enabled suns in the order of enabling; when the front one is disabled, the next takes
 * over as active.
 */
#include "engine/render/sun_light.h"

#include <vector>

namespace engine {

COMPONENT(SunLight);

namespace {
std::vector<SunLight*>& Lights() {
  static std::vector<SunLight*> lights;
  return lights;
}
}  // namespace

SunLight* SunLight::Active() { return Lights().empty() ? nullptr : Lights().front(); }
void SunLight::OnEnabled() { Lights().push_back(this); }
void SunLight::OnDisabled() { std::erase(Lights(), this); }

}  // namespace engine
