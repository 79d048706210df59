#pragma once

#include <cstdint>
#include <utility>

#include "engine/math/vector.h"
#include "engine/render/overlay.h"

namespace engine {

// A picture inside the atlas: its place as texture coordinates (0,0 = top left) and its size in pixels.
struct AtlasPicture {
  Vec2 uvMin, uvMax;
  int width = 0, height = 0;
};

// The one texture that holds every glyph, panel corner, icon and small picture of the interface, so that a
// whole page is drawn in a single call. When it is full it starts anew: `Version` changes and everybody draws
// again.
class Atlas {
 public:
  static TextureId Texture();
  static uint32_t Version();
  // Coverage (one byte a pixel, drawn white) or RGBA rows from the top.
  static AtlasPicture AddCoverage(int width, int height, const uint8_t* coverage, int stride);
  static AtlasPicture AddImage(int width, int height, const uint8_t* rgba);
  // The middle of a white spot.
  static Vec2 White();
  static void Clear();
};

// What somebody has drawn into the atlas, in a map of any kind, until the atlas starts anew.
template <class Map>
class AtlasPictures {
 public:
  // `draw` makes what isn't there.
  template <class Draw>
  const typename Map::mapped_type& Get(const typename Map::key_type& key, Draw draw) {
    ForgetOld();
    if (auto found = drawn_.find(key); found != drawn_.end()) return found->second;
    typename Map::mapped_type made = draw();
    ForgetOld();  // there may have been no room for it before
    return drawn_.emplace(key, std::move(made)).first->second;
  }

 private:
  void ForgetOld() {
    if (version_ != Atlas::Version()) drawn_.clear();
    version_ = Atlas::Version();
  }

  Map drawn_;
  uint32_t version_ = 0;
};

}  // namespace engine
