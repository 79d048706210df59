#include "game/devtools/trackbuilder/level_mesher.h"

#include <meshoptimizer.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "engine/math/numbers.h"

namespace game {
namespace {

constexpr float kPictureBrightness = 0.9f;  // mean of the pictures, for surfaces that go without

struct LandDetail {
  SeenShapes::Reach reach;
  float error;  // metres that the simplified shape may differ
};
constexpr LandDetail kLandDetails[] = {
    {{0, 0, 0, 230}, 0.15f}, {{0, 0, 330, 700}, 0.6f}, {SeenShapes::kAlways, 5}};

}  // namespace

void AddGroundPoint(SeenShapes::Surface& surface, SurfacePoint point) {
  float brightness = surface.material == kPlainMaterial ? kPictureBrightness : 1;
  surface.positions.push_back(point.position);
  surface.normals.push_back(point.normal);
  surface.uv.push_back(point.uv);
  surface.colors.push_back(PackColor(point.color * Color{brightness, brightness, brightness}));
}

void AddQuad(SeenShapes::Surface& surface, uint32_t a, uint32_t b, uint32_t nextA, uint32_t nextB) {
  for (uint32_t index : {a, b, nextA, nextA, b, nextB}) surface.indices.push_back(index);
}

uint32_t PackColor(Color color) {
  auto byte = [](float value) { return static_cast<uint32_t>(std::lround(Clamp01(value) * 255)); };
  return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

Color GroundColor(const LevelLook& look, Vec3 position, Vec3 normal, float roadEdge) {
  const LandscapeStyle& style = look.style;
  float patches = 0.65f * PerlinNoise(position.x / 23, position.z / 23) +
                  0.35f * PerlinNoise(position.x / 6, position.z / 6);
  Color color = Lerp(style.ground, style.groundDark, (patches - 0.35f) * 2.5f);
  // Washed-out soil is bright, worn rock dark.
  color = Lerp(color, style.ground, look.landscape.Deposit(position.x, position.z) * 0.6f);
  float steep = Clamp01((0.86f - normal.y) / 0.16f);
  float bands = 0.9f + 0.2f * PerlinNoise(position.y / 2.3f, 7.5f);
  color = Lerp(color, style.steep * Color{bands, bands, bands}, steep);
  if (roadEdge < 5) color = Lerp(style.verge, color, Clamp01((roadEdge - 0.4f) / 4 + (patches - 0.5f)));
  return color;
}

std::pair<int, int> LevelBlocks::TileAt(Vec3 position) {
  return {static_cast<int>(std::floor(position.x / kTileSize)),
          static_cast<int>(std::floor(position.z / kTileSize))};
}

size_t LevelBlocks::RoadBlock(float along) const {
  auto end = std::lower_bound(roadEnds.begin(), roadEnds.end() - 1, along);
  return firstRoad + static_cast<size_t>(end - roadEnds.begin());
}

void MeshLand(const LevelLook& look, SeenShapes& seen, LevelBlocks& blocks) {
  constexpr float kCell = Landscape::kCell;
  // From the road's centre line: the road's blocks cover the land up to here, and end a little farther out.
  constexpr float kCovered = 13, kCoverEnd = 19;
  constexpr float kHidden = 8;     // nearer than this nothing of the land can be seen
  constexpr float kCliff = 0.82f;  // less upright normals are shaded triangle by triangle, as rock
  const Rect& area = look.landscape.Area();
  int columns = static_cast<int>(area.width / kCell), rows = static_cast<int>(area.height / kCell);

  std::vector<Vec3> positions;
  std::vector<float> distances;
  for (int r = 0; r <= rows; ++r)
    for (int c = 0; c <= columns; ++c) {
      float x = area.x + static_cast<float>(c) * kCell, z = area.y + static_cast<float>(r) * kCell;
      float distance = look.landscape.RoadDistance(x, z);
      // Under the road's blocks the land dives away, so that it never pokes through them.
      float dive = 0.3f * (InverseLerp(kCoverEnd, kCovered, distance) + std::max(0.0f, kCovered - distance));
      positions.push_back({x, look.landscape.Height(x, z) - dive, z});
      distances.push_back(distance);
    }
  std::vector<uint32_t> indices;
  for (int r = 0; r < rows; ++r)
    for (int c = 0; c < columns; ++c) {
      auto a = static_cast<uint32_t>(r * (columns + 1) + c), b = a + 1,
           d = a + static_cast<uint32_t>(columns) + 1, e = d + 1;
      for (const std::array<uint32_t, 3>& triangle : {std::array{a, d, b}, std::array{b, d, e}}) {
        bool covered =
            std::all_of(triangle.begin(), triangle.end(), [&](uint32_t i) { return distances[i] < kHidden; });
        if (!covered) indices.insert(indices.end(), triangle.begin(), triangle.end());
      }
    }

  float scale = meshopt_simplifyScale(&positions[0].x, positions.size(), sizeof(Vec3));
  for (size_t detail = 0; detail < std::size(kLandDetails); ++detail) {
    std::vector<uint32_t> simplified(indices.size());
    simplified.resize(meshopt_simplify(simplified.data(), indices.data(), indices.size(), &positions[0].x,
                                       positions.size(), sizeof(Vec3), 0, kLandDetails[detail].error / scale,
                                       meshopt_SimplifyLockBorder, nullptr));
    std::map<std::pair<int, int>, std::map<uint32_t, uint32_t>> used;
    for (size_t i = 0; i < simplified.size(); i += 3) {
      Vec3 middle =
          (positions[simplified[i]] + positions[simplified[i + 1]] + positions[simplified[i + 2]]) / 3;
      std::pair place = LevelBlocks::TileAt(middle);
      auto [tile, isNew] = blocks.tiles.try_emplace(place, seen.blocks.size());
      if (isNew) seen.blocks.push_back({"Land", "Default", {}});
      SeenShapes::Block& block = seen.blocks[tile->second];
      if (isNew)
        for (const LandDetail& known : kLandDetails)
          block.details.push_back(
              {known.reach, {{look.properties.terrainMaterial_LodLevel_2->name(), {}, {}, {}, {}, {}}}});
      SeenShapes::Surface& surface = block.details[detail].surfaces[0];
      Vec3 a = positions[simplified[i]], b = positions[simplified[i + 1]], c = positions[simplified[i + 2]];
      Vec3 face = Cross(b - a, c - a).Normalized();
      Color rock = GroundColor(look, middle, face, 100);
      for (size_t corner = 0; corner < 3; ++corner) {
        uint32_t vertex = simplified[i + corner];
        Vec3 at = positions[vertex];
        auto next = static_cast<uint32_t>(surface.positions.size());
        if (face.y < kCliff) {
          AddGroundPoint(surface, {at, face, {}, rock});
          surface.indices.push_back(next);
          continue;
        }
        auto [index, fresh] = used[place].try_emplace(vertex, next);
        if (fresh) {
          Vec3 normal = look.landscape.Normal(at.x, at.z);
          AddGroundPoint(surface, {at, normal, {}, GroundColor(look, at, normal, distances[vertex])});
        }
        surface.indices.push_back(index->second);
      }
    }
  }
}

// One sheet under all the land.
void MeshWater(const LevelLook& look, SeenShapes& seen) {
  constexpr int kSquares = 8;  // each way
  float level = look.landscape.WaterLevel();
  if (level == Landscape::kDry) return;
  const Rect& area = look.landscape.Area();
  SeenShapes::Surface water{kWaterMaterial};
  for (uint32_t row = 0; row <= kSquares; ++row)
    for (uint32_t column = 0; column <= kSquares; ++column) {
      Vec2 at = Vec2{area.x, area.y} +
                area.Size() * Vec2{static_cast<float>(row), static_cast<float>(column)} / kSquares;
      auto corner = static_cast<uint32_t>(water.positions.size());
      AddGroundPoint(water, {{at.x, level, at.y}, Vec3::Up(), at / 20, look.style.waterColor});
      if (row > 0 && column > 0)
        AddQuad(water, corner - kSquares - 2, corner - kSquares - 1, corner - 1, corner);
    }
  seen.blocks.push_back({"Water", "Water", {{SeenShapes::kAlways, {std::move(water)}}}});
}

void JoinSurfaces(SeenShapes& seen) {
  for (SeenShapes::Block& block : seen.blocks)
    for (SeenShapes::Detail& detail : block.details) {
      std::vector<SeenShapes::Surface> kept;
      for (const SeenShapes::Surface& surface : detail.surfaces) {
        auto same = std::ranges::find(kept, surface.material, &SeenShapes::Surface::material);
        SeenShapes::Surface& joined = same != kept.end() ? *same : kept.emplace_back(surface.material);
        auto first = static_cast<uint32_t>(joined.positions.size());
        auto append = [](auto& to, const auto& from) { to.insert(to.end(), from.begin(), from.end()); };
        append(joined.positions, surface.positions);
        append(joined.normals, surface.normals);
        append(joined.colors, surface.colors);
        if (surface.material != kPlainMaterial) append(joined.uv, surface.uv);
        for (uint32_t index : surface.indices) joined.indices.push_back(first + index);
      }
      detail.surfaces = std::move(kept);
    }
}

}  // namespace game
