#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/object.h"
#include "engine/math/curve.h"
#include "engine/render/asset.h"
#include "engine/render/material.h"

namespace game {

// Hangs the stars under the sky's dome, turned for the hour.
class Stars : public Component {
 public:
  FIELDS(Stars, viewLongitude, viewLatitude, minBrightness, maxBrightness, brightnessCurve, starsDistance,
         starSize, starMaterials)
  float viewLongitude = 0, viewLatitude = 0;  // degrees
  float minBrightness = 0.5f, maxBrightness = 1;
  Curve brightnessCurve = Curve::Linear({{0, 0}, {1, 1}});
  float starsDistance = 800, starSize = 3;     // metres
  std::vector<Asset<Material>> starMaterials;  // from the faintest to the brightest stars

  void CreateStars();
  void RemoveStars();
  Quat Zenith() const;
  // Which of `count` materials a star of that brightness (0..1) gets.
  static int BucketOf(float brightness, int count);

 private:
  Ref<Object> container_;
};

}  // namespace game
