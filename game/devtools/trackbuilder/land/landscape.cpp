/*
 * Turns a track plan into a grid of land heights and answers questions about height, slope and
 * distance at a point. The constructor does all the work in a fixed order: sample the road, set
 * the water level, raise hills, let rain wear them down and, if asked, lay a straight route. Each
 * step reshapes the heights the step before left, and hills, erosion and banks are faded by
 * distances measured first. After that the object is only read, by blending between grid points or
 * walking the road's points.
 */
#include "game/devtools/trackbuilder/land/landscape.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <random>

#include "engine/math/numbers.h"

namespace game {
namespace {

constexpr float kFlatBesideRoad = 9;  // metres from the centre line
constexpr float kFullHillsAt = 75;

// Several octaves of noise, about -1..1.
float Fractal(float x, float z, float size, int octaves) {
  float sum = 0, amplitude = 1, total = 0;
  for (int i = 0; i < octaves; ++i) {
    // The shift by 31.7 per octave takes each from another part of the noise, so that their
    // patterns don't line up at the origin.
    sum += amplitude * (2 * PerlinNoise(x / size + 31.7f * static_cast<float>(i), z / size) - 1);
    total += amplitude;
    amplitude *= 0.5f;
    size *= 0.5f;
  }
  // Dividing by the total keeps the range whatever the number of octaves: three add up to 1.75.
  // The factor 1.6 then stretches the result, so callers must bear values somewhat beyond 1.
  return sum / total * 1.6f;
}

}  // namespace

Landscape::Landscape(const TrackPlan& plan, const LandscapeStyle& style, int seed, bool withRoute)
    : seed_(static_cast<uint32_t>(seed)) {
  Bounds bounds;
  for (const PlanKey& key : plan.keys) bounds.Add(key.position);
  // Snaps to a whole cell at or below the margin: a lowest x of 10 gives -270 / 4 = -67.5, floored
  // to -68, so the grid starts at -272.
  auto down = [](float value) { return std::floor((value - kMargin) / kCell) * kCell; };
  area_.x = down(bounds.min.x);
  area_.y = down(bounds.min.z);
  // The 2 makes up for the fraction cut off and for the point that closes the last cell. From -272
  // to a highest x of 50: 602 / 4 = 150.5, so 152 columns, the last at 332, just past the 330
  // wanted.
  columns_ = static_cast<int>((bounds.max.x + kMargin - area_.x) / kCell) + 2;
  rows_ = static_cast<int>((bounds.max.z + kMargin - area_.y) / kCell) + 2;
  area_.width = static_cast<float>(columns_ - 1) * kCell;
  area_.height = static_cast<float>(rows_ - 1) * kCell;
  FollowTrack(plan);
  if (style.water > 0) {
    // Just below the lowest road, so that it fills the gaps that riders jump.
    float lowest = 1e9f;
    for (const PlanKey& key : plan.keys)
      if (key.opacity > 0.5f) lowest = std::min({lowest, key.ground, key.position.y});
    // Has to be known before RaiseHills, which shapes the pools of a swamp around it.
    waterLevel_ = lowest - style.water;
  }
  RaiseHills(style);
  if (style.shape != LandShape::Swamp) Erode();  // rain would fill the pools with soil
  // Comes last, so that it levels the land as the rain left it; the deposits are not touched by
  // it.
  if (withRoute) LayRoute();
}

void Landscape::FollowTrack(const TrackPlan& plan) {
  std::vector<float> alongs;
  for (size_t i = 0; i + 1 < plan.keys.size(); ++i) {
    const PlanKey &a = plan.keys[i], &b = plan.keys[i + 1];
    // The two inner control points of a cubic curve from a to b.
    Vec3 handleA = a.position + a.forward * a.handleOut, handleB = b.position - b.forward * b.handleIn;
    // One point for about every 4 metres of track, and at least one for a short span: 30 metres
    // give 7.
    int steps = std::max(1, static_cast<int>((b.x - a.x) / 4));
    // u stops short of 1 because the next span begins with the same key, which would otherwise
    // stand in the list twice.
    for (int s = 0; s < steps; ++s) {
      float u = static_cast<float>(s) / static_cast<float>(steps), v = 1 - u;
      Vec3 at = a.position * (v * v * v) + handleA * (3 * v * v * u) + handleB * (3 * v * u * u) +
                b.position * (u * u * u);
      // The curve gives only x and z. The height is blended from the ground under the keys, so a
      // jump doesn't lift the land.
      road_.push_back({at.x, Lerp(a.ground, b.ground, u), at.z});
      alongs.push_back(Lerp(a.x, b.x, u));
    }
  }
  // All four grids share one layout, row by row, which Sample and RoadAlong count on. They start
  // at zero, and the deposits stay so where no rain falls.
  size_t count = static_cast<size_t>(columns_) * static_cast<size_t>(rows_);
  heights_.resize(count);
  distances_.resize(count);
  alongs_.resize(count);
  deposits_.resize(count);
  for (int row = 0; row < rows_; ++row)
    for (int column = 0; column < columns_; ++column) {
      float x = area_.x + static_cast<float>(column) * kCell, z = area_.y + static_cast<float>(row) * kCell;
      size_t at = static_cast<size_t>(row) * static_cast<size_t>(columns_) + static_cast<size_t>(column);
      float nearest = 1e9f, weights = 0, height = 0;
      for (size_t i = 0; i < road_.size(); ++i) {
        Vec3 point = road_[i];
        float dx = point.x - x, dz = point.z - z;
        float square = dx * dx + dz * dz;
        // Compares squares and leaves the root to the end. The distance is to the nearest point,
        // not to the line between points, so halfway between two that are 4 metres apart it reads
        // 2 on the centre line itself.
        if (square < nearest) {
          nearest = square;
          alongs_[at] = alongs[i];
        }
        // Near the road only the road beside it counts, far away a wide stretch of it.
        float weight = 1 / ((square + 4) * (square + 4));
        // The 4 in the weight keeps it finite on a road point: 1/16 there against 1/10816 at 10
        // metres, which is 676 times less.
        weights += weight;
        height += weight * point.y;
      }
      heights_[at] = height / weights;
      distances_[at] = std::sqrt(nearest);
    }
}

void Landscape::RaiseHills(const LandscapeStyle& style) {
  // Moves the window to another part of the noise. Seeds that are equal modulo 1000 get the same
  // hills, though their rain differs.
  float offset = static_cast<float>(seed_ % 1000) * 17.3f;
  for (int row = 0; row < rows_; ++row)
    for (int column = 0; column < columns_; ++column) {
      size_t at = static_cast<size_t>(row) * static_cast<size_t>(columns_) + static_cast<size_t>(column);
      float x = static_cast<float>(column) * kCell + offset, z = static_cast<float>(row) * kCell + offset;
      float distance = distances_[at];
      float hill = 0;
      switch (style.shape) {
        case LandShape::Mesas: {
          // Walls between flat tops on two levels, with slopes of rubble at their feet.
          float bendX = 26 * Fractal(x + 900, z, 110, 2), bendZ = 26 * Fractal(x, z + 900, 110, 2);
          // Reading the noise at bent coordinates makes the walls wander instead of following its
          // round blobs.
          float n = Fractal(x + bendX, z + bendZ, style.hillSize, 2) + 0.06f * Fractal(x, z, 22, 2);
          // The four steps add up to 1. The two narrow ones are the walls, the two wide ones the
          // slopes below them: n = 0.18 has passed the first two and gives 0.14 + 0.34 = 0.48, the
          // lower flat top.
          hill = 0.14f * SmoothStep(-0.02f, 0.14f, n) + 0.34f * SmoothStep(0.14f, 0.17f, n) +
                 0.12f * SmoothStep(0.2f, 0.34f, n) + 0.4f * SmoothStep(0.34f, 0.375f, n) +
                 0.015f * Fractal(x, z, 30, 2);
          break;
        }
        case LandShape::Hills: {
          // Highest where the noise crosses zero, which happens along lines, so crests are long
          // ridges and not single domes.
          float ridge = 1 - std::abs(Fractal(x, z, style.hillSize, 4));
          hill = ridge * ridge * 0.8f + 0.35f * Fractal(z, x, style.hillSize * 0.6f, 3);
          break;
        }
        case LandShape::Swamp: {
          // The road runs on dry ridges; away from them pools and islands take turns.
          float pools = waterLevel_ - 0.5f + 3.2f * Fractal(x, z, style.hillSize, 2);
          // The bank gets wider the farther the ground has to drop: a road 5 metres above the pool
          // gives 18, so the land sinks between 4 and 18 metres from the centre line.
          float bank = 10 + 1.6f * std::max(0.0f, heights_[at] - pools);
          // Replaces the height instead of adding to it. The hill stays 0 here, but waves and
          // valley are still added below.
          heights_[at] = Lerp(heights_[at], pools, SmoothStep(4, bank, distance));
          break;
        }
        case LandShape::Plain:
          // Most values of the noise fall short of 0.35 and leave the ground flat; 0.55 gives a
          // low swell of 0.3.
          hill = std::max(0.0f, Fractal(x, z, style.hillSize, 3) - 0.35f) * 1.5f;
          break;
      }
      // Each layer fades in over its own range from the road: waves from 6 to 25 metres, the
      // valley from 9 to 75, hills from 17 to 75, so that at 46 metres a hill has half its height.
      heights_[at] += hill * style.hillHeight * SmoothStep(kFlatBesideRoad + 8, kFullHillsAt, distance) +
                      style.waves * Fractal(x + 500, z, style.waveSize, 3) *
                          SmoothStep(kFlatBesideRoad - 3, kFlatBesideRoad + 16, distance) +
                      style.valley * SmoothStep(kFlatBesideRoad, kFullHillsAt, distance);
    }
}

// Drops of rain run downhill, take soil along where they are fast and leave it where they slow down.
void Landscape::Erode() {
  constexpr int kSteps = 40;
  constexpr float kInertia = 0.2f, kCapacity = 2.5f, kTake = 0.25f, kDrop = 0.3f, kDry = 0.03f;
  // Kept to put the road's ground back afterwards and to tell what the rain has moved.
  std::vector<float> before = heights_;
  std::mt19937 random(seed_);
  // Uses 24 bits, as many as a float holds exactly, and no library distribution, whose results may
  // differ between platforms.
  auto chance = [&](float range) { return range * static_cast<float>(random() >> 8) / 16777216.0f; };
  int drops = columns_ * rows_ / 2;
  for (int drop = 0; drop < drops; ++drop) {
    // Positions count in cells from here on. The start keeps away from the rim so that all four
    // corners of the drop's cell exist.
    float x = 1 + chance(static_cast<float>(columns_ - 4)), z = 1 + chance(static_cast<float>(rows_ - 4));
    float directionX = 0, directionZ = 0, speed = 1, water = 1, soil = 0;
    for (int step = 0; step < kSteps; ++step) {
      int column = static_cast<int>(x), row = static_cast<int>(z);
      float u = x - static_cast<float>(column), v = z - static_cast<float>(row);
      float* corner =
          &heights_[static_cast<size_t>(row) * static_cast<size_t>(columns_) + static_cast<size_t>(column)];
      float* next = corner + columns_;
      // The slope in each direction per cell, blended between the two opposite edges of the cell.
      float slopeX = (corner[1] - corner[0]) * (1 - v) + (next[1] - next[0]) * v;
      float slopeZ = (next[0] - corner[0]) * (1 - u) + (next[1] - corner[1]) * u;
      float height = Lerp(Lerp(corner[0], corner[1], u), Lerp(next[0], next[1], u), v);
      // A fifth of the old direction is kept, so that a drop swings through small bumps instead of
      // turning at once.
      directionX = directionX * kInertia - slopeX * (1 - kInertia);
      directionZ = directionZ * kInertia - slopeZ * (1 - kInertia);
      float length = std::sqrt(directionX * directionX + directionZ * directionZ);
      // On level ground there is no way to go, and dividing by the length would blow up.
      if (length < 1e-4f) break;
      directionX /= length;
      directionZ /= length;
      x += directionX;
      z += directionZ;
      // Tested after the move and before the heights are read again, as the next round takes the
      // corners of the new cell without clamping.
      if (x < 1 || z < 1 || x >= static_cast<float>(columns_ - 3) || z >= static_cast<float>(rows_ - 3))
        break;
      float fall = height - Height(area_.x + x * kCell, area_.y + z * kCell);

      float capacity = std::max(0.01f, fall * speed * water * kCapacity);
      // A positive change puts soil down. Uphill, the drop fills the hollow behind it, with no
      // more than it carries. Downhill with too much, it drops 0.3 of the excess. Otherwise it
      // digs: a fall of 0.2 at speed 1 and full water has capacity 0.5, so an empty drop takes
      // 0.125. Digging never exceeds the fall, or the ground left behind would end up below the
      // ground ahead.
      float change = soil > capacity || fall < 0
                         ? (fall < 0 ? std::min(-fall, soil) : (soil - capacity) * kDrop)
                         : -std::min((capacity - soil) * kTake, fall);
      soil -= change;
      // The change goes to the cell the drop has just left. The four shares add up to 1, so what
      // the ground gains is what the drop loses.
      corner[0] += change * (1 - u) * (1 - v);
      corner[1] += change * u * (1 - v);
      next[0] += change * (1 - u) * v;
      next[1] += change * u * v;
      speed = std::sqrt(std::max(0.0f, speed * speed + fall));
      water *= 1 - kDry;
    }
  }
  // The road's own ground stays as planned.
  for (size_t i = 0; i < heights_.size(); ++i) {
    // This is the share of the erosion that counts: none up to 9 metres from the centre line, all
    // from 23.
    float kept = SmoothStep(kFlatBesideRoad, kFlatBesideRoad + 14, distances_[i]);
    heights_[i] = Lerp(before[i], heights_[i], kept);
    // Taken after the blend, so that it tells what has really changed and is 0 on the road.
    deposits_[i] = heights_[i] - before[i];
  }
}

// Along that side of the track where it stays near the longest, with the land levelled for it.
void Landscape::LayRoute() {
  // kAway must stay larger than kBanks: with road points at least 42 metres from the route's line
  // and banks ending at 24, the levelling can't reach the track.
  constexpr float kAway = 42, kStep = 12, kLevel = 6, kBanks = 24;  // metres
  constexpr int kSmooth = 10;                                       // steps to both sides
  float best = 0, offset = 0;
  Vec2 out;
  // Tries 72 directions. For each, the line lies square to it, kAway beyond the outermost road
  // point. Its score adds up 1 / distance over the road, so a long stretch close by beats a single
  // near corner. No distance is below kAway, so nothing divides by zero.
  for (float angle = 0; angle < 360; angle += 5) {
    Vec2 way{std::cos(angle * kRadians), std::sin(angle * kRadians)};
    float edge = -1e9f, nearness = 0;
    for (Vec3 point : road_) edge = std::max(edge, Dot(way, {point.x, point.z}));
    for (Vec3 point : road_) nearness += 1 / (edge + kAway - Dot(way, {point.x, point.z}));
    if (nearness <= best) continue;
    best = nearness;
    out = way;
    offset = edge + kAway;
  }
  Vec2 along{-out.y, out.x};
  std::vector<Vec3> rough;
  // Walks far past both ends and keeps what lies inside the area. A straight line crosses a
  // rectangle in one piece, so the kept points are evenly spaced, which finding them by index
  // below relies on.
  for (float s = -3000; s < 3000; s += kStep) {
    Vec2 at = out * offset + along * s;
    if (at.x > area_.x + kStep && at.x < area_.Right() - kStep && at.y > area_.y + kStep &&
        at.y < area_.Top() - kStep)
      rough.push_back({at.x, Height(at.x, at.y), at.y});
  }
  // Through hills it goes in a cutting: as low as the land around, then smoothed.
  int count = static_cast<int>(rough.size());
  // Joins the heights of up to 21 points around i. It starts with the height of i and meets it
  // again in the loop: no matter for a minimum, but a sum has to take it off once.
  auto over = [&](int i, auto join) {
    float height = rough[static_cast<size_t>(i)].y;
    for (int k = std::max(0, i - kSmooth); k <= std::min(count - 1, i + kSmooth); ++k)
      height = join(height, rough[static_cast<size_t>(k)].y);
    return height;
  };
  std::vector<float> lowest;
  for (int i = 0; i < count; ++i) lowest.push_back(over(i, [](float a, float b) { return std::min(a, b); }));
  // Written back only when all minima are known; otherwise low values would spread on from point
  // to point.
  for (int i = 0; i < count; ++i) rough[static_cast<size_t>(i)].y = lowest[static_cast<size_t>(i)];
  for (int i = 0; i < count; ++i) {
    // The number of points in the window: 21 in the middle, 11 at either end.
    float share = static_cast<float>(std::min(count - 1, i + kSmooth) - std::max(0, i - kSmooth) + 1);
    Vec3 at = rough[static_cast<size_t>(i)];
    route_.push_back({at.x, (over(i, std::plus<>()) - at.y) / share, at.z});
  }
  if (route_.size() < 2) return route_.clear();
  float start = Dot(along, {route_[0].x, route_[0].z});
  for (int row = 0; row < rows_; ++row)
    for (int column = 0; column < columns_; ++column) {
      Vec2 at{area_.x + static_cast<float>(column) * kCell, area_.y + static_cast<float>(row) * kCell};
      float away = std::abs(Dot(out, at) - offset);
      if (away > kBanks) continue;
      // Stays below the last index so that i + 1 exists: with 100 points at most 98.99. Land
      // beyond an end takes the level of that end.
      float step = std::clamp((Dot(along, at) - start) / kStep, 0.0f, static_cast<float>(count) - 1.01f);
      auto i = static_cast<size_t>(step);
      float level = Lerp(route_[i].y, route_[i + 1].y, step - static_cast<float>(i));
      float& height =
          heights_[static_cast<size_t>(row) * static_cast<size_t>(columns_) + static_cast<size_t>(column)];
      // Level within 6 metres of the line, then banks that meet the land at 24.
      height = Lerp(level, height, SmoothStep(kLevel, kBanks, away));
    }
}

float Landscape::RouteDistance(float x, float z) const {
  if (route_.empty()) return 1e9f;
  Vec3 way = (route_.back() - route_.front());
  Vec2 along = Vec2{way.x, way.z} / Vec2{way.x, way.z}.Length();
  // The cross product with a unit vector is the distance from the endless line, so it doesn't grow
  // beyond the route's ends.
  return std::abs((x - route_[0].x) * along.y - (z - route_[0].z) * along.x);
}

float Landscape::Sample(const std::vector<float>& grid, float x, float z) const {
  // Outside the area the value at the edge goes on. With 152 columns the limit is 150.999, which
  // leaves column 151 as the right-hand neighbour.
  float column = std::clamp((x - area_.x) / kCell, 0.0f, static_cast<float>(columns_) - 1.001f);
  float row = std::clamp((z - area_.y) / kCell, 0.0f, static_cast<float>(rows_) - 1.001f);
  size_t c = static_cast<size_t>(column), r = static_cast<size_t>(row);
  float u = column - static_cast<float>(c), v = row - static_cast<float>(r);
  const float* corner = &grid[r * static_cast<size_t>(columns_) + c];
  const float* next = corner + columns_;
  return Lerp(Lerp(corner[0], corner[1], u), Lerp(next[0], next[1], u), v);
}

float Landscape::ExactRoadDistance(float x, float z) const {
  float nearest = 1e9f;
  for (size_t i = 1; i < road_.size(); ++i) {
    Vec2 a{road_[i - 1].x, road_[i - 1].z}, way{road_[i].x - a.x, road_[i].z - a.y}, to{x - a.x, z - a.y};
    // The share of the way to the next point where the foot of the perpendicular falls, held to
    // the segment's ends.
    float t = Clamp01(Dot(to, way) / Dot(way, way));
    nearest = std::min(nearest, Distance(to, way * t));
  }
  return nearest;
}

Vec3 Landscape::RoadDirection(float x, float z) const {
  // Starts at 1 since the direction comes from the point before; the road needs at least two
  // points.
  size_t nearest = 1;
  float distance = 1e9f;
  for (size_t i = 1; i < road_.size(); ++i) {
    float away = Distance(Vec2{x, z}, Vec2{road_[i].x, road_[i].z});
    if (away < distance) {
      distance = away;
      nearest = i;
    }
  }
  Vec3 way = road_[nearest] - road_[nearest - 1];
  return Vec3{way.x, 0, way.z}.Normalized();
}

float Landscape::RoadAlong(float x, float z) const {
  auto column =
      static_cast<size_t>(std::clamp((x - area_.x) / kCell + 0.5f, 0.0f, static_cast<float>(columns_ - 1)));
  // Takes the nearest grid point instead of blending. Between stretches at 100 and 500 metres a
  // blend would give 300, which lies on neither.
  auto row =
      static_cast<size_t>(std::clamp((z - area_.y) / kCell + 0.5f, 0.0f, static_cast<float>(rows_ - 1)));
  return alongs_[row * static_cast<size_t>(columns_) + column];
}

Vec3 Landscape::Normal(float x, float z) const {
  constexpr float kStep = 2;
  // Compares heights 2 metres to each side. Land that rises a metre per metre towards +x gives
  // (-4, 4, 0), a normal leaning 45 degrees back.
  return Vec3{Height(x - kStep, z) - Height(x + kStep, z), 2 * kStep,
              Height(x, z - kStep) - Height(x, z + kStep)}
      .Normalized();
}

}  // namespace game
