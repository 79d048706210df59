/*
 * Gathers stateless helpers for random choice, interpolation, rotations, bounds and plane
 * geometry. They share nothing but the random source that three of them draw on. The two
 * intersection tests solve the same equation with Cross2 and differ in whether the ends of the
 * lines count.
 */
#include "game/foundation/algorithms.h"

#include <cmath>
#include <numeric>

#include "engine/core/object.h"
#include "engine/render/renderer.h"

namespace game::Algorithms {

using engine::Approximately;
using engine::Quat;
using engine::Random;
using engine::Vec2;
using engine::Vec3;

int WeightedRandomIndex(const std::vector<int>& weights) {
  if (weights.size() <= 1) return 0;
  // The upper end is exclusive: weights {1, 3} draw 0 to 3, where 0 gives index 0 and the rest
  // index 1. A weight of 0 is passed over, unless all are 0, when the last index is returned.
  int chosen = Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0));
  for (size_t i = 0, sum = 0; i < weights.size(); ++i) {
    sum += static_cast<size_t>(weights[i]);
    if (static_cast<size_t>(chosen) < sum) return static_cast<int>(i);
  }
  return static_cast<int>(weights.size()) - 1;
}

int QuantizedRandom(int min, int maxInclusive, int quantization) {
  if (min >= maxInclusive || quantization < 0) return min;
  if (quantization <= 1) return Random::Range(min, maxInclusive + 1);
  // For 10 to 25 in steps of 10, 15 / 10 is cut to 1, so the result is 10 or 20 and never 25.
  return min + quantization * Random::Range(0, (maxInclusive - min) / quantization + 1);
}

Vec3 RandomizeVectorDirection(Vec3 v, float deviation) {
  auto turn = [deviation](Vec3 axis) {
    return Quat::AngleAxis(Random::Range(-deviation / 2, deviation / 2), axis);
  };
  Quat right = turn(Vec3::Right()), up = turn(Vec3::Up()), forward = turn(Vec3::Forward());
  return right * up * forward * v;
}

float CosInterpolate(float a, float b, float t) {
  float share = (1 - std::cos(engine::kPi * t)) / 2;
  return a * (1 - share) + b * share;
}

Vec3 CosInterpolate(Vec3 a, Vec3 b, float t) {
  return {CosInterpolate(a.x, b.x, t), CosInterpolate(a.y, b.y, t), CosInterpolate(a.z, b.z, t)};
}

float FramerateIndependent_LerpCoeff(float t, float deltaTime, float framerate) {
  // With t = 0.5 at 30 frames a second, a frame of 1/15 s gives 1 - 0.5^2 = 0.75, the same as two
  // steps of 0.5.
  return Approximately(framerate, 0) ? 0 : 1 - std::pow(1 - t, framerate * deltaTime);
}

double Fraction(double value) { return value - std::trunc(value); }

bool CompareQuaternions(Quat a, Quat b) {
  return Approximately(a.x, b.x) && Approximately(a.y, b.y) && Approximately(a.z, b.z) &&
         Approximately(a.w, b.w);
}

Quat GetAverageQuaternion(std::span<const Quat> rotations) {
  Quat sum{0, 0, 0, 0};
  for (Quat q : rotations) {
    const Quat& first = rotations.front();
    // q and -q are the same rotation, so each is turned to the first one's side; otherwise they
    // could cancel out in the sum.
    float side = q.x * first.x + q.y * first.y + q.z * first.z + q.w * first.w < 0 ? -1.0f : 1.0f;
    sum = {sum.x + q.x * side, sum.y + q.y * side, sum.z + q.z * side, sum.w + q.w * side};
  }
  return sum.Normalized();
}

engine::Bounds FindCompoundRendererBounds(const engine::Object& object) {
  engine::Bounds all;
  for (const engine::Renderer* renderer : object.FindAllInChildren<engine::Renderer>(true))
    all.Join(renderer->WorldBounds());
  if (all.Empty()) all.Add({});
  return all;
}

std::string Line2D::ToString() const {
  return "[Start: " + TextOf(TypeOf<Vec2>(), &start) + " End: " + TextOf(TypeOf<Vec2>(), &end) + "]";
}

bool LineLineIntersection(Line2D line1, Line2D line2, Vec2& result) {
  result = {};
  Vec2 r = line1.end - line1.start, s = line2.end - line2.start;
  float d = Cross2(r, s);
  // Parallel lines end here, and so do lines without length or lying on each other.
  if (Approximately(d, 0)) return false;
  result = line1.start + r * (Cross2(line2.start - line1.start, s) / d);
  return true;
}

bool SegmentSegmentIntersection(Line2D segment1, Line2D segment2, Vec2& result) {
  result = {};
  Vec2 r = segment1.end - segment1.start, s = segment2.end - segment2.start,
       apart = segment2.start - segment1.start;
  float d = Cross2(r, s);
  if (Approximately(d, 0)) return false;
  float t = Cross2(apart, s) / d, u = Cross2(apart, r) / d;
  // Both shares must lie in 0 to 1, ends included. For (0, 0)-(2, 0) and (1, -1)-(1, 1), d is 4
  // and t and u are both 0.5, so the result is (1, 0).
  if (t < 0 || t > 1 || u < 0 || u > 1) return false;
  result = segment1.start + r * t;
  return true;
}

}  // namespace game::Algorithms
