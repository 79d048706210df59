/*
 * Supplies the parts from which a level's visible surfaces are made: coloured points, quads
 * between rows of points, and the choice of the block that shows a place. The water meshes lay
 * their points row by row through AddGroundPoint and close a square with AddQuad once its last
 * corner exists. LevelLook brings the shared plan, style and landscape in, and the results gather
 * in SeenShapes. JoinSurfaces works on what the blocks hold at that moment, so a surface added
 * later stays separate.
 */
#include "game/devtools/trackbuilder/level_mesher.h"

#include <algorithm>
#include <cmath>

#include "engine/math/numbers.h"
#include "game/devtools/trackbuilder/shapes/shape.h"

namespace game {
namespace {

constexpr float kPictureBrightness = 0.9f;  // mean of the pictures, for surfaces that go without

// A hand's depth of water over the road, which thins out towards its ends and sides.
void MeshFords(const LevelLook& look, SeenShapes& seen) {
  constexpr float kDepth = 0.09f, kShore = 2.5f;  // metres
  constexpr float kAcross[] = {3, 1.9f, -1.9f, -3};
  SeenShapes::Surface water;
  for (const PlannedPaving& ford : look.plan.pavings) {
    if (ford.material != SurfaceMaterialType::Water) continue;
    Vec3 way = (ford.to - ford.from).Normalized(), right = Cross(Vec3::Up(), way);
    // For a ford 10 m long the rows lie at -1, 2.5, 7.5 and 11 m along it, so the water runs a
    // metre past both ends.
    Vec3 rows[] = {ford.from - way, ford.from + way * kShore, ford.to - way * kShore, ford.to + way};
    for (uint32_t row = 0; row < 4; ++row)
      for (uint32_t column = 0; column < 4; ++column) {
        // Only the four inner points of the sixteen are opaque. The rim has alpha 0, which makes
        // the water fade out.
        bool deep = row % 3 != 0 && column % 3 != 0;
        auto corner = static_cast<uint32_t>(water.positions.size());
        AddGroundPoint(water, {rows[row] + right * kAcross[column] + Vec3{0, kDepth, 0},
                               Vec3::Up(),
                               {},
                               look.style.waterColor.WithAlpha(deep ? 1 : 0)});
        // A row has four points, so corner - 4 is the same column one row earlier. The test on row
        // also keeps a ford from being joined to the one before it, as they share a surface.
        if (row > 0 && column > 0) AddQuad(water, corner - 5, corner - 4, corner - 1, corner);
      }
  }
  seen.shapes.push_back({"fords", std::move(water)});
}

}  // namespace

void AddGroundPoint(SeenShapes::Surface& surface, SurfacePoint point) {
  // Only plain surfaces are darkened, a colour of 0.5 to 0.45, because no picture does it for
  // them.
  bool plain = surface.material == kPlainMaterial;
  float brightness = plain ? kPictureBrightness : 1;
  surface.positions.push_back(point.position);
  surface.normals.push_back(point.normal);
  surface.uv.push_back(plain ? Vec2{} : point.uv);
  surface.colors.push_back(point.color * Color{brightness, brightness, brightness});
}

void AddQuad(SeenShapes::Surface& surface, uint32_t a, uint32_t b, uint32_t nextA, uint32_t nextB) {
  // Both triangles turn the same way. Swapping a with b, and nextA with nextB, would make the quad
  // face the other side.
  for (uint32_t index : {a, b, nextA, nextA, b, nextB}) surface.indices.push_back(index);
}

Vec2 StrataAt(Vec3 position) {
  constexpr float kHeight = 44;  // metres that the picture covers
  // Without noise a height of 22 m gives 0.5. The noise shifts the bands up and down, so that they
  // don't run dead level through the land.
  return {0.5f, (position.y + 5 * PerlinNoise(position.x / 90, position.z / 90)) / kHeight};
}

Color GroundColor(const LevelLook& look, Vec3 position, Vec3 normal, float roadEdge) {
  const LandscapeStyle& style = look.style;
  float patches = 0.65f * PerlinNoise(position.x / 23, position.z / 23) +
                  0.35f * PerlinNoise(position.x / 6, position.z / 6);
  // Patches of 0.35 give the plain ground colour, 0.75 the dark one.
  Color color = Lerp(style.ground, style.groundDark, (patches - 0.35f) * 2.5f);
  // Washed-out soil is bright, worn rock dark.
  color = Lerp(color, style.ground, look.landscape.Deposit(position.x, position.z) * 0.6f);
  // Rock begins where normal.y falls below 0.86, a slope of about 31 degrees, and covers all from
  // 0.7, about 46 degrees.
  float steep = Clamp01((0.86f - normal.y) / 0.16f);
  float bands = 0.9f + 0.2f * PerlinNoise(position.y / 2.3f, 7.5f);
  color = Lerp(color, style.steep * Color{bands, bands, bands}, steep);
  // The noise counts for nothing at the road's edge and fully from a metre on, which frays only
  // the outer border of the verge. With a verge of 2 m, a point 1.3 m out and patches of 0.7, the
  // weight is 0.5 + 0.2.
  if (roadEdge < 2 * style.vergeWidth)
    color = Lerp(style.verge, color,
                 (roadEdge - 0.3f) / style.vergeWidth + std::min(roadEdge, 1.0f) * (patches - 0.5f));
  // Wet mud along the water.
  constexpr float kShore = 0.9f;  // metres up
  // At 0.45 m above the water this is 0.5, half mud and half the colour found so far. It comes
  // last so that mud also covers verge and rock.
  float above = (position.y - look.landscape.WaterLevel()) / kShore;
  if (above < 1) color = Lerp(Shade(style.steep, 0.55f), color, above);
  return color;
}

std::pair<int, int> LevelBlocks::TileAt(Vec3 position) const {
  // The area is divided into a whole number of equal tiles: 1000 m make three of 333 m, and 500 m
  // along lies in tile 1. An area below 190 m rounds to no tiles, which puts everything into tile
  // 0.
  auto tile = [](float metres, float all) {
    return static_cast<int>(metres / all * std::round(all / kTileSize));
  };
  return {tile(position.x - area.x, area.width), tile(position.z - area.y, area.height)};
}

size_t LevelBlocks::RoadBlock(float along) const {
  // The last end is left out of the search, so whatever lies beyond it still gets the last block.
  // With ends at 100, 200 and 300, 100 gives block 0, 101 block 1 and 350 block 2. roadEnds must
  // not be empty.
  auto end = std::lower_bound(roadEnds.begin(), roadEnds.end() - 1, along);
  return firstRoad + static_cast<size_t>(end - roadEnds.begin());
}

// One sheet under all the land.
void MeshWater(const LevelLook& look, SeenShapes& seen) {
  // Fords come before the test for dry land, since a level without pools can still have them.
  MeshFords(look, seen);
  constexpr int kSquares = 8;  // each way
  float level = look.landscape.WaterLevel();
  if (level == Landscape::kDry) return;
  const Rect& area = look.landscape.Area();
  SeenShapes::Surface water;
  for (uint32_t row = 0; row <= kSquares; ++row)
    for (uint32_t column = 0; column <= kSquares; ++column) {
      Vec2 at = Vec2{area.x, area.y} +
                area.Size() * Vec2{static_cast<float>(row), static_cast<float>(column)} / kSquares;
      auto corner = static_cast<uint32_t>(water.positions.size());
      AddGroundPoint(water, {{at.x, level, at.y}, Vec3::Up(), at / 20, look.style.waterColor});
      if (row > 0 && column > 0)
        AddQuad(water, corner - kSquares - 2, corner - kSquares - 1, corner - 1, corner);
    }
  seen.shapes.push_back({"pools", std::move(water)});
}

void JoinSurfaces(SeenShapes& seen) {
  for (SeenShapes::Block& block : seen.blocks)
    for (SeenShapes::Detail& detail : block.details) {
      std::vector<SeenShapes::Surface> kept;
      for (const SeenShapes::Surface& surface : detail.surfaces) {
        // Surfaces keep the order in which their materials first appear.
        auto same = std::ranges::find(kept, surface.material, &SeenShapes::Surface::material);
        SeenShapes::Surface& joined = same != kept.end() ? *same : kept.emplace_back(surface.material);
        // Must be read before the points are appended: with 4 points already joined, the indices
        // 0, 1, 2 become 4, 5, 6.
        auto first = static_cast<uint32_t>(joined.positions.size());
        auto append = [](auto& to, const auto& from) { to.insert(to.end(), from.begin(), from.end()); };
        append(joined.positions, surface.positions);
        append(joined.normals, surface.normals);
        append(joined.colors, surface.colors);
        append(joined.uv, surface.uv);
        for (uint32_t index : surface.indices) joined.indices.push_back(first + index);
      }
      detail.surfaces = std::move(kept);
    }
}

}  // namespace game
