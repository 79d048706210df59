#include "game/devtools/trackbuilder/land/terrain_author.h"

#include <algorithm>

namespace game {
namespace {

constexpr float kBermHeight = 1.5f;  // of the wall on the outside of a banked turn
constexpr float kShoulder = 0.12f;   // dirt thrown beside the road

// Height of the land `offset` metres from the road's edge.
float LandHeight(Vec3 edge, float offset, float landscape, float berm) {
  // Embankments and cuttings lie at about 40 degrees.
  float reach = std::clamp(1.5f + 1.2f * std::abs(edge.y - landscape), 3.0f, kRibbonWidth - 5);
  float height = Lerp(edge.y, landscape, SmoothStep(0.8f, reach + berm * 3, offset));
  height += kShoulder * SmoothStep(0, 0.5f, offset) * SmoothStep(2.2f, 1, offset);
  return height + berm * kBermHeight * SmoothStep(0, 1.7f, offset) * SmoothStep(5.5f, 2.4f, offset);
}

// A smooth curve through the points.
void Thread(const std::vector<Vec3>& points, QBSpline& spline) {
  spline.points.clear();
  for (size_t i = 0; i < points.size(); ++i) {
    Vec3 before = points[i == 0 ? 0 : i - 1], after = points[std::min(i + 1, points.size() - 1)];
    Vec3 direction = (after - before).Normalized();
    if (i > 0) spline.points.push_back(points[i] - direction * (Distance(before, points[i]) / 3));
    spline.points.push_back(points[i]);
    if (i + 1 < points.size())
      spline.points.push_back(points[i] + direction * (Distance(points[i], after) / 3));
  }
  spline.modes.assign(points.size(), BezierControlPointMode::Aligned);
}

}  // namespace

void AuthorTerrain(const TrackPlan& plan, const Landscape& landscape, TrackTerrainContour& contour) {
  for (size_t i = 0; i < plan.keys.size(); ++i) {
    const PlanKey& key = plan.keys[i];
    Object& holder = Object::Make("TerrainSlice", &contour.TerrainRoot());
    auto& slice = holder.Add<TrackTerrainSlice>();
    slice.pointId = 3 * static_cast<int>(i);
    Vec3 right = Quat::Look(key.forward) * Vec3::Right();
    for (float side : {1.0f, -1.0f}) {
      Object& profile = Object::Make(side > 0 ? "Foreground Spline" : "Background Spline", &holder);
      auto& line = profile.Add<TerrainSpline>();
      (side > 0 ? slice.foregroundSpline : slice.backgroundSpline) = profile;

      // Turning right, the bank rises on the left, and so does the berm.
      float bank = std::sin(key.tilt * kRadians) * key.width / 2;
      Vec3 edge = key.position + right * (side * key.width / 2) - Vec3{0, side * bank, 0};
      float berm = side * key.tilt < 0 ? Clamp01(std::abs(key.tilt) / 12) * key.berm : 0;
      std::vector<Vec3> points;
      for (float offset : kRibbonColumns) {
        Vec3 at = edge + right * (side * offset);
        points.push_back({at.x,
                          offset == 0 ? edge.y : LandHeight(edge, offset, landscape.Height(at.x, at.z), berm),
                          at.z});
      }
      Thread(points, line);
    }
    slice.AddSplineHelpersIfMissing();
    slice.AlignToTrack();
  }
  contour.BeginLevelGenerate();
}

}  // namespace game
