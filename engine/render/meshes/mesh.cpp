/*
 * Makes the built-in shapes, finds meshes by name and does the arithmetic on vertex arrays:
 * normals, joining, bounds and versions. Mesh::Load tries the built-in names first and turns to
 * Model for the others. The helpers for quads and turned shapes add to what a mesh already holds,
 * so that several calls can build one mesh. Editing the arrays leaves bounds and version as they
 * were until Changed() runs.
 */
#include "engine/render/meshes/mesh.h"

#include <atomic>
#include <cmath>
#include <map>
#include <utility>

#include "engine/core/log.h"
#include "engine/render/meshes/model.h"

namespace engine {
namespace {

// Normals and triangles agree: the first triangle's front is Cross(up, right + up), which equals
// Cross(up, right). With right = x and up = y that is -z. The second texture coordinate runs
// downwards, from 0 at the upper edge.
void AddQuad(Mesh& mesh, Vec3 center, Vec3 right, Vec3 up) {
  auto first = static_cast<uint32_t>(mesh.positions.size());
  for (auto [x, y] : {std::pair{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}}) {
    mesh.positions.push_back(center + right * x + up * y);
    mesh.normals.push_back(Cross(up, right));
    mesh.uv.push_back({x + 0.5f, 0.5f - y});
  }
  mesh.AddTriangle(first, first + 1, first + 2);
  mesh.AddTriangle(first, first + 2, first + 3);
}

void MakeCube(Mesh& mesh) {
  for (Vec3 out : {Vec3{1, 0, 0}, Vec3{0, 1, 0}, Vec3{0, 0, 1}}) {
    // Moving the coordinates on by one gives a direction at right angles to `out`: x gets z as its
    // up. Cross(up, Cross(out, up)) is `out` again, so the quad faces away from the centre on both
    // sides.
    Vec3 up{out.y, out.z, out.x};
    for (float side : {1.0f, -1.0f}) AddQuad(mesh, out * (side * 0.5f), Cross(out * side, up), up);
  }
}

// Rings of points around the y axis, from the bottom up: radius and height.
void MakeTurned(Mesh& mesh, const std::vector<Vec2>& outline, int sides) {
  for (size_t ring = 0; ring < outline.size(); ++ring) {
    // One point more than there are sides: the last lies where the first does, but with u = 1
    // instead of 0, so that the picture doesn't run backwards across the last side.
    for (int side = 0; side <= sides; ++side) {
      float turn = 2 * kPi * static_cast<float>(side) / static_cast<float>(sides);
      mesh.positions.push_back(
          {std::cos(turn) * outline[ring].x, outline[ring].y, std::sin(turn) * outline[ring].x});
      mesh.uv.push_back({static_cast<float>(side) / static_cast<float>(sides), 0.5f - outline[ring].y});
      // The first ring has nothing below it, and the last point has no neighbour after it. In an
      // empty mesh with 20 sides, the second ring starts at point 21, which is joined with 0, 22
      // and 1; point 22 follows in the next round.
      if (ring == 0 || side == sides) continue;
      auto at = static_cast<uint32_t>(mesh.positions.size() - 1);
      auto below = at - static_cast<uint32_t>(sides + 1);
      mesh.AddTriangle(below, at, at + 1);
      mesh.AddTriangle(below, at + 1, below + 1);
    }
  }
}

std::shared_ptr<Mesh> MakeBasic(std::string_view name) {
  auto mesh = std::make_shared<Mesh>();
  mesh->name = name;
  if (name == "cube") {
    MakeCube(*mesh);
  } else if (name == "plane") {
    AddQuad(*mesh, {}, {1, 0, 0}, {0, 0, 1});
  } else if (name == "quad") {
    AddQuad(*mesh, {}, {1, 0, 0}, {0, 1, 0});
  } else if (name == "sphere") {
    std::vector<Vec2> outline;
    for (int i = 0; i <= 12; ++i) {
      float angle = kPi * static_cast<float>(i) / 12;
      outline.push_back({std::sin(angle) * 0.5f, -std::cos(angle) * 0.5f});
    }
    MakeTurned(*mesh, outline, 20);
    // The radius is 0.5, so twice the position has length 1.
    for (Vec3 position : mesh->positions) mesh->normals.push_back(position * 2);
  } else if (name == "cylinder") {
    // Separate calls give the caps and the wall their own points along the rims. ComputeNormals()
    // therefore doesn't smooth across them, and the edges look hard.
    MakeTurned(*mesh, {{0, -0.5f}, {0.5f, -0.5f}}, 20);
    MakeTurned(*mesh, {{0.5f, -0.5f}, {0.5f, 0.5f}}, 20);
    MakeTurned(*mesh, {{0.5f, 0.5f}, {0, 0.5f}}, 20);
    mesh->ComputeNormals();
  } else {
    return nullptr;
  }
  mesh->Changed();
  return mesh;
}

}  // namespace

std::shared_ptr<Mesh> Mesh::Load(std::string_view path) {
  static std::map<std::string, std::shared_ptr<Mesh>, std::less<>> basic;
  if (auto known = basic.find(path); known != basic.end()) return known->second;
  if (std::shared_ptr<Mesh> made = MakeBasic(path)) return basic[std::string(path)] = made;

  // In "models/bike#Frame" the hash is at 11 and the name starts at 12. Without one, substr(0,
  // npos) takes the whole path, and the empty name stands for the first mesh.
  size_t hash = path.find('#');
  std::shared_ptr<const Model> model = Model::Load(path.substr(0, hash));
  if (!model) return nullptr;
  std::shared_ptr<Mesh> mesh = model->FindMesh(hash == path.npos ? "" : path.substr(hash + 1));
  if (!mesh) Log::Warning("Mesh", "no mesh \"" + std::string(path) + "\"");
  return mesh;
}

void Mesh::ComputeNormals() {
  normals.assign(positions.size(), {});
  for (const Part& part : parts) {
    for (size_t i = 0; i + 2 < part.indices.size(); i += 3) {
      uint32_t a = part.indices[i], b = part.indices[i + 1], c = part.indices[i + 2];
      Vec3 normal =
          Cross(positions[b] - positions[a], positions[c] - positions[a]);  // larger triangles count more
      for (uint32_t corner : {a, b, c}) normals[corner] += normal;
    }
  }
  // A vertex without triangles, or whose triangles have no area, has a zero sum; it gets "up"
  // instead of a division by zero.
  for (Vec3& normal : normals) normal = normal.LengthSquared() > 0 ? normal / normal.Length() : Vec3::Up();
}

void Mesh::Append(const Mesh& other, const Mat4& pose) {
  auto first = static_cast<uint32_t>(positions.size());
  size_t count = first + other.positions.size();
  positions.reserve(count);
  for (Vec3 position : other.positions) positions.push_back(pose.Point(position));
  // The normals of a scaled mesh need the inverse transposed matrix; the sign keeps mirrored meshes right.
  Mat4 inverse = pose.Inverse();
  for (Vec3 n : other.normals) {
    const auto& m = inverse.m;
    Vec3 turned{m[0][0] * n.x + m[1][0] * n.y + m[2][0] * n.z, m[0][1] * n.x + m[1][1] * n.y + m[2][1] * n.z,
                m[0][2] * n.x + m[1][2] * n.y + m[2][2] * n.z};
    normals.push_back(turned.Normalized());
  }
  // An attribute that only one of the two has is filled up.
  auto join = [first, count](auto& mine, const auto& others, auto plain) {
    // With 4 vertices here without the attribute and 3 there with it, the list gets 4 plain values
    // and then the 3. The other way round, the last resize adds the missing 3.
    if (mine.empty() && others.empty()) return;
    mine.resize(first, plain);
    mine.insert(mine.end(), others.begin(), others.end());
    mine.resize(count, plain);
  };
  join(uv, other.uv, Vec2{});
  join(uv2, other.uv2, Vec2{});
  join(colors, other.colors, Color{});
  normals.resize(count, Vec3::Up());
  if (parts.size() < other.parts.size()) parts.resize(other.parts.size());
  for (size_t part = 0; part < other.parts.size(); ++part) {
    if (!parts[part].material) parts[part].material = other.parts[part].material;
    // Indices count from the start of their own mesh, so they move up by the number of vertices
    // that were here before.
    for (uint32_t index : other.parts[part].indices) parts[part].indices.push_back(first + index);
  }
}

void Mesh::ShrinkToFit() {
  positions.shrink_to_fit();
  normals.shrink_to_fit();
  uv.shrink_to_fit();
  uv2.shrink_to_fit();
  colors.shrink_to_fit();
  influences.shrink_to_fit();
  instances.shrink_to_fit();
  for (Part& part : parts) part.indices.shrink_to_fit();
}

Bounds MovedBounds(const Bounds& bounds, const Mat4& pose) {
  Vec3 center = pose.Point(bounds.Center()), half = bounds.Size() * 0.5f;
  auto reach = [&](int row) {
    // The corner that reaches furthest along an axis adds up the absolute shares of the three half
    // sizes. With halves of 1, a turn by 45 degrees reaches 0.71 + 0.71 = 1.41. The shift is
    // already in `center`.
    const float* m = pose.m[row];
    return std::abs(m[0]) * half.x + std::abs(m[1]) * half.y + std::abs(m[2]) * half.z;
  };
  Vec3 extent{reach(0), reach(1), reach(2)};
  return {center - extent, center + extent};
}

std::shared_ptr<Mesh> Mesh::Copy() const {
  auto copy = std::make_shared<Mesh>(*this);
  // Otherwise both meshes would share one set of chunks and one set of graphics data, though their
  // arrays go separate ways from here.
  copy->chunks = nullptr;
  copy->gpu = nullptr;
  return copy;
}

void Mesh::Changed() {
  static std::atomic<uint32_t> count = 0;  // one for all, so that a version names a mesh too
  // The first number given is 1, so 0 marks a mesh that hasn't been through here yet.
  version_ = ++count;
  if (keepBounds) return;
  bounds = {};
  for (Vec3 position : positions) bounds.Add(position);
  if (bounds.Empty()) bounds = {{0, 0, 0}, {0, 0, 0}};
  if (instances.empty()) return;
  // Up to here the bounds are those of one copy. They are set aside and gathered anew over the
  // instances: a cube of size 1 placed at x = 0 and x = 10 reaches from -0.5 to 10.5.
  Bounds one = std::exchange(bounds, {});
  for (const Instance& instance : instances) bounds.Join(MovedBounds(one, instance.pose));
}

int Mesh::TriangleCount() const {
  size_t count = 0;
  for (const Part& part : parts) count += part.indices.size() / 3;
  return static_cast<int>(count);
}

}  // namespace engine
