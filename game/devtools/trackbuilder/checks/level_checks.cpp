#include "game/devtools/trackbuilder/checks/level_checks.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

constexpr float kOwnSpace = 48;  // metres between two stretches of the track, seen from above
constexpr float kShortestRide = 55,
                kLongestRide = 75;  // seconds, of races; better bikes take three quarters of it
constexpr float kBigAir = 1;        // seconds
constexpr int kBigJumps = 3;

}  // namespace

void CheckPlan(const LevelRecipe& recipe, const TrackPlan& plan, std::vector<LevelProblem>& problems) {
  auto fail = [&](float x, std::string text) { problems.push_back({0, x, std::move(text)}); };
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
         "the slowest bike should take 55 to 75 seconds, not " + std::to_string(plan.rideTime).substr(0, 4));
  auto big = std::count_if(plan.jumps.begin(), plan.jumps.end(),
                           [](const PlannedJump& jump) { return jump.airTime > kBigAir; });
  if (big < kBigJumps) fail(-1, "a race needs three jumps with more than a second in the air");
}

}  // namespace game
