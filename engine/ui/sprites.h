#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/render/pictures/picture.h"
#include "engine/ui/atlas.h"

namespace engine {

struct SpriteInfo {
  Vec2 size;    // natural size in canvas units
  Vec4 border;  // left, top, right, bottom: what stays unstretched when sliced, in the same units
  bool known = false;
};

// Pictures by name: icons drawn from the theme's paths, sharp at every size, or files
// content/sprites/NAME.png. A name with a slash is a path below content/: "pictures/bikes/hx125_ember".
// "gold@60" is the icon turned by 60 degrees about its upright axis, as a frame of a spinning coin.
class Sprites {
 public:
  static SpriteInfo Info(std::string_view name);
  // In the resolution that suits a rectangle of that many pixels.
  static AtlasPicture Picture(std::string_view name, Vec2 pixels);
  // An icon outside the atlas, for a texture; none when there is no icon of that name.
  static std::optional<engine::Picture> DrawAlone(std::string_view icon, int width, int height);
  static void SetBorder(std::string_view name, Vec4 border);
  // How often pictures from files are halved, while those in sight don't fit into the atlas otherwise.
  static inline int coarser = 0;
  // An icon in the manner of SVG paths, on a square of `box` units with y down.
  struct IconLayer {
    std::string path;
    float stroke = 0;  // 0: filled
    Color top, bottom;
    bool soft = false;  // fades from the icon's middle to its edge
  };
  static void DefineIcon(std::string_view name, Vec2 box, std::vector<IconLayer> layers);
};

}  // namespace engine
