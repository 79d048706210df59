/*
 * Places rectangles inside their parents and turns the short scene attributes into anchors, pivot,
 * position and size. An attribute is parsed into authored_, and ApplyAuthored works out the fields
 * anew from the whole of it. From the fields SettleIn derives the object's local pose, after
 * Settle has done the same for the rectangles above, up to the root canvas. WorldCorners and
 * FromScreen need poses and so settle first, while Size, Local and InParent reckon from the fields
 * alone.
 */
#include "engine/ui/ui_rect.h"

#include <charconv>
#include <sstream>

#include "engine/core/scene_file.h"
#include "engine/input/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/theme.h"

namespace engine {

COMPONENT(UiRect);

// An axis that no word names stays in the middle: "top" gives 0.5, 1. When two words name the same
// axis, the later one wins. An unknown word leaves `place` as it was.
bool ParseText(std::string_view text, Place& place) {
  Place result;
  std::istringstream words{std::string(text)};
  std::string word;
  while (words >> word) {
    if (word == "left")
      result.x = 0;
    else if (word == "right")
      result.x = 1;
    else if (word == "bottom")
      result.y = 0;
    else if (word == "top")
      result.y = 1;
    else if (word != "center" && word != "middle")
      return false;
  }
  place = result;
  return true;
}

// Rounds to the nearest named place: an x of 0.8 prints as "right" and reads back as 1.
std::string PrintText(Place place) {
  std::string text = place.y > 0.75f ? "top" : place.y < 0.25f ? "bottom" : "";
  std::string side = place.x > 0.75f ? "right" : place.x < 0.25f ? "left" : "";
  if (!text.empty() && !side.empty()) text += ' ';
  text += side;
  return text.empty() ? "center" : text;
}

namespace {

bool ParseNumbers(std::string_view text, std::vector<float>& numbers) {
  std::istringstream words{std::string(text)};
  std::string word;
  while (words >> word) {
    float number = 0;
    // The whole word has to be a number, so "12px" is refused. Numbers before it are in the list
    // by then.
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || end != word.data() + word.size()) return false;
    numbers.push_back(number);
  }
  return !numbers.empty();
}

}  // namespace

bool ParseText(std::string_view text, Margin& margin) {
  std::vector<float> n;
  if (!ParseNumbers(text, n)) return false;
  if (n.size() == 1)
    margin = {n[0], n[0], n[0], n[0]};
  else if (n.size() == 2)
    margin = {n[0], n[1], n[0], n[1]};
  else if (n.size() == 4)
    margin = {n[0], n[1], n[2], n[3]};
  else
    return false;
  return true;
}

std::string PrintText(Margin margin) {
  return PrintText(Vec4{margin.left, margin.top, margin.right, margin.bottom});
}

UiRect* UiRect::Parent() const {
  Object* parent = object().Parent();
  if (!parent) return nullptr;
  const RectParts& own = parts();
  // A canvas whose parent object is on no canvas is a root and has no rectangle above it.
  if (own.canvas && !Canvas::Of(*parent)) return nullptr;
  if (UiRect* found = parent->Find<UiRect>()) return found;
  // A parent on a canvas without a rectangle gets one here, so merely asking can add a component.
  return Canvas::Of(*parent) ? &Of(*parent) : nullptr;
}

UiRect& UiRect::Of(Object& object) {
  if (UiRect* found = object.Find<UiRect>()) return *found;
  UiRect& rect = object.Add<UiRect>();
  rect.Fill();
  return rect;
}

void UiRect::OnCreated() {
  if (Parent()) Settle();
}

const RectParts& UiRect::parts() const {
  // version_ is shared by all parts and changes whenever one is made or destroyed, so a single new
  // part anywhere makes each rectangle gather its list again at its next call.
  if (partsVersion_ == version_) return parts_;
  partsVersion_ = version_;
  parts_ = {};
  for (Component* component : object().Components())
    if (auto* part = dynamic_cast<UiPart*>(component)) part->Join(parts_);
  return parts_;
}

Vec2 UiRect::Size() const {
  // Where the anchors coincide the parent's size has no influence, which saves the walk upwards.
  if (anchorMin == anchorMax) return size;
  const UiRect* parent = Parent();
  return (parent ? parent->Size() * (anchorMax - anchorMin) : Vec2{}) + size;
}

Rect UiRect::Local() const {
  Vec2 own = Size();
  return {-own.x * pivot.x, -own.y * pivot.y, own.x, own.y};
}

Rect UiRect::InParent() const {
  const UiRect* parent = Parent();
  Vec2 around = parent ? parent->Size() : Vec2{};
  Vec2 own = around * (anchorMax - anchorMin) + size;
  // With a parent 800 wide, anchors 0 and 1, pivot 0.5, size -24 and position 0, the width is 776,
  // the pivot lies at 400 and the left edge at 12.
  Vec2 point = around * (anchorMin + (anchorMax - anchorMin) * pivot) + position;
  return {point.x - own.x * pivot.x, point.y - own.y * pivot.y, own.x, own.y};
}

