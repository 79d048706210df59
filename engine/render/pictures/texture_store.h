#pragma once

#include <OgreTexture.h>
#include <OgreTextureUnitState.h>

#include <cstdint>

#include "engine/render/overlay.h"
#include "engine/render/pictures/texture.h"

namespace engine {

// Inside this room only: what stands behind a TextureId. Without a window sizes and numbers work, pixels are
// dropped.
struct TextureSlot {
  int width = 0, height = 0;
  bool used = false, smooth = true, repeat = false, mipmaps = false, cube = false;
  bool depth = false;  // a shadow map: reading it compares
  Ogre::TexturePtr gpu;
};

class TextureStore {
 public:
  static TextureId Add(const TextureSlot& description, const Picture& picture = {});
  // Something that cameras draw into.
  static TextureId AddTarget(int width, int height, bool cube = false, bool smooth = true);
  // Keeps distances from the sun instead of colours; twice as wide as high.
  static TextureId AddShadowMap(int size);
  static void Free(TextureId id);
  // The white texture when there is none of that id.
  static const TextureSlot& At(TextureId id);
  static Ogre::SamplerPtr SamplerOf(const TextureSlot& slot);
  static int Count();  // living textures, for tests and debug views
  static void Close();
};

std::shared_ptr<Texture> MakeShadowMap(int size);

}  // namespace engine
