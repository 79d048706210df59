#pragma once

#include <memory>
#include <string>

#include "engine/ui/graphic.h"

namespace engine {

class Texture;

enum class ImageType { Simple, Sliced, Filled };
ENUM_NAMES(ImageType, Simple, Sliced, Filled)
enum class FillMethod { Horizontal, Vertical, Radial };
ENUM_NAMES(FillMethod, Horizontal, Vertical, Radial)

// A picture, a panel or a plain coloured rectangle: `sprite` names an icon or a file, `style` a look of the
// theme (the attribute style="panel" of an object does the same); without either it is a rectangle of one
// colour.
class Image : public Graphic {
 public:
  FIELDS_OF(Image, Graphic, sprite, overrideSprite, style, type, fillMethod, fillAmount, fillReversed,
            preserveAspect)
  std::string sprite;
  std::string overrideSprite;  // shown instead while it is set
  std::string style;
  ImageType type = ImageType::Simple;
  FillMethod fillMethod = FillMethod::Horizontal;
  float fillAmount = 1;       // of filled images: 0 shows nothing, 1 everything
  bool fillReversed = false;  // from the right, from the top, counter-clockwise
  bool preserveAspect = false;

  float press = 0;  // 0..1, how far a button with this face is held down

  Vec2 PreferredSize(float width) override;
  uint64_t LayoutLook() const override;

 protected:
  uint64_t Look() const override;
  void Build(FlatMesh& mesh, Vec2 size, float scale) override;

 private:
  const std::string& Shown() const { return overrideSprite.empty() ? sprite : overrideSprite; }
};

// How a picture of another shape goes into a rectangle: distorted, whole, or cut at two sides.
enum class PictureFit { Stretch, Contain, Cover };
ENUM_NAMES(PictureFit, Stretch, Contain, Cover)

// A texture that does not live in the atlas: a render texture, a picture from the web, a large one of the
// game's own.
class RawImage : public Graphic {
 public:
  FIELDS_OF(RawImage, Graphic, texture, picture, fit, uv, radius)
  TextureId texture = 0;
  std::string picture;  // a file below content/, read when it is first seen; "": what Show was given
  PictureFit fit = PictureFit::Stretch;
  Vec4 uv{0, 0, 1, 1};  // left, top, right, bottom
  float radius = 0;     // rounded corners

  // Shows a texture and keeps it alive; null shows plain white.
  void Show(std::shared_ptr<engine::Texture> shown);

 protected:
  uint64_t Look() const override;
  void Build(FlatMesh& mesh, Vec2 size, float scale) override;
  TextureId Texture() const override { return texture; }

 private:
  friend class UiSystem;
  void LoadPicture();

  std::shared_ptr<engine::Texture> shown_;
  std::string loaded_;
};

}  // namespace engine
