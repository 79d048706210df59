/*
 * Holds numeric helpers for comparing, rounding, smoothing and angles, the game's random numbers,
 * and a gradient noise. The vector and angle forms of SmoothDamp rest on the one for floats, which
 * hands the velocity back through its reference for the next call. The Random functions draw from
 * one shared generator, so every draw shifts the ones after it. PerlinNoise takes nothing from it
 * and depends on its arguments alone.
 */
#include "engine/math/numbers.h"

#include <limits>
#include <random>

namespace engine {

bool Approximately(float a, float b) {
  // The second term keeps the tolerance above 0; without it 0 would not equal 0 under the strict
  // comparison.
  float larger = std::max(std::abs(a), std::abs(b));
  return std::abs(a - b) < std::max(1e-6f * larger, 8 * std::numeric_limits<float>::denorm_min());
}

// With the usual rounding mode 2.5 gives 2 and 3.5 gives 4.
int RoundToInt(double value) { return static_cast<int>(std::nearbyint(value)); }
int64_t RoundToLong(double value) { return static_cast<int64_t>(std::nearbyint(value)); }

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float dt) {
  // No time has passed: the velocity stays as it is, too.
  if (dt <= 0) return current;
  float omega = 2 / std::max(smoothTime, 1e-4f);
  float x = omega * dt;
  // Comes close to e^-x without calling exp: for x = 1 it is 1 / 2.715, about 0.368.
  float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  float change = current - target;
  float pull = (velocity + omega * change) * dt;
  velocity = (velocity - omega * pull) * decay;
  float result = target + (change + pull) * decay;
  // Never past the target.
  if ((target > current) == (result > target)) {
    // From 0 towards 10 a result of 10.2 becomes 10. The velocity goes as well, or the next call
    // would push past the target again.
    result = target;
    velocity = 0;
  }
  return result;
}

Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float dt) {
  return {SmoothDamp(current.x, target.x, velocity.x, smoothTime, dt),
          SmoothDamp(current.y, target.y, velocity.y, smoothTime, dt)};
}

Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float dt) {
  return {SmoothDamp(current.x, target.x, velocity.x, smoothTime, dt),
          SmoothDamp(current.y, target.y, velocity.y, smoothTime, dt),
          SmoothDamp(current.z, target.z, velocity.z, smoothTime, dt)};
}

float DeltaAngle(float a, float b) {
  // fmod keeps the sign, so the difference lies within -360..360 and one correction is enough:
  // from 350 to 10 it is -340, which becomes 20.
  float delta = std::fmod(b - a, 360.0f);
  if (delta > 180) delta -= 360;
  if (delta < -180) delta += 360;
  return delta;
}

float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float dt) {
  // The target is moved to within half a turn of `current`, so the result can leave 0..360: from
  // 350 towards 10 it runs up to 370.
  return SmoothDamp(current, current + DeltaAngle(current, target), velocity, smoothTime, dt);
}

float MoveTowards(float current, float target, float maxDelta) {
  if (std::abs(target - current) <= maxDelta) return target;
  return current + (target > current ? maxDelta : -maxDelta);
}

namespace {
std::mt19937& Generator() {
  // Starts differently in each run until Seed sets it.
  static std::mt19937 generator(std::random_device{}());
  return generator;
}
}  // namespace

void Random::Seed(uint32_t seed) { Generator().seed(seed); }

float Random::Range(float low, float high) {
  // 24 bits, both ends included.
  return low + (high - low) * (static_cast<float>(Generator()() >> 8) / 16777215.0f);
}

int Random::Range(int low, int high) {
  // An empty range gives `low` and draws nothing; the distribution needs its lower end to be no
  // greater than its upper.
  if (high <= low) return low;
  return std::uniform_int_distribution<int>(low, high - 1)(Generator());
}

Vec2 Random::InsideUnitCircle() {
  // Throws away points in the corners of the square, which keeps the rest evenly spread. The
  // number of draws therefore varies.
  while (true) {
    Vec2 point{Range(-1.0f, 1.0f), Range(-1.0f, 1.0f)};
    if (Dot(point, point) <= 1) return point;
  }
}

namespace {
uint32_t Mix(uint32_t x, uint32_t y) {
  uint32_t hash = x * 0x8da6b343u ^ y * 0xd8163841u;
  hash ^= hash >> 15;
  hash *= 0x2c1b3c6du;
  hash ^= hash >> 12;
  hash *= 0x297a2d39u;
  return hash ^ hash >> 15;
}

// Gives the grid corner (x, y) a direction fixed by its hash and returns how far (dx, dy) reaches
// along it.
float Slope(int x, int y, float dx, float dy) {
  float angle = static_cast<float>(Mix(static_cast<uint32_t>(x), static_cast<uint32_t>(y)) & 0xffff) *
                (2 * kPi / 65536);
  return std::cos(angle) * dx + std::sin(angle) * dy;
}

// Goes from 0 to 1 with flat ends, so that neighbouring cells meet without a visible seam.
float Fade(float t) { return t * t * t * (t * (t * 6 - 15) + 10); }
}  // namespace

float PerlinNoise(float x, float y) {
  // floor rather than a plain cast, which would round towards 0: -0.3 belongs to cell -1, with dx
  // = 0.7.
  int cellX = static_cast<int>(std::floor(x)), cellY = static_cast<int>(std::floor(y));
  float dx = x - static_cast<float>(cellX), dy = y - static_cast<float>(cellY);
  float u = Fade(dx), v = Fade(dy);
  float low = LerpUnclamped(Slope(cellX, cellY, dx, dy), Slope(cellX + 1, cellY, dx - 1, dy), u);
  float high =
      LerpUnclamped(Slope(cellX, cellY + 1, dx, dy - 1), Slope(cellX + 1, cellY + 1, dx - 1, dy - 1), u);
  // The blend reaches about 0.7071 either way, so scaling it brings it to about 0.5 around the
  // middle. At whole coordinates it is exactly 0.5.
  return Clamp01(0.5f + 0.7071f * LerpUnclamped(low, high, v));
}

}  // namespace engine
