#include "game/devtools/trackbuilder/trigger_replacer.h"

#include <algorithm>

#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/math/numbers.h"

namespace game {
namespace {
constexpr const char* kTag = "TriggerReplacer";
}

bool TriggerReplacer::IsScaleOk(const Object& object) {
  Vec3 scale = object.LocalScale();
  return Approximately(scale.x, 1) && Approximately(scale.y, 1) && Approximately(scale.z, 1);
}

float TriggerReplacer::GetTrack_x(const QBSpline& spline, float t) {
  int steps = static_cast<int>(std::max(100.0f, 50 * spline.splineDistance * t));
  Vec3 last = spline.GetPoint(0);
  double x = last.x;
  for (int i = 1; i <= steps; ++i) {
    Vec3 point = spline.GetPoint(t * static_cast<float>(i) / static_cast<float>(steps));
    x += Distance(Vec2{last.x, last.z}, Vec2{point.x, point.z});
    last = point;
  }
  return static_cast<float>(x);
}

void TriggerReplacer::Run(Object& outputRoot, TrackRootSpline& mainSpline,
                          RiddenShapes::Triangles& obstacles) {
  std::vector<Collider*> colliders;
  std::vector<ParametricBezierCollider*> ramps;
  int worldLayer = Layers::Find("RoadWorldSpace");
  for (Object* holder : Scenes::FindTagged("Triggers")) {
    for (Collider* collider : holder->FindAllInChildren<Collider>(true))
      if (collider->object().layer() != worldLayer || worldLayer < 0) colliders.push_back(collider);
    for (auto* ramp : holder->FindAllInChildren<ParametricBezierCollider>(true)) ramps.push_back(ramp);
  }
  if (colliders.empty() && ramps.empty()) return;
  Object& root = Object::Make("GameplayTriggers", &outputRoot);
  for (Collider* collider : colliders) ReplaceTrigger(*collider, root, mainSpline);
  for (ParametricBezierCollider* ramp : ramps) ReplaceParametricCollider(*ramp, mainSpline, obstacles);
}

void TriggerReplacer::ReplaceTrigger(Collider& collider, Object& root, TrackRootSpline& spline) {
  Object& original = collider.object();
  if (!collider.enabled()) return;
  if (!IsScaleOk(original))
    Log::Warning(kTag,
                 "Scale for (" + original.name + ") is not <1,1,1>. Use collider's size instead of scale.");

  Vec3 place = original.Position();
  spline.RecalculateSplineDistance();
  float t = spline.GetNearestPointOnSpline(place, 100);
  Vec3 onTrack = spline.GetPoint(t), ahead = original.Right();
  if (Dot(ahead, spline.GetDirection(t)) < 0)
    Log::Warning(kTag, "Right vector in Collider (" + original.name +
                           ") seems not to face towards track's direction!");

  Object& copy = Object::Copy(original, &root);
  copy.SetLayer(Layers::Add("Triggers"));
  copy.SetLocalPose({GetTrack_x(spline, t) + place.x - onTrack.x, place.y, 0}, {});
  copy.SetLocalScale({1, 1, 1});
  original.SetLayer(0);
}

void TriggerReplacer::ReplaceParametricCollider(ParametricBezierCollider& collider, TrackRootSpline& spline,
                                                RiddenShapes::Triangles& obstacles) {
  if (!IsScaleOk(collider.object()))
    Log::Warning(kTag, "Scale for (" + collider.object().name + ") is not <1,1,1>.");
  auto shape = collider.Tesselate(SPLINE_SUBDIVISION_LEVEL);
  if (!shape) return;
  spline.RecalculateSplineDistance();
  Vec3 start = collider.GetPoint(0);
  float t = spline.GetNearestPointOnSpline2D(start, 100);
  Vec3 place{GetTrack_x(spline, t) + start.x - spline.GetPoint(t).x, start.y, 0};
  int first = static_cast<int>(obstacles.vertices.size());
  for (Vec3 vertex : shape->vertices) obstacles.vertices.push_back(vertex + place);
  for (int index : shape->indices) obstacles.indices.push_back(first + index);
}

}  // namespace game
