/*
 * Unrolls the curved track into a straight line along x: an object's new x is the ground distance
 * to its nearest spline point plus its offset from that point in world x, its height stays and its
 * z becomes 0. Run first collects everything below the tagged objects, then passes colliders to
 * ReplaceTrigger and ramps to ReplaceParametricCollider. GetTrack_x is the measure that both
 * share.
 */
#include "game/devtools/trackbuilder/trigger_replacer.h"

#include <algorithm>

#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/math/numbers.h"

namespace game {
namespace {

constexpr const char* kTag = "TriggerReplacer";

void WarnOfScale(const Object& object) {
  if (TriggerReplacer::IsScaleOk(object)) return;
  Log::Warning(kTag, "Scale for (" + object.name + ") is not <1,1,1>. Use collider's size instead of scale.");
}

}  // namespace

bool TriggerReplacer::IsScaleOk(const Object& object) {
  Vec3 scale = object.LocalScale();
  return Approximately(scale.x, 1) && Approximately(scale.y, 1) && Approximately(scale.z, 1);
}

float TriggerReplacer::GetTrack_x(const QBSpline& spline, float t) {
  // Straight pieces stand in for the curve. A track of 200 m at t = 0.5 takes 50 * 200 * 0.5 =
  // 5000 of them, about 2 cm each; short stretches get at least 100. The sum below is a double
  // because adding so many small floats would lose precision.
  int steps = static_cast<int>(std::max(100.0f, 50 * spline.splineDistance * t));
  Vec3 last = spline.GetPoint(0);
  // Track space starts at the x of the spline's first point, not at 0.
  double x = last.x;
  for (int i = 1; i <= steps; ++i) {
    Vec3 point = spline.GetPoint(t * static_cast<float>(i) / static_cast<float>(steps));
    x += Distance(Vec2{last.x, last.z}, Vec2{point.x, point.z});
    last = point;
  }
  return static_cast<float>(x);
}

Vec2 TriggerReplacer::Stretch(const TriggerBase& trigger) {
  const Object& holder = trigger.object();
  // Scale is not counted, which fits the copies, as ReplaceTrigger sets theirs to 1. A box at x 40
  // with center.x 1 and size.x 6 reaches from 38 to 44.
  float middle = holder.Position().x, reach = 0;
  if (const auto* collider = holder.Find<Collider>()) middle += collider->center.x;
  if (const auto* box = holder.Find<BoxCollider>()) reach = box->size.x / 2;
  if (const auto* ball = holder.Find<SphereCollider>()) reach = ball->radius;
  if (const auto* capsule = holder.Find<CapsuleCollider>())
    reach = capsule->direction == 0 ? capsule->height / 2 : capsule->radius;
  return {middle - reach, middle + reach};
}

void TriggerReplacer::Run(Object& outputRoot, TrackRootSpline& mainSpline) {
  std::vector<Object*> holders = Scenes::FindTagged(TAG_TRIGGERS);
  if (holders.empty()) return;
  std::vector<Collider*> colliders;
  std::vector<ParametricBezierCollider*> ramps;
  for (Object* holder : holders) {
    for (Collider* collider : holder->FindAllInChildren<Collider>(true)) colliders.push_back(collider);
    for (auto* ramp : holder->FindAllInChildren<ParametricBezierCollider>(true)) ramps.push_back(ramp);
  }
  size_t ignored = std::erase_if(colliders, [](const Collider* collider) {
    return collider->object().layer() == Layers::Find("RoadWorldSpace");
  });
  Log::Info(kTag, "Ignoring (" + std::to_string(ignored) + ") world-space colliders");
  if (colliders.empty() && ramps.empty()) return;
  Object& root = Object::Make(GAMEOBJECT_NAME_GAMEPLAY_TRIGGERS, &outputRoot);
  for (Collider* collider : colliders) ReplaceTrigger(*collider, root, mainSpline);
  for (ParametricBezierCollider* ramp : ramps) ReplaceParametricCollider(*ramp, root, mainSpline);
}

void TriggerReplacer::ReplaceTrigger(Collider& collider, Object& root, TrackRootSpline& spline) {
  Object& original = collider.object();
  if (!collider.enabled()) return;
  WarnOfScale(original);

  Vec3 place = original.Position();
  spline.RecalculateSplineDistance();
  float t = spline.GetNearestPointOnSpline(place, 100);
  Vec3 onTrack = spline.GetPoint(t), ahead = original.Right();
  // The copy drops its rotation, so its x axis will run along the track. An original that points
  // backwards is reported but still copied.
  if (Dot(ahead, spline.GetDirection(t)) < 0)
    Log::Warning(kTag, "Right vector(Red) in Collider (" + original.name +
                           ") seems not to face towards track's direction!");

  Object& copy = Object::Copy(original, &root);
  copy.SetLayer(LAYER_TRIGGERS);
  copy.SetLocalPose({GetTrack_x(spline, t) + place.x - onTrack.x, place.y, 0}, {});
  copy.SetLocalScale({1, 1, 1});
  original.SetLayer(LAYER_DEFAULT);
}

void TriggerReplacer::ReplaceParametricCollider(ParametricBezierCollider& collider, Object& root,
                                                TrackRootSpline& spline) {
  WarnOfScale(collider.object());
  Object* solid = collider.Tesselate(spline, SPLINE_SUBDIVISION_LEVEL);
  if (!solid) return;
  // The position has to be read here, before SetLocalPose overwrites it.
  float t = spline.GetNearestPointOnSpline2D(solid->Position(), 100);
  Vec3 start = collider.GetPoint(0);
  solid->SetParent(&root);
  solid->SetLayer(LAYER_OBSTACLES);
  solid->SetLocalPose({GetTrack_x(spline, t) + start.x - spline.GetPoint(t).x, start.y, 0}, {});
}

}  // namespace game
