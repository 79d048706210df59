/*
 * Places trees, buildings and other things on a level's land and merges their shapes into the
 * surfaces of the blocks they stand in. The constructor first reads the ground from those surfaces
 * and then gives each detail of a block an empty surface for things. Scatter tries random places
 * for each rule, Footing accepts or rejects them, and Add writes the model into each detail that
 * should show it. Meanwhile rough shapes for shadows and a grid of tree cover build up; the grid
 * darkens the ground once all rules are done.
 */
#include "game/devtools/trackbuilder/scenery.h"

#include <algorithm>

#include "engine/math/angles.h"
#include "engine/math/numbers.h"

namespace game {
namespace {

constexpr float kRoadBlocksReach = 45;  // metres from the road; farther things belong to the land's tiles
// A place in the white corner of the plain material's picture, for each metre that the wind moves a point.
constexpr float kLooseness = 1.0f / 250;
constexpr float kShadeSquare = 6;  // metres

// What a block's degree of detail shows: which of a model's shapes, and what share of the ordinary things.
struct Showing {
  int shape;
  float share;
};
// Add looks up a block's detail in these tables, finest first, so they need a row for each. Down
// the rows shapes only get coarser and shares smaller, which lets Add stop at the first detail
// that leaves a thing out.
constexpr Showing kBesideRoad[] = {{0, 1}, {1, 1}, {2, 1}, {2, 0.22f}};
constexpr Showing kOnLand[] = {{1, 1}, {2, 1}, {2, 0.35f}, {2, 0.16f}};

// Points from 3 m up don't count, so a wide roof or crown takes no ground. The radius is that of
// the unscaled model.
float Footprint(const Shape& shape) {
  float radius = 0;
  for (const Shape::Vertex& vertex : shape.vertices)
    if (vertex.position.y < 3) radius = std::max(radius, Vec2{vertex.position.x, vertex.position.z}.Length());
  return radius;
}

void Append(SeenShapes::Surface& surface, const Shape& shape, const Mat4& pose, float brightness) {
  auto first = static_cast<uint32_t>(surface.positions.size());
  for (const Shape::Vertex& vertex : shape.vertices) {
    Vec3 position = pose.Point(vertex.position);
    surface.positions.push_back(position);
    // Leaning towards the sky, walls and signs keep their colour with the sun behind them.
    surface.normals.push_back((pose.Direction(vertex.normal).Normalized() + Vec3{0, 0.5f, 0}).Normalized());
    // Layered points take their picture from where they stand in the world, so neighbouring shapes
    // continue each other's layers. The others use this place for the wind: a `loose` of 2 becomes
    // 0.008.
    surface.uv.push_back(vertex.layered ? StrataAt(position) : vertex.loose * kLooseness);
    surface.colors.push_back(Shade(vertex.color, brightness));
  }
  for (uint32_t index : shape.indices) surface.indices.push_back(first + index);
}

// A square of 1 m that shows a whole picture and has enough points to wave. It hangs from its corner.
SeenShapes::Surface MakeCloth() {
  constexpr uint32_t kColumns = 10;
  SeenShapes::Surface cloth;
  for (uint32_t column = 0; column <= kColumns; ++column) {
    for (float down : {0.0f, 1.0f}) {
      Vec2 uv{static_cast<float>(column) / kColumns, down};
      AddGroundPoint(cloth, {{uv.x, -down, 0}, {0, 0, -1}, uv, {}});
    }
    // Each column adds an upper and a lower point, so column 1 joins points 1, 0, 3 and 2. In all
    // there are 22 points and 10 quads.
    if (column > 0) AddQuad(cloth, 2 * column - 1, 2 * column - 2, 2 * column + 1, 2 * column);
  }
  return cloth;
}

}  // namespace

Scenery::Scenery(const LevelLook& look, const LevelBlocks& blocks, SeenShapes& seen)
    : look_(look),
      blocks_(blocks),
      seen_(seen),
      land_(look.landscape.Area()),
      coarseLand_(land_),
      roadside_(std::size(kBesideRoad), land_) {
  const Rect& area = look.landscape.Area();
  // The far corner has the highest cell number, so the grid covers the whole area.
  shade_.resize(ShadeCell({area.Right(), 0, area.Top()}) + 1);
  for (size_t b = blocks.firstRoad; b < blocks.firstRoad + blocks.roadEnds.size(); ++b)
    for (size_t detail = 0; detail < roadside_.size(); ++detail) {
      // The ground is read before the empty surface is added, so it holds no things. From then on
      // that surface must stay the last: Add writes to the last one and ShadeGround darkens the
      // one before it.
      std::vector<SeenShapes::Surface>& surfaces = seen.blocks[b].details[detail].surfaces;
      for (const SeenShapes::Surface& surface : surfaces) roadside_[detail].Add(surface);
      surfaces.push_back({kPlainMaterial});
    }
  for (const auto& [place, b] : blocks.tiles) {
    land_.Add(seen.blocks[b].details.front().surfaces[0]);
    coarseLand_.Add(seen.blocks[b].details.back().surfaces[0]);
    for (SeenShapes::Detail& detail : seen.blocks[b].details) detail.surfaces.push_back({kPlainMaterial});
  }
}

float Scenery::Ground(float x, float z, size_t detail) const {
  // An empty optional counts as less than any height, so this takes the higher of two grounds, or
  // the only one there is. Where neither has a surface, the landscape's own height serves.
  std::optional<float> height = std::max(land_.Height(x, z), roadside_[detail].Height(x, z));
  return height ? *height : look_.landscape.Height(x, z);
}

// A claim keeps its radius in y. Circles of 4 m and 3 m need 7 m between their centres; just
// touching is allowed.
bool Scenery::IsFree(Vec3 place, float radius) const {
  return std::ranges::none_of(claims_, [&](Vec3 claim) {
    return Vec3{claim.x - place.x, 0, claim.z - place.z}.LengthSquared() <
           (claim.y + radius) * (claim.y + radius);
  });
}

void Scenery::Add(const SceneryModel& model, const Mat4& pose, int details, float brightness) {
  constexpr float kOverRoad = 3;  // metres; arches and bridges
  Vec3 place = pose.Point({});
  float distance = look_.landscape.RoadDistance(place.x, place.z);
  if (details == kAlwaysShown && distance < kOverRoad) AddShade(model.back(), pose);
  bool beside = distance <= kRoadBlocksReach;
  auto tile = blocks_.tiles.find(blocks_.TileAt(place));
  // Far from the road and outside all tiles there is no block to hold the thing, so it is dropped.
  if (!beside && tile == blocks_.tiles.end()) return;
  SeenShapes::Block& block =
      seen_.blocks[beside ? blocks_.RoadBlock(look_.landscape.RoadAlong(place.x, place.z)) : tile->second];

  // What is always shown, and what stands at water level, keeps its height in every detail.
  bool onGround = details < kAlwaysShown && place.y != look_.landscape.WaterLevel();
  // A number from 0 to 1 that depends on the place alone, so a thing gets the same answer in each
  // detail and the dice aren't touched. At x 10, z 20.1 it is 0.31: on land the thing passes the
  // share of 0.35 and is missing at 0.16.
  float chance = std::fmod(std::abs(place.x * 7.3f + place.z * 3.1f), 1.0f);
  for (size_t detail = 0; detail < block.details.size(); ++detail) {
    Showing showing = beside ? kBesideRoad[detail] : kOnLand[detail];
    // A thing with `details` of 1 shows only in the finest detail beside the road, and not at all
    // on land, where shapes start at 1. Landmarks ignore the shares.
    if (showing.shape >= details || (details < kLandmark && chance > showing.share)) break;
    // What never comes near can do with a coarser shape.
    int shape = std::min(showing.shape + (distance > (beside ? 22 : 110) ? 1 : 0), kSceneryDetails - 1);
    Mat4 standing = pose;
    // Coarser ground may lie higher or lower, so the thing moves by the difference and keeps its
    // depth in the soil. With the ground at 10 m here and 9.4 m in the coarse detail, a thing at
    // 9.9 m moves to 9.3 m.
    if (onGround && (beside || detail + 1 == block.details.size())) {
      float ground = Ground(place.x, place.z);
      standing.m[1][3] += (beside ? Ground(place.x, place.z, detail)
                                  : coarseLand_.Height(place.x, place.z).value_or(ground)) -
                          ground;
    }
    Append(block.details[detail].surfaces.back(), model[shape], standing, brightness);
  }
}

Quat Scenery::Turn(const SceneryRule& rule, float x, float z, Dice& dice) const {
  if (!rule.square) return Quat::Euler(0, dice(0, 360), 0);
  // Square things stand along or across the road, up to 4 degrees off: a quarter of 2 and an
  // offset of -3 make 177 degrees.
  float quarters = 90 * std::floor(dice(0, 4)) + dice(-4, 4);
  return Quat::Look(look_.landscape.RoadDirection(x, z)) * Quat::Euler(0, quarters, 0);
}

// Gives the height to stand on, or nothing if the place won't do. The tests use the ground as the
// constructor read it, without the things added since.
std::optional<float> Scenery::Footing(const SceneryRule& rule, float x, float z, float radius) const {
  const Landscape& landscape = look_.landscape;
  if (landscape.RouteDistance(x, z) < 6 + radius) return std::nullopt;
  // Only square things and those with full detail keep clear of claimed places; small plants may
  // grow there.
  if ((rule.square || rule.details >= kSceneryDetails) && !IsFree({x, 0, z}, radius)) return std::nullopt;
  float height = Ground(x, z), water = landscape.WaterLevel();
  if (water != Landscape::kDry && (height < water + rule.shoreFrom || height > water + rule.shoreTo))
    return std::nullopt;
  if (rule.shoreTo < 0) return water;  // what only grows in the water floats on it

  // No corner may hang in the air.
  float reach = std::max(0.7f * radius, 0.5f), lowest = height, highest = height;
  for (Vec2 way : {Vec2{reach, 0}, Vec2{-reach, 0}, Vec2{0, reach}, Vec2{0, -reach}}) {
    float there = Ground(x + way.x, z + way.y);
    lowest = std::min(lowest, there);
    highest = std::max(highest, there);
  }
  // The slope is taken across the whole width: a radius of 5 m gives a reach of 3.5 m, and a rise
  // of 1.4 m over 7 m is about 11 degrees. Square things then stand on the lowest point.
  if (ArcTangent(highest - lowest, 2 * reach) > rule.steepest * kRadians) return std::nullopt;
  return rule.square ? lowest : height;
}

void Scenery::Scatter(const SceneryRule& rule, float roadWidth, uint32_t seed) {
  constexpr float kRoughly = 4;  // metres that the landscape's quick distance may be off
  constexpr float kShadeOfTrees = 0.5f, kShadeReach = 16;  // metres from which a shadow still meets the road
  const Landscape& landscape = look_.landscape;
  const Rect& area = landscape.Area();
  // A rule without a model gets one empty model, so the choice below never divides by zero and the
  // rule can still bring life or shade.
  std::vector<SceneryModel> models =
      rule.model.empty() ? std::vector<SceneryModel>(1) : MakeSceneryShapes(rule.model);
  Dice dice(seed * 7919);
  // The density counts tries on a hectare: 50 on 400 by 300 m makes 600. Rejected places aren't
  // tried again, so fewer things may stand in the end.
  for (int tries = static_cast<int>(rule.density * area.width * area.height / 10000); tries > 0; --tries) {
    float x = area.x + dice(0, area.width), z = area.y + dice(0, area.height);
    float distance = landscape.RoadDistance(x, z);
    if (distance > rule.farthest + roadWidth / 2 + kRoughly) continue;
    // Noise below 0.5 leaves gaps between groups, and a larger `clumps` makes both wider. The seed
    // shifts the pattern, so rules don't share their groups.
    if (rule.clumps > 0 &&
        PerlinNoise(x / rule.clumps + 13.7f * static_cast<float>(seed), z / rule.clumps) < 0.5f)
      continue;
    // Measured from the road's edge: 10 m from the middle of a road 8 m wide leaves 6 m. The exact
    // distance is asked for only where it matters, near the road.
    float edge = (distance < 30 ? landscape.ExactRoadDistance(x, z) : distance) - roadWidth / 2;
    if (edge < rule.nearest || edge > rule.farthest) continue;

    const SceneryModel& model = models[dice.Number() % models.size()];
    float scale = dice(rule.smallest, rule.largest);
    float radius = rule.square ? Footprint(model.back()) * scale : 0;
    std::optional<float> height = Footing(rule, x, z, radius);
    if (!height || edge < radius + 0.2f) continue;
    // Claimed only after Footing has agreed, or the thing would find its own place taken.
    if (rule.square) Claim({x, 0, z}, radius);
    // A tilt of 0 keeps the thing upright, 1 sets it square to the ground.
    Quat lean = Quat::FromTo(Vec3::Up(), Lerp(Vec3::Up(), landscape.Normal(x, z), rule.tilt).Normalized());
    Vec3 place{x, *height - rule.sink, z};
    float brightness = dice(0.86f, 1.1f);
    Vec3 size{scale, scale * dice(0.9f, 1.12f), scale};
    Quat turn = lean * Turn(rule, x, z, dice);
    Mat4 pose = Mat4::Pose(place, turn, size);
    Add(model, pose, rule.details, brightness);
    if (!rule.life.empty()) AddLife(rule.life, place, turn, size);
    if (rule.shade >= kShadeOfTrees && edge < kShadeReach) AddCrown(model.back(), pose);
    if (rule.square) AddShadeOfBuilding(model.back(), pose, edge);
    shade_[ShadeCell(place)] += rule.shade;
  }
}

// Each rule has a seed of its own, counted up in order, so a new rule in the middle changes the
// places of those after it. ShadeGround needs the cover of all rules, and KeepLooseShapes moves
// the marker lights away, so they must be added before this.
void Scenery::Scatter(const TrackPlan& plan, int seed) {
  auto number = static_cast<uint32_t>(seed);
  for (const SceneryRule& rule : look_.style.scenery) Scatter(rule, plan.keys.front().width, ++number);
  ShadeGround();
  KeepLooseShapes();
}

// Two pyramids, foot to foot, in the upper part of a tree.
void Scenery::AddCrown(const Shape& tree, const Mat4& pose) {
  // Corners 0 to 3 form the waist, 4 is the top and 5 the bottom. A tree 10 m high and 6 m wide
  // gets its waist at 6.6 m with a radius of 3 m, and its bottom at 3.5 m, so light passes below.
  Bounds box;
  for (const Shape::Vertex& vertex : tree.vertices) box.Add(vertex.position);
  float radius = 0.5f * box.Size().x, waist = 0.66f * box.max.y;
  auto first = static_cast<int>(seen_.shade.vertices.size());
  for (Vec3 corner : {Vec3{radius, waist, 0},
                      {0, waist, radius},
                      {-radius, waist, 0},
                      {0, waist, -radius},
                      {0, box.max.y, 0},
                      {0, 0.35f * box.max.y, 0}})
    seen_.shade.vertices.push_back(pose.Point(corner));
  for (int side = 0; side < 4; ++side)
    for (int corner : {side, 4, (side + 1) % 4, side, (side + 1) % 4, 5})
      seen_.shade.indices.push_back(first + corner);
}

// For what is tall enough that its shadow meets the road, with a low sun too.
void Scenery::AddShadeOfBuilding(const Shape& building, const Mat4& pose, float edge) {
  constexpr float kTall = 2.5f, kLongest = 2.5f;  // metres; of a shadow, times the height
  float height = 0;
  // Measured after the pose, so the scale counts. A building of 4 m casts a shadow if it stands
  // less than 10 m from the road's edge.
  for (const Shape::Vertex& vertex : building.vertices)
    height = std::max(height, pose.Point(vertex.position).y - pose.Point({}).y);
  if (height > kTall && edge < kLongest * height) AddShade(building, pose);
}

void Scenery::AddShade(const Shape& shape, const Mat4& pose) {
  auto first = static_cast<int>(seen_.shade.vertices.size());
  for (const Shape::Vertex& vertex : shape.vertices)
    seen_.shade.vertices.push_back(pose.Point(vertex.position));
  for (uint32_t index : shape.indices) seen_.shade.indices.push_back(first + static_cast<int>(index));
}

void Scenery::AddMarkerLight(Vec3 place, Color color) {
  auto first = static_cast<uint32_t>(markerLights_.positions.size());
  // All four points lie in the same place and differ only in their picture corners, so the quad
  // has no size of its own.
  for (Vec2 corner : {Vec2{0, 0}, {0, 1}, {1, 0}, {1, 1}})
    AddGroundPoint(markerLights_, {place, Vec3::Up(), corner, color});
  AddQuad(markerLights_, first, first + 1, first + 2, first + 3);
}

void Scenery::KeepLooseShapes() {
  for (const auto& [name, shape] : MakeLooseShapes())
    Append(seen_.shapes.emplace_back(std::string(name)).surface, shape, {}, 1);
  seen_.shapes.push_back({"marker-lights", std::move(markerLights_)});
  seen_.shapes.push_back({"cloth", MakeCloth()});
}

size_t Scenery::ShadeCell(Vec3 place) const {
  const Rect& area = look_.landscape.Area();
  auto square = [](float metres, float most) {
    return static_cast<size_t>(std::clamp(metres, 0.0f, most) / kShadeSquare);
  };
  // Rows run along x. An area 100 m wide has 17 cells in a row, so a place 20 m along x and 13 m
  // along z from its corner is in cell 2 * 17 + 3 = 37. Places outside count for the nearest cell
  // at the edge.
  return square(place.z - area.y, area.height) * (square(area.width, area.width) + 1) +
         square(place.x - area.x, area.width);
}

// Under trees the ground is dark and cool, also where no shadows are drawn and few of the trees.
void Scenery::ShadeGround() {
  constexpr Color kUnderTrees{0.62f, 0.72f, 0.66f};
  auto darken = [&](SeenShapes::Surface& surface) {
    for (size_t i = 0; i < surface.positions.size(); ++i) {
      float cover = 0;
      for (float x : {-kShadeSquare, 0.0f, kShadeSquare})
        for (float z : {-kShadeSquare, 0.0f, kShadeSquare})
          cover += shade_[ShadeCell(surface.positions[i] + Vec3{x, 0, z})];
      // The cover is the sum over nine cells, so the dark fades out around trees instead of ending
      // at a cell's border. A sum of 2.5 goes halfway to kUnderTrees. It multiplies the colour
      // that is there, so a second run would darken the ground again.
      surface.colors[i] = Color(surface.colors[i]) * Lerp(Color{}, kUnderTrees, cover / 5);
    }
  };
  // A block's surfaces end with its land, and what stands on it.
  auto darkenBlock = [&](size_t block) {
    for (SeenShapes::Detail& detail : seen_.blocks[block].details) darken(detail.surfaces.end()[-2]);
  };
  for (size_t b = 0; b < blocks_.roadEnds.size(); ++b) darkenBlock(blocks_.firstRoad + b);
  for (const auto& [place, block] : blocks_.tiles) darkenBlock(block);
}

}  // namespace game
