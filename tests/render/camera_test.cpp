/*
 * Checks the way from world to screen and back, what the view frustum lets through, and which
 * camera is the main one. The window is 400 by 800, narrower than 9:16, and several expected
 * numbers follow from that. Cameras are made through MakeCamera and register themselves, so Main
 * and All find them without being told.
 */
#include "engine/render/camera.h"

#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"

using namespace engine;

namespace {

struct CameraTest : testing::Test {
  Engine engine{{.headless = true, .width = 400, .height = 800, .content = CONTENT_DIR}};
  Camera& MakeCamera(Vec3 position, Quat rotation) {
    Camera& camera = Object::Make("Camera").Add<Camera>();
    camera.object().SetPose(position, rotation);
    return camera;
  }
};

void ExpectNear(Vec3 a, Vec3 b, float tolerance) {
  EXPECT_NEAR(a.x, b.x, tolerance);
  EXPECT_NEAR(a.y, b.y, tolerance);
  EXPECT_NEAR(a.z, b.z, tolerance);
}

TEST_F(CameraTest, TheWorldIsLeftHandedOnTheScreen) {
  Camera& camera = MakeCamera({0, 2, -10}, Quat{});
  // The point straight ahead lands in the middle of the window, and z is its distance from the
  // camera.
  ExpectNear(camera.WorldToScreen({0, 2, 0}), {200, 400, 10}, 0.01f);
  Vec3 rightAndUp = camera.WorldToScreen({1, 3, 0});
  EXPECT_GT(rightAndUp.x, 200);
  EXPECT_GT(rightAndUp.y, 400);
  EXPECT_LT(camera.WorldToScreen({0, 2, -20}).z, 0) << "behind the camera";
  // The field of view is vertical for a window of 9:16. In this longer one its sides stay where they are.
  float side = 10 * std::tan(30 * kRadians) * 9 / 16;
  // Ten metres away half the width is 10 * tan(30°) * 9 / 16, about 3.25, which falls on the right
  // edge. The window is twice as high as wide, so the top edge lies 6.5 above the camera's height
  // of 2.
  EXPECT_NEAR(camera.WorldToScreen({side, 2, 0}).x, 400, 0.05f);
  EXPECT_NEAR(camera.WorldToScreen({0, 2 + side * 2, 0}).y, 800, 0.05f);
  camera.target = RenderTexture::Make(400, 800);
  EXPECT_NEAR(camera.WorldToScreen({side, 2, 0}).x, 400, 0.05f) << "a still of the window shows the same";
}

TEST_F(CameraTest, RaysGoBackToWhatTheScreenShows) {
  Camera& camera = MakeCamera({3, 2, -10}, Quat::Euler(10, 30, 5));
  // Zero means perspective, any other size here a parallel view.
  for (float orthographicSize : {0.0f, 6.0f}) {
    camera.orthographicSize = orthographicSize;
    Vec3 point = camera.object().ToWorld({1, -2, 9});
    Vec3 screen = camera.WorldToScreen(point);
    Ray ray = camera.ScreenRay({screen.x, screen.y});
    // The dot product is the distance along the ray to the spot nearest the point, provided the
    // direction has length one. Only a ray through the point gives the point back.
    ExpectNear(ray.At(Dot(point - ray.origin, ray.direction)), point, 0.001f);
  }
}

TEST_F(CameraTest, TheFrustumLeavesOutWhatCannotBeSeen) {
  Camera& camera = MakeCamera({0, 0, 0}, Quat::Euler(0, 90, 0));  // looks along +x
  Frustum frustum = camera.ViewFrustum();
  auto box = [](Vec3 center) { return Bounds{center - Vec3{1, 1, 1}, center + Vec3{1, 1, 1}}; };
  EXPECT_TRUE(frustum.Touches(box({20, 0, 0})));
  EXPECT_FALSE(frustum.Touches(box({-20, 0, 0})));
  // At x = 20 the view reaches about 6.5 to either side. This box starts at 14; the next one spans
  // 5 to 7 and crosses the edge.
  EXPECT_FALSE(frustum.Touches(box({20, 0, 15})));
  EXPECT_TRUE(frustum.Touches(box({20, 0, 6}))) << "half inside";
  EXPECT_FALSE(frustum.Touches(box({1100, 0, 0}))) << "beyond the far plane";

  // A shadow on its way to the right.
  EXPECT_TRUE(frustum.ReachedBy({0, 0, -15}).Touches(box({20, 0, 15})));
  // The sweep works in one direction only: from 15 the box comes to 0, in full view, but from -15
  // it goes on to -30.
  EXPECT_FALSE(frustum.ReachedBy({0, 0, -15}).Touches(box({20, 0, -15})));
  // The same places, told from inside a thing that stands there and has turned.
  Mat4 pose = Mat4::Pose({20, 0, 0}, Quat::Euler(0, 90, 0));
  EXPECT_TRUE(frustum.Within(pose).Touches(box({0, 0, 0})));
  // The thing is turned by 90 degrees, so its own x runs sideways out of view, while its z runs on
  // along the view to x = 35.
  EXPECT_FALSE(frustum.Within(pose).Touches(box({15, 0, 0})));
  EXPECT_TRUE(frustum.Within(pose).Touches(box({0, 0, 15})));
}

TEST_F(CameraTest, TheMainCameraIsTheTaggedOneThatIsActive) {
  Camera& first = MakeCamera({}, {});
  Camera& tagged = MakeCamera({}, {});
  EXPECT_EQ(Camera::Main(), &first);
  tagged.object().tag = "MainCamera";
  EXPECT_EQ(Camera::Main(), &tagged);
  tagged.SetEnabled(false);
  EXPECT_EQ(Camera::Main(), &first);
  // All sorts by this order, so the camera made first now comes second.
  first.order = 5;
  tagged.SetEnabled(true);
  EXPECT_EQ(Camera::All(), (std::vector<Camera*>{&tagged, &first}));
}

}  // namespace
