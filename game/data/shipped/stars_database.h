#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/csv_table.h"
#include "engine/math/vector.h"

namespace game {

// A line of the star catalogue.
struct StarEntry {
  std::string id, constellation;
  float rightAscension = 0;    // hours.minutes: 14.15 is a quarter past fourteen
  float declination = 0;       // degrees
  float magnitude = 0;         // smaller is brighter
  float spectralClass = 0.5f;  // 0 red .. 1 blue

  void Parse(const CsvRow& line, const CsvTable& defaults);
  // Turns the forward axis to where the star stands.
  Quat Quaternion() const;
  static Color SpectrumAt(float place);
};

// The stars that can be seen with the naked eye, from a table in the content folder.
class StarsDatabase {
 public:
  void Load(std::string_view text);
  const std::vector<StarEntry>& Stars() const { return stars_; }
  float MinMagnitude() const { return minMagnitude_; }
  float MaxMagnitude() const { return maxMagnitude_; }
  std::vector<const StarEntry*> GetConstellation(std::string_view name) const;  // only tests call it

 private:
  std::vector<StarEntry> stars_;
  float minMagnitude_ = 1e30f, maxMagnitude_ = -1e30f;
};

}  // namespace game
