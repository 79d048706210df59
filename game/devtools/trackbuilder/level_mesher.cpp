#include "game/devtools/trackbuilder/level_mesher.h"

#include <meshoptimizer.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "engine/math/numbers.h"
#include "game/devtools/trackbuilder/terrain_author.h"

namespace game {
namespace {

constexpr float kBlockLength = 100;  // metres of track
constexpr float kSkirt = 2.5f;       // metres that the outer edges reach into the ground, to hide seams
constexpr int kRoadPoints = 3;
constexpr float kGroundPicture = 5;         // metres that the ground's picture covers
constexpr float kPictureBrightness = 0.9f;  // mean of the pictures, for surfaces that go without

// Distances from the road's edge at which land is modelled.
constexpr std::array kColumns = {0.0f, 0.6f, 1.2f, 2.0f, 3.0f, 4.5f, 6.5f, 9.0f, 12.5f, kRibbonWidth};
constexpr int kColumnCount = static_cast<int>(kColumns.size());

struct Detail {
  float until;                 // metres from the camera
  float roadError, landError;  // metres that the simplified shape may differ
  float longestStep;           // metres along the track
  std::vector<int> columns;    // of kColumns
  bool skirts;
};
// The last one is for slow phones, which see things as if they were many times as far away.
const Detail kDetails[] = {
    {75, 0.015f, 0.12f, 6, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}, true},
    {150, 0.04f, 0.35f, 14, {0, 2, 3, 5, 7, 9}, true},
    {1000, 0.08f, 0.9f, 28, {0, 3, 5, 9}, true},
    {0, 0.1f, 1.4f, 32, {0, 3, 9}, false},
};
struct LandDetail {
  float until, error;
};
constexpr LandDetail kLandDetails[] = {{200, 0.15f}, {700, 0.6f}, {0, 5}};

struct Point {
  Vec3 position, normal;
  Vec2 uv;
  Color color;
};

// One cut across the track with everything on it: land from the far foreground edge to the road, the road,
// and land out to the far background edge.
struct Row {
  float along;  // metres
  std::array<Point, kColumnCount> foreground, background;
  std::array<Point, kRoadPoints> road;
  float opacity;
};

Vec3 PointOnStrip(const VertexStrip& strip, float offset) {
  // Distances count as seen from above, so that the columns stay in line on embankments.
  Vec3 start = strip.front().position;
  auto away = [&](const TerrainVertex& v) {
    return Distance(Vec2{v.position.x, v.position.z}, Vec2{start.x, start.z});
  };
  for (size_t i = 1; i < strip.size(); ++i) {
    float far = away(strip[i]);
    if (far < offset && i + 1 < strip.size()) continue;
    float near = away(strip[i - 1]);
    float t = far > near ? (offset - near) / (far - near) : 0;
    return strip[i - 1].position + (strip[i].position - strip[i - 1].position) * std::min(t, 1.0f);
  }
  return start;
}

// Far from the road the profiles, which are blended from key point to key point, give way to the landscape
// itself, so that both meshes meet.
Vec3 OntoLand(Vec3 point, float offset, const LevelLook& look) {
  point.y = Lerp(point.y, look.landscape.Height(point.x, point.z), (offset - 6) / 6);
  return point;
}

Color RoadColor(const LandscapeStyle& style, const GeneratedTerrainSlice& slice, bool edge) {
  Vec4 blend = slice.roadTextureInfo;
  Color packed = edge ? style.roadDark : style.road;
  if (blend.w > 0) return edge ? style.berm * Color{0.85f, 0.85f, 0.85f} : Lerp(style.berm, style.road, 0.5f);
  if (blend.z > 0) return edge ? style.soft * Color{0.8f, 0.8f, 0.8f} : style.soft;
  if (blend.y > 0)
    return Lerp(packed, style.road, 0.5f) * Color{1.06f, 1.06f, 1.06f};  // lips catch the light
  return packed;
}

std::vector<Row> MakeRows(const std::vector<GeneratedTerrainSlice>& slices, const LevelLook& look) {
  std::vector<Row> rows;
  float along = 0;
  for (size_t i = 0; i < slices.size(); ++i) {
    const GeneratedTerrainSlice& slice = slices[i];
    if (i > 0) along += Distance(slices[i - 1].roadVertices[1].position, slice.roadVertices[1].position);
    Row& row = rows.emplace_back();
    row.along = along;
    row.opacity = slice.roadOpacity;
    for (int r = 0; r < kRoadPoints; ++r)
      row.road[r] = {
          slice.roadVertices[r].position, {}, slice.roadVertices[r].uv, RoadColor(look.style, slice, r != 1)};
    for (int c = 0; c < kColumnCount; ++c) {
      row.foreground[c].position =
          OntoLand(PointOnStrip(slice.terrainVertices_Fg, kColumns[c]), kColumns[c], look);
      row.background[c].position =
          OntoLand(PointOnStrip(slice.terrainVertices_Bg, kColumns[c]), kColumns[c], look);
    }
  }

  // Normals from the neighbours on all four sides, the same for every degree of detail.
  auto across = [](Row& row, int i) -> Point& {
    // -n .. -1: foreground from outside in; 0 .. 2: road; 3 .. : background
    if (i < 0) return row.foreground[-i - 1];
    return i < kRoadPoints ? row.road[i] : row.background[i - kRoadPoints];
  };
  for (size_t i = 0; i < rows.size(); ++i) {
    Row &before = rows[i > 0 ? i - 1 : 0], &after = rows[std::min(i + 1, rows.size() - 1)];
    for (int c = -kColumnCount; c < kRoadPoints + kColumnCount; ++c) {
      Vec3 forward = across(after, c).position - across(before, c).position;
      int right = std::max(c - 1, -kColumnCount), left = std::min(c + 1, kRoadPoints + kColumnCount - 1);
      Vec3 leftwards = across(rows[i], left).position - across(rows[i], right).position;
      across(rows[i], c).normal = Cross(leftwards, forward).Normalized();
    }
    for (auto* side : {&rows[i].foreground, &rows[i].background})
      for (int c = 0; c < kColumnCount; ++c) {
        Point& point = (*side)[c];
        point.color = GroundColor(look, point.position, point.normal, kColumns[c]);
        point.uv = Vec2{point.position.x, point.position.z} / kGroundPicture;
      }
  }
  return rows;
}

// Rows that the simplified shape needs: from each one it goes as far as the rows between stay close to the
// straight line.
std::vector<int> ChooseRows(const std::vector<Row>& rows, const Detail& detail,
                            const std::vector<int>& kept) {
  auto fits = [&](int from, int to) {
    const Row &a = rows[from], &b = rows[to];
    if (b.along - a.along > detail.longestStep) return false;
    for (int i = from + 1; i < to; ++i) {
      const Row& row = rows[i];
      float t = (row.along - a.along) / (b.along - a.along);
      auto off = [&](const Point& p, const Point& q, const Point& r) {
        return Distance(r.position, p.position + (q.position - p.position) * t);
      };
      for (int r = 0; r < kRoadPoints; ++r)
        if (off(a.road[r], b.road[r], row.road[r]) > detail.roadError) return false;
      for (int c : detail.columns)
        if (off(a.foreground[c], b.foreground[c], row.foreground[c]) > detail.landError ||
            off(a.background[c], b.background[c], row.background[c]) > detail.landError)
          return false;
    }
    return (a.opacity < 0.5f) == (b.opacity < 0.5f);
  };
  std::vector<int> chosen;
  for (size_t k = 0; k + 1 < kept.size(); ++k)
    for (int from = kept[k]; from < kept[k + 1];) {
      chosen.push_back(from);
      int to = from + 1;
      while (to < kept[k + 1] && fits(from, to + 1)) ++to;
      from = to;
    }
  chosen.push_back(kept.back());
  return chosen;
}

void Add(SeenShapes::Surface& surface, const Point& point) {
  surface.positions.push_back(point.position);
  surface.normals.push_back(point.normal);
  surface.uv.push_back(point.uv);
  surface.colors.push_back(PackColor(point.color));
}

// Two triangles between neighbouring points of two rows. a and b lie in the earlier row, a to the right.
void AddQuad(SeenShapes::Surface& surface, uint32_t a, uint32_t b, uint32_t nextA, uint32_t nextB) {
  for (uint32_t index : {a, b, nextA, nextA, b, nextB}) surface.indices.push_back(index);
}

std::vector<SeenShapes::Surface> MeshRows(const std::vector<Row>& rows, const std::vector<int>& chosen,
                                          int from, int to, const Detail& detail, const LevelLook& look) {
  SeenShapes::Surface road{look.roadMaterial, {}, {}, {}, {}, {}};
  SeenShapes::Surface land{look.groundMaterial, {}, {}, {}, {}, {}};
  int columns = static_cast<int>(detail.columns.size());
  int side = columns + (detail.skirts ? 1 : 0);
  // Between the last two rows, from one point across to another.
  auto stitch = [](SeenShapes::Surface& surface, int across, int first, int end) {
    int start = static_cast<int>(surface.positions.size()) - 2 * across;
    for (int c = first; c < end; ++c) {
      auto a = static_cast<uint32_t>(start + c), width = static_cast<uint32_t>(across);
      AddQuad(surface, a, a + 1, a + width, a + width + 1);
    }
  };
  const Row* last = nullptr;
  for (int index : chosen) {
    if (index < from || index > to) continue;
    const Row& row = rows[index];
    for (const Point& point : row.road) Add(road, point);
    // Each side ends in a skirt that reaches below the landscape's own mesh.
    auto addSkirt = [&](Point point) {
      point.position.y -= kSkirt;
      if (detail.skirts) Add(land, point);
    };
    addSkirt(row.foreground[detail.columns.back()]);
    for (int c = columns - 1; c >= 0; --c) Add(land, row.foreground[detail.columns[c]]);
    for (int c = 0; c < columns; ++c) Add(land, row.background[detail.columns[c]]);
    addSkirt(row.background[detail.columns.back()]);

    if (last) {
      bool visible = std::max(row.opacity, last->opacity) > 0.5f;
      if (visible) stitch(road, kRoadPoints, 0, kRoadPoints - 1);
      stitch(land, 2 * side, 0, side - 1);
      if (!visible) stitch(land, 2 * side, side - 1, side);  // bare land in the road's place
      stitch(land, 2 * side, side, 2 * side - 1);
    }
    last = &row;
  }
  return {std::move(road), std::move(land)};
}

uint32_t Darken(uint32_t color, float share) {
  uint32_t result = color & 0xff000000u;
  for (int shift : {0, 8, 16})
    result |= static_cast<uint32_t>(static_cast<float>(color >> shift & 255) * share + 0.5f) << shift;
  return result;
}

}  // namespace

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

