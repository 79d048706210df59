/*
 * Scatters grass along both verges by trial and error. SowGrass walks the road in stretches,
 * throws random spots beside each and keeps those that pass the tests for clumps, water, slope and
 * room. The random numbers come from one Dice in a fixed order, so the same input gives the same
 * grass, and adding or moving a draw changes what is sown after it.
 */
#include "game/devtools/trackbuilder/land/grass_sower.h"

#include <algorithm>

#include "engine/math/numbers.h"

namespace game {
namespace {

constexpr float kPatchLength = 16;                   // metres of road
constexpr float kNearest = 0.35f, kFarthest = 5.5f;  // metres from its edge
constexpr float kClump = 4.5f;                       // metres across

// Draws by weight: with probabilities 5, 3 and 2 a ticket of 6 passes the first kind, has 1 left
// and stops at the second. The last kind takes whatever remains.
size_t ChooseKind(const GrassPatchSettings& settings, Dice& dice) {
  int sum = 0;
  for (const GrassPatchSettings::GrassUnitConfig& kind : settings.variants) sum += kind.probability;
  float ticket = dice(0, static_cast<float>(sum));
  size_t kind = 0;
  while (kind + 1 < settings.variants.size() &&
         (ticket -= static_cast<float>(settings.variants[kind].probability)) >= 0)
    ++kind;
  return kind;
}

// The newcomer's distances decide, not those of the plant already there, and plants in
// neighbouring patches are not looked at.
bool HasRoom(const SownPatch& patch, Vec3 place, size_t kind, const GrassPatchSettings& settings) {
  const GrassPatchSettings::GrassUnitConfig& needs = settings.variants[kind];
  return std::ranges::none_of(patch, [&](const SownPlant& other) {
    return Distance(other.position, place) <
           (other.kind == kind ? needs.minDistanceSimilar : needs.minDistanceOthers);
  });
}

// Where the two nearest degrees of detail differ, a plant is rather sunk than afloat.
Vec3 Footing(const Scenery& scenery, float x, float z) {
  return {x, std::min(scenery.Ground(x, z, 0), scenery.Ground(x, z, 1)), z};
}

// Takes the slope from two points a step away: ground that rises 0.4 along x alone gives a y of
// about 0.71, just too steep for SowGrass.
Vec3 NormalAt(const Scenery& scenery, Vec3 place) {
  constexpr float kStep = 0.4f;  // metres
  return Vec3{place.y - Footing(scenery, place.x + kStep, place.z).y, kStep,
              place.y - Footing(scenery, place.x, place.z + kStep).y}
      .Normalized();
}

}  // namespace

std::vector<SownPatch> SowGrass(const LevelLook& look, const SplineFollower& track, const Scenery& scenery,
                                int seed) {
  constexpr float kSteepest = 0.72f;  // the normal's y
  const GrassPatchSettings& settings = look.style.grass;
  if (settings.variants.empty()) return {};
  std::vector<SownPatch> patches;
  Dice dice(static_cast<uint32_t>(seed) + 311);
  float halfWidth = look.plan.keys.front().width / 2;
  for (float start = 0; start + kPatchLength < look.plan.keys.back().x; start += kPatchLength) {
    SownPatch patch;
    for (auto tries = static_cast<int>(look.style.grassDensity * kPatchLength * 2 * kFarthest); tries > 0;
         --tries) {
      SplineFollower::SplineReadout road;
      track.Read({start + dice(0, kPatchLength), 0, 0}, road);
      // Multiplying two draws favours small values, which crowds the plants towards the road.
      float edge = Lerp(kNearest, kFarthest, dice(0, 1) * dice(0.2f, 1)),
            side = dice(0, 1) < 0.5f ? -1.0f : 1.0f;
      Vec3 at = road.point + Cross(Vec3::Up(), road.direction).Normalized() * (side * (halfWidth + edge));
      float lush = PerlinNoise(at.x / kClump, at.z / kClump);
      // The random threshold frays the clumps' edges instead of cutting them off sharply.
      if (lush < dice(0.3f, 0.62f)) continue;
      Vec3 place = Footing(scenery, at.x, at.z), normal = NormalAt(scenery, place);
      size_t kind = ChooseKind(settings, dice);
      if (scenery.IsUnderWater(place) || normal.y < kSteepest || !HasRoom(patch, place, kind, settings))
        continue;
      float scale = dice(0.75f, 1.15f) * (0.5f + lush) * Lerp(0.65f, 1.15f, edge / 2);
      patch.push_back({kind, place, normal, dice(0, 360), scale, GroundColor(look, place, normal, edge)});
    }
    if (!patch.empty()) patches.push_back(std::move(patch));
  }
  return patches;
}

}  // namespace game
