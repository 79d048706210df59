#pragma once

#include "engine/math/vector.h"

struct SDL_Window;

namespace engine {

// The window's drawing area in pixels; without a window the size that the engine's options ask for.
class Screen {
 public:
  static int Width();
  static int Height();
  static Vec2 Size() { return {static_cast<float>(Width()), static_cast<float>(Height())}; }
  // The part that no camera hole or rounded corner covers. The whole area on desktops.
  static Rect SafeArea();
  // Acts from the next frame on; a person can resize the window too, so read the size each frame.
  static void Resize(int width, int height);

  static void Raise();  // in front of the other windows

  static SDL_Window* Window();  // null in headless mode
};

}  // namespace engine
