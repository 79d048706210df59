#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/object.h"

namespace engine {

class Canvas;
class CanvasGroup;
class Graphic;
class LayoutElement;
class LayoutGroup;
class Layouter;
class RectMask;
class Selectable;
class SizeFitter;

// A place inside a rectangle by words: "top left", "center", "bottom". 0,0 is the lower left corner.
struct Place {
  float x = 0.5f, y = 0.5f;
  constexpr bool operator==(const Place&) const = default;
  constexpr operator Vec2() const { return {x, y}; }
};
bool ParseText(std::string_view text, Place& place);
std::string PrintText(Place place);

// Distances from the edges: "8" for all, "8 4" for sides and top/bottom, "left top right bottom".
struct Margin {
  float left = 0, top = 0, right = 0, bottom = 0;
  constexpr bool operator==(const Margin&) const = default;
  constexpr Vec2 Sum() const { return {left + right, top + bottom}; }
};
bool ParseText(std::string_view text, Margin& margin);
std::string PrintText(Margin margin);

// What stands beside a rectangle on its object; null when there is none.
struct RectParts {
  Canvas* canvas = nullptr;
  CanvasGroup* group = nullptr;
  Graphic* graphic = nullptr;
  LayoutElement* element = nullptr;
  LayoutGroup* layout = nullptr;
  SizeFitter* fitter = nullptr;
  RectMask* mask = nullptr;
  Selectable* selectable = nullptr;
};

// Base of the components that make up a screen. Rectangles keep track of the parts beside them, so that
// nobody searches for them each frame.
class UiPart : public Component {
 public:
  static constexpr int kOrder = -100;  // ready before the game's own components on the same screen

 protected:
  UiPart() { ++version_; }
  ~UiPart() override { ++version_; }
  // Enters itself into the list of its rectangle.
  virtual void Join(RectParts&) {}

 private:
  friend class UiRect;
  static inline uint32_t version_ = 1;
};

// The rectangle of an object on a canvas, in canvas units (y up). Two anchors, as parts of the parent's
// rectangle, hold its corners: where they differ it grows with the parent. In scene files it is set by short
// attributes:
//
//   <object anchor="top left" size="150 44" margin="12">      12 from the top and the left edge
//   <object fill="parent" margin="0 92 0 0">                  everything but 92 at the top
//   <object anchor="bottom" fill="width" size="0 64">         a bar along the bottom
//   <object size="fit 40">                                    as wide as its content
//   <object anchor="center" offset="0 30" pivot="0.5 1">
//
// An object on a canvas without any of these fills its parent.
class UiRect final : public UiPart {
 public:
  FIELDS(UiRect, anchorMin, anchorMax, pivot, position, size)
  static constexpr int kOrder = -200;

  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
  Vec2 pivot{0.5f, 0.5f};
  Vec2 position;  // of the pivot, from the point between the anchors that the pivot names
  Vec2 size;      // added to the distance of the anchors

  Vec2 Size() const;                         // the real width and height
  Rect Local() const;                        // in its own coordinates: 0,0 is the pivot
  Rect InParent() const;                     // from the parent's lower left corner
  Rect OnScreen() const;                     // upright box in window pixels
  std::array<Vec3, 4> WorldCorners() const;  // bottom left, top left, top right, bottom right
  bool ContainsScreenPoint(Vec2 pixel) const;
  Vec2 FromScreen(Vec2 pixel) const;  // in its own coordinates
  UiRect* Parent() const;

  // Stretches over the parent, leaving a margin.
  void Fill(Margin margin = {});
  // Lower left and upper right corner, measured from their anchors.
  Vec2 OffsetMin() const { return position - size * pivot; }
  Vec2 OffsetMax() const { return position + size * (Vec2{1, 1} - pivot); }
  void SetOffsets(Vec2 min, Vec2 max);
  // Moves the pivot without moving the rectangle.
  void SetPivot(Vec2 newPivot);

  // The rectangle of an object; it gets one that fills its parent when it has none.
  static UiRect& Of(Object& object);

  // For motion, which layouts don't notice: the rectangle itself, its children (while a button is held down),
  // and how much of it is seen.
  Vec2 shift, contentShift;
  float fade = 1;

  const RectParts& parts() const;

  // Brings the object's pose, and those of the rectangles above, in line with the fields.
  void Settle() const;

 private:
  friend class UiSystem;
  friend struct RectAttributes;
  friend class Layouter;
  friend class LinearLayout;

  // The same with the parent's size at hand. Whoever else moved the object has moved the rectangle.
  void SettleIn(Vec2 parentSize, Vec2 parentPivot, Vec2 parentShift) const;
  void OnCreated() override;

  // What the short attributes said, whatever their order.
  struct Authored {
    bool sized = false, fillX = false, fillY = false;
    std::optional<Place> anchor;
    std::optional<Vec2> pivot;
    Vec2 size, offset;
    Margin margin;
  } authored_;
  void ApplyAuthored();

  // Layout groups write `size`; what stood there before is the size the rectangle would like.
  Vec2 OwnSize() const;
  Vec2 ownSize_, givenSize_{-1e30f, -1e30f};
  float natural_[2] = {0, 0};
  uint32_t naturalPass_[2] = {0, 0};

  mutable RectParts parts_;
  mutable uint32_t partsVersion_ = 0;
  mutable Vec2 settled_;
  mutable bool everSettled_ = false;
};

// References to rectangles in scene files work for every object on a canvas.
namespace detail {
template <>
inline UiRect* FindOn<UiRect>(Object& object) {
  return &UiRect::Of(object);
}
}  // namespace detail

}  // namespace engine
