#include "engine/render/render_quality.h"

#include <algorithm>

#include "engine/render/device.h"

namespace engine {

void RenderQuality::UsePreset(int preset) {
  struct Preset {
    bool shadows;
    int shadowMapSize;
    float shadowDistanceScale, distanceScale, closeDetailScale;
  };
  static constexpr Preset presets[] = {
      {false, 512, 1, 0.07f, 0.15f}, {true, 512, 0.6f, 0.18f, 0.25f}, {true, 1024, 0.8f, 0.5f, 1},
      {true, 1024, 1, 0.8f, 1},      {true, 2048, 1, 1, 1},           {true, 2048, 0.4f, 1, 1},
  };
  const Preset& chosen = presets[std::clamp(preset, 0, 5)];
  shadows = chosen.shadows;
  shadowMapSize = chosen.shadowMapSize;
  shadowDistanceScale = chosen.shadowDistanceScale;
  distanceScale = chosen.distanceScale;
  closeDetailScale = chosen.closeDetailScale;
  bool onProcessor = !Device::Get() || Device::Get()->DrawsOnProcessor();
  supersampling = preset >= 3 && !onProcessor ? 1.5f : 1;
  // Without a graphics card a pass over the whole picture costs as much as a thousand triangles.
  effects = preset >= 2 || !onProcessor;
}

std::string RenderQuality::GraphicsCard() {
  if (!Device::Get()) return "";
  std::string name = Device::Get()->system().getCapabilities()->getDeviceName();
  return name.substr(0, name.find(" ("));  // without versions
}

}  // namespace engine
