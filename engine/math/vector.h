#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

// Vectors, rotations and colours. Left-handed world: x right, y up, z forward; angles in degrees.
namespace engine {

constexpr float kPi = 3.14159265358979f;
constexpr float kDegrees = 180.0f / kPi;  // radians * kDegrees = degrees
constexpr float kRadians = kPi / 180.0f;

struct Vec2 {
  float x = 0, y = 0;

  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2 operator*(float s) const { return {x * s, y * s}; }
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2 operator/(float s) const { return {x / s, y / s}; }
  Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  Vec2& operator*=(float s) { return *this = *this * s; }
  constexpr bool operator==(const Vec2&) const = default;
  float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;

  constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vec3 operator-() const { return {-x, -y, -z}; }
  constexpr Vec3 operator*(float s) const { return {x * s, y * s, z * s}; }
  constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
  constexpr Vec3 operator/(float s) const { return {x / s, y / s, z / s}; }
  Vec3& operator+=(Vec3 o) { return *this = *this + o; }
  Vec3& operator-=(Vec3 o) { return *this = *this - o; }
  Vec3& operator*=(float s) { return *this = *this * s; }
  constexpr bool operator==(const Vec3&) const = default;
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
  constexpr float LengthSquared() const { return x * x + y * y + z * z; }
  // Zero when the vector is too short to have a direction.
  Vec3 Normalized() const {
    float length = Length();
    return length > 1e-5f ? *this / length : Vec3{};
  }

  static constexpr Vec3 Up() { return {0, 1, 0}; }
  static constexpr Vec3 Right() { return {1, 0, 0}; }
  static constexpr Vec3 Forward() { return {0, 0, 1}; }
};

struct Vec4 {
  float x = 0, y = 0, z = 0, w = 0;
  constexpr bool operator==(const Vec4&) const = default;
};

constexpr Vec2 operator*(float s, Vec2 v) { return v * s; }
constexpr Vec3 operator*(float s, Vec3 v) { return v * s; }
constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vec3 Cross(Vec3 a, Vec3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }

constexpr float Clamp01(float value) { return value < 0 ? 0 : value > 1 ? 1 : value; }
constexpr float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
constexpr float Lerp(float a, float b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * Clamp01(t); }
constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * Clamp01(t); }
// Where `value` stands between a and b, as 0..1.
constexpr float InverseLerp(float a, float b, float value) {
  return a == b ? 0 : Clamp01((value - a) / (b - a));
}

// A rotation. `p * q` turns by q inside the frame that p has turned already.
struct Quat {
  float x = 0, y = 0, z = 0, w = 1;

  constexpr bool operator==(const Quat&) const = default;
  constexpr Quat operator*(Quat q) const {
    return {w * q.x + x * q.w + y * q.z - z * q.y, w * q.y + y * q.w + z * q.x - x * q.z,
            w * q.z + z * q.w + x * q.y - y * q.x, w * q.w - x * q.x - y * q.y - z * q.z};
  }
  constexpr Vec3 operator*(Vec3 v) const {
    Vec3 u{x, y, z};
    Vec3 t = Cross(u, v) * 2.0f;
    return v + t * w + Cross(u, t);
  }
  constexpr Quat Inverse() const { return {-x, -y, -z, w}; }
  Quat Normalized() const {
    float length = std::sqrt(x * x + y * y + z * z + w * w);
    return length > 1e-12f ? Quat{x / length, y / length, z / length, w / length} : Quat{};
  }

