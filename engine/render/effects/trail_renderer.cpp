/*
 * Keeps a queue of places where the object has been and turns it into a ribbon. OnLateFrame ages
 * the points, drops the old ones and moves the front one along with the object; BuildMesh makes a
 * pair of vertices of each point and joins neighbouring pairs. With emission off, the rest of the
 * ribbon still ages away.
 */
#include "engine/render/effects/trail_renderer.h"

#include "engine/core/time.h"

namespace engine {

COMPONENT(TrailRenderer);

void TrailRenderer::OnDisabled() {
  Renderer::OnDisabled();
  // Otherwise the ribbon would stretch from the old place to the new one when enabled again.
  Clear();
}

void TrailRenderer::OnLateFrame() {
  // The oldest are at the back, so removal can stop at the first that is young enough.
  for (Point& point : points_) point.age += Time::delta;
  while (!points_.empty() && points_.back().age >= time) points_.pop_back();
  if (!emitting) return;
  Vec3 position = object().Position();
  // Point 0 floats with the object, so the step is measured from point 1, the newest fixed one.
  // Pushing a new front leaves the former one where it was.
  if (points_.size() < 2 || Distance(points_[1].position, position) >= minimumStep)
    points_.push_front({position, 0});
  points_.front() = {position, 0};
}

Bounds TrailRenderer::WorldBounds() const {
  Bounds bounds;
  Vec3 reach = Vec3{1, 1, 1} * std::max(startWidth, endWidth);
  bounds.Add(object().Position() - reach);
  for (const Point& point : points_) {
    bounds.Add(point.position - reach);
    bounds.Add(point.position + reach);
  }
  return bounds;
}

// Two vertices a point; the shader moves them apart across the ribbon's direction, as the camera sees it.
bool TrailRenderer::BuildMesh() {
  if (points_.size() < 2) return false;
  Mesh& mesh = *mesh_;
  size_t count = points_.size();
  mesh.positions.resize(count * 2);
  mesh.normals.resize(count * 2);
  mesh.uv.resize(count * 2);
  mesh.uv2.resize(count * 2);
  mesh.colors.resize(count * 2);
  std::vector<uint32_t>& indices = mesh.parts[0].indices;
  indices.clear();
  for (size_t i = 0; i < count; ++i) {
    // From the older neighbour to the newer; at either end the point stands in for the neighbour
    // it lacks.
    Vec3 along = points_[i > 0 ? i - 1 : 0].position - points_[std::min(i + 1, count - 1)].position;
    float share = Clamp01(points_[i].age / time);
    for (size_t side = 0; side < 2; ++side) {
      size_t at = i * 2 + side;
      mesh.positions[at] = points_[i].position;
      mesh.normals[at] = along.Normalized();
      mesh.uv[at] = {share, static_cast<float>(side)};
      mesh.uv2[at] = {Lerp(startWidth, endWidth, share), 0};
      mesh.colors[at] = Lerp(color, endColor, share);
    }
    // The first point has nothing to join to, so n points give n - 1 quads.
    if (i == 0) continue;
    auto first = static_cast<uint32_t>(i * 2 - 2);
    for (uint32_t corner : {0u, 1u, 2u, 2u, 1u, 3u}) indices.push_back(first + corner);
  }
  mesh.Changed();
  return true;
}

}  // namespace engine
