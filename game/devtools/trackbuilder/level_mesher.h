#pragma once

#include <map>
#include <utility>
#include <vector>

#include "game/devtools/trackbuilder/land/landscape.h"
#include "game/devtools/trackbuilder/track_properties.h"
#include "game/race/track/level_file.h"

namespace game {

// What the meshes of a level share while they are made.
struct LevelLook {
  const TrackPlan& plan;
  const LandscapeStyle& style;
  const Landscape& landscape;
  const TrackProperties& properties;
};

// A corner of a surface's triangles.
struct SurfacePoint {
  Vec3 position, normal;
  Vec2 uv;
  Color color;
};
// Surfaces without a picture get the colour that they would have with one, seen from afar.
void AddGroundPoint(SeenShapes::Surface& surface, SurfacePoint point);
// Two triangles between neighbouring points of two rows. a and b lie in the earlier row, a to the right.
void AddQuad(SeenShapes::Surface& surface, uint32_t a, uint32_t b, uint32_t nextA, uint32_t nextB);

// Colour of the land at a place, `roadEdge` metres from the road.
Color GroundColor(const LevelLook& look, Vec3 position, Vec3 normal, float roadEdge);
// The plain material's picture is white at its corner. Here it shows bands of rock.
Vec2 StrataAt(Vec3 position);

// Which block of a level file shows a place: those of the road lie along it, those of the land in square
// tiles.
struct LevelBlocks {
  static constexpr float kTileSize = 380;  // metres, about

  size_t firstRoad = 0;
  std::vector<float> roadEnds;  // metres along the track
  Rect area;                    // that the tiles share
  std::map<std::pair<int, int>, size_t> tiles;

  std::pair<int, int> TileAt(Vec3 position) const;
  size_t RoadBlock(float along) const;
};

// Thins the generated level's road and the land beside it out, into blocks along the track with several
// degrees of detail (road_mesher.cpp). `ground` gets a solid copy.
void MeshRoad(const Object& level, const LevelLook& look, SeenShapes& seen, LevelBlocks& blocks,
              RiddenShapes::Triangles& ground);
// The land farther away (land_mesher.cpp).
void MeshLand(const LevelLook& look, SeenShapes& seen, LevelBlocks& blocks);
// The shapes "pools" and "fords".
void MeshWater(const LevelLook& look, SeenShapes& seen);
// Far hills and clouds (skyline_mesher.cpp).
void MeshSkyline(const LandscapeStyle& style, int seed, SeenShapes& seen);
// What a block shows with the same material becomes one surface.
void JoinSurfaces(SeenShapes& seen);

}  // namespace game
