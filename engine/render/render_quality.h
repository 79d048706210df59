#pragma once

#include <string>

namespace engine {

// What the picture may cost. The game's detail levels choose a preset; it acts from the next frame on.
struct RenderQuality {
  // 0 cheapest .. 4 richest; 5 is 4 with finer shadows over a shorter distance, for things seen from close
  // up.
  static void UsePreset(int preset);

  static inline bool shadows = true;
  static inline int shadowMapSize = 1024;  // pixels across
  static inline float shadowDistanceScale = 1;
  static inline bool effects = true;      // CameraEffects
  static inline float supersampling = 1;  // pixels drawn for each one shown, each way: smooth edges
  static inline float distanceScale = 1;  // multiplies the distances at which things change or vanish
  static inline float foliageScale = 1;   // the same for grass; 0 = none
  // The same for shapes that change within 30 m, such as bikes and riders; not while the game shows them off.
  static inline float closeDetailScale = 1;
  static inline bool showsOff = true;
  static inline int shaderDetail = 500;  // shaders have versions for 200, 300 and 500

  // "llvmpipe" where the processor draws; "" without a window.
  static std::string GraphicsCard();
};

}  // namespace engine
