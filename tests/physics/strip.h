#pragma once

#include <functional>
#include <vector>

#include "engine/core/object.h"
#include "engine/physics/collider.h"

// A road along x, 4 m wide and solid from above, with that height over x: an edge every `step` metres.
inline engine::MeshCollider& AddStrip(engine::Object& road, float from, float to, float step,
                                      const std::function<float(float)>& height) {
  std::vector<engine::Vec3> vertices;
  std::vector<int> triangles;
  for (float x = from; x <= to; x += step) {
    int at = static_cast<int>(vertices.size());
    vertices.push_back({x, height(x), -2});
    vertices.push_back({x, height(x), 2});
    if (at > 0) triangles.insert(triangles.end(), {at - 2, at - 1, at, at - 1, at + 1, at});
  }
  auto& mesh = road.Add<engine::MeshCollider>();
  mesh.friction = 1;
  mesh.SetMesh(std::move(vertices), std::move(triangles));
  return mesh;
}
