/*
 * Turns images into polygons. Image draws a sprite, a theme style or a plain rectangle in full and
 * then cuts away what a partial fill hides; RawImage draws its own texture, with rounded corners
 * if asked. The Look methods hash the fields that shape the result, so a new field that affects
 * drawing belongs there too.
 */
#include "engine/ui/image.h"

#include <algorithm>
#include <cmath>

#include "engine/render/pictures/texture.h"
#include "engine/ui/sprites.h"
#include "engine/ui/theme.h"

namespace engine {

COMPONENT(Image);
COMPONENT(RawImage);

uint64_t Image::Look() const {
  LookHash look;
  // Each value has its own bits: Filled, Radial and reversed give 2 + 512 + 65536.
  look.Add(Shown()).Add(style).Add(uint64_t(type) | uint64_t(fillMethod) << 8 | uint64_t(fillReversed) << 16 |
                                   uint64_t(preserveAspect) << 17);
  return look.Add(fillAmount).Add(press).value;
}

uint64_t Image::LayoutLook() const { return LookHash().Add(Shown()).value; }

Vec2 Image::PreferredSize(float) { return Shown().empty() ? Vec2{} : Sprites::Info(Shown()).size; }

void Image::Build(FlatMesh& mesh, Vec2 size, float scale) {
  Color tint = Tint();
  if (type == ImageType::Filled && fillAmount <= 0) return;
  const std::string& shown = Shown();
  if (!shown.empty()) {
    Rect place{0, 0, size.x, size.y};
    SpriteInfo info = Sprites::Info(shown);
    if (preserveAspect && info.size.x > 0 && info.size.y > 0) {
      // A 100x50 sprite in 200x200 pixels gets min(2, 4) = 2, so it covers 200x100 and starts at
      // height 50.
      float fit = std::min(size.x / info.size.x, size.y / info.size.y);
      Vec2 fitted{std::round(info.size.x * fit), std::round(info.size.y * fit)};
      place = {std::floor((size.x - fitted.x) / 2), std::floor((size.y - fitted.y) / 2), fitted.x, fitted.y};
    }
    bool sliced = type == ImageType::Sliced && info.border != Vec4{};
    // Sliced corners keep their size, so that picture is asked for at its natural size, others at
    // the size they fill.
    AtlasPicture picture = Sprites::Picture(shown, sliced ? info.size * scale : place.Size());
    if (sliced && picture.width) {
      auto times = [&](float factor) {
        const Vec4& b = info.border;
        return Vec4{b.x * factor, b.y * factor, b.z * factor, b.w * factor};
      };
      // The border is needed twice: 10 units of a 40 unit sprite are 20 pixels in a picture 80
      // wide, but 15 on the screen at scale 1.5.
      mesh.Sliced(place, picture, times(float(picture.width) / info.size.x), times(scale), tint, tint);
    } else if (picture.width) {
      mesh.Quad(place, picture, tint);
    }
  } else if (const PanelLook* look = style.empty() ? nullptr : Theme::Look(style)) {
    look->Draw(mesh, size, scale, tint, press);
  } else {
    mesh.Quad({0, 0, size.x, size.y}, Atlas::White(), Atlas::White(), tint, tint);
  }
  if (type != ImageType::Filled || fillAmount >= 1) return;

  if (fillMethod == FillMethod::Horizontal) {
    // Cut keeps normal * point >= distance. A quarter of 200 pixels gives -x >= -50, the left 50;
    // reversed, x >= 150.
    mesh.Cut({fillReversed ? 1.0f : -1.0f, 0},
             fillReversed ? size.x * (1 - fillAmount) : -size.x * fillAmount);
  } else if (fillMethod == FillMethod::Vertical) {
    mesh.Cut({0, fillReversed ? 1.0f : -1.0f},
             fillReversed ? size.y * (1 - fillAmount) : -size.y * fillAmount);
  } else {
    // A pie from the top: its first half is cut by a line through the middle, its second half added when
    // needed.
    float turn = fillReversed ? -1.0f : 1.0f, angle = fillAmount * 2 * kPi;
    Vec2 middle = size * 0.5f, first{turn, 0};
    // At a quarter, clockwise, the edge is {0, 1}: with the right half already kept, the upper
    // right quarter remains.
    Vec2 edge{-std::cos(angle) * turn, std::sin(angle)};  // points into the part that stays
    // Copied before the first cut, since both halves start from the whole mesh.
    FlatMesh second = mesh;
    mesh.Cut(first, Dot(first, middle));
    if (fillAmount < 0.5f) {
      mesh.Cut(edge, Dot(edge, middle));
      return;
    }
    second.Cut(-first, Dot(-first, middle));
    second.Cut(edge, Dot(edge, middle));
    mesh.vertices.insert(mesh.vertices.end(), second.vertices.begin(), second.vertices.end());
    mesh.corners.insert(mesh.corners.end(), second.corners.begin(), second.corners.end());
  }
}

void RawImage::Show(std::shared_ptr<engine::Texture> shown) {
  texture = shown ? shown->Id() : 0;
  shown_ = std::move(shown);
  // Equal names tell LoadPicture that there is nothing to load, so it leaves this texture in
  // place.
  picture = loaded_ = "";
}

void RawImage::LoadPicture() {
  if (picture == loaded_) return;
  // Show clears `picture`, hence the copy. Both names are set afterwards even if loading failed,
  // so the file isn't tried again until the name changes.
  std::string wanted = picture;
  Show(wanted.empty() ? nullptr : engine::Texture::Load(wanted));
  picture = loaded_ = wanted;
}

uint64_t RawImage::Look() const {
  return LookHash()
      .Add(uint64_t(texture) << 2 | uint64_t(fit))
      .Add(Vec2{uv.x, uv.y})
      .Add(Vec2{uv.z, uv.w})
      .Add(radius)
      .value;
}

namespace {

void DrawRounded(FlatMesh& mesh, Vec2 size, float corner, Vec4 uv, Color tint) {
  if (corner < 0.5f) {
    mesh.Quad({0, 0, size.x, size.y}, {uv.x, uv.y}, {uv.z, uv.w}, tint, tint);
    return;
  }
  // Bands of a rounded rectangle.
  constexpr int kSteps = 8;
  // How far the edge lies inside at a height above the corner's centre: for corner 10 and height 6
  // it is 10 - 8 = 2.
  auto inset = [corner](float height) {
    return corner - std::sqrt(std::max(0.0f, corner * corner - height * height));
  };
  auto band = [&](float low, float high, float insetLow, float insetHigh) {
    Vec2 places[4] = {
        {insetLow, low}, {insetHigh, high}, {size.x - insetHigh, high}, {size.x - insetLow, low}};
    for (Vec2 place : places) {
      // Mesh heights count from the bottom, texture rows from the top.
      Vec2 part{place.x / size.x, 1 - place.y / size.y};
      mesh.vertices.push_back(
          {place, {uv.x + (uv.z - uv.x) * part.x, uv.y + (uv.w - uv.y) * part.y}, PackColor(tint)});
    }
    mesh.corners.push_back(4);
  };
  // Equal angles make the bands thinnest at the top and bottom, where the edge turns fastest. Each
  // step adds a band below and its mirror image above.
  for (int i = 0; i < kSteps; ++i) {
    float from = corner * std::cos(kPi / 2 * float(i) / kSteps),
          to = corner * std::cos(kPi / 2 * float(i + 1) / kSteps);
    band(corner - from, corner - to, inset(from), inset(to));
    band(size.y - corner + to, size.y - corner + from, inset(to), inset(from));
  }
  band(corner, size.y - corner, 0, 0);
}

}  // namespace

void RawImage::Build(FlatMesh& mesh, Vec2 size, float scale) {
  if (!picture.empty() && !shown_) return;  // a missing file leaves a gap, not a white box
  Vec2 drawn = size;
  Vec4 part = uv;
  if (shown_ && fit != PictureFit::Stretch) {
    Vec2 span{uv.z - uv.x, uv.w - uv.y};
    // A `uv` that runs backwards mirrors the picture, but its size must stay positive.
    Vec2 own{float(shown_->Width()) * std::abs(span.x), float(shown_->Height()) * std::abs(span.y)};
    Vec2 times{size.x / own.x, size.y / own.y};
    if (fit == PictureFit::Contain) {
      drawn = own * std::min(times.x, times.y);
    } else {
      // A 200x100 texture covering 100x100 has times {0.5, 1}: a quarter is cut at the left and
      // right, so u runs from 0.25 to 0.75.
      Vec2 cut = span * (Vec2{1, 1} - times / std::max(times.x, times.y)) / 2;
      part = {uv.x + cut.x, uv.y + cut.y, uv.z - cut.x, uv.w - cut.y};
    }
  }
  DrawRounded(mesh, drawn, std::min({radius * scale, drawn.x / 2, drawn.y / 2}), part, Tint());
  // Centres what Contain made smaller; it moves the whole mesh.
  for (OverlayVertex& vertex : mesh.vertices) vertex.position += (size - drawn) / 2;
}

}  // namespace engine
