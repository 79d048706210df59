/*
 * Works out rotations as quaternions, angles between directions, and 4 x 4 matrices. The inverse
 * trigonometric functions go through angles.h, so that their results are rounded the same way
 * everywhere. Matrices are stored as m[row][column] and multiply column vectors, with the position
 * in the last column. Angles are given in degrees, and the quaternion functions treat q and -q as
 * the same rotation.
 */
#include "engine/math/vector.h"

#include "engine/math/angles.h"

namespace engine {

Quat Quat::Look(Vec3 forward, Vec3 up) {
  Vec3 z = forward.Normalized();
  // Without a direction there is nothing to look along, so the default Quat comes back.
  if (z == Vec3{}) return {};
  Vec3 x = Cross(up, z).Normalized();
  // `up` is zero or parallel to the view. Another helper axis takes its place, and Forward is used
  // when z itself is nearly vertical.
  if (x == Vec3{}) x = Cross(std::abs(z.y) < 0.99f ? Vec3::Up() : Vec3::Forward(), z).Normalized();
  Vec3 y = Cross(z, x);
  // From the rotation matrix with columns x, y, z.
  float trace = x.x + y.y + z.z;
  // Each branch divides by four times a component that is not small, which keeps the rounding
  // error low. Without a turn the trace is 3, s is 4 and w is 1.
  if (trace > 0) {
    float s = std::sqrt(trace + 1) * 2;
    return {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
  }
  // w may be near 0 here, so the largest diagonal entry picks x, y or z as the divisor instead.
  if (x.x > y.y && x.x > z.z) {
    float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
    return {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
  }
  if (y.y > z.z) {
    float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
    return {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
  }
  float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
  return {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
}

Quat Quat::FromTo(Vec3 from, Vec3 to) {
  from = from.Normalized();
  to = to.Normalized();
  float dot = Dot(from, to);
  // Opposite directions: the cross product and 1 + dot both vanish, so the formula below would
  // have nothing to normalize. Any axis at right angles to `from` will do for the half turn.
  if (dot < -0.999999f) {
    Vec3 axis = Cross(Vec3::Right(), from);
    if (axis.Length() < 1e-3f) axis = Cross(Vec3::Up(), from);
    return AngleAxis(180, axis);
  }
  Vec3 axis = Cross(from, to);
  // Normalizing halves the angle without trigonometry. At 90 degrees the axis has length 1 and w
  // is 1; both become 0.7071, the sine and cosine of 45 degrees.
  return Quat{axis.x, axis.y, axis.z, 1 + dot}.Normalized();
}

Vec3 Quat::EulerAngles() const {
  Vec3 forward = *this * Vec3::Forward();
  // Rounding can push the sine slightly beyond 1, where the arc sine would be NaN.
  float pitch = ArcSine(std::clamp(-forward.y, -1.0f, 1.0f));
  float yaw, roll;
  // Looking straight up or down, yaw and roll turn about the same line and can't be told apart, so
  // yaw takes the whole turn.
  if (std::abs(forward.y) > 0.99999f) {
    Vec3 right = *this * Vec3::Right();
    yaw = ArcTangent(-right.z, right.x);
    roll = 0;
  } else {
    yaw = ArcTangent(forward.x, forward.z);
    Vec3 right = *this * Vec3::Right();
    Vec3 up = *this * Vec3::Up();
    // Both heights carry the cosine of the pitch as a factor, which cancels out and leaves the
    // roll.
    roll = ArcTangent(right.y, up.y);
  }
  auto positive = [](float radians) {
    float degrees = radians * kDegrees;
    // -90 becomes 270.
    return degrees < 0 ? degrees + 360 : degrees;
  };
  return {positive(pitch), positive(yaw), positive(roll)};
}

float Angle(Quat a, Quat b) {
  float dot = std::min(std::abs(Dot(a, b)), 1.0f);
  // Close to 1 the arc cosine mostly magnifies rounding, so rotations less than about 0.16 degrees
  // apart count as equal.
  return dot > 0.999999f ? 0 : ArcCosine(dot) * 2 * kDegrees;
}

float Angle(Vec3 a, Vec3 b) {
  float lengths = std::sqrt(a.LengthSquared() * b.LengthSquared());
  // A vector of no length has no direction; 0 instead of a division by zero.
  return lengths < 1e-15f ? 0 : ArcCosine(std::clamp(Dot(a, b) / lengths, -1.0f, 1.0f)) * kDegrees;
}

float SignedAngle(Vec3 a, Vec3 b, Vec3 axis) {
  float angle = Angle(a, b);
  // With axis (0, 0, 1) the angle from (1, 0, 0) to (0, 1, 0) is 90, with (0, 0, -1) it is -90. An
  // axis at right angles to the cross product leaves it positive.
  return Dot(axis, Cross(a, b)) < 0 ? -angle : angle;
}

Quat SlerpUnclamped(Quat a, Quat b, float t) {
  float dot = Dot(a, b);
  if (dot < 0) {
    // The same rotation with the other sign, so that the way taken is the shorter one.
    b = {-b.x, -b.y, -b.z, -b.w};
    dot = -dot;
  }
  float u = 1 - t, v = t;
  // Nearer than this the sine approaches 0 and dividing by it would be inexact; the plain linear
  // weights are close enough once normalized.
  if (dot < 0.9995f) {
    float angle = ArcCosine(dot), sine = std::sin(angle);
    u = std::sin(angle * (1 - t)) / sine;
    v = std::sin(angle * t) / sine;
  }
  return Quat{a.x * u + b.x * v, a.y * u + b.y * v, a.z * u + b.z * v, a.w * u + b.w * v}.Normalized();
}

Quat Slerp(Quat a, Quat b, float t) { return SlerpUnclamped(a, b, Clamp01(t)); }

// Cheaper than Slerp and on the same path, but not at an even speed. The sign in `s` takes the
// shorter way, as the flipped `b` does there.
Quat Nlerp(Quat a, Quat b, float t) {
  t = Clamp01(t);
  float s = Dot(a, b) < 0 ? -t : t;
  float u = 1 - t;
  return Quat{a.x * u + b.x * s, a.y * u + b.y * s, a.z * u + b.z * s, a.w * u + b.w * s}.Normalized();
}

Mat4 Mat4::Pose(Vec3 position, Quat q, Vec3 scale) {
  Vec3 x = q * Vec3{scale.x, 0, 0}, y = q * Vec3{0, scale.y, 0}, z = q * Vec3{0, 0, scale.z};
  Mat4 result;
  // The columns are the turned axes, each already scaled, and then the position: scaling comes
  // first, then turning, then moving.
  float rows[3][4] = {{x.x, y.x, z.x, position.x}, {x.y, y.y, z.y, position.y}, {x.z, y.z, z.z, position.z}};
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 4; ++column) result.m[row][column] = rows[row][column];
  return result;
}

// The product applies `o` first and then this matrix.
Mat4 Mat4::operator*(const Mat4& o) const {
  Mat4 result;
  for (int row = 0; row < 4; ++row)
    for (int column = 0; column < 4; ++column) {
      float sum = 0;
      for (int i = 0; i < 4; ++i) sum += m[row][i] * o.m[i][column];
      result.m[row][column] = sum;
    }
  return result;
}

// Takes the fourth row as 0, 0, 0, 1 and does not divide by w, so projections need the Vec4
// operator instead.
Vec3 Mat4::Point(Vec3 p) const {
  return {m[0][0] * p.x + m[0][1] * p.y + m[0][2] * p.z + m[0][3],
          m[1][0] * p.x + m[1][1] * p.y + m[1][2] * p.z + m[1][3],
          m[2][0] * p.x + m[2][1] * p.y + m[2][2] * p.z + m[2][3]};
}

// Leaves out the position, but scaling stays in, so the length can change.
Vec3 Mat4::Direction(Vec3 d) const {
  return {m[0][0] * d.x + m[0][1] * d.y + m[0][2] * d.z, m[1][0] * d.x + m[1][1] * d.y + m[1][2] * d.z,
          m[2][0] * d.x + m[2][1] * d.y + m[2][2] * d.z};
}

Vec4 Mat4::operator*(Vec4 v) const {
  float r[4];
  for (int row = 0; row < 4; ++row)
    r[row] = m[row][0] * v.x + m[row][1] * v.y + m[row][2] * v.z + m[row][3] * v.w;
  return {r[0], r[1], r[2], r[3]};
}

Mat4 Mat4::Inverse() const {
  // Gauss-Jordan with row exchange; a singular matrix gives identity.
  float a[4][8];
  for (int row = 0; row < 4; ++row)
    for (int column = 0; column < 4; ++column) {
      a[row][column] = m[row][column];
      a[row][column + 4] = row == column ? 1.0f : 0.0f;
    }
  for (int i = 0; i < 4; ++i) {
    // The largest entry left in the column becomes the divisor, which avoids dividing by 0 and
    // keeps rounding errors small.
    int pivot = i;
    for (int row = i + 1; row < 4; ++row)
      if (std::abs(a[row][i]) > std::abs(a[pivot][i])) pivot = row;
    if (std::abs(a[pivot][i]) < 1e-20f) return {};
    if (pivot != i) std::swap_ranges(a[i], a[i] + 8, a[pivot]);
    float inverse = 1 / a[i][i];
    for (float& value : a[i]) value *= inverse;
    // Clears column i in the rows above as well as below, so no back substitution is needed
    // afterwards.
    for (int row = 0; row < 4; ++row) {
      if (row == i) continue;
      float factor = a[row][i];
      if (factor == 0) continue;
      for (int column = 0; column < 8; ++column) a[row][column] -= factor * a[i][column];
    }
  }
  Mat4 result;
  for (int row = 0; row < 4; ++row)
    for (int column = 0; column < 4; ++column) result.m[row][column] = a[row][column + 4];
  return result;
}

}  // namespace engine