void MeshRoad(const std::vector<GeneratedTerrainSlice>& slices, const LevelLook& look, SeenShapes& seen,
              LevelBlocks& blocks) {
  std::vector<Row> rows = MakeRows(slices, look);
  // Blocks meet in rows that every degree of detail keeps.
  std::vector<int> cuts{0};
  for (size_t i = 1; i + 1 < rows.size(); ++i)
    if (rows[i].along - rows[static_cast<size_t>(cuts.back())].along >= kBlockLength &&
        rows.back().along - rows[i].along > kBlockLength / 2)
      cuts.push_back(static_cast<int>(i));
  cuts.push_back(static_cast<int>(rows.size()) - 1);

  size_t first = blocks.firstRoad = seen.blocks.size();
  for (size_t b = 0; b + 1 < cuts.size(); ++b) {
    seen.blocks.push_back({"Block", "RoadWorldSpace", {}});
    blocks.roadEnds.push_back(rows[static_cast<size_t>(cuts[b + 1])].along);
  }
  for (const Detail& detail : kDetails) {
    std::vector<int> chosen = ChooseRows(rows, detail, cuts);
    for (size_t b = 0; b + 1 < cuts.size(); ++b)
      seen.blocks[first + b].details.push_back(
          {detail.until, MeshRows(rows, chosen, cuts[b], cuts[b + 1], detail, look)});
  }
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
          block.details.push_back({known.until, {{look.groundMaterial, {}, {}, {}, {}, {}}}});
      SeenShapes::Surface& surface = block.details[detail].surfaces[0];
      Vec3 a = positions[simplified[i]], b = positions[simplified[i + 1]], c = positions[simplified[i + 2]];
      Vec3 face = Cross(b - a, c - a).Normalized();
      Color rock = GroundColor(look, middle, face, 100);
      for (size_t corner = 0; corner < 3; ++corner) {
        uint32_t vertex = simplified[i + corner];
        Vec3 at = positions[vertex];
        auto next = static_cast<uint32_t>(surface.positions.size());
        if (face.y < kCliff) {
          Add(surface, {at, face, {}, rock});
          surface.indices.push_back(next);
          continue;
        }
        auto [index, fresh] = used[place].try_emplace(vertex, next);
        if (fresh) {
          Vec3 normal = look.landscape.Normal(at.x, at.z);
          Add(surface, {at, normal, {}, GroundColor(look, at, normal, distances[vertex])});
        }
        surface.indices.push_back(index->second);
      }
    }
  }
}

