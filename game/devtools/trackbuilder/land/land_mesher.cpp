#include <meshoptimizer.h>

#include <algorithm>
#include <array>
#include <span>

#include "game/devtools/trackbuilder/land/ground_probe.h"
#include "game/devtools/trackbuilder/level_mesher.h"

namespace game {
namespace {

constexpr float kEndless = SeenShapes::kEndless;
// The land keeps its shape at any distance, so that hills never jump and seams never open; its tiles only
// differ in how much stands there. The last detail is for the slowest devices, and has coarser land of its
// own.
constexpr SeenShapes::Reach kTileReach[] = {
    {0, 0, 0, 330}, {0, 0, 450, 800}, {0, kEndless, kEndless, kEndless}, {kEndless, 0, 0, 0}};

// It is only ever seen from the road: the farther from there, the more the mesh may differ.
struct Band {
  float from, error;  // metres
};
constexpr Band kBands[] = {{0, 0.6f}, {28, 1.5f}, {60, 3}, {130, 5.5f}};
constexpr Band kCoarseBands[] = {{44, 5}, {90, 10}};

// From the road's centre line: the road's blocks cover the land up to here, and end a little farther out.
constexpr float kCovered = 12, kCoverEnd = 19;
constexpr float kRouteWidth = 5;  // metres to each side of the way that traffic takes
constexpr float kRouteCare = 29;  // it gets as much care as land this far from the road

struct Grid {
  std::vector<Vec3> positions;
  std::vector<float> distances;  // from the road
  std::vector<uint32_t> indices;

