#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"

namespace engine {

// Inside this room only: an entry of content/looks.xml, the shaders and drawing rules behind a material.
struct Look {
  enum class Blend { Opaque, Alpha, Add, Multiply };

  std::string name, shader;  // shader "surface" is surface.vert and surface.frag
  Blend blend = Blend::Opaque;
  bool depthTest = true, depthWrite = true, twoSided = false;
  float depthBias = 0;  // draws in front of what lies at the same place
  bool sky = false;     // behind everything
  bool last = false;    // when all else has been drawn that one sees through
  std::string keywords;
  std::map<std::string, Vec4, std::less<>> values;
  std::map<std::string, std::string, std::less<>> textures;  // resource paths; "" = plain white

  // Null when there is none.
  static const Look* Find(std::string_view name);
};

}  // namespace engine
