#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"

namespace engine {

// Colours along 0..1, blended straight. As text: "0 #ffffff, 0.3 #ffcc00, 1 #ff000000". Outside the keys the
// end colours hold; without keys it is white.
struct Gradient {
  struct Key {
    float place = 0;
    Color color;
  };
  std::vector<Key> keys;  // by rising place

  Color Evaluate(float place) const;
};

bool ParseText(std::string_view text, Gradient& gradient);
std::string PrintText(const Gradient& gradient);

}  // namespace engine