  std::array<float, 3> DistancesOf(const uint32_t* triangle) const {
    return {distances[triangle[0]], distances[triangle[1]], distances[triangle[2]]};
  }
};

Grid MakeGrid(const Landscape& landscape) {
  constexpr float kCell = Landscape::kCell;
  const Rect& area = landscape.Area();
  auto columns = static_cast<uint32_t>(area.width / kCell) + 1,
       rows = static_cast<uint32_t>(area.height / kCell) + 1;
  // Its rim sinks to one level, where it takes few triangles and the skyline stands behind it.
  float rim =
      landscape.WaterLevel() != Landscape::kDry ? landscape.WaterLevel() - 1 : landscape.Height(0, 0) - 6;
  Grid grid;
  for (uint32_t r = 0; r < rows; ++r)
    for (uint32_t c = 0; c < columns; ++c) {
      float x = area.x + static_cast<float>(c) * kCell, z = area.y + static_cast<float>(r) * kCell;
      float distance = landscape.RoadDistance(x, z);
      float dive = 0.7f * InverseLerp(kCoverEnd + 4, kCovered, distance);
      float outside = landscape.RouteDistance(x, z) < 8
                          ? 0
                          : InverseLerp(Landscape::kMargin - 55, Landscape::kMargin - 10, distance);
      grid.positions.push_back({x, Lerp(landscape.Height(x, z) - dive, rim, outside), z});
      grid.distances.push_back(std::min(distance, kRouteCare + landscape.RouteDistance(x, z)));
      uint32_t e = r * columns + c, d = e - 1, b = e - columns, a = b - 1;
      if (r > 0 && c > 0) grid.indices.insert(grid.indices.end(), {a, d, b, b, d, e});
    }
  return grid;
}

// Band by band outwards; what the bands before have settled stays.
void Simplify(Grid& grid, std::span<const Band> bands) {
  float scale = meshopt_simplifyScale(&grid.positions[0].x, grid.positions.size(), sizeof(Vec3));
  for (const Band& band : bands) {
    std::vector<uint32_t> settled, open;
    for (size_t i = 0; i < grid.indices.size(); i += 3) {
      std::vector<uint32_t>& list =
          std::ranges::min(grid.DistancesOf(&grid.indices[i])) < band.from ? settled : open;
      list.insert(list.end(), &grid.indices[i], &grid.indices[i] + 3);
    }
    grid.indices.resize(meshopt_simplify(grid.indices.data(), open.data(), open.size(), &grid.positions[0].x,
                                         grid.positions.size(), sizeof(Vec3), 0, band.error / scale,
                                         band.from > 0 ? meshopt_SimplifyLockBorder : 0, nullptr));
    grid.indices.insert(grid.indices.end(), settled.begin(), settled.end());
  }
}

// Pushes triangles down that would show through the road's blocks, or bury the traffic's route.
void DuckUnder(Grid& grid, const GroundProbe& cover, const Landscape& landscape) {
  constexpr float kClearance = 0.15f;  // metres
  for (size_t i = 0; i < grid.indices.size(); i += 3) {
    Vec3 &a = grid.positions[grid.indices[i]], &b = grid.positions[grid.indices[i + 1]],
         &c = grid.positions[grid.indices[i + 2]];
    float longest = std::max({Distance(a, b), Distance(b, c), Distance(c, a)});
    if (std::ranges::min(grid.DistancesOf(&grid.indices[i])) > kRouteCare + kRouteWidth + longest) continue;
    float step = 1 / std::ceil(longest), above = 0;
    for (float u = 0; u < 1.001f; u += step)
      for (float v = 0; u + v < 1.001f; v += step) {
        Vec3 at = a + (b - a) * u + (c - a) * v;
        if (landscape.RouteDistance(at.x, at.z) < kRouteWidth)
          above = std::max(above, at.y - landscape.Height(at.x, at.z));
        if (landscape.RoadDistance(at.x, at.z) > kCovered / 2) continue;
        if (std::optional<float> road = cover.Height(at.x, at.z))
          above = std::max(above, at.y + kClearance - *road);
      }
    for (Vec3* corner : {&a, &b, &c}) corner->y -= above;
  }
}

// Soft ground shares its corners; cliffs are shaded triangle by triangle, as rock.
void AddTriangle(SeenShapes::Surface& surface, std::map<uint32_t, uint32_t>& shared, const Grid& grid,
                 const uint32_t* triangle, const LevelLook& look) {
  constexpr float kCliff = 0.76f;
  Vec3 a = grid.positions[triangle[0]], b = grid.positions[triangle[1]], c = grid.positions[triangle[2]];
  Vec3 face = Cross(b - a, c - a).Normalized();
  for (uint32_t vertex : {triangle[0], triangle[1], triangle[2]}) {
    Vec3 at = grid.positions[vertex];
    auto index = static_cast<uint32_t>(surface.positions.size());
    if (face.y < kCliff) {
      AddGroundPoint(
          surface,
          {at, (face + Vec3{0, 0.25f, 0}).Normalized(), {}, GroundColor(look, (a + b + c) / 3, face, 100)});
      surface.uv.back() = StrataAt(at);
    } else if (auto [known, fresh] = shared.try_emplace(vertex, index); fresh) {
      Vec3 normal = Lerp(look.landscape.Normal(at.x, at.z), face, 0.5f).Normalized();
      AddGroundPoint(surface, {at, normal, {}, GroundColor(look, at, normal, grid.distances[vertex])});
    } else {
      index = known->second;
    }
    surface.indices.push_back(index);
  }
}

// Shares the triangles out among the tiles, for the degrees of detail from `first` to before `end`.
void AddToTiles(const Grid& grid, size_t first, size_t end, const LevelLook& look, SeenShapes& seen,
                LevelBlocks& blocks) {
  std::map<size_t, std::map<uint32_t, uint32_t>> shared;  // by block
  for (size_t i = 0; i < grid.indices.size(); i += 3) {
    const uint32_t* triangle = &grid.indices[i];
    Vec3 a = grid.positions[triangle[0]], b = grid.positions[triangle[1]], c = grid.positions[triangle[2]];
    if (std::max({a.y, b.y, c.y}) < look.landscape.WaterLevel() - 0.1f) continue;
    auto [tile, isNew] = blocks.tiles.try_emplace(blocks.TileAt((a + b + c) / 3), seen.blocks.size());
    if (isNew) {
      seen.blocks.push_back({"Land", "Default"});
      for (const SeenShapes::Reach& reach : kTileReach)
        seen.blocks.back().details.push_back({reach, {{look.properties.terrainMaterial_LodLevel_2->name()}}});
    }
    AddTriangle(seen.blocks[tile->second].details[first].surfaces[0], shared[tile->second], grid, triangle,
                look);
  }
  for (const auto& [place, block] : blocks.tiles)
    for (size_t detail = first + 1; detail < end; ++detail)
      seen.blocks[block].details[detail].surfaces = seen.blocks[block].details[first].surfaces;
}

}  // namespace

void MeshLand(const LevelLook& look, SeenShapes& seen, LevelBlocks& blocks) {
  blocks.area = look.landscape.Area();
  GroundProbe cover(blocks.area);
  for (size_t b = 0; b < blocks.roadEnds.size(); ++b)
    for (const SeenShapes::Surface& surface : seen.blocks[blocks.firstRoad + b].details[0].surfaces)
      cover.Add(surface);
  constexpr size_t kLast = std::size(kTileReach) - 1;
  Grid grid = MakeGrid(look.landscape);
  Simplify(grid, kBands);
  DuckUnder(grid, cover, look.landscape);
  AddToTiles(grid, 0, kLast, look, seen, blocks);
  Simplify(grid, kCoarseBands);
  DuckUnder(grid, cover, look.landscape);
  AddToTiles(grid, kLast, kLast + 1, look, seen, blocks);
}

}  // namespace game
