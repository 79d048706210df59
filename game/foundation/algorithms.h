#pragma once

#include <algorithm>
#include <span>
#include <string>
#include <vector>

#include "engine/math/vector.h"

namespace engine {
class Object;
}

// Small mathematical routines that many subjects share. Those on lists are in game/data/find.h.
namespace game::Algorithms {

engine::Vec3 RandomizeVectorDirection(engine::Vec3 v, float deviation);

// Around everything that is drawn on and below the object, switched off or not; a point at the origin when
// there is nothing.
engine::Bounds FindCompoundRendererBounds(const engine::Object& object);

// The game calls nothing of what follows.

// An index, by chance in proportion to its weight.
int WeightedRandomIndex(const std::vector<int>& weights);
// A random number from `min` in steps of `quantization`.
int QuantizedRandom(int min, int maxInclusive, int quantization);

float CosInterpolate(float a, float b, float t);
engine::Vec3 CosInterpolate(engine::Vec3 a, engine::Vec3 b, float t);

// A share that was chosen for one frame at `framerate`, for a frame of another length.
float FramerateIndependent_LerpCoeff(float t, float deltaTime, float framerate);

double Fraction(double value);  // what stands behind the point, with the value's sign
inline double NormalizedPercentage(int percentage) { return percentage / 100.0; }

// Component by component: a rotation and its negation count as different.
bool CompareQuaternions(engine::Quat a, engine::Quat b);
inline bool IsIdentity(engine::Quat rotation) { return CompareQuaternions(rotation, {}); }
// Good for rotations that lie near each other; the identity for none.
engine::Quat GetAverageQuaternion(std::span<const engine::Quat> rotations);

struct Line2D {
  engine::Vec2 start, end;
  static Line2D Create(Vec2 start, Vec2 end) { return {start, end}; }
  std::string ToString() const;
};
inline float Cross2(engine::Vec2 a, engine::Vec2 b) { return a.x * b.y - a.y * b.x; }
bool LineLineIntersection(Line2D line1, Line2D line2, engine::Vec2& result);
bool SegmentSegmentIntersection(Line2D segment1, Line2D segment2, engine::Vec2& result);

// Of equal ones the first; null for an empty list.
template <class T>
const T* GreatestValue(const std::vector<T>& list) {
  return list.empty() ? nullptr : &*std::max_element(list.begin(), list.end());
}
template <class T>
const T* LowestValue(const std::vector<T>& list) {
  return list.empty() ? nullptr : &*std::min_element(list.begin(), list.end());
}

// Through w1 (t = 0) and w2 (t = 1), smooth at both. The track stands lower and has its own.
template <class T>
T CubicInterpolate(T w0, T w1, T w2, T w3, float t) {
  T inner = (w1 - w2) * 3.0f + w3 - w0;
  return w1 + (w2 - w0 + (w0 * 2.0f - w1 * 5.0f + w2 * 4.0f - w3 + inner * t) * t) * (0.5f * t);
}

}  // namespace game::Algorithms
