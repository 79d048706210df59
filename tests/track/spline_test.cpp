/*
 * Checks the geometry and the editing of a spline made of cubic curves. Its points are stored as
 * key, handle, handle, key, so n curves have 3n + 1 points, with one mode and one value per
 * metadata channel for each of the n + 1 keys. The parameter t runs from 0 to 1 over the whole
 * spline and gives each curve an equal share, whatever its length. The fixture supplies a straight
 * line and a quarter circle, whose lengths and positions can be worked out by hand.
 */
#include "game/race/track/spline.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/engine.h"

namespace game {
namespace {

class Spline : public testing::Test {
 protected:
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  QBSpline& spline = Object::Make("Spline").Add<QBSpline>();

  void Straight(float length) { spline.CreateInitial({1, 0, 0}, length); }
  // A quarter turn to the left: from +x to +z.
  void QuarterTurn(float radius) {
    // 0.5523 times the radius is the usual handle length for drawing a quarter circle with one
    // cubic curve; for radius 40 that makes 22.09.
    float handle = radius * 0.5523f;
    spline.points = {{0, 0, 0}, {handle, 0, 0}, {radius, 0, radius - handle}, {radius, 0, radius}};
    spline.modes.resize(2);
    // The points were written directly, so the stored length has to be brought up to date by hand.
    spline.RecalculateSplineDistance();
  }
};

TEST_F(Spline, ParametersBeyondTheEndsReadTheEnds) {
  Straight(10);
  spline.AddCurve();
  EXPECT_EQ(spline.GetPoint(-1), spline.GetPoint(0));
  EXPECT_EQ(spline.GetPoint(2), (Vec3{16, 0, 0}));
  // With two curves, t = 1 still belongs to the last one, which starts at point 3, and not to a
  // curve behind the end.
  EXPECT_EQ(spline.GetIndex(1), 3);
  // Only keys have a parameter of their own. Point 4 is a handle and gives 0; point 3 is the
  // middle one of three keys.
  EXPECT_EQ(spline.GetRelativePoint(4), 0);
  EXPECT_EQ(spline.GetRelativePoint(3), 0.5f);
}

TEST_F(Spline, BendsAsMuchAsItsCircle) {
  QuarterTurn(40);
  EXPECT_NEAR(spline.splineDistance, 40 * kPi / 2, 0.1f);
  // The result is the radius of the bend, not its inverse, so a straight line gives infinity.
  EXPECT_NEAR(spline.GetCurvature(0.5f), 40, 1);
  Straight(10);
  EXPECT_TRUE(std::isinf(spline.GetCurvature(0.5f)));
}

TEST_F(Spline, StandsWhereItsObjectStands) {
  Straight(10);
  spline.object().SetPose({5, 1, 0}, Quat::Euler(0, -90, 0));
  EXPECT_LT(Distance(spline.GetPoint(1), {5, 1, 10}), 1e-4f);
  EXPECT_LT(Distance(spline.GetDirection(0.5f), {0, 0, 1}), 1e-4f);
}

TEST_F(Spline, MeasuresAndDividesItself) {
  Straight(10);
  EXPECT_EQ(spline.CalculateSegmentDistance(0, 1, 5), 10);
  EXPECT_EQ(spline.CalculateSegmentDistance(0.2f, 0.2f, 5), 0);
  // A last argument of 1 yields no length, even over the whole spline.
  EXPECT_EQ(spline.CalculateSegmentDistance(0, 1, 1), 0);
  EXPECT_NEAR(spline.LengthAt(0.5f, 100), 5, 1e-3f);

  // Five pieces need six parameters, both ends included; 10 m in five pieces puts neighbours 2 m
  // apart.
  std::vector<float> even = spline.GetEvenlySpacedPoints(5, 0, 1, 100);
  ASSERT_EQ(even.size(), 6u);
  EXPECT_EQ(even.front(), 0);
  EXPECT_EQ(even.back(), 1);
  for (size_t i = 1; i < even.size(); ++i)
    EXPECT_NEAR(Distance(spline.GetPoint(even[i - 1]), spline.GetPoint(even[i])), 2, 0.05f);
}

TEST_F(Spline, FindsTheNearestPointSeenFromAbove) {
  QuarterTurn(40);
  Vec3 on = spline.GetPoint(0.3f);
  EXPECT_NEAR(spline.GetNearestPointOnSpline(on, 30), 0.3f, 0.01f);
  EXPECT_EQ(spline.GetNearestPointOnSpline2D(on, 30),
            spline.GetNearestPointOnSpline2D(on + Vec3{0, 50, 0}, 30));
}

TEST_F(Spline, BlendsItsChannels) {
  using Blend = QBSpline::MetadataChannel::BlendMode;
  Straight(10);
  spline.AddCurve();
  struct Case {
    Blend blend;
    float t, value;
  };
  // The keys lie at t = 0, 0.5 and 1. Step changes halfway between two keys, so 0.2 still reads 0
  // and 0.3 reads 10. Cubic swings past equal neighbours: at 0.75, between 10 and 10, the rise
  // from 0 before them lifts it to 10.625. A t of 5 reads the end.
  for (Case at : {Case{Blend::Step, 0.2f, 0}, Case{Blend::Step, 0.3f, 10}, Case{Blend::Linear, 0.125f, 2.5f},
                  Case{Blend::Cubic, 0.5f, 10}, Case{Blend::Cubic, 0.75f, 10.625f},
                  Case{Blend::Linear, 1, 10}, Case{Blend::Step, 5, 10}}) {
    spline.metadataChannels = {{"Tilt", at.blend, {0, 10, 10}}};
    EXPECT_NEAR(spline.GetMetadataValue("Tilt", at.t), at.value, 1e-4f)
        << static_cast<int>(at.blend) << " " << at.t;
  }
  // Names are compared with their case, and an unknown channel reads 0.
  EXPECT_EQ(spline.GetMetadataValue("tilt", 0.5f), 0);
}

TEST_F(Spline, KeyPointsTakeTheirHandlesAlong) {
  Straight(9);
  spline.AddCurve();  // keys at 0, 9 and 15
  spline.SetControlPointMode(3, BezierControlPointMode::Mirrored);
  spline.SetControlPoint(3, {9, 2, 0});
  EXPECT_EQ(spline.points[2].y, 2);
  EXPECT_EQ(spline.points[4].y, 2);
  // The handle is now (-1, -1, 0) away from the key at (9, 2, 0), so its partner goes to (1, 1, 0)
  // on the other side.
  spline.SetControlPoint(2, {8, 1, 0});
  EXPECT_EQ(spline.points[4], (Vec3{10, 3, 0}));  // the mirror of the handle that moved

  spline.SetControlPointMode(3, BezierControlPointMode::Free);
  spline.SetControlPoint(2, {8, 5, 0});
  EXPECT_EQ(spline.points[4], (Vec3{10, 3, 0}));
}

TEST_F(Spline, SplitsAndDeletesCurvesWithTheirValues) {
  Straight(10);
  spline.metadataChannels = {{"Width", QBSpline::MetadataChannel::BlendMode::Linear, {3, 4}}};
  // Splitting puts a key in the middle of the curve, and the key takes over the value of the one
  // before it, here 3.
  spline.AddCurve(0);
  ASSERT_EQ(spline.points.size(), 7u);
  EXPECT_EQ(spline.modes.size(), 3u);
  EXPECT_EQ(spline.metadataChannels[0].dataPoints, (std::vector<float>{3, 3, 4}));
  EXPECT_LT(Distance(spline.points[3], {5, 0, 0}), 1e-4f);

  spline.DeleteCurve(0);
  EXPECT_LT(Distance(spline.points[0], {5, 0, 0}), 1e-4f);
  EXPECT_EQ(spline.metadataChannels[0].dataPoints, (std::vector<float>{3, 4}));
}

TEST_F(Spline, StraightensKeysAndLetsTheRestFollow) {
  QuarterTurn(30);
  spline.AddCurve();
  spline.AddCurve();
  float tail = Distance(spline.points[6], spline.points[9]);
  // The first key stays at the origin, where the curve sets off along x, so the straightened keys
  // end up with z = 0.
  spline.StraightenPoints({0, 3, 6});
  for (int key : {3, 6}) EXPECT_NEAR(spline.points[static_cast<size_t>(key)].z, 0, 1e-3f);
  EXPECT_NEAR(Distance(spline.points[6], spline.points[9]), tail, 1e-3f);

  std::vector<Vec3> before = spline.points;
  // Point 0 is a key but 4 isn't, and one wrong index is enough for the whole call to change
  // nothing.
  spline.StraightenPoints({0, 4});  // a handle can't be straightened
  EXPECT_EQ(spline.points, before);
}

}  // namespace
}  // namespace game
