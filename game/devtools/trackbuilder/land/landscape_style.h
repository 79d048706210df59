#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/devtools/trackbuilder/level_recipe.h"
#include "game/race/track/surface_material.h"

namespace game {

// Painted by vertex colours alone.
constexpr const char* kPlainMaterial = "Scenery";

// How far hills stand out of the plain, and of which kind.
enum class LandShape { Mesas, Hills, Plain, Swamp };
ENUM_NAMES(LandShape, Mesas, Hills, Plain, Swamp)

// Things strewn over the land by chance.
struct SceneryRule {
  FIELDS(SceneryRule, model, density, nearest, farthest, smallest, largest, steepest, sink, clumps, tilt,
         details, square, shade, shoreFrom, shoreTo, life)
  std::string model;  // one of those in shapes/; none for what has nothing that stands still
  std::string life;   // what moves there: a template in content/race/life
  float density = 1;  // a hectare
  float nearest = 3;  // metres from the road's edge
  float farthest = 120;
  float smallest = 0.8f, largest = 1.25f;  // scale
  float steepest = 35;                     // degrees of ground it can stand on
  float sink = 0.1f;                       // metres into the ground
  float clumps = 0;                        // metres across of the groups that it grows in; 0: evenly
  float shoreFrom = 0.1f, shoreTo = 1000;  // metres above the water that it grows at
  bool square = false;  // a building: stands along the road or across it, and keeps others off its ground
  int details = 3;      // degrees of detail that show it: 1 for what is only seen from near, 4 for landmarks
  float tilt = 0;       // 0..1: how much it leans with the ground
  float shade = 0;      // how much it darkens the ground around it: 1 for a tree
};

// What grows along both verges and waves in the wind.
struct GrassPatchSettings {
  struct GrassUnitConfig {
    FIELDS(GrassUnitConfig, unit, probability, minDistanceSimilar, minDistanceOthers)
    std::string unit;  // one of the loose shapes
    int probability = 1;
    float minDistanceSimilar = 0.45f, minDistanceOthers = 0.3f;  // metres to the next plant
  };
  std::vector<GrassUnitConfig> variants;
};

// Rows of things that follow the road for a stretch, now on one side and now on the other.
struct FenceRule {
  FIELDS(FenceRule, model, length, away, stretch, gap, details)
  std::string model;
  float length = 4;              // metres from post to post
  float away = 2.5f;             // from the road's edge
  float stretch = 60, gap = 60;  // metres with and without it, about
  int details = 3;
};

// A ring of hills or houses on the horizon.
enum class SkylineShape { Hills, Peaks, Mesas, Towers };
ENUM_NAMES(SkylineShape, Hills, Peaks, Mesas, Towers)
struct SkylineRule {
  FIELDS(SkylineRule, shape, height, clarity, color, crest)
  SkylineShape shape = SkylineShape::Hills;
  float height = 8;      // degrees
  float clarity = 0.4f;  // 0: lost in the haze
  Color color, crest;
};

// What the land of one kind looks like: content/levels/landscapes/NAME.xml.
struct LandscapeStyle {
  FIELDS(LandscapeStyle, shape, hillHeight, hillSize, waves, waveSize, valley, water, waterColor, ground,
         groundDark, steep, soft, verge, road, roadDark, berm, surface, softSurface, vergeWidth, grassDensity,
         clouds, spans, scenery, fences, skyline)
  LandShape shape = LandShape::Hills;
  float hillHeight = 30;  // metres
  float hillSize = 120;   // metres across
  float waves = 1.5f;     // height of the small ups and downs beside the road
  float waveSize = 35;
  float valley = 0;  // metres that the land rises on both sides of the track
  float water = 0;   // metres below the lowest road at which it stands; 0: none
  Color waterColor;
  Color ground, groundDark, steep;  // by chance of light and dark patches, and on cliffs
  Color soft;                       // deep sand or mud on the road
  Color verge;                      // trampled strip beside the road
  Color road, roadDark, berm;
  SurfaceMaterialType surface = SurfaceMaterial::FALLBACK_MATERIAL;  // of the road
  SurfaceMaterialType softSurface = SurfaceMaterialType::Sand;
  float vergeWidth = 2.5f;  // metres
  float grassDensity = 1;   // plants a square metre where they stand closest
  GrassPatchSettings grass;
  int clouds = 14;
  std::vector<std::string> spans;  // models that take turns at reaching across the road
  std::vector<SceneryRule> scenery;
  std::vector<FenceRule> fences;
  std::vector<SkylineRule> skyline;  // near to far
};

// Mistakes go to `problems`.
LandscapeStyle ReadLandscape(const std::string& name, std::vector<LevelProblem>& problems);

}  // namespace game
