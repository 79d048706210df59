/*
 * Plays the demo scene headless through a test driver: a button press sets the ball and the sign
 * moving, a drag scrolls the list, and no error may be logged meanwhile.
 */
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/ui/test_driver.h"

namespace engine {
namespace {

// The demo scene plays the same without a window.
TEST(Demo, FallsSwingsAndScrolls) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  int errors = Log::ErrorCount();
  Scenes::Load("Demo");
  TestDriver player(engine);
  player.Step(2);
  Vec3 sign = TestDriver::Get("Sign").Up();
  // The button is not part of the scrolled content, so its height is noted to show later that the
  // drag left it alone.
  float top = TestDriver::Get("Push").LocalPosition().y;
  player.Press("Push");
  EXPECT_TRUE(player.StepUntil([&] { return TestDriver::Get("Ball").Position().y < 0.5f; }, 5));
  EXPECT_GT(Angle(TestDriver::Get("Sign").Up(), sign), 20);
  EXPECT_NEAR(TestDriver::Get("Sign").ToWorld({0, 0.5f, 0}).y, 2, 0.05);  // still on its hinge
  Vec3 content = TestDriver::Get("Content").Position();
  player.Drag("Scroll", {0, 100});
  EXPECT_GT(TestDriver::Get("Content").Position().y, content.y);
  EXPECT_EQ(TestDriver::Get("Push").LocalPosition().y, top);
  EXPECT_EQ(Log::ErrorCount(), errors);
}

}  // namespace
}  // namespace engine
