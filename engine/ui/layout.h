#pragma once

#include <vector>

#include "engine/ui/look_hash.h"
#include "engine/ui/ui_rect.h"

namespace engine {

// What a rectangle wants from the layout group (or size fitter) around it. Unset values (-1) are found out:
// the size given to the rectangle, else the natural size of its text, picture or own layout.
class LayoutElement : public UiPart {
 public:
  FIELDS(LayoutElement, ignoreLayout, minimumWidth, minimumHeight, preferredWidth, preferredHeight,
         flexibleWidth, flexibleHeight)
  bool ignoreLayout = false;
  float minimumWidth = -1, minimumHeight = -1;
  float preferredWidth = -1, preferredHeight = -1;
  float flexibleWidth = -1, flexibleHeight = -1;  // its share of what is left over

  uint64_t Look() const {
    return LookHash()
        .Add(uint64_t(ignoreLayout))
        .Add(Vec2{minimumWidth, minimumHeight})
        .Add(Vec2{preferredWidth, preferredHeight})
        .Add(Vec2{flexibleWidth, flexibleHeight})
        .value;
  }

 protected:
  void Join(RectParts& parts) override { parts.element = this; }
};

// Gives the rectangle the size of its content.
class SizeFitter : public UiPart {
 public:
  FIELDS(SizeFitter, width, height)
  bool width = false, height = false;

 protected:
  void Join(RectParts& parts) override { parts.fitter = this; }
};

// Places the children of its rectangle.
class LayoutGroup : public UiPart {
 public:
  FIELDS(LayoutGroup, padding, align)
  Margin padding;
  Place align{0, 1};  // of the children as a whole, when there is room left

  // Different after any change that matters for its children.
  virtual uint64_t Look() const {
    return LookHash()
        .Add(Vec2{padding.left, padding.top})
        .Add(Vec2{padding.right, padding.bottom})
        .Add(Vec2(align))
        .value;
  }

 protected:
  friend class Layouter;
  friend class UiSystem;
  void Join(RectParts& parts) override { parts.layout = this; }
  virtual float Natural(Layouter& layouter, UiRect& rect, int axis) = 0;
  virtual void Arrange(Layouter& layouter, UiRect& rect, int axis) = 0;
};

// A row or a column. Across it, children without a size of their own get the full one unless `stretch` is
// off; along it, they keep their own or natural size, and those with a flexible one (attribute flex="1")
// share the rest.
class LinearLayout : public LayoutGroup {
 public:
  FIELDS_OF(LinearLayout, LayoutGroup, spacing, stretch, expand)
  float spacing = 0;
  bool stretch = true;
  bool expand = false;  // all children share the rest

  uint64_t Look() const override {
    return LookHash{LayoutGroup::Look()}.Add(spacing).Add(uint64_t(stretch) | uint64_t(expand) << 1).value;
  }

 protected:
  float Natural(Layouter& layouter, UiRect& rect, int axis) override;
  void Arrange(Layouter& layouter, UiRect& rect, int axis) override;
  virtual int Along() const = 0;
};

class HorizontalLayout : public LinearLayout {
 public:
  FIELDS_OF(HorizontalLayout, LinearLayout)

 protected:
  int Along() const override { return 0; }
};

class VerticalLayout : public LinearLayout {
 public:
  FIELDS_OF(VerticalLayout, LinearLayout)

 protected:
  int Along() const override { return 1; }
};

// Rows of equal cells.
class GridLayout : public LayoutGroup {
 public:
  FIELDS_OF(GridLayout, LayoutGroup, cellSize, spacing, columns)
  Vec2 cellSize{100, 100};  // width 0: the columns share the whole width
  Vec2 spacing;
  int columns = 0;  // 0: as many as fit

  uint64_t Look() const override {
    return LookHash{LayoutGroup::Look()}.Add(cellSize).Add(spacing).Add(uint64_t(columns)).value;
  }

 protected:
  float Natural(Layouter& layouter, UiRect& rect, int axis) override;
  void Arrange(Layouter& layouter, UiRect& rect, int axis) override;

 private:
  int ColumnsIn(float width, int children) const;
};

// One pass over a branch of a screen: first all widths, then all heights, since texts wrap.
class Layouter {
 public:
  static void Run(UiRect& root);

  // What the rectangle wants, the least it takes, and its share of the rest.
  float Preferred(UiRect& rect, int axis);
  float Minimum(UiRect& rect, int axis);
  static float Flexible(UiRect& rect, int axis);
  // Sets place and size inside a parent; `start` counts from the left or from the top.
  static void Give(UiRect& rect, int axis, float start, float size);
  // The children that take part.
  static std::vector<UiRect*> Children(UiRect& rect);

 private:
  void Visit(UiRect& rect, int axis);
  float Natural(UiRect& rect, int axis);
  uint32_t pass_ = 0;
};

}  // namespace engine
