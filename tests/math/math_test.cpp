#include <gtest/gtest.h>

#include "engine/math/curve.h"
#include "engine/math/numbers.h"
#include "engine/math/vector.h"

namespace engine {
namespace {

void ExpectNear(Vec3 a, Vec3 b, float tolerance = 1e-4f) {
  EXPECT_LT(Distance(a, b), tolerance)
      << a.x << " " << a.y << " " << a.z << " / " << b.x << " " << b.y << " " << b.z;
}

TEST(Rotations, TurnTheWayTheGameExpects) {
  ExpectNear(Quat::Euler(0, 0, 90) * Vec3::Right(), Vec3::Up());     // lifts the nose
  ExpectNear(Quat::Euler(90, 0, 0) * Vec3::Forward(), -Vec3::Up());  // tilts the sun down
  ExpectNear(Quat::Euler(0, 90, 0) * Vec3::Forward(), Vec3::Right());
  for (Vec3 angles : {Vec3{10, 200, 30}, Vec3{300, 5, 350}, Vec3{0, 180, 0}})
    ExpectNear(Quat::Euler(angles).EulerAngles(), angles, 0.01f);
  Quat look = Quat::Look({1, 1, 0});
  ExpectNear(look * Vec3::Forward(), Vec3{1, 1, 0}.Normalized());
  EXPECT_GT((look * Vec3::Up()).y, 0.7f);
  ExpectNear(Quat::Look({0, 1, 0}) * Vec3::Forward(), {0, 1, 0});
  EXPECT_NEAR(SignedAngle({1, 0, 0}, {0, 1, 0}, {0, 0, 1}), 90, 1e-3);
}

TEST(Matrices, InverseUndoes) {
  Mat4 pose = Mat4::Pose({1, 2, 3}, Quat::Euler(10, 20, 30), {2, 1, 0.5f});
  ExpectNear(pose.Inverse().Point(pose.Point({4, 5, 6})), {4, 5, 6});
}

TEST(Numbers, RoundHalvesToEvenAndDampWithoutOvershoot) {
  EXPECT_EQ(RoundToInt(2.5), 2);
  EXPECT_EQ(RoundToInt(3.5), 4);
  float value = 0, velocity = 0;
  for (int i = 0; i < 200; ++i) {
    value = SmoothDamp(value, 10, velocity, 0.2f, 0.02f);
    EXPECT_LE(value, 10);
  }
  EXPECT_NEAR(value, 10, 0.01);
  EXPECT_NEAR(DeltaAngle(350, 10), 20, 1e-4);
  for (int i = 0; i < 100; ++i) {
    int number = Random::Range(2, 4);
    EXPECT_TRUE(number == 2 || number == 3);
  }
}

TEST(Curves, HoldTheirEndsAndFollowTangents) {
  Curve curve;
  EXPECT_EQ(curve.Evaluate(1), 0);
  ASSERT_TRUE(ParseText("0 1, 1 3, 2 0", curve));
  EXPECT_FLOAT_EQ(curve.Evaluate(-5), 1);
  EXPECT_FLOAT_EQ(curve.Evaluate(0.5f), 2);
  EXPECT_FLOAT_EQ(curve.Evaluate(9), 0);
  Curve smooth({{0, 0, 0, 0}, {1, 1, 0, 0}});
  EXPECT_NEAR(smooth.Evaluate(0.25f), 0.15625f, 1e-5);
  EXPECT_FALSE(ParseText("0 1, x", curve));
}

}  // namespace
}  // namespace engine
