#pragma once

#include <cstdint>
#include <span>

#include "engine/math/vector.h"

// The flat picture above (or inside) the 3D world: textured triangles in window pixels. The interface builds
// them; this draws them in few calls.
namespace engine {

// A texture by number; 0 is plain white. Also given by render textures, so that a page can show them.
using TextureId = uint32_t;

struct OverlayVertex {
  Vec2 position;   // window pixels, y up
  Vec2 uv;         // 0,0 = top left of the texture
  uint32_t color;  // 0xAABBGGRR
  float glow = 0;  // 1: adds its light to what lies behind instead of covering it
};

struct OverlayBatch {
  TextureId texture = 0;
  uint32_t firstIndex = 0, indexCount = 0;
  int depth = 0;  // of its canvas, for cameras that draw between canvases; never less than the one before
};

class Overlay {
 public:
  // An empty one. In headless mode textures are only counted.
  static TextureId MakeTexture(int width, int height);
  // Pixels are RGBA rows from the top.
  static void UpdateTexture(TextureId texture, int x, int y, int width, int height, const uint8_t* pixels);
  static void FreeTexture(TextureId texture);
  // Shown each frame until replaced. Later batches lie above earlier ones.
  static void Submit(std::span<const OverlayVertex> vertices, std::span<const uint32_t> indices,
                     std::span<const OverlayBatch> batches);
};

}  // namespace engine