std::array<Vec3, 4> UiRect::WorldCorners() const {
  Settle();
  Rect local = Local();
  const Mat4& toWorld = object().LocalToWorld();
  return {toWorld.Point({local.x, local.y, 0}), toWorld.Point({local.x, local.Top(), 0}),
          toWorld.Point({local.Right(), local.Top(), 0}), toWorld.Point({local.Right(), local.y, 0})};
}

Rect UiRect::OnScreen() const {
  Bounds box;
  for (Vec3 corner : WorldCorners()) box.Add(corner);
  return {box.min.x, box.min.y, box.Size().x, box.Size().y};
}

Vec2 UiRect::FromScreen(Vec2 pixel) const {
  Settle();
  // World x and y count as window pixels here; the object's own z keeps the point at its depth.
  Vec3 local = object().ToLocal({pixel.x, pixel.y, object().Position().z});
  return {local.x, local.y};
}

bool UiRect::ContainsScreenPoint(Vec2 pixel) const { return Local().Contains(FromScreen(pixel)); }

void UiRect::Fill(Margin margin) {
  anchorMin = {0, 0};
  anchorMax = {1, 1};
  SetOffsets({margin.left, margin.bottom}, {-margin.right, -margin.top});
}

void UiRect::SetOffsets(Vec2 min, Vec2 max) {
  // Offsets 12 and -12 give size -24 and, with the pivot at 0.5, position 0: 12 free on both
  // sides.
  size = max - min;
  position = min + size * pivot;
}

void UiRect::SetPivot(Vec2 newPivot) {
  // Has to come before the pivot changes, as it needs the old one. With size 100, going from 0 to
  // 0.5 adds 50 to the position, and both offsets stay the same.
  position += size * (newPivot - pivot);
  pivot = newPivot;
}

void UiRect::Settle() const {
  // The root canvas takes its place by itself, which ends the recursion.
  if (Canvas* canvas = parts().canvas; canvas && &canvas->Root() == canvas) {
    canvas->TakePlace();
    return;
  }
  const UiRect* parent = Parent();
  if (!parent) return;
  parent->Settle();
  SettleIn(parent->Size(), parent->pivot, parent->contentShift);
}

void UiRect::SettleIn(Vec2 parentSize, Vec2 parentPivot, Vec2 parentShift) const {
  // Local poses count from the parent's pivot, hence the subtraction. With a parent 800 wide, its
  // pivot at 0.5 and the anchors at 0, the origin is -400, and position 12 gives a pose of -388.
  Vec2 origin =
      parentSize * (anchorMin + (anchorMax - anchorMin) * pivot - parentPivot) + parentShift + shift;
  Vec3 pose = object().LocalPosition();
  // A pose other than the one last written means that someone moved the object, so the position
  // follows it: -380 instead of -388 turns 12 into 20. Before the first settling the pose says
  // nothing yet and the fields win.
  if (everSettled_ && (pose.x != settled_.x || pose.y != settled_.y))
    const_cast<UiRect*>(this)->position = Vec2{pose.x, pose.y} - origin;
  settled_ = origin + position;
  everSettled_ = true;
  if (pose.x != settled_.x || pose.y != settled_.y)
    object().SetLocalPosition({settled_.x, settled_.y, pose.z});
}

Vec2 UiRect::OwnSize() const {
  // An axis that still holds what the layout gave it answers with the size from before; a value
  // set since then is itself the wish. givenSize_ starts far outside any usual size, so that
  // nothing matches by accident.
  return {size.x == givenSize_.x ? ownSize_.x : size.x, size.y == givenSize_.y ? ownSize_.y : size.y};
}

void UiRect::ApplyAuthored() {
  const Authored& a = authored_;
  Place anchor = a.anchor.value_or(Place{});
  anchorMin = anchorMax = anchor;
  pivot = a.pivot.value_or(anchor);
  size = a.size;
  // A margin pushes away from the edges the rectangle is anchored to.
  auto push = [](float side, float low, float high) { return side < 0.25f ? low : side > 0.75f ? -high : 0; };
  // For "top left" with margin 12 the pivot is 0, 1 and the position 12, -12. A centred axis gets
  // no push.
  position = a.offset + Vec2{push(anchor.x, a.margin.left, a.margin.right),
                             push(anchor.y, a.margin.bottom, a.margin.top)};
  bool nothingSaid = !a.anchor && !a.sized;
  // Filling overrides anchor and size on its axis, and keeps the pivot only if one was given. With
  // neither an anchor nor a size, both axes are filled.
  if (a.fillX || nothingSaid) {
    anchorMin.x = 0;
    anchorMax.x = 1;
    if (!a.pivot) pivot.x = 0.5f;
    size.x = -a.margin.left - a.margin.right;
    position.x = a.margin.left + size.x * pivot.x + a.offset.x;
  }
  if (a.fillY || nothingSaid) {
    anchorMin.y = 0;
    anchorMax.y = 1;
    if (!a.pivot) pivot.y = 0.5f;
    size.y = -a.margin.top - a.margin.bottom;
    // Margin "0 92 0 0" gives height -92 and position -46 around the middle: from the bottom edge
    // to 92 below the top.
    position.y = a.margin.bottom + size.y * pivot.y + a.offset.y;
  }
}

