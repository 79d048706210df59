#include "game/devtools/trackbuilder/track_mesh_generator.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/devtools/trackbuilder/track_features.h"
#include "game/devtools/trackbuilder/trigger_replacer.h"

namespace game {

Object& TrackMeshGenerator::CreateGeometry(Object& editor, const TrackPlan& plan, RiddenShapes& ridden) {
  auto& spline = *editor.Find<TrackRootSpline>();
  const auto& track = *editor.Find<SplineFollower>();
  const auto& properties = *editor.Find<TrackProperties>();

  TrackFeatureGenerator::GenerateFeatures(spline, properties);
  std::vector<TrackRange> blockers;
  for (const PlanZone& zone : plan.zones)
    if (zone.kind == PlanZone::Kind::LandingBlocker)
      blockers.push_back({track.SplineParameter(zone.start), track.SplineParameter(zone.end)});
  TrackFeatureGenerator::RemoveTriggerAreaOverlaps(spline, {}, 0, {}, {}, {}, blockers);

  // Inactive, so that none of its components goes to work here.
  Object& level = Object::Make("LevelGeometry", nullptr, false);
  level.tag = "TrackGeometry";
  CreateCollisionGeometry(spline, properties.colliderSubdivisionLevel, ridden.strip);

  Object& line = Object::Make("LevelMainSpline", &level);
  line.Add<TrackRootSpline>().CopyFrom(spline);
  line.Add<SplineFollower>();
  TriggerReplacer().Run(level, spline, ridden.obstacles);

  auto& root = level.Add<TrackRoot>();
  root.features = TrackFeatureGenerator::generatedFeatures;
  root.collideCameraToTerrain = properties.enableCameraTerrainCollision;
  root.lodColor_Ground = properties.terrainColor_Ground;
  root.lodColor_Vertical = properties.terrainColor_Vertical;
  CalculateKillPlane(spline, root);
  return level;
}

void TrackMeshGenerator::CreateCollisionGeometry(const TrackRootSpline& spline, int subdivisionLevel,
                                                 RiddenShapes::Triangles& strip) {
  if (subdivisionLevel < 1) {
    Log::Warning("GenerateMesh",
                 "Subdivision level must be greater than zero. No collider geometry is generated");
    return;
  }
  int count = static_cast<int>(std::max(2.0f, spline.splineDistance * static_cast<float>(subdivisionLevel)));
  std::vector<float> parameters = spline.GetEvenlySpacedPoints(count, 0, 1, 1000);
  // Lips are key points; a strip that cuts their corners would throw bikes off too early.
  for (int i = 0; i < spline.ControlPointCount(); i += 3) parameters.push_back(spline.GetRelativePoint(i));
  std::sort(parameters.begin(), parameters.end());
  parameters.erase(std::unique(parameters.begin(), parameters.end()), parameters.end());

  Vec3 last = spline.GetPoint(0);
  float x = last.x;
  for (float t : parameters) {
    Vec3 point = spline.GetPoint(t);
    x += Distance(Vec2{last.x, last.z}, Vec2{point.x, point.z});
    last = point;
    int j = static_cast<int>(strip.vertices.size());
    strip.vertices.push_back({x, point.y, -COLLISION_WIDTH / 2});
    strip.vertices.push_back({x, point.y, COLLISION_WIDTH / 2});
    if (j > 0) strip.indices.insert(strip.indices.end(), {j - 2, j - 1, j + 1, j - 2, j + 1, j});
  }
}

void TrackMeshGenerator::CalculateKillPlane(const TrackRootSpline& spline, TrackRoot& trackRoot) {
  float lowest = spline.GetPoint(0).y;
  for (Vec3 key : spline.ExtremePoints()) lowest = std::min(lowest, key.y);
  trackRoot.hasKillPlane = true;
  trackRoot.killPlane_y = lowest - KILL_PLANE_OFFSET;
}

}  // namespace game
