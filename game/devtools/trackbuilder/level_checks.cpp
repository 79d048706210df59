#include "game/devtools/trackbuilder/level_checks.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

constexpr float kSteepestRidden = 38 * kRadians;  // on steeper ground wheels count as in the air
constexpr float kLongestStep = 1.5f;              // metres between cross lines of the ridden strip
constexpr float kOwnSpace = 48;  // metres between two stretches of the track, seen from above
constexpr float kShortestRide = 55,
                kLongestRide = 75;  // seconds, of races; better bikes take three quarters of it
constexpr float kBigAir = 1;        // seconds
constexpr int kBigJumps = 3;

bool InKillZone(const TrackPlan& plan, float x) {
  return std::any_of(plan.zones.begin(), plan.zones.end(), [&](const PlanZone& zone) {
    return zone.kind == PlanZone::Kind::Kill && zone.start - 2 <= x && x <= zone.end + 2;
  });
}

}  // namespace

void CheckLevel(const LevelRecipe& recipe, const TrackPlan& plan, const RiddenShapes& road,
                const TrackRoot& root, std::vector<LevelProblem>& problems) {
  auto fail = [&](float x, std::string text, int line = 0) {
    problems.push_back({line, x, std::move(text)});
  };
  auto has = [&](PlanZone::Kind kind) {
    return std::any_of(plan.zones.begin(), plan.zones.end(),
                       [&](const PlanZone& zone) { return zone.kind == kind; });
  };
  if (!has(PlanZone::Kind::Start)) fail(-1, "there is no start");
  if (!has(PlanZone::Kind::Goal)) fail(-1, "there is no goal");

  // The strip that wheels touch: no holes, nothing too steep, nothing below the kill plane.
  const std::vector<Vec3>& strip = road.strip.vertices;
  for (size_t i = 2; i < strip.size(); i += 2) {
    Vec3 step = strip[i] - strip[i - 2];
    if (step.x <= 0 || step.x > kLongestStep) fail(strip[i].x, "there is a gap under the road");
    if (std::atan2(std::abs(step.y), step.x) > kSteepestRidden && !InKillZone(plan, strip[i].x)) {
      fail(strip[i].x, "the road is steeper than wheels can ride");
      break;
    }
    if (strip[i].y < root.killPlane_y + 0.5f) {
      fail(strip[i].x, "the road comes too near to the kill plane");
      break;
    }
  }

  for (const PlanZone& zone : plan.zones)
    if (zone.end - zone.start < 1.5f || zone.start < 0 || zone.end > plan.keys.back().x)
      fail(zone.start, "a trigger is too short to be met, or lies beside the track", zone.piece.line);

  // Stretches that come near each other would share their landscape.
  for (size_t i = 0; i < plan.keys.size(); ++i)
    for (size_t j = i + 1; j < plan.keys.size(); ++j) {
      const PlanKey &a = plan.keys[i], &b = plan.keys[j];
      if (b.x - a.x < 3 * kOwnSpace) continue;
      if (Distance(Vec2{a.position.x, a.position.z}, Vec2{b.position.x, b.position.z}) < kOwnSpace) {
        fail(b.x,
             "the track comes back to itself, to its stretch at " + std::to_string(std::lround(a.x)) + " m");
        i = j = plan.keys.size();
      }
    }

  if (!recipe.race) return;  // lessons follow their own rules
  if (plan.rideTime < kShortestRide || plan.rideTime > kLongestRide)
    fail(-1,
         "the slowest bike should take 55 to 75 seconds, not " + std::to_string(std::lround(plan.rideTime)));
  auto big = std::count_if(plan.jumps.begin(), plan.jumps.end(),
                           [](const PlannedJump& jump) { return jump.airTime > kBigAir; });
  if (big < kBigJumps) fail(-1, "a race needs three jumps with more than a second in the air");
}

}  // namespace game