// The short attributes of <object>.
struct RectAttributes {
  static UiRect& RectOf(Object& object) {
    UiRect* rect = object.Find<UiRect>();
    return rect ? *rect : object.Add<UiRect>();
  }

  template <class Change>
  static void Add(std::string_view name, Change change) {
    // `change` returns the problem as text, empty for success. Only then are the rectangle's
    // fields reckoned anew.
    ObjectAttributes::Register(name, [change](Object& object, std::string_view value) -> std::string {
      UiRect& rect = RectOf(object);
      std::string problem = change(object, rect.authored_, value);
      if (problem.empty()) rect.ApplyAuthored();
      return problem;
    });
  }

  static std::string SetSize(Object& object, UiRect::Authored& rect, std::string_view value) {
    std::istringstream words{std::string(value)};
    std::string word[3];
    // The third word is read only to refuse it. A single word serves both axes.
    words >> word[0] >> word[1] >> word[2];
    if (word[1].empty()) word[1] = word[0];
    if (word[0].empty() || !word[2].empty()) return "a size is \"width height\"";
    float* sides[2] = {&rect.size.x, &rect.size.y};
    for (int axis = 0; axis < 2; ++axis) {
      if (word[axis] == "fit") {
        SizeFitter* fitter = object.Find<SizeFitter>();
        if (!fitter) fitter = &object.Add<SizeFitter>();
        (axis == 0 ? fitter->width : fitter->height) = true;
        *sides[axis] = 0;
        continue;
      }
      std::vector<float> number;
      if (!ParseNumbers(word[axis], number))
        return "a size is a number or \"fit\", not \"" + word[axis] + "\"";
      *sides[axis] = number[0];
    }
    rect.sized = true;
    return "";
  }

  static std::string SetFill(Object&, UiRect::Authored& rect, std::string_view value) {
    // Both flags are set each time, so "none" takes back an earlier fill.
    rect.fillX = value == "parent" || value == "width";
    rect.fillY = value == "parent" || value == "height";
    return rect.fillX || rect.fillY || value == "none" ? "" : "fill is parent, width, height or none";
  }

  static bool Register() {
    Add("anchor", [](Object&, UiRect::Authored& rect, std::string_view value) -> std::string {
      return ParseText(value, rect.anchor.emplace())
                 ? ""
                 : "an anchor is made of left, right, top, bottom, center";
    });
    Add("size", SetSize);
    Add("fill", SetFill);
    Add("margin", [](Object&, UiRect::Authored& rect, std::string_view value) -> std::string {
      return ParseText(value, rect.margin) ? "" : "a margin has one, two or four numbers";
    });
    Add("offset", [](Object&, UiRect::Authored& rect, std::string_view value) -> std::string {
      return ParseText(value, rect.offset) ? "" : "an offset is \"x y\"";
    });
    Add("pivot", [](Object&, UiRect::Authored& rect, std::string_view value) -> std::string {
      Place place;
      // Words are tried first; they leave `place` alone on failure, and the numbers get their
      // turn.
      if (ParseText(value, place))
        rect.pivot = place;
      else if (!ParseText(value, rect.pivot.emplace()))
        return "a pivot is \"x y\" or a place like \"top left\"";
      return "";
    });
    // "style" and "flex" go past Add because they set other components and leave the rectangle's
    // fields alone.
    ObjectAttributes::Register("style", [](Object& object, std::string_view value) -> std::string {
      if (!value.empty() && !Theme::Look(value))
        return "the theme has no look \"" + std::string(value) + "\"";
      Image* image = object.Find<Image>();
      if (!image) image = &object.Add<Image>();
      image->style = value;
      return "";
    });
    ObjectAttributes::Register("flex", [](Object& object, std::string_view value) -> std::string {
      std::vector<float> n;
      if (!ParseNumbers(value, n) || n.size() > 2) return "flex is \"share\" or \"across down\"";
      LayoutElement* element = object.Find<LayoutElement>();
      if (!element) element = &object.Add<LayoutElement>();
      element->flexibleWidth = n[0];
      // With one number, front and back are the same, so "1" stretches both ways and "1 0" only
      // across.
      element->flexibleHeight = n.back();
      return "";
    });
    return true;
  }
};

// Initializing this variable is what registers the attributes; nothing else here calls Register.
[[maybe_unused]] static const bool attributesRegistered = RectAttributes::Register();

}  // namespace engine
