#pragma once

#include <cstdint>

#include "engine/math/vector.h"

// Small numeric helpers that many subjects share.
namespace engine {

// Equal but for rounding: |a - b| < max(1e-6 * the larger magnitude, 8 * the smallest positive float).
bool Approximately(float a, float b);

// To the nearest whole number, halves to the even one.
int RoundToInt(double value);
int64_t RoundToLong(double value);

// Critically damped spring towards `target`; `velocity` is carried between calls.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float dt);
Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float dt);
Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float dt);
// The same on a circle: takes the shorter way round.
float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float dt);
// From a to b the shorter way round, -180..180.
float DeltaAngle(float a, float b);
float MoveTowards(float current, float target, float maxDelta);

// The game's one random generator. The float range includes both ends, the int range leaves out the upper.
class Random {
 public:
  static void Seed(uint32_t seed);
  static float Range(float low, float high);
  static int Range(int low, int high);
  static float Value() { return Range(0.0f, 1.0f); }
  static Vec2 InsideUnitCircle();
};

// Smooth noise, about 0..1; the same in every build.
float PerlinNoise(float x, float y);

// 32-bit hash of a name, the same in every build. 0 only for the empty name.
constexpr uint32_t HashName(const char* text, unsigned long length) {
  uint32_t hash = 2166136261u;
  for (unsigned long i = 0; i < length; ++i) hash = (hash ^ static_cast<unsigned char>(text[i])) * 16777619u;
  return length == 0 ? 0 : hash == 0 ? 1 : hash;
}

}  // namespace engine
