#pragma once

#include "engine/render/pictures/picture.h"

namespace game {

// A picture `factor` times smaller with soft edges: each pixel is the middle of many, clear ones without a
// say in the colour.
inline Picture Shrunk(const Picture& large, int factor) {
  Picture small{large.width / factor, large.height / factor, {}};
  for (int y = 0; y < small.height; ++y)
    for (int x = 0; x < small.width; ++x) {
      int sum[4] = {};
      for (int i = 0; i < factor * factor; ++i) {
        const uint8_t* from = large.At(factor * x + i % factor, factor * y + i / factor);
        for (int channel = 0; channel < 3; ++channel) sum[channel] += from[channel] * from[3];
        sum[3] += from[3];
      }
      for (int channel = 0; channel < 3; ++channel)
        small.pixels.push_back(static_cast<uint8_t>(sum[3] ? sum[channel] / sum[3] : 0));
      small.pixels.push_back(static_cast<uint8_t>(sum[3] / (factor * factor)));
    }
  return small;
}

}  // namespace game
