#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

// Named layers: what cameras draw and rays hit. Numbers 0..31; the list stands in layers.cpp.
class Layers {
 public:
  static int Find(std::string_view name);  // -1 when unknown
  static std::string_view Name(int layer);
  // A new one, for tests that keep things of their own apart; its number, or that of a known one.
  static int Add(std::string_view name);
  // "Road|Obstacles"; unknown names are logged.
  static uint32_t Mask(std::string_view names);
};

}  // namespace engine
