#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/object.h"
#include "engine/math/curve.h"
#include "engine/render/asset.h"
#include "engine/render/material.h"

namespace game {

// A line of the star catalogue.
struct StarEntry {
  std::string id, constellation;
  float rightAscension = 0;    // hours.minutes: 14.15 is a quarter past fourteen
  float declination = 0;       // degrees
  float magnitude = 0;         // smaller is brighter
  float spectralClass = 0.5f;  // 0 red .. 1 blue

  void Parse(const std::vector<std::string>& line, const std::vector<std::string>& defaults);
  // Turns the forward axis to where the star stands.
  Quat Quaternion() const;
  static Color SpectrumAt(float place);
};

// The stars that can be seen with the naked eye, from a table in the content folder.
class StarsDatabase {
 public:
  static constexpr std::string_view kPath = "Data/Definitions/StarsDatabase";
  static const StarsDatabase& Get();  // read at the first call

  void Load(std::string_view text);
  const std::vector<StarEntry>& Stars() const { return stars_; }
  float MinMagnitude() const { return minMagnitude_; }
  float MaxMagnitude() const { return maxMagnitude_; }
  std::vector<const StarEntry*> GetConstellation(std::string_view name) const;

 private:
  std::vector<StarEntry> stars_;
  float minMagnitude_ = 1e30f, maxMagnitude_ = -1e30f;
};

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
  Quat Zenith() const;
  // Which of `count` materials a star of that brightness (0..1) gets.
  static int BucketOf(float brightness, int count);
};

}  // namespace game
