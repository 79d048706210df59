#pragma once

#include "engine/ui/flat_mesh.h"
#include "engine/ui/look_hash.h"
#include "engine/ui/ui_rect.h"

namespace engine {

// Anything visible on a screen. Fields may be changed at any time: each frame `Look` tells whether the
// picture has to be drawn anew, and nothing else is.
class Graphic : public UiPart {
 public:
  FIELDS(Graphic, color, raycastTarget, additive, cull)
  Color color;
  bool raycastTarget = true;  // touches hit it, or pass through to what lies behind
  bool additive = false;      // a glow: it brightens what lies behind
  bool cull = false;          // no work is spent on it while its rectangle is out of sight

  UiRect& rect() const { return UiRect::Of(object()); }
  // Fades to a colour over real time, independent of `color`.
  void CrossFade(Color target, float seconds);
  Color Tint() const;

  // Natural size in canvas units; zero when it has none. Texts need to know the width they may take.
  virtual Vec2 PreferredSize(float /*width*/) { return {}; }
  // Different after any change that matters for the natural size.
  virtual uint64_t LayoutLook() const { return 0; }

 protected:
  friend class UiSystem;
  void Join(RectParts& parts) override {
    if (!parts.graphic) parts.graphic = this;
  }
  // Different after any change of the picture, its rectangle and colour apart.
  virtual uint64_t Look() const = 0;
  // Draws into a rectangle of `size` pixels; a canvas unit is `scale` pixels.
  virtual void Build(FlatMesh& mesh, Vec2 size, float scale) = 0;
  virtual TextureId Texture() const { return Atlas::Texture(); }
  // Edges on whole pixels. Texts keep their exact width instead, or their lines would break elsewhere.
  virtual bool OnPixelGrid() const { return true; }

 private:
  Color FadeNow() const;

  FlatMesh mesh_;
  uint64_t drawnLook_ = 0;
  Vec2 drawnSize_{-1, -1};
  float drawnScale_ = 0, lastScale_ = 0;
  Color fadeFrom_, fadeTo_;
  double fadeStart_ = -1;
  float fadeSeconds_ = 0;
};

}  // namespace engine