// Flat squares wherever the land dips below the water.
void MeshWater(const LevelLook& look, SeenShapes& seen, LevelBlocks& blocks) {
  constexpr float kSquare = 40;
  float level = look.landscape.WaterLevel();
  if (level == Landscape::kDry) return;
  const Rect& area = look.landscape.Area();
  for (float z = area.y; z < area.Top(); z += kSquare)
    for (float x = area.x; x < area.Right(); x += kSquare) {
      bool wet = false;
      for (float v = 0; v <= kSquare && !wet; v += 8)
        for (float u = 0; u <= kSquare && !wet; u += 8) wet = look.landscape.Height(x + u, z + v) < level;
      auto tile = blocks.tiles.find(LevelBlocks::TileAt({x + kSquare / 2, 0, z + kSquare / 2}));
      if (!wet || tile == blocks.tiles.end()) continue;
      for (SeenShapes::Detail& detail : seen.blocks[tile->second].details) {
        if (detail.surfaces.front().material != kWaterMaterial)
          detail.surfaces.insert(detail.surfaces.begin(), {kWaterMaterial, {}, {}, {}, {}, {}});
        SeenShapes::Surface& water = detail.surfaces.front();
        auto first = static_cast<uint32_t>(water.positions.size());
        for (auto [u, v] : {std::pair{0.0f, 0.0f}, {kSquare, 0.0f}, {0.0f, kSquare}, {kSquare, kSquare}})
          Add(water, {{x + u, level, z + v}, {0, 1, 0}, Vec2{x + u, z + v} / 20, look.style.waterColor});
        AddQuad(water, first, first + 2, first + 1, first + 3);
      }
    }
}

