/*
 * Inspects the level that stands in the scene and gathers its faults in one list, each with its
 * track x, or -1 where it has no place. VerifyCommonErrors takes the vertices of MainCollision as
 * the ridden strip and hands them to the checks, which only append. Without a track root there is
 * nothing to inspect, and the list comes back empty.
 */
#include "game/devtools/trackbuilder/checks/level_validity_checker.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/math/angles.h"
#include "game/devtools/trackbuilder/track_editor.h"
#include "game/devtools/trackbuilder/trigger_replacer.h"
#include "game/race/track/riding_triggers.h"

namespace game {
namespace {

constexpr float kSteepestRidden = 38 * kRadians;  // on steeper ground wheels count as in the air
constexpr float kLongestStep = 1.5f;              // metres between cross lines of the ridden strip
constexpr float kShortestTrigger = 1.5f;          // metres; bikes would step over shorter ones

using Problems = std::vector<LevelProblem>;

// The strip that wheels touch: no holes, nothing too steep, nothing below the kill plane.
void CheckStrip(const Object& level, const std::vector<Vec3>& strip, Problems& problems) {
  std::vector<KillTrigger*> kills = level.FindAllInChildren<KillTrigger>(true);
  auto deadly = [&](float x) {
    return std::ranges::any_of(kills, [&](const KillTrigger* kill) {
      // Steep ground is allowed within a kill trigger and 2 m to either side of it.
      Vec2 stretch = TriggerReplacer::Stretch(*kill);
      return stretch.x - 2 <= x && x <= stretch.y + 2;
    });
  };
  const auto* root = level.Find<TrackRoot>();
  // Vertices come in pairs, one pair for each cross line, so i and i - 2 lie on the same edge of
  // neighbouring lines. Only that edge is measured.
  for (size_t i = 2; i < strip.size(); i += 2) {
    Vec3 step = strip[i] - strip[i - 2];
    const char* fault = nullptr;
    // The gap is tested first, so the slope is taken only of steps that go forward. From x = 10 to
    // 11.6 is a gap; a 1 m step may rise about 0.78 m. Steps of a centimetre or less have no slope
    // worth measuring.
    if (step.x < 0 || step.x > kLongestStep) {
      fault = "there is a gap under the road";
    } else if (step.Length() > 0.01f && ArcTangent(std::abs(step.y), step.x) > kSteepestRidden &&
               !deadly(strip[i].x)) {
      fault = "the road is steeper than wheels can ride";
    } else if (root && strip[i].y < root->killPlane_y + 0.5f) {
      fault = "the road comes too near to the kill plane";
    }
    // Stops at the first fault, so one bad stretch isn't reported again at each cross line.
    if (fault) return problems.push_back({0, strip[i].x, fault});
  }
}

void CheckTriggers(const Object& level, const std::vector<Vec3>& strip, Problems& problems) {
  if (!level.FindInChildren<StartTrigger>(true)) problems.push_back({0, -1, "there is no start"});
  if (!level.FindInChildren<GoalTrigger>(true)) problems.push_back({0, -1, "there is no goal"});
  for (const auto* trigger : level.FindAllInChildren<TriggerBase>(true)) {
    Vec2 stretch = TriggerReplacer::Stretch(*trigger);
    std::string name = LevelValidityChecker::GetHierarchyName(&trigger->object());
    // A trigger from 10 to 11.4 m is too short.
    if (stretch.y - stretch.x < kShortestTrigger)
      problems.push_back({0, stretch.x, name + " is too short to be met"});
    // front() and back() need a strip that isn't empty. They stand for its smallest and largest x,
    // so the vertices must run along the track.
    if (!strip.empty() && (stretch.x < strip.front().x || stretch.y > strip.back().x))
      problems.push_back({0, stretch.x, name + " reaches beyond the track"});
  }
}

void CheckLand(Problems& problems) {
  auto* contour = Scenes::FindComponent<TrackTerrainContour>();
  const auto* spline = contour ? contour->object().Find<TrackRootSpline>() : nullptr;
  // Every third control point is a key point; those between shape the curve. FindSlice gets the
  // control point's index (0, 3, 6), not the key's number.
  for (int key = 0; spline && key < spline->ControlPointCount(); key += 3)
    if (!contour->FindSlice(key))
      problems.push_back({0, TriggerReplacer::GetTrack_x(*spline, spline->GetRelativePoint(key)),
                          "a key point has no land"});
}

}  // namespace

Problems LevelValidityChecker::VerifyCommonErrors() {
  Problems problems;
  if (const Object* level = TrackEditor::FindTrackRootObject()) {
    const Object* holder = level->Child("MainCollision");
    const auto* collider = holder ? holder->Find<MeshCollider>() : nullptr;
    // A missing holder or collider ends up as an empty strip, which is reported below while the
    // other checks still run.
    std::vector<Vec3> strip = collider ? collider->Vertices() : std::vector<Vec3>{};
    if (strip.empty()) problems.push_back({0, -1, "there is nothing to ride on"});
    CheckTriggers(*level, strip, problems);
    CheckStrip(*level, strip, problems);
    CheckLand(problems);
  }
  for (const LevelProblem& problem : problems) Log::Warning("Level Validate", problem.text + problem.Place());
  return problems;
}

}  // namespace game
