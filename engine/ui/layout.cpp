/*
 * Sizes and places rectangles from the top of a branch down, first widths, then heights, so a text
 * or grid can work out its height from a settled width. On each axis a rectangle first fits itself
 * to its content, then its layout hands sizes to the children, and only then are these visited.
 * Wishes travel the other way: a group asks its children for their preferred sizes, which may ask
 * their own layouts, and natural sizes are cached on the rectangles for the pass. Axis 0 is x and
 * 1 is y; starts count from the left or top.
 */
#include "engine/ui/layout.h"

#include <algorithm>

#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"

namespace engine {

COMPONENT(LayoutElement);
COMPONENT(SizeFitter);
COMPONENT(HorizontalLayout);
COMPONENT(VerticalLayout);
COMPONENT(GridLayout);

namespace {

float& Part(Vec2& vector, int axis) { return axis == 0 ? vector.x : vector.y; }
float Part(const Vec2& vector, int axis) { return axis == 0 ? vector.x : vector.y; }
float Before(const Margin& margin, int axis) { return axis == 0 ? margin.left : margin.top; }
float Both(const Margin& margin, int axis) { return Part(margin.Sum(), axis); }
// 0 places at the left or top.
float Start(Place align, int axis) { return axis == 0 ? align.x : 1 - align.y; }

}  // namespace

void Layouter::Run(UiRect& root) {
  // Counts on across runs, so natural sizes cached on the rectangles by an earlier run aren't
  // taken for fresh ones.
  static uint32_t passes = 0;
  Layouter layouter;
  for (int axis = 0; axis < 2; ++axis) {
    layouter.pass_ = ++passes;
    layouter.Visit(root, axis);
  }
}

std::vector<UiRect*> Layouter::Children(UiRect& rect) {
  std::vector<UiRect*> children;
  for (Object* child : rect.object().Children()) {
    if (!child->activeSelf() || child->IsDestroyed()) continue;
    UiRect& found = UiRect::Of(*child);
    const LayoutElement* element = found.parts().element;
    if (!element || !element->enabled() || !element->ignoreLayout) children.push_back(&found);
  }
  return children;
}

float Layouter::Natural(UiRect& rect, int axis) {
  if (rect.naturalPass_[axis] == pass_) return rect.natural_[axis];
  rect.naturalPass_[axis] = pass_;
  const RectParts& parts = rect.parts();
  float natural = 0;
  if (parts.layout && parts.layout->enabled()) natural = parts.layout->Natural(*this, rect, axis);
  // Asked for heights, the graphic gets the width settled in the first pass; for widths it gets 0.
  // The larger of layout and graphic wins.
  if (parts.graphic && parts.graphic->enabled())
    natural = std::max(natural, Part(parts.graphic->PreferredSize(axis == 0 ? 0 : rect.Size().x), axis));
  return rect.natural_[axis] = natural;
}

// A preferred size on the element comes first, and 0 counts as set; next the rectangle's own size,
// unless a fitter governs this axis; last the natural size. The minimum is a floor under each: an
// own size of 120 with a minimum of 150 gives 150.
float Layouter::Preferred(UiRect& rect, int axis) {
  const RectParts& parts = rect.parts();
  if (parts.element && parts.element->enabled()) {
    float wanted = axis == 0 ? parts.element->preferredWidth : parts.element->preferredHeight;
    if (wanted >= 0) return std::max(wanted, Minimum(rect, axis));
  }
  bool fitted =
      parts.fitter && parts.fitter->enabled() && (axis == 0 ? parts.fitter->width : parts.fitter->height);
  float own = fitted ? 0 : Part(rect.OwnSize(), axis);
  float preferred = own > 0 ? own : Natural(rect, axis);
  return std::max(preferred, Minimum(rect, axis));
}

float Layouter::Minimum(UiRect& rect, int axis) {
  const LayoutElement* element = rect.parts().element;
  if (!element || !element->enabled()) return 0;
  return std::max(0.0f, axis == 0 ? element->minimumWidth : element->minimumHeight);
}

float Layouter::Flexible(UiRect& rect, int axis) {
  const LayoutElement* element = rect.parts().element;
  if (!element || !element->enabled()) return 0;
  return std::max(0.0f, axis == 0 ? element->flexibleWidth : element->flexibleHeight);
}

void Layouter::Give(UiRect& rect, int axis, float start, float size) {
  // Notes the own size before the given one replaces it in `size`.
  Part(rect.ownSize_, axis) = Part(rect.OwnSize(), axis);
  Part(rect.givenSize_, axis) = size;
  Part(rect.size, axis) = size;
  float pivot = Part(rect.pivot, axis);
  // Anchored to the left or top edge, with y pointing up: start 10, size 40 and pivot 0.5 give x =
  // 30 but y = -30.
  float edge = axis == 0 ? 0 : 1;
  Part(rect.anchorMin, axis) = Part(rect.anchorMax, axis) = edge;
  Part(rect.position, axis) = axis == 0 ? start + size * pivot : -start - size * (1 - pivot);
}

void Layouter::Visit(UiRect& rect, int axis) {
  const RectParts& parts = rect.parts();
  if (parts.fitter && parts.fitter->enabled() && (axis == 0 ? parts.fitter->width : parts.fitter->height)) {
    // The part of the size that comes from anchors set apart is taken off: with 300 from the
    // anchors and 200 preferred, `size` becomes -100.
    float anchored =
        Part(rect.anchorMin, axis) == Part(rect.anchorMax, axis) ? 0 : Part(rect.Size() - rect.size, axis);
    Part(rect.size, axis) = Preferred(rect, axis) - anchored;
  }
  if (parts.layout && parts.layout->enabled()) parts.layout->Arrange(*this, rect, axis);
  for (Object* child : rect.object().Children())
    if (child->activeSelf() && !child->IsDestroyed()) Visit(UiRect::Of(*child), axis);
}

float LinearLayout::Natural(Layouter& layouter, UiRect& rect, int axis) {
  float natural = 0;
  std::vector<UiRect*> children = Layouter::Children(rect);
  for (UiRect* child : children) {
    float wanted = layouter.Preferred(*child, axis);
    natural = axis == Along() ? natural + wanted : std::max(natural, wanted);
  }
  if (axis == Along() && !children.empty()) natural += spacing * float(children.size() - 1);
  return natural + Both(padding, axis);
}

void LinearLayout::Arrange(Layouter& layouter, UiRect& rect, int axis) {
  std::vector<UiRect*> children = Layouter::Children(rect);
  if (children.empty()) return;
  float room = Part(rect.Size(), axis) - Both(padding, axis);
  float start = Before(padding, axis);

  if (axis != Along()) {
    for (UiRect* child : children) {
      bool hugs =
          child->parts().fitter && (axis == 0 ? child->parts().fitter->width : child->parts().fitter->height);
      // A flexible child fills the room even with `stretch` off; `stretch` alone leaves out
      // children with a fitter on this axis or a size of their own.
      bool wide =
          Layouter::Flexible(*child, axis) > 0 || (stretch && !hugs && Part(child->OwnSize(), axis) <= 0);
      float size = wide ? room : std::min(room, layouter.Preferred(*child, axis));
      Layouter::Give(*child, axis, start + (room - size) * Start(align, axis), size);
    }
    return;
  }

  // When room is short: texts wrap, nested layouts pass it on, but a size set by hand stays.
  auto givesWay = [&](UiRect& child) {
    return expand || Part(child.OwnSize(), axis) <= 0 || Layouter::Flexible(child, axis) > 0;
  };
  room -= spacing * float(children.size() - 1);
  std::vector<float> sizes;
  float wanted = 0, shares = 0, canShrink = 0;
  for (UiRect* child : children) {
    sizes.push_back(layouter.Preferred(*child, axis));
    wanted += sizes.back();
    shares += expand ? std::max(1.0f, Layouter::Flexible(*child, axis)) : Layouter::Flexible(*child, axis);
    if (givesWay(*child)) canShrink += sizes.back() - layouter.Minimum(*child, axis);
  }
  float rest = room - wanted;
  for (size_t i = 0; i < children.size(); ++i) {
    UiRect& child = *children[i];
    if (rest > 0 && shares > 0) {
      float share =
          expand ? std::max(1.0f, Layouter::Flexible(child, axis)) : Layouter::Flexible(child, axis);
      // Room 300 with children of 100 and 50 and shares of 1 and 2 leaves 150 over: they grow by
      // 50 and 100 to 150 each.
      sizes[i] += rest * share / shares;
    } else if (rest < 0 && canShrink > 0 && givesWay(child)) {
      // Each gives in proportion to what it has above its minimum, and the cap at 1 keeps it from
      // going below. Room 100, sizes 80 and 60, minimums 20 and 0: 40 is lacking of 120, so a
      // third each, which leaves 60 and 40.
      sizes[i] -= (sizes[i] - layouter.Minimum(child, axis)) * std::min(1.0f, -rest / canShrink);
    }
  }
  if (shares == 0 && rest > 0) start += rest * Start(align, axis);
  for (size_t i = 0; i < children.size(); ++i) {
    Layouter::Give(*children[i], axis, start, sizes[i]);
    start += sizes[i] + spacing;
  }
}

int GridLayout::ColumnsIn(float width, int children) const {
  if (columns > 0) return columns;
  if (cellSize.x <= 0) return std::max(1, children);
  // A row has one gap less than it has cells, hence the added spacing; the 0.01 absorbs rounding.
  // Without padding, width 320, cells of 100 and gaps of 10 give 330.01 / 110, so 3.
  return std::max(1, int((width - padding.Sum().x + spacing.x + 0.01f) / (cellSize.x + spacing.x)));
}

float GridLayout::Natural(Layouter&, UiRect& rect, int axis) {
  int count = int(Layouter::Children(rect).size());
  int across = axis == 0 && columns == 0 ? std::max(1, count) : ColumnsIn(rect.Size().x, count);
  int cells = axis == 0 ? std::min(across, std::max(1, count)) : (count + across - 1) / across;
  if (cells == 0) return Both(padding, axis);
  return float(cells) * (Part(cellSize, axis) + Part(spacing, axis)) - Part(spacing, axis) +
         Both(padding, axis);
}

void GridLayout::Arrange(Layouter&, UiRect& rect, int axis) {
  std::vector<UiRect*> children = Layouter::Children(rect);
  if (children.empty()) return;
  int count = int(children.size());
  int across = ColumnsIn(rect.Size().x, count);
  int cells = axis == 0 ? std::min(across, count) : (count + across - 1) / across;
  float room = Part(rect.Size(), axis) - Both(padding, axis);
  float gap = Part(spacing, axis), cell = Part(cellSize, axis);
  // Solves n cells plus n - 1 gaps for the cell: room 320, gap 10 and 3 columns give 330 / 3 - 10
  // = 100.
  if (cell <= 0) cell = (room + gap) / float(axis == 0 ? across : cells) - gap;
  float start = Before(padding, axis) + (room - (float(cells) * (cell + gap) - gap)) * Start(align, axis);
  for (int i = 0; i < count; ++i) {
    int place = axis == 0 ? i % across : i / across;
    Layouter::Give(*children[i], axis, start + float(place) * (cell + gap), cell);
  }
}

}  // namespace engine
