#pragma once

#include <memory>
#include <string_view>

#include "engine/math/vector.h"

namespace engine {

class Texture;

// Values that every shader can read by name ("_FogColor") when its material has no property of that name:
// fog, sun, wind and the like. Whatever was set can be read back, also in headless mode.
class ShaderGlobals {
 public:
  static void Set(std::string_view name, float value) { Set(name, Vec4{value, 0, 0, 0}); }
  static void Set(std::string_view name, Vec4 value);
  static void Set(std::string_view name, Color value) { Set(name, Vec4{value.r, value.g, value.b, value.a}); }
  static void Set(std::string_view name, std::shared_ptr<Texture> texture);

  // 0, transparent black or null when nobody has set it.
  static float GetFloat(std::string_view name) { return GetVector(name).x; }
  static Vec4 GetVector(std::string_view name);
  static Color GetColor(std::string_view name);
  static std::shared_ptr<Texture> GetTexture(std::string_view name);
};

}  // namespace engine
