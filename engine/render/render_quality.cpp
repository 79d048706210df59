#include "engine/render/render_quality.h"

#include <algorithm>

#include "engine/render/device.h"

namespace engine {

void RenderQuality::UsePreset(int preset) {
  struct Preset {
    bool shadows;
    int shadowMapSize;
    float shadowDistanceScale, distanceScale, closeDetailScale, foliageScale;
  };
  static constexpr Preset presets[] = {
      {false, 512, 1, 0.07f, 0.15f, 0},  {true, 512, 0.6f, 0.18f, 0.25f, 0.4f},
      {true, 1024, 0.8f, 0.5f, 1, 0.7f}, {true, 1024, 1, 0.8f, 1, 1},
      {true, 2048, 1, 1, 1, 1},          {true, 2048, 0.4f, 1, 1, 1},
  };
  // Without a graphics card the middle presets each take the next cheaper one's values, and the usual one
  // does without effects: a pass over the whole picture costs as much as thousands of triangles.
  bool onProcessor = !Device::Get() || Device::Get()->DrawsOnProcessor();
  bool cheaper = onProcessor && (preset == 2 || preset == 3);
  const Preset& chosen = presets[std::clamp(cheaper ? preset - 1 : preset, 0, 5)];
  shadows = chosen.shadows;
  shadowMapSize = chosen.shadowMapSize;
  shadowDistanceScale = chosen.shadowDistanceScale;
  distanceScale = chosen.distanceScale;
  closeDetailScale = chosen.closeDetailScale;
  foliageScale = chosen.foliageScale;
  supersampling = preset >= 3 && !onProcessor ? 1.5f : 1;
  effects = preset >= 3 || !onProcessor;
}

std::string RenderQuality::GraphicsCard() {
  if (!Device::Get()) return "";
  std::string name = Device::Get()->system().getCapabilities()->getDeviceName();
  name = name.substr(0, name.find(" ("));  // without versions, also those of "V3D 4.2.14.0"
  size_t dot = name.find('.');
  return dot == name.npos ? name : name.substr(0, name.find('.', dot + 1));
}

}  // namespace engine
