#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/vector.h"

namespace game {

// Shines by night.
constexpr Color Lit(uint32_t hex) { return Rgb(hex, 0); }
constexpr Color Shade(Color color, float amount) { return color * Color{amount, amount, amount, 1}; }

// A small model made by code: painted triangles that many copies are made of. x right, y up.
class Shape {
 public:
  struct Vertex {
    Vec3 position, normal;
    Color color;
    bool layered = false;  // shows the bands of rock
    Vec2 loose;            // metres that it sways with gusts, and that it flutters like cloth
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
  // Seen from both sides.
  void Sheet(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Color color);
  void Leaf(Vertex a, Vertex b, Vertex c);
  void Beam(Vec3 from, Vec3 to, float radius, int sides, Color color);
  Shape Faceted() const;  // with hard edges

  // Standing on the ground. `sides` gives the fineness.
  static Shape Box(Vec3 size, Color color);  // base at y = 0
  static Shape Trunk(float bottom, float top, float height, int sides, Color color, bool closed = false);
  // Turned about y; `outline` holds radius and height, from the foot up.
  static Shape Lathe(const std::vector<Vec2>& outline, int sides, Color below, Color above);
  // A ball squeezed to `radii` with bumps, painted from below to above. `fineness` 0..2: 12, 20 or 80
  // triangles.
  static Shape Blob(Vec3 radii, int fineness, float bumps, uint32_t seed, Color below, Color above);
};

// Repeatable chance: the same seed gives the same numbers in every build.
class Dice {
 public:
  // Neighbouring seeds would begin with nearly the same throws.
  explicit Dice(uint32_t seed) : state_(seed) {
    for (int round = 0; round < 3; ++round) state_ = (state_ ^ state_ >> 15) * 2654435761u + 1;
  }
  float operator()(float low, float high) {
    state_ = state_ * 1664525u + 1013904223u;
    return low + (high - low) * static_cast<float>(state_ >> 8) / 16777216.0f;
  }
  template <class T, size_t N>
  const T& Pick(const T (&list)[N]) {
    return list[std::min(N - 1, static_cast<size_t>((*this)(0, N)))];
  }
  Vec3 Around() {  // a level direction
    float angle = (*this)(0, 2 * kPi);
    return {std::cos(angle), 0, std::sin(angle)};
  }
  uint32_t Number() { return static_cast<uint32_t>((*this)(0, 16777215)); }

 private:
  uint32_t state_;
};

}  // namespace game
