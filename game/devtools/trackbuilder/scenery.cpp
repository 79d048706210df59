#include "game/devtools/trackbuilder/scenery.h"

#include <algorithm>

#include "engine/math/numbers.h"

namespace game {
namespace {

constexpr int kKindsOfEach = 6;         // different models of a rule
constexpr float kRoadBlocksReach = 60;  // metres from the road; farther things belong to the land's tiles

constexpr float kKeptAtLast = 0.25f;  // share of the things that the coarsest detail still shows
constexpr float kNowhere = -1e6f;

}  // namespace

Scenery::Scenery(const LevelLook& look, const LevelBlocks& blocks, SeenShapes& seen)
    : look_(look), blocks_(blocks), seen_(seen), columns_(static_cast<int>(look.landscape.Area().width) + 1) {
  ground_.assign(static_cast<size_t>(columns_) * static_cast<size_t>(look.landscape.Area().height + 1),
                 kNowhere);
  for (const SeenShapes::Block& block : seen.blocks)
    for (const SeenShapes::Surface& surface : block.details[0].surfaces)
      if (surface.material != kWaterMaterial) MeasureGround(surface);
}

void Scenery::MeasureGround(const SeenShapes::Surface& surface) {
  const Rect& area = look_.landscape.Area();
  for (size_t i = 0; i < surface.indices.size(); i += 3) {
    Vec3 a = surface.positions[surface.indices[i]], b = surface.positions[surface.indices[i + 1]],
         c = surface.positions[surface.indices[i + 2]];
    float twice = (b.x - a.x) * (c.z - a.z) - (c.x - a.x) * (b.z - a.z);
    if (std::abs(twice) < 1e-5f) continue;  // skirts
    int left = static_cast<int>(std::ceil(std::min({a.x, b.x, c.x}) - area.x));
    int right = static_cast<int>(std::max({a.x, b.x, c.x}) - area.x);
    int near = static_cast<int>(std::ceil(std::min({a.z, b.z, c.z}) - area.y));
    int far = static_cast<int>(std::max({a.z, b.z, c.z}) - area.y);
    for (int row = near; row <= far; ++row)
      for (int column = left; column <= right; ++column) {
        float x = area.x + static_cast<float>(column), z = area.y + static_cast<float>(row);
        float v = ((x - a.x) * (c.z - a.z) - (c.x - a.x) * (z - a.z)) / twice;
        float w = ((b.x - a.x) * (z - a.z) - (x - a.x) * (b.z - a.z)) / twice;
        if (v < 0 || w < 0 || v + w > 1) continue;
        float& height =
            ground_[static_cast<size_t>(row) * static_cast<size_t>(columns_) + static_cast<size_t>(column)];
        height = std::max(height, a.y + (b.y - a.y) * v + (c.y - a.y) * w);
      }
  }
}

void Scenery::Add(const SceneryModel& model, const Mat4& pose, int details, float brightness) {
  Vec3 place = pose.Point({});
  float distance = look_.landscape.RoadDistance(place.x, place.z);
  size_t at = blocks_.RoadBlock(look_.landscape.RoadAlong(place.x, place.z));
  if (distance > kRoadBlocksReach) {
    auto tile = blocks_.tiles.find(LevelBlocks::TileAt(place));
    if (tile == blocks_.tiles.end()) return;
    at = tile->second;
  }
  SeenShapes::Block& block = seen_.blocks[at];
  // What never comes near begins with a coarser shape.
  size_t skipped = distance > 110 ? 2 : distance > kRoadBlocksReach ? 1 : 0;
  bool sparse = std::fmod(std::abs(place.x * 7.3f + place.z * 3.1f), 1.0f) > kKeptAtLast;
  for (size_t detail = 0; detail < block.details.size(); ++detail) {
    if (static_cast<int>(detail + skipped) >= details && details < kSceneryDetails) break;
    if (detail + 1 == block.details.size() &&
        (details < kSceneryDetails || (sparse && details < kAlwaysShown)))
      break;
    std::vector<SeenShapes::Surface>& surfaces = block.details[detail].surfaces;
    if (surfaces.back().material != kPlainMaterial) surfaces.push_back({kPlainMaterial, {}, {}, {}, {}, {}});
    SeenShapes::Surface& surface = surfaces.back();
    const Shape& shape = model[std::min<size_t>(detail + skipped, kSceneryDetails - 1)];
    auto first = static_cast<uint32_t>(surface.positions.size());
    for (const Shape::Vertex& vertex : shape.vertices) {
      surface.positions.push_back(pose.Point(vertex.position));
      surface.normals.push_back(pose.Direction(vertex.normal).Normalized());
      surface.colors.push_back(PackColor(vertex.color * Color{brightness, brightness, brightness, 1}));
    }
    for (uint32_t index : shape.indices) surface.indices.push_back(first + index);
  }
}

Quat Scenery::Turn(const SceneryRule& rule, float x, float z, Dice& dice) const {
  if (!rule.square) return Quat::Euler(0, dice(0, 360), 0);
  float quarters = 90 * std::floor(dice(0, 4)) + dice(-4, 4);
  return Quat::Look(look_.landscape.RoadDirection(x, z)) * Quat::Euler(0, quarters, 0);
}

void Scenery::Scatter(const TrackPlan& plan, int seed, std::vector<LevelProblem>& problems) {
  const Rect& area = look_.landscape.Area();
  float hectares = area.width * area.height / 10000;
  auto number = static_cast<uint32_t>(seed);
  for (const SceneryRule& rule : look_.style.scenery) {
    std::vector<SceneryModel> kinds(kKindsOfEach);
    for (uint32_t i = 0; i < kKindsOfEach; ++i)
      if (!MakeSceneryShape(rule.model, i + 1, kinds[i])) {
        problems.push_back({0, -1, "nothing is called \"" + rule.model + "\""});
        return;
      }
    Dice dice(++number * 7919);
    float steepest = std::cos(rule.steepest * kRadians);
    int tries = static_cast<int>(rule.density * hectares);
    for (int i = 0; i < tries; ++i) {
      float x = area.x + dice(0, area.width), z = area.y + dice(0, area.height);
      float distance = look_.landscape.RoadDistance(x, z);
      if (distance < 30) distance = look_.landscape.ExactRoadDistance(x, z);
      float edge = distance - plan.keys.front().width / 2;
      if (edge < rule.nearest || edge > rule.farthest) continue;
      // What keeps far from the track is large.
      if (look_.landscape.RouteDistance(x, z) < std::clamp(rule.nearest / 2, 7.0f, 25.0f)) continue;
      if (rule.clumps > 0 &&
          PerlinNoise(x / rule.clumps + 13.7f * static_cast<float>(number), z / rule.clumps) < 0.52f)
        continue;
      float water = look_.landscape.WaterLevel(), height = Ground(x, z);
      if (water != Landscape::kDry && (height < water + rule.shoreFrom || height > water + rule.shoreTo))
        continue;
      if (rule.shoreTo < 0) height = water;  // what only grows in the water floats on it
      Vec3 normal = look_.landscape.Normal(x, z);
      if (normal.y < steepest) continue;
      float scale = dice(rule.smallest, rule.largest);
      Quat lean = Quat::FromTo({0, 1, 0}, Lerp(Vec3{0, 1, 0}, normal, rule.tilt).Normalized());
      Mat4 pose = Mat4::Pose({x, height - rule.sink, z}, lean * Turn(rule, x, z, dice),
                             {scale, scale * dice(0.9f, 1.12f), scale});
      Add(kinds[dice.Number() % kKindsOfEach], pose, rule.details, dice(0.86f, 1.1f));
    }
  }
}

float Scenery::Ground(float x, float z) const {
  const Rect& area = look_.landscape.Area();
  auto column = static_cast<size_t>(std::clamp(std::lround(x - area.x), 0l, static_cast<long>(area.width)));
  auto row = static_cast<size_t>(std::clamp(std::lround(z - area.y), 0l, static_cast<long>(area.height)));
  float height = ground_[row * static_cast<size_t>(columns_) + column];
  return height > kNowhere ? height : look_.landscape.Height(x, z);
}

}  // namespace game
