#pragma once

#include <map>
#include <utility>
#include <vector>

#include "game/devtools/trackbuilder/cross_sections.h"
#include "game/devtools/trackbuilder/landscape.h"
#include "game/race/track/level_file.h"

namespace game {

// What the meshes of a level share while they are made.
struct LevelLook {
  const LandscapeStyle& style;
  const Landscape& landscape;
  std::string roadMaterial, groundMaterial;
};

// Painted by vertex colours alone.
constexpr const char* kPlainMaterial = "Scenery";
constexpr const char* kWaterMaterial = "PoolWater";

// Colour of the land at a place, `roadEdge` metres from the road.
Color GroundColor(const LevelLook& look, Vec3 position, Vec3 normal, float roadEdge);
uint32_t PackColor(Color color);

// Which block of a level file shows a place: those of the road lie along it, those of the land in square
// tiles.
struct LevelBlocks {
  static constexpr float kTileSize = 320;  // metres

  size_t firstRoad = 0;
  std::vector<float> roadEnds;  // metres along the track
  std::map<std::pair<int, int>, size_t> tiles;

  static std::pair<int, int> TileAt(Vec3 position);
  size_t RoadBlock(float along) const;
};

// The road with the land beside it, in blocks along the track and in several degrees of detail.
void MeshRoad(const std::vector<GeneratedTerrainSlice>& slices, const LevelLook& look, SeenShapes& seen,
              LevelBlocks& blocks);
// The land farther away.
void MeshLand(const LevelLook& look, SeenShapes& seen, LevelBlocks& blocks);
void MeshWater(const LevelLook& look, SeenShapes& seen, LevelBlocks& blocks);
// Land and scenery that are only seen from afar become one surface a block: pictures would be a blur there.
void JoinDistant(SeenShapes& seen, const LevelLook& look);

}  // namespace game
