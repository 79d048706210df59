#pragma once

#include "engine/core/object.h"

namespace engine {

// Keeps taps from what has only just come under the finger: the second half of a double tap, or a tap at a
// page that closed meanwhile. They press nothing; drags go on.
class TapGuard {
 public:
  static void Raise();                           // something else lies on the screen from now on
  static void Raise(const Object& panel);        // this alone has come: a tap beside it counts
  static bool Keeps(const Object* underFinger);  // from being tapped now
  static bool IsUp() { return left_ > 0; }
  static void OnFrame();

 private:
  static inline float left_ = 0, panelLeft_ = 0;  // real seconds
  static inline Ref<const Object> panel_;
};

}  // namespace engine
