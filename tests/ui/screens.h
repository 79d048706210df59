/*
 * A headless engine with one empty canvas for tests of the interface, plus helpers that place
 * rectangles on it and send touches through the input, followed by the frames that deal with them.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/test_driver.h"

namespace engine {

// A screen of 480 x 854 pixels, so that pixels are canvas units.
class Screens : public testing::Test {
 protected:
  // Declared above the driver and the screen because both depend on it; it is therefore also
  // destroyed after them.
  Engine engine{{.headless = true, .width = 480, .height = 854, .content = CONTENT_DIR}};
  TestDriver player{engine};
  Object& screen = Object::Make("Screen");
  void SetUp() override { screen.Add<Canvas>(); }

  // Without a size the rectangle stays as UiRect::Of made it; with one it is centred on its
  // parent.
  UiRect& Add(const std::string& name, Object& parent, Vec2 size = {}) {
    UiRect& rect = UiRect::Of(Object::Make(name, &parent));
    if (size != Vec2{}) {
      rect.anchorMin = rect.anchorMax = {0.5f, 0.5f};
      rect.size = size;
      rect.position = {};
    }
    return rect;
  }
  void Finger(TouchPhase phase, Vec2 pixel, int frames = 1) {
    Input::InjectTouch(0, phase, pixel);
    player.Step(frames);
  }
};

}  // namespace engine
