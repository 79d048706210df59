/*
 * Builds two solid shapes from one short spline: a child mesh that follows the curve in the world,
 * and a separate object with the curve unrolled along x. Sample chooses the spline parameters for
 * both, each with its own density. Both shapes put their vertices down in pairs, right before
 * left, so Stitch can join either of them. Tesselate renews the world shape each time it makes the
 * unrolled one.
 */
#include "game/devtools/trackbuilder/parametric_collider.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/core/scene.h"

namespace game {
COMPONENT(ParametricBezierCollider);

namespace {

constexpr const char* kTag = "ParametricCollider";

// Pair i has the vertices 2i and 2i + 1, so i = 1 gives the triangles 2, 3, 5 and 2, 5, 4.
// Numbering starts at 0, so the mesh must hold this strip alone. Fewer than two pairs give no
// triangles.
void Stitch(std::vector<int>& indices, int pairs) {
  for (int i = 0; i + 1 < pairs; ++i) {
    int k = 2 * i;
    indices.insert(indices.end(), {k, k + 1, k + 3, k, k + 3, k + 2});
  }
}

}  // namespace

void ParametricBezierCollider::Reset() {
  // A cubic curve needs four control points. A spline that already has them keeps its shape.
  if (ControlPointCount() <= 3) CreateBezier();
}

void ParametricBezierCollider::CreateBezier() {
  CreateInitial({1, 0, 0}, INITIAL_BEZIER_LENGTH);
  using Blend = MetadataChannel::BlendMode;
  metadataChannels = {{"Tilt", Blend::Cubic, {0, 0}, -90, 90}, {"Width", Blend::Cubic, {1, 1}, 0.3f, 3}};
}

void ParametricBezierCollider::AlignEndsToTrack() {
  std::vector<Object*> editors = Scenes::FindTagged("TrackEditor");
  auto* found = editors.empty() ? nullptr : editors.front()->Find<QBSpline>();
  if (!found) return;
  QBSpline& track = *found;
  track.RecalculateSplineDistance();
  // The very end would project onto the end of a track that stops there.
  for (auto [t, key] : {std::pair{0.0f, 0}, {0.99f, ControlPointCount() - 1}})
    SetControlPoint(key, object().ToLocal(track.GetPoint(track.GetNearestPointOnSpline(GetPoint(t), 100))));
}

// Evenly along each curve, with every key point.
std::vector<float> ParametricBezierCollider::Sample(int perMetre) {
  RecalculateSplineDistance();
  std::vector<float> parameters{0};
  for (int curve = 0; curve < CurveCount(); ++curve) {
    // Key points are every third control point; those between them are handles.
    float from = GetRelativePoint(3 * curve), to = GetRelativePoint(3 * curve + 3);
    float length = CalculateSegmentDistance(from, to, 500);
    // A curve of 5 m at 4 per metre gets 20 steps, and even the shortest gets 2.
    int steps = std::max(2, static_cast<int>(static_cast<float>(perMetre) * length));
    std::vector<float> even = GetEvenlySpacedPoints(steps, from, to, std::max(100, 100 * steps));
    if (even.size() < 2) {
      Log::Warning(kTag, "Spline (" + object().name + ") seems to be deformed");
      continue;
    }
    // Keeps the parameters strictly rising and leaves the curve's end to the line below, as a
    // repeated point would make triangles without area.
    for (float t : even)
      if (t > parameters.back() && t < to - 1e-5f) parameters.push_back(t);
    parameters.push_back(to);
  }
  return parameters;
}

MeshCollider* ParametricBezierCollider::WorldSpaceCollider() const {
  // Null until the world shape has been made, and also when the spline had no length.
  return meshColliderRoot ? meshColliderRoot->Find<MeshCollider>() : nullptr;
}

void ParametricBezierCollider::TesselateWorldSpaceCollision() {
  Log::Info(kTag, "Tesselating world space collision for parametric collider (" + object().name + ")");
  // Removes all children, not just the old collider, so nothing else should be kept under this
  // object.
  object().DestroyChildren();
  std::vector<float> parameters = Sample(2 * WORLD_SPACE_SUBDIVISION_LEVEL);
  // Sample gives the lone 0 when no curve could be divided.
  if (parameters.size() < 2) return;
  TesselationData data;
  for (float t : parameters) {
    float tilt = GetMetadataValue(EditorConstants::CHANNEL_NAME_TILT, t);
    // The roll is applied in the frame of the way, so the cross line tips around the direction of
    // travel and stays square to it.
    Quat frame = Quat::Look(GetDirection(t)) * Quat::AngleAxis(-tilt, Vec3::Forward());
    Vec3 offset = frame * Vec3{GetMetadataValue(EditorConstants::CHANNEL_NAME_WIDTH, t) / 2, 0, 0};
    for (float side : {1.0f, -1.0f}) data.vertices.push_back(object().ToLocal(GetPoint(t) + offset * side));
  }
  Stitch(data.indices, static_cast<int>(parameters.size()));
  meshColliderRoot = Object::Make("MeshCollider", &object());
  meshColliderRoot->SetLayer("RoadWorldSpace");
  meshColliderRoot->Add<MeshCollider>().SetMesh(std::move(data.vertices), std::move(data.indices));
}

void ParametricBezierCollider::TesselateSegment(const std::vector<float>& parameters,
                                                TesselationData& data) const {
  if (ControlPointCount() <= 3 || parameters.empty()) return;
  Vec3 start = GetPoint(0), last = GetPoint(parameters.front());
  float along = 0;
  for (float t : parameters) {
    Vec3 point = GetPoint(t), direction = GetDirection(t);
    // Only the distance seen from above counts: a step of 3 m forward and 4 m up moves x by 3 and
    // y by 4.
    along += Distance(Vec2{last.x, last.z}, Vec2{point.x, point.z});
    last = point;
    float level = std::sqrt(direction.x * direction.x + direction.z * direction.z);
    float half = GetMetadataValue(EditorConstants::CHANNEL_NAME_WIDTH, t) / 2;
    for (float side : {-half, half}) {
      data.vertices.push_back({along, point.y - start.y, side});
      // The direction turned by a quarter within the unrolled plane: a climb with y 0.6 and level
      // 0.8 gives (-0.6, 0.8, 0). Tilt isn't part of the shape; it is noted separately below.
      data.normals.push_back({-direction.y, level, 0});
    }
    data.tiltValues.push_back({along, GetMetadataValue(EditorConstants::CHANNEL_NAME_TILT, t), t});
  }
}

Object* ParametricBezierCollider::Tesselate(QBSpline& trackSpline, int subdivisionLevel) {
  if (ControlPointCount() <= 3) {
    Log::Error(kTag, "No spline defined");
    return nullptr;
  }
  trackSpline.RecalculateSplineDistance();
  std::vector<float> parameters = Sample(2 * subdivisionLevel);
  TesselateWorldSpaceCollision();
  TesselationData data;
  TesselateSegment(parameters, data);
  Stitch(data.indices, static_cast<int>(parameters.size()));

  const Object* parent = object().Parent();
  Object& solid = Object::Make(parent ? parent->name + "/" + object().name : object().name);
  // Only the position is taken over. The unrolled shape runs along x whatever way the collider
  // faces, so its rotation must stay out.
  solid.SetPosition(object().Position());
  solid.Add<MeshCollider>().SetMesh(std::move(data.vertices), std::move(data.indices));
  return &solid;
}

}  // namespace game
