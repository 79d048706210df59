/*
 * Builds the distant scenery around the eye: rings of hills or towers, and a belt of clouds.
 * Directions in degrees become points through one helper, and noise read along a circle shapes the
 * rings so that they close without a seam. Each ring is first made as a shape of its own and then
 * added to the shared skyline surface, where haze is worked into its alpha. The skyline and the
 * clouds end up as two surfaces of one block.
 */
#include "engine/math/angles.h"
#include "engine/math/numbers.h"
#include "game/devtools/trackbuilder/level_mesher.h"
#include "game/devtools/trackbuilder/shapes/shape.h"

// Both meshes go with the camera like the sky: their points count from the eye, and nothing comes nearer.
namespace game {
namespace {

constexpr float kBelowHorizon = -9;  // degrees

// The distance is measured level, and the height is the tangent times it. Points of one distance
// thus stand on an upright cylinder, not on a sphere: at 45 degrees the height equals the
// distance.
Vec3 Towards(float azimuth, float altitude, float distance) {
  return Vec3{std::cos(azimuth * kRadians), Tangent(altitude * kRadians), std::sin(azimuth * kRadians)} *
         distance;
}

// About 0..1, and the same again after a full turn.
float NoiseAround(float azimuth, float bumps, float seed) {
  // Walks a circle through the noise with `bumps` as its radius, so 360 degrees comes back to the
  // start, and a larger radius passes more bumps.
  Vec3 at = Towards(azimuth, 0, bumps);
  return Clamp01(0.5f + 1.7f * (PerlinNoise(at.x + 40 + seed, at.z + 40) - 0.5f));
}

// The share of the rule's height that the horizon reaches in this direction.
float Outline(SkylineShape shape, float azimuth, float seed) {
  float broad = NoiseAround(azimuth, 2.6f, seed), fine = NoiseAround(azimuth, 9, seed + 11);
  // Two limits make flat tops on two levels with low ground between: broad 0.7 and fine 0.5 add up
  // to 0.8, above 0.72, and give 0.96.
  if (shape == SkylineShape::Mesas)
    return broad + 0.2f * fine > 0.72f   ? 0.92f + 0.08f * fine
           : broad + 0.2f * fine > 0.58f ? 0.6f
                                         : 0.12f + 0.2f * broad;
  if (shape == SkylineShape::Peaks) return 0.15f + 0.55f * broad + 0.3f * fine;
  return 0.35f + 0.5f * broad + 0.15f * fine;
}

// The alpha of a colour says how clearly it shows through the haze, which is thickest at the ground; the
// first coordinate whether it shines by night.
void Add(SeenShapes::Surface& skyline, const Shape& piece, float clarity, float top) {
  // The piece counts its indices from 0, so they are shifted by what the surface already holds.
  // Alpha grows with height: 0.15 of the clarity at eye level, 0.745 of it at half of `top`.
  auto first = static_cast<uint32_t>(skyline.positions.size());
  for (const Shape::Vertex& vertex : piece.vertices)
    AddGroundPoint(skyline,
                   {vertex.position,
                    vertex.normal,
                    {1 - vertex.color.a, 0},
                    vertex.color.WithAlpha(clarity * Lerp(0.15f, 1, vertex.position.y / top * 1.4f))});
  for (uint32_t index : piece.indices) skyline.indices.push_back(first + index);
}

void AddRange(SeenShapes::Surface& skyline, const SkylineRule& rule, float distance, float seed) {
  constexpr int kSteps = 80;
  Shape range;
  for (int i = 0; i <= kSteps; ++i) {
    // The dice depend on the step modulo kSteps, so the last column repeats the first exactly and
    // the ring closes.
    Dice dice(static_cast<uint32_t>(i % kSteps) * 977 + static_cast<uint32_t>(seed));
    float azimuth = 360.0f * (static_cast<float>(i % kSteps) + dice(-0.35f, 0.35f)) / kSteps;
    float share = Outline(rule.shape, azimuth, seed), crest = rule.height * share;
    // Three points a column, from the foot at 0.7 of the distance to the crest at the full one, so
    // that the slope leans away from the eye. The foot lies below the horizon to leave no gap
    // under it.
    range.vertices.push_back({Towards(azimuth, kBelowHorizon, distance * 0.7f), {}, rule.color});
    range.vertices.push_back(
        {Towards(azimuth + dice(-1.2f, 1.2f), crest * dice(0.35f, 0.7f), distance * dice(0.8f, 0.92f)),
         {},
         rule.color});
    // The crest's colour comes in with height: a share of 0.55 is an even mix.
    range.vertices.push_back(
        {Towards(azimuth, crest, distance), {}, Lerp(rule.color, rule.crest, (share - 0.45f) * 5)});
    // The first point of the column before, whose three points and the three new ones span four
    // triangles. It has no meaning for the first column, where it isn't used.
    auto last = static_cast<uint32_t>(3 * i - 3);
    if (i > 0)
      for (uint32_t corner : {1, 0, 3, 1, 3, 4, 2, 1, 4, 2, 4, 5}) range.indices.push_back(last + corner);
  }
  Add(skyline, range.Faceted(), rule.clarity, Towards(0, rule.height, distance).y);
}

void AddTowers(SeenShapes::Surface& skyline, const SkylineRule& rule, float distance, float seed) {
  Dice dice(static_cast<uint32_t>(seed));
  Shape town;
  // Steps of 2 to 5 degrees are often narrower than a tower, so towers overlap into a town.
  for (float azimuth = 0; azimuth < 360; azimuth += dice(2, 5)) {
    // Squaring makes quiet quarters lower still and lets the tall towers gather in a few places.
    float busy = NoiseAround(azimuth, 2, seed),
          altitude = rule.height * (0.22f + busy * busy * dice(0.3f, 1));
    float away = distance * dice(0.9f, 1.05f), width = dice(1.1f, 2);
    Color wall = Lerp(rule.color, rule.crest, dice(0, 1));
    // Each edge has its own distance, so that a wall can run away from the eye.
    auto face = [&](float from, float to, float low, float high, float fromAway, float toAway, Color color) {
      town.Quad(Towards(to, low, toAway), Towards(to, high, toAway), Towards(from, high, fromAway),
                Towards(from, low, fromAway), color);
    };
    // Two walls that meet at the nearest corner.
    face(azimuth - width, azimuth, kBelowHorizon, altitude, away * 1.02f, away, wall);
    face(azimuth, azimuth + width * 0.7f, kBelowHorizon, altitude, away, away * 1.02f, wall);
    // Strips of windows on the wider wall, for tall towers only. They stand a little nearer than
    // the wall so as not to sink into it, and their alpha of 0 becomes a first coordinate of 1 in
    // Add, which makes them shine.
    for (float at : {0.3f, 0.7f})
      if (altitude > 0.45f * rule.height)
        face(azimuth - width * (at + 0.09f), azimuth - width * (at - 0.09f), altitude * 0.3f,
             altitude * 0.93f, away * 0.985f, away * 0.985f, Shade(wall, 0.6f).WithAlpha(0));
  }
  // Half the height as the top brings towers out of the haze lower down than hills.
  Add(skyline, town, rule.clarity, Towards(0, rule.height / 2, distance).y);
}

// Each is one of the four pictures of the clouds' texture.
SeenShapes::Surface MakeClouds(int count, Dice dice) {
  constexpr float kDistance = 1900;
  SeenShapes::Surface clouds{"Clouds"};
  for (int i = 0; i < count; ++i) {
    // The random part stays below one slot, so clouds keep their order around the sky and don't
    // bunch up.
    float azimuth = 360 * (static_cast<float>(i) + dice(0, 0.8f)) / static_cast<float>(count);
    // Low and high clouds take turns; higher ones are wider.
    float altitude = i % 2 == 0 ? dice(4, 11) : dice(12, 24), width = dice(11, 17) + altitude * 0.7f;
    float picture = std::floor(dice(0, 4));
    // Sideways as seen from the eye, and as long as `width` degrees cover at this distance: 12
    // degrees make about 398.
    Vec3 foot = Towards(azimuth, altitude, kDistance),
         across = Towards(azimuth - 90, 0, kDistance * width * kRadians);
    auto first = static_cast<uint32_t>(clouds.positions.size());
    // The texture has its pictures one above the other: picture 2 runs from 0.5 at the cloud's top
    // to 0.75 at its foot.
    for (Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 0}, Vec2{1, 1}})
      AddGroundPoint(clouds,
                     {foot + across * (corner.x - 0.5f) + Vec3{0, corner.y * across.Length() / 3.4f, 0},
                      Vec3::Up(),
                      {corner.x, (picture + 1 - corner.y) / 4},
                      Color{}.WithAlpha(0.55f + altitude / 60)});
    AddQuad(clouds, first, first + 1, first + 2, first + 3);
  }
  return clouds;
}

}  // namespace

void MeshSkyline(const LandscapeStyle& style, int seed, SeenShapes& seen) {
  SeenShapes::Surface skyline{"Skyline"};
  float distance = 700;  // each rule stands behind the one before
  // The distance goes into the seed too, adding 100, 150, 225 and so on, so that rings of the same
  // shape don't repeat one outline behind another.
  for (const SkylineRule& rule : style.skyline) {
    (rule.shape == SkylineShape::Towers ? AddTowers : AddRange)(
        skyline, rule, distance, static_cast<float>(seed % 100) + distance / 7);
    distance *= 1.5f;
  }
  seen.blocks.push_back(
      {"Skyline",
       "Sky",
       {{SeenShapes::kAlways, {skyline, MakeClouds(style.clouds, Dice(static_cast<uint32_t>(seed)))}}}});
}

}  // namespace game
