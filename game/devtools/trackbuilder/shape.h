#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/vector.h"

namespace game {
using namespace engine;

// A small model made by code: painted triangles that many copies are made of. x right, y up.
class Shape {
 public:
  struct Vertex {
    Vec3 position, normal;
    Color color;
  };
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;

  int TriangleCount() const { return static_cast<int>(indices.size() / 3); }
  void Place(const Shape& other, const Mat4& pose);
  void Append(const Shape& other, Vec3 position = {}, float turn = 0, float scale = 1) {
    Place(other, Mat4::Pose(position, Quat::Euler(0, turn, 0), {scale, scale, scale}));
  }
  // A flat triangle with its own corners; `normal` for leaves that should catch the light of the whole plant.
  void Triangle(Vec3 a, Vec3 b, Vec3 c, Color color, Vec3 normal = {});
  void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Color color, Vec3 normal = {});

  // Standing on the ground. `sides` gives the fineness.
  static Shape Box(Vec3 size, Color color);  // base at y = 0
  static Shape Trunk(float bottom, float top, float height, int sides, Color color, bool closed = false);
  // A ball squeezed to `radii` with bumps, painted from below to above. `fineness` 0..3.
  static Shape Blob(Vec3 radii, int fineness, float bumps, uint32_t seed, Color below, Color above);
};

// Repeatable chance: the same seed gives the same numbers in every build.
class Dice {
 public:
  explicit Dice(uint32_t seed) : state_(seed * 2654435761u + 1) {}
  float operator()(float low, float high) {
    state_ = state_ * 1664525u + 1013904223u;
    return low + (high - low) * static_cast<float>(state_ >> 8) / 16777216.0f;
  }
  uint32_t Number() { return static_cast<uint32_t>((*this)(0, 16777215)); }

 private:
  uint32_t state_;
};

}  // namespace game