  static Quat AngleAxis(float degrees, Vec3 axis) {
    Vec3 a = axis.Normalized() * std::sin(degrees * kRadians * 0.5f);
    return {a.x, a.y, a.z, std::cos(degrees * kRadians * 0.5f)};
  }
  // Turns about y, then the turned x, then the turned z.
  static Quat Euler(float x, float y, float z) {
    return AngleAxis(y, Vec3::Up()) * AngleAxis(x, Vec3::Right()) * AngleAxis(z, Vec3::Forward());
  }
  static Quat Euler(Vec3 degrees) { return Euler(degrees.x, degrees.y, degrees.z); }
  // Local z points along `forward`, local y as near to `up` as it can.
  static Quat Look(Vec3 forward, Vec3 up = Vec3::Up());
  static Quat FromTo(Vec3 from, Vec3 to);
  // The angles that Euler() takes, each 0..360.
  Vec3 EulerAngles() const;
};

inline float Dot(Quat a, Quat b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
// Degrees between two rotations; 0 when they are nearly the same.
float Angle(Quat a, Quat b);
float Angle(Vec3 a, Vec3 b);
// From a to b about `axis`, -180..180.
float SignedAngle(Vec3 a, Vec3 b, Vec3 axis);
Quat Slerp(Quat a, Quat b, float t);  // the shorter way, t clamped
Quat SlerpUnclamped(Quat a, Quat b, float t);
Quat Nlerp(Quat a, Quat b, float t);

// Row-major 4 x 4 matrix for column vectors: m[row][column], translation in the last column.
struct Mat4 {
  float m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

  static Mat4 Pose(Vec3 position, Quat rotation, Vec3 scale = {1, 1, 1});
  Mat4 operator*(const Mat4& o) const;
  Vec3 Point(Vec3 p) const;      // affine
  Vec3 Direction(Vec3 d) const;  // without translation
  Vec4 operator*(Vec4 v) const;
  Mat4 Inverse() const;
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  constexpr bool operator==(const Color&) const = default;
  constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};
// As it is written on the web: Rgb(0xff8a2b).
constexpr Color Rgb(uint32_t hex, float alpha = 1) {
  return {static_cast<float>(hex >> 16 & 0xff) / 255, static_cast<float>(hex >> 8 & 0xff) / 255,
          static_cast<float>(hex & 0xff) / 255, alpha};
}
constexpr Color Lerp(Color a, Color b, float t) {
  t = Clamp01(t);
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

// A colour in four bytes, where there are thousands of them.
struct ByteColor {
  uint8_t r = 255, g = 255, b = 255, a = 255;

  constexpr ByteColor() = default;
  constexpr ByteColor(Color color) : ByteColor(color.r, color.g, color.b, color.a) {}
  constexpr ByteColor(float red, float green, float blue, float alpha)
      : r(ToByte(red)), g(ToByte(green)), b(ToByte(blue)), a(ToByte(alpha)) {}
  constexpr operator Color() const {
    constexpr float kWhole = 255;
    return {r / kWhole, g / kWhole, b / kWhole, a / kWhole};
  }
  static constexpr uint8_t ToByte(float share) { return static_cast<uint8_t>(Clamp01(share) * 255 + 0.5f); }
};

// An upright rectangle; y grows upwards.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  constexpr bool operator==(const Rect&) const = default;
  constexpr float Right() const { return x + width; }
  constexpr float Top() const { return y + height; }
  constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  constexpr Vec2 Size() const { return {width, height}; }
  constexpr bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < Right() && p.y < Top(); }
};

struct Bounds {
  Vec3 min{1e30f, 1e30f, 1e30f}, max{-1e30f, -1e30f, -1e30f};

  bool Empty() const { return min.x > max.x; }
  Vec3 Center() const { return (min + max) * 0.5f; }
  Vec3 Size() const { return max - min; }
  void Add(Vec3 p) {
    min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
    max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
  }
  void Join(const Bounds& other) {
    if (other.Empty()) return;
    Add(other.min);
    Add(other.max);
  }
  // From the nearest place inside; 0 for a point inside.
  float SquaredDistance(Vec3 p) const {
    Vec3 nearest{std::clamp(p.x, min.x, max.x), std::clamp(p.y, min.y, max.y), std::clamp(p.z, min.z, max.z)};
    return (p - nearest).LengthSquared();
  }
};

}  // namespace engine
