#pragma once

#include <cstdint>

namespace engine {

// The game's clocks. The engine writes them once a frame; the game sets `scale` and the limits.
struct Time {
  // 0 stops physics and scaled waits, above 1 is fast.
  static inline float scale = 1;
  // Length of a physics step in scaled seconds. 0 means no steps.
  static inline float fixedStep = 0.02f;
  // A frame never counts for more than this (scaled seconds).
  static inline float maximumDelta = 0.1f;

  static inline float delta = 0;          // scaled length of the frame; inside a physics step its length
  static inline float unscaledDelta = 0;  // real length of the frame, one second at most: a device may sleep
  static inline double now = 0;           // scaled seconds since start
  static inline double unscaledNow = 0;   // real seconds since start, as of this frame
  static inline double physicsNow = 0;    // scaled seconds simulated so far
  static inline int64_t frame = 0;
  // How far the frame stands between the last two physics steps, 0..1, for smooth display.
  static inline float stepFraction = 0;
  static inline bool inPhysicsStep = false;
};

}  // namespace engine
