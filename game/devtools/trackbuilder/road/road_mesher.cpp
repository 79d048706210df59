#include <algorithm>
#include <array>
#include <cmath>
#include <span>

#include "engine/render/renderer.h"
#include "game/devtools/trackbuilder/land/terrain_author.h"
#include "game/devtools/trackbuilder/level_mesher.h"
#include "game/devtools/trackbuilder/occlusion_gatherer.h"
#include "game/devtools/trackbuilder/road/paving.h"

namespace game {
namespace {

using Point = SurfacePoint;
using Settings = TrackProperties;

constexpr float kBlockLength = 70;  // metres of track
constexpr float kSkirt = 2.5f;      // metres that the outer edges reach into the ground, to hide seams
constexpr int kRoadPoints = 3;
constexpr float kGroundPicture = 5;  // metres that the ground's picture covers
constexpr int kColumnCount = static_cast<int>(kRibbonColumns.size());

struct Detail {
  SeenShapes::Reach reach;
  float roadError, landError;  // metres that the simplified shape may differ
  float longestStep;           // metres along the track
  std::vector<int> columns;    // of kRibbonColumns
  bool skirts;
  Asset<Material> Settings::*roadMaterial, Settings::*landMaterial;
};
const Detail kDetails[] = {
    {{0, 0, 65, 100},
     0.015f,
     0.12f,
     6,
     {0, 1, 2, 3, 4, 5, 6, 7, 8, 9},
     true,
     &Settings::roadMaterial,
     &Settings::terrainMaterial},
    {{0, 75, 130, 220},
     0.04f,
     0.35f,
     14,
     {0, 2, 3, 5, 7, 9},
     true,
     &Settings::roadMaterial,
     &Settings::terrainMaterial},
    {{115, 180, 450, 700},
     0.08f,
     0.9f,
     28,
     {0, 3, 5, 9},
     true,
     &Settings::roadMaterial,
     &Settings::terrainMaterial_LodLevel_1},
    {{420, 650, 1000, 1200},
     0.1f,
     1.4f,
     32,
     {0, 3, 9},
     false,
     &Settings::roadMaterial_LodLevel_1,
     &Settings::terrainMaterial_LodLevel_2},
};

// One cut across the track with everything on it: the land on both sides from the road outwards, and the
// road.
struct Row {
  float along = 0;  // metres
  std::array<Point, kColumnCount> foreground, background;
  std::array<Point, kRoadPoints> road;
  float opacity = 1;
  const Paving* paving = nullptr;  // from here to the next row
  bool pavingEnds = false;         // here it begins, stops or changes
};

// A generated mesh, in the world.
std::vector<Point> PointsOf(const Object& holder) {
  const Mesh& mesh = *holder.Find<MeshRenderer>()->mesh;
  std::vector<Point> points(mesh.positions.size());
  for (size_t i = 0; i < points.size(); ++i) {
    points[i].position = holder.ToWorld(mesh.positions[i]);
    points[i].normal = mesh.normals.empty() ? Vec3::Up() : mesh.normals[i];
    if (!mesh.uv.empty()) points[i].uv = mesh.uv[i];
    if (!mesh.colors.empty()) points[i].color = mesh.colors[i];
  }
  return points;
}

// Distances count as seen from above, so that the columns stay in line on embankments.
Point PointOnProfile(std::span<const Point> profile, float offset) {
  Vec3 start = profile.front().position;
  auto away = [&](const Point& at) {
    return Distance(Vec2{at.position.x, at.position.z}, Vec2{start.x, start.z});
  };
  size_t i = 1;
  while (i + 1 < profile.size() && away(profile[i]) < offset) ++i;
  const Point &near = profile[i - 1], &far = profile[i];
  float t = InverseLerp(away(near), away(far), offset);
  return {Lerp(near.position, far.position, t), Lerp(near.normal, far.normal, t)};
}

void SampleProfile(std::span<const Point> profile, const LevelLook& look,
                   std::array<Point, kColumnCount>& columns) {
  for (int c = 0; c < kColumnCount; ++c) {
    Point& point = columns[c] = PointOnProfile(profile, kRibbonColumns[c]);
    // Far from the road the profiles, which are blended from key point to key point, give way to the
    // landscape itself, so that both meshes meet.
    Vec3& at = point.position;
    float share = (kRibbonColumns[c] - 6) / 6;
    at.y = Lerp(at.y, look.landscape.Height(at.x, at.z), share);
    point.normal = Lerp(point.normal, look.landscape.Normal(at.x, at.z), share).Normalized();
    point.color = GroundColor(look, at, point.normal, kRibbonColumns[c]);
    point.uv = Vec2{at.x, at.z} / kGroundPicture;
  }
}

// The weights of a generated road's vertex say what it is: packed, a ramp, soft, a berm.
Color RoadColor(const LandscapeStyle& style, Color weights, bool edge) {
  Color packed = edge ? style.roadDark : style.road;
  if (weights.a > 0)
    return edge ? style.berm * Color{0.85f, 0.85f, 0.85f} : Lerp(style.berm, style.road, 0.5f);
  if (weights.b > 0) return edge ? style.soft * Color{0.8f, 0.8f, 0.8f} : style.soft;
  if (weights.g > 0)
    return Lerp(packed, style.road, 0.5f) * Color{1.06f, 1.06f, 1.06f};  // lips catch the light
  return packed;
}

std::vector<Row> RowsOf(const Object& block, const LevelLook& look) {
  std::vector<Point> road = PointsOf(block);
  std::vector<Row> rows(road.size() / kRoadPoints);
  for (size_t i = 0; i < road.size(); ++i) {
    Row& row = rows[i / kRoadPoints];
    road[i].color = RoadColor(look.style, road[i].color, i % kRoadPoints != 1);
    row.road[i % kRoadPoints] = road[i];
    row.opacity = block.Find<MeshRenderer>()->mesh->uv2[i].x;
  }
  for (bool foreground : {true, false}) {
    // The patch holds one profile after the other, and each begins at the road's edge.
    std::vector<Point> land = PointsOf(*block.Child(foreground ? "Foreground Terrain/Foreground Patch"
                                                               : "Background Terrain/Background Patch"));
    auto begin = land.begin();
    for (size_t i = 0; i < rows.size(); ++i) {
      auto end =
          i + 1 == rows.size() ? land.end() : std::find_if(begin + 2, land.end(), [&](const Point& point) {
            return Distance(point.position, rows[i + 1].road[foreground ? 0 : 2].position) < 0.01f;
          });
      SampleProfile({begin, end}, look, foreground ? rows[i].foreground : rows[i].background);
      begin = end;
    }
  }
  return rows;
}

std::vector<Row> MakeRows(const Object& level, const LevelLook& look) {
  std::vector<Row> rows;
  for (const Object* block : OcclusionGatherer::FindBlocks(level)) {
    std::vector<Row> more = RowsOf(*block, look);
    rows.insert(rows.end(), more.begin() + (rows.empty() ? 0 : 1), more.end());  // neighbours share a row
  }
  for (size_t i = 1; i < rows.size(); ++i) {
    Vec3 from = rows[i - 1].road[1].position, to = rows[i].road[1].position;
    rows[i].along = rows[i - 1].along + Distance(from, to);
    for (const PlannedPaving& paving : look.plan.pavings)
      if (paving.Covers((from + to) / 2)) rows[i - 1].paving = PavingOf(paving.material);
    rows[i - 1].pavingEnds = i > 1 && rows[i - 1].paving != rows[i - 2].paving;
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
      if (row.paving != a.paving) return false;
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

// The road from one row to another, with its paving's column of the picture.
void Pave(SeenShapes::Surface& paved, const Row& from, const Row& to, Color dirt) {
  constexpr float kPictureLength = 16, kMargin = 0.03f;  // metres; share of a column
  auto first = static_cast<uint32_t>(paved.positions.size());
  for (const Row* row : {&from, &to})
    for (int i = 0; i < kRoadPoints; ++i) {
      float across = Lerp(kMargin, 1 - kMargin, static_cast<float>(i) / (kRoadPoints - 1));
      Point point = row->road[i];
      point.uv = {(static_cast<float>(from.paving - kPavings) + across) / std::size(kPavings),
                  row->along / kPictureLength};
      point.color = paved.material == kPlainMaterial ? from.paving->fromAfar
                    : row->pavingEnds                ? dirt  // carried onto it by many wheels
                                                     : Color{};
      AddGroundPoint(paved, point);
    }
  for (uint32_t a = first; a + 1 < first + kRoadPoints; ++a)
    AddQuad(paved, a, a + 1, a + kRoadPoints, a + kRoadPoints + 1);
}

// The dirt road, the paved road and the land.
std::vector<SeenShapes::Surface> MeshRows(const std::vector<Row>& rows, const std::vector<int>& chosen,
                                          int from, int to, const Detail& detail, const LevelLook& look) {
  const TrackProperties& settings = look.properties;
  SeenShapes::Surface road{(settings.*detail.roadMaterial)->name(), {}, {}, {}, {}, {}};
  SeenShapes::Surface land{(settings.*detail.landMaterial)->name(), {}, {}, {}, {}, {}};
  SeenShapes::Surface paved{road.material == kPlainMaterial ? kPlainMaterial : kPavingMaterial};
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
    for (const Point& point : row.road) AddGroundPoint(road, point);
    // Each side ends in a skirt that reaches below the landscape's own mesh.
    auto addSkirt = [&](Point point) {
      point.position.y -= kSkirt;
      if (detail.skirts) AddGroundPoint(land, point);
    };
    addSkirt(row.foreground[detail.columns.back()]);
    for (int c = columns - 1; c >= 0; --c) AddGroundPoint(land, row.foreground[detail.columns[c]]);
    for (int c = 0; c < columns; ++c) AddGroundPoint(land, row.background[detail.columns[c]]);
    addSkirt(row.background[detail.columns.back()]);

    if (last) {
      bool visible = std::max(row.opacity, last->opacity) > 0.5f;
      if (last->paving)
        Pave(paved, *last, row, Shade(look.style.roadDark, 1.25f));
      else if (visible)
        stitch(road, kRoadPoints, 0, kRoadPoints - 1);
      stitch(land, 2 * side, 0, side - 1);
      if (!visible) stitch(land, 2 * side, side - 1, side);  // bare land in the road's place
      stitch(land, 2 * side, side, 2 * side - 1);
    }
    last = &row;
  }
  return {std::move(road), std::move(paved), std::move(land)};
}

void AddSolid(const SeenShapes::Surface& surface, RiddenShapes::Triangles& solid) {
  int first = static_cast<int>(solid.vertices.size());
  solid.vertices.insert(solid.vertices.end(), surface.positions.begin(), surface.positions.end());
  for (uint32_t index : surface.indices) solid.indices.push_back(first + static_cast<int>(index));
}

SeenShapes::Block JoinSlopeHelpers(const Object& level) {
  SeenShapes::Surface line{TrackProperties::SlopeHelperMaterial()->name()};
  for (const Object* block : OcclusionGatherer::FindBlocks(level)) {
    const Object& helper = *block->Child("SlopeHelper");
    auto first = static_cast<uint32_t>(line.positions.size());
    for (const Point& point : PointsOf(helper)) AddGroundPoint(line, point);
    for (uint32_t index : helper.Find<MeshRenderer>()->mesh->parts[0].indices)
      line.indices.push_back(first + index);
  }
  return {"SlopeHelper", "DebugVisuals", {{SeenShapes::kAlways, {std::move(line)}}}};
}

}  // namespace

void MeshRoad(const Object& level, const LevelLook& look, SeenShapes& seen, LevelBlocks& blocks,
              RiddenShapes::Triangles& ground) {
  std::vector<Row> rows = MakeRows(level, look);
  // Blocks meet in rows that every degree of detail keeps.
  std::vector<int> cuts{0};
  for (size_t i = 1; i + 1 < rows.size(); ++i)
    if (rows[i].along - rows[static_cast<size_t>(cuts.back())].along >= kBlockLength &&
        rows.back().along - rows[i].along > kBlockLength / 2)
      cuts.push_back(static_cast<int>(i));
  cuts.push_back(static_cast<int>(rows.size()) - 1);

  seen.blocks.push_back(JoinSlopeHelpers(level));
  size_t first = blocks.firstRoad = seen.blocks.size();
  for (size_t b = 0; b + 1 < cuts.size(); ++b) {
    seen.blocks.push_back({"Block", "RoadWorldSpace", {}});
    blocks.roadEnds.push_back(rows[static_cast<size_t>(cuts[b + 1])].along);
  }
  for (const Detail& detail : kDetails) {
    std::vector<int> chosen = ChooseRows(rows, detail, cuts);
    for (size_t b = 0; b + 1 < cuts.size(); ++b)
      seen.blocks[first + b].details.push_back(
          {detail.reach, MeshRows(rows, chosen, cuts[b], cuts[b + 1], detail, look)});
  }
  // The road as finely as it is seen; the land beside it can do with less.
  for (size_t b = first; b < seen.blocks.size(); ++b) {
    AddSolid(seen.blocks[b].details[0].surfaces[0], ground);
    AddSolid(seen.blocks[b].details[0].surfaces[1], ground);
    AddSolid(seen.blocks[b].details[1].surfaces[2], ground);
  }
}

}  // namespace game
