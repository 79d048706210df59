#pragma once

#include <vector>

#include "engine/math/vector.h"

namespace engine {

class Object;

// The screens as a whole.
class Ui {
 public:
  // Lays out at once what the next frame would: sizes and places are right afterwards.
  static void Layout();
  static void Layout(Object& branch);

  // Everything under a point of the window that takes touches, topmost first, as it was last drawn.
  static std::vector<Object*> Raycast(Vec2 pixel);
  // The topmost of them, and the depth of its canvas (Canvas::Depth); no object when there is none.
  struct Hit {
    Object* object = nullptr;
    int depth = 0;
  };
  static Hit Topmost(Vec2 pixel);
  static bool IsOverUi(Vec2 pixel) { return !Raycast(pixel).empty(); }

  // Switched off, no touch reaches any screen.
  static inline bool receivesTouches = true;

  // What the last frame cost, for benchmarks and tests.
  struct Work {
    int elements = 0, layouts = 0, drawnAnew = 0, drawCalls = 0;
    bool submitted = false;
  };
  static const Work& LastFrame();
  // Without a window nothing is drawn, unless a test wants it.
  static inline bool drawWhenHeadless = false;
};

}  // namespace engine