void JoinDistant(SeenShapes& seen, const LevelLook& look) {
  for (SeenShapes::Block& block : seen.blocks)
    for (SeenShapes::Detail& detail : block.details) {
      bool near = &detail == &block.details.front() && block.details.size() == std::size(kDetails);
      if (near) continue;
      std::vector<SeenShapes::Surface> kept;
      SeenShapes::Surface joined{kPlainMaterial, {}, {}, {}, {}, {}};
      for (SeenShapes::Surface& surface : detail.surfaces) {
        bool water = surface.material == kWaterMaterial && &detail != &block.details.back();
        if (surface.material == look.roadMaterial || water) {
          kept.push_back(std::move(surface));
          continue;
        }
        auto first = static_cast<uint32_t>(joined.positions.size());
        joined.positions.insert(joined.positions.end(), surface.positions.begin(), surface.positions.end());
        joined.normals.insert(joined.normals.end(), surface.normals.begin(), surface.normals.end());
        float brightness = surface.material == kPlainMaterial ? 1 : kPictureBrightness;
        for (uint32_t color : surface.colors) joined.colors.push_back(Darken(color, brightness));
        for (uint32_t index : surface.indices) joined.indices.push_back(first + index);
      }
      kept.push_back(std::move(joined));
      detail.surfaces = std::move(kept);
    }
}

}  // namespace game
