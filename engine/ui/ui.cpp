/*
 * Gathers what the canvases show, lays it out, and hands it to Overlay as batches of triangles.
 * OnRender leads: Look() walks the objects, fills `stacks_` and sums up everything in two hashes;
 * a changed layout hash runs Ui::Layout(), and Draw() follows only if the hash of the picture has
 * changed or something is still changing its scale. Raycast reads the same sorted stacks from the
 * top down, so touches meet what the last OnRender found. `work` counts what was done.
 */
#include "engine/ui/ui.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <typeinfo>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace engine {
namespace {

constexpr float kPale = 0.4f;  // of things that can't be used now

// A graphic as it stands on the screen in this frame.
struct Shown {
  // Raycast may come after the graphic is gone, so it asks this reference and not `now`.
  Ref<Graphic> graphic;
  Graphic* now;  // the same, valid during the frame
  Vec2 low;      // lower left corner in its own units, the pivot being 0,0
  Vec2 size;
  float m00, m01, m10, m11;  // own units to pixels
  Vec2 move;
  float alpha;
  Rect clip;
  bool touchable;
  float reach = 1;  // how far touches are felt, as a part of its size

  Vec2 ToScreen(Vec2 p) const { return {m00 * p.x + m01 * p.y + move.x, m10 * p.x + m11 * p.y + move.y}; }
  // `around`: what it may draw beside its rectangle, in pixels.
  bool MayBeSeen(float around = 0) const {
    // Tests the upright box around the perhaps turned rectangle. 100 by 20 turned by 45 degrees
    // reaches about 42 pixels to each side of its middle. The box may touch the clip where the
    // rectangle doesn't, but never the other way round.
    Vec2 middle = ToScreen(low + size * 0.5f);
    Vec2 half{(std::abs(m00 * size.x) + std::abs(m01 * size.y)) / 2 + around,
              (std::abs(m10 * size.x) + std::abs(m11 * size.y)) / 2 + around};
    return middle.x + half.x >= clip.x && middle.x - half.x <= clip.Right() && middle.y + half.y >= clip.y &&
           middle.y - half.y <= clip.Top();
  }
  bool Contains(Vec2 pixel) const {
    if (!clip.Contains(pixel)) return false;
    // Takes the pixel back into the graphic's own units with the inverse matrix. A determinant
    // near 0 means that it is squeezed flat and can't be touched.
    float determinant = m00 * m11 - m01 * m10;
    if (std::abs(determinant) < 1e-9f) return false;
    Vec2 p = pixel - move;
    Vec2 own{(m11 * p.x - m01 * p.y) / determinant, (m00 * p.y - m10 * p.x) / determinant};
    Vec2 middle = low + size * 0.5f;
    // Dividing by `reach` draws the point towards the middle: with a width of 100 and a reach of
    // 1.25, a touch 60 from the middle counts as 48 and is still inside.
    return Rect{low.x, low.y, size.x, size.y}.Contains(middle + (own - middle) / reach);
  }
};

// Canvases in the order in which they cover each other.
struct Stack {
  int depth;
  bool abovePeers;
  float nearness;  // what stands in the world lies below the screens of its depth
  // The order of visiting, which decides when all else is equal.
  int sequence;
  std::vector<Shown> shown;
};

Ui::Work work;

Rect Intersection(Rect a, Rect b) {
  float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  // Rectangles that don't meet give a size of 0, never a negative one.
  return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x),
          std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}

}  // namespace

class UiSystem : public System {
 public:
  void OnFrameBegin() override { Pointers::Update(); }
  void OnAnimate() override { Selectable::Animate(Time::unscaledDelta); }
  void OnRender() override;

  static std::vector<Ui::Hit> Raycast(Vec2 pixel);

 private:
  struct Above {  // what a branch inherits
    Vec2 size, pivot, shift;
    float alpha = 1;
    bool touchable = true;
    bool arranged = false;  // its parent has a layout
    Rect clip;
    size_t stack = 0;
    float nearness = 0;
  };
  void Look();  // visits every screen; `layoutLook_` and `look_` tell whether anything changed
  void Visit(Object& object, const Above& above, bool root);
  void Show(Graphic& graphic, const UiRect& rect, Vec2 size, const Above& state);
  void Draw();
  void Emit(Shown& shown, int depth);
  void EmitPolygon(const OverlayVertex* polygon, int corners, Rect clip, bool additive);

  // Static because Raycast is. While Look() runs, only the first `stackCount_` belong to this
  // frame; the others are left over to be filled again.
  static inline std::vector<Stack> stacks_;
  size_t stackCount_ = 0;
  LookHash look_, layoutLook_;
  uint64_t drawnLook_ = 0, laidOutLook_ = 0;
  bool needsLayout_ = false;  // some screen has layout groups or fitters
  float screenScale_ = 1;     // pixels of a canvas unit
  bool unsettled_ = false;    // something changes its scale: it is drawn anew once it stands still

  std::vector<int> cameraDepths_;  // where cameras draw between the canvases
  std::vector<OverlayVertex> vertices_;
  std::vector<uint32_t> indices_;
  std::vector<OverlayBatch> batches_;
};

SYSTEM(30, UiSystem);

void UiSystem::Look() {
  look_ = {};
  layoutLook_ = {};
  needsLayout_ = false;
  stackCount_ = 0;
  work.elements = 0;
  Vec2 window = Screen::Size();
  look_.Add(window);
  std::vector<Canvas*> canvases = Canvas::All();
  for (Canvas* canvas : canvases) {
    // Only roots start a walk; canvases within them are met by Visit.
    if (!canvas->IsActive() || canvas->object().IsDestroyed() || &canvas->Root() != canvas) continue;
    canvas->TakePlace();
    if (canvas->inWorld && canvas->Distance() <= 0) continue;
    Above above;
    above.clip = {0, 0, window.x, window.y};
    // Negated, so that sorting upwards puts what is far away first, beneath the rest: a distance
    // of 10 gives -10 and comes before -2.
    above.nearness = -canvas->Distance();
    Visit(canvas->object(), above, true);
  }
}

// Adds an object's own graphic before it goes on to the children, so children cover their parent
// and later ones cover their elder siblings. `state` is a copy: what an object changes in it
// reaches its own branch and not its siblings.
void UiSystem::Visit(Object& object, const Above& above, bool root) {
  UiRect& rect = UiRect::Of(object);
  const RectParts& parts = rect.parts();
  Above state = above;
  if (parts.canvas) {
    if (!parts.canvas->enabled() || (parts.canvas->camera && !parts.canvas->camera->IsActive())) return;
    if (root || parts.canvas->overrideSorting) {
      if (stackCount_ == stacks_.size()) stacks_.emplace_back();
      Stack& stack = stacks_[stackCount_];
      const Canvas& canvas = *parts.canvas;
      // The list is moved out and back in to keep its memory from frame to frame; only its entries
      // are cleared.
      stack = {canvas.Depth(), canvas.abovePeers, above.nearness, int(stackCount_), std::move(stack.shown)};
      stack.shown.clear();
      look_.Add(uint64_t(uint32_t(stack.depth)) << 1 | stack.abovePeers).Add(stack.nearness);
      state.stack = stackCount_++;
      // A canvas with an order of its own is free of the masks above it, but still inherits their
      // opacity and place.
      state.clip = {0, 0, Screen::Size().x, Screen::Size().y};
    }
    state.touchable = (root || above.touchable) && parts.canvas->receivesTouches;
  }
  if (!root) rect.SettleIn(above.size, above.pivot, above.shift);
  // The anchors take a share of the parent's size and `size` is added to it: in a parent 200 wide,
  // anchors at 0.25 and 0.75 with a size of 10 give 110.
  Vec2 size = above.size * (rect.anchorMax - rect.anchorMin) + rect.size;

  layoutLook_.Add(reinterpret_cast<uintptr_t>(&object))
      .Add(rect.anchorMin)
      .Add(rect.anchorMax)
      .Add(rect.pivot);
  layoutLook_.Add(rect.size);
  if (above.arranged)
    layoutLook_.Add(rect.position);  // other things move, and lists scroll, without a layout
  if (parts.layout && parts.layout->enabled()) layoutLook_.Add(parts.layout->Look()), needsLayout_ = true;
  if (parts.fitter && parts.fitter->enabled())
    layoutLook_.Add(uint64_t(parts.fitter->width) | uint64_t(parts.fitter->height) << 1), needsLayout_ = true;
  if (parts.element && parts.element->enabled()) layoutLook_.Add(parts.element->Look());

  state.alpha *= rect.fade;
  if (parts.group && parts.group->enabled()) {
    // Also undoes the fade of this object's own rectangle, which has been multiplied in above.
    if (parts.group->ignoreParents) state.alpha = 1, state.touchable = true;
    state.alpha *= parts.group->alpha;
    state.touchable &= parts.group->blocksTouches;
  }
  if (parts.selectable && !parts.selectable->interactable && parts.selectable->paleWhenOff)
    state.alpha *= kPale;
  // Comes before the graphic, so a mask clips the graphic of its own object too. A mask within a
  // mask can only narrow the clip.
  if (parts.mask && parts.mask->enabled()) {
    Rect box = rect.OnScreen();
    float scale = parts.canvas ? 1 : object.LocalToWorld().m[0][0];
    const Margin& margin = parts.mask->margin;
    box = {box.x + margin.left * scale, box.y + margin.bottom * scale, box.width - margin.Sum().x * scale,
           box.height - margin.Sum().y * scale};
    state.clip = Intersection(state.clip, box);
  }
  if (parts.graphic && parts.graphic->enabled()) {
    layoutLook_.Add(parts.graphic->LayoutLook());
    Show(*parts.graphic, rect, size, state);
  }

  state.size = size;
  state.pivot = rect.pivot;
  state.arranged = parts.layout && parts.layout->enabled();
  state.shift = rect.contentShift;
  // By index: a component's parts may add rectangles to objects that had none.
  const std::vector<Object*>& children = object.Children();
  for (size_t i = 0; i < children.size(); ++i)
    if (children[i]->activeSelf() && !children[i]->IsDestroyed()) Visit(*children[i], state, false);
}

void UiSystem::Show(Graphic& graphic, const UiRect& rect, Vec2 size, const Above& state) {
  ++work.elements;
  if (auto* text = dynamic_cast<Text*>(&graphic)) text->Localize();
  // What can't be seen but takes touches stays in the list; Draw leaves it out.
  if (state.alpha <= 0.001f && !(state.touchable && graphic.raycastTarget)) return;
  // The exact type is compared, so classes derived from RawImage are passed over.
  if (typeid(graphic) == typeid(RawImage)) static_cast<RawImage&>(graphic).LoadPicture();
  const Mat4& world = graphic.object().LocalToWorld();
  // `low` counts from the pivot: 100 wide with the pivot at 0.5, the left edge is at -50.
  Shown shown{graphic,       &graphic,      {-size.x * rect.pivot.x, -size.y * rect.pivot.y},
              size,          world.m[0][0], world.m[0][1],
              world.m[1][0], world.m[1][1], {world.m[0][3], world.m[1][3]},
              state.alpha,   state.clip,    state.touchable && graphic.raycastTarget};
  // What is culled is missing from touches as well as from the picture.
  if (graphic.cull && !shown.MayBeSeen()) return;
  // A held button shrinks, but not away from a finger at its edge.
  if (const Selectable* held = rect.parts().selectable; held && held->moving_)
    shown.reach = held->restingScale_.x / std::max(graphic.object().LocalScale().x, 0.001f);
  // Whatever changes the picture has to be part of this hash, or OnRender takes the frame for the
  // last one and draws nothing.
  look_.Add(reinterpret_cast<uintptr_t>(&graphic)).Add(shown.low).Add(size).Add(Vec2{shown.m00, shown.m01});
  look_.Add(Vec2{shown.m10, shown.m11}).Add(shown.move).Add(Vec2{shown.alpha, float(shown.touchable)});
  look_.Add(Vec2{shown.clip.x, shown.clip.y}).Add(shown.clip.Size());
  look_.Add(graphic.Look()).Add(graphic.Tint()).Add(uint64_t(graphic.Texture()) << 1 | graphic.additive);
  stacks_[state.stack].shown.push_back(std::move(shown));
}

void UiSystem::OnRender() {
  work.layouts = work.drawnAnew = 0;
  work.submitted = false;
  Look();
  if (needsLayout_ && layoutLook_.value != laidOutLook_) {
    // A second round settles what depends on a size that came out of the first.
    for (int round = 0; round < 3 && layoutLook_.value != laidOutLook_; ++round) {
      laidOutLook_ = layoutLook_.value;
      Ui::Layout();
      Look();
      ++work.layouts;
    }
    // Remembers the look after the layout. With the one from before, the layout's own changes
    // would call for another in the next frame.
    laidOutLook_ = layoutLook_.value;
  }
  // Also in frames that draw nothing anew, because touches need the order.
  std::sort(stacks_.begin(), stacks_.begin() + ptrdiff_t(stackCount_), [](const Stack& a, const Stack& b) {
    return std::tie(a.depth, a.abovePeers, a.nearness, a.sequence) <
           std::tie(b.depth, b.abovePeers, b.nearness, b.sequence);
  });
  // Drops stacks left from fuller frames, which Draw and Raycast would otherwise take for shown.
  stacks_.resize(stackCount_);
  // When the atlas starts anew, the places of pictures in it are no longer valid, even if nothing
  // else has changed.
  look_.Add(uint64_t(Atlas::Version()));
  cameraDepths_.clear();
  for (const Camera* camera : Camera::AmongCanvases())
    look_.Add(uint64_t(cameraDepths_.emplace_back(*camera->aboveCanvases)));
  if (look_.value == drawnLook_ && !unsettled_) return;
  drawnLook_ = look_.value;
  if (Engine::Get().headless() && !Ui::drawWhenHeadless) return;
  Draw();
}

void UiSystem::Draw() {
  screenScale_ = Canvas::WindowScale();
  // A full atlas starts anew in the middle of the work, perhaps larger; then everything is drawn once more.
  for (int attempt = 0; attempt < 12; ++attempt) {
    uint32_t atlas = Atlas::Version();
    unsettled_ = false;
    vertices_.clear();
    indices_.clear();
    batches_.clear();
    for (Stack& stack : stacks_)
      for (Shown& shown : stack.shown)
        if (shown.alpha > 0.001f) Emit(shown, stack.depth);
    // Only if the version has stayed the same do all vertices gathered in this round point into
    // the same atlas.
    if (atlas == Atlas::Version()) break;
  }
  Overlay::Submit(vertices_, indices_, batches_);
  work.drawCalls = int(batches_.size());
  work.submitted = true;
}

void UiSystem::Emit(Shown& shown, int depth) {
  Graphic& graphic = *shown.now;
  // Pictures further down a list would drive those in sight out of the atlas. Texts may be larger than their
  // rectangle.
  constexpr float kShadows = 40;  // canvas units
  // The margin keeps a graphic whose shadow or text still reaches into view.
  if (graphic.OnPixelGrid() && !shown.MayBeSeen(kShadows * screenScale_)) return;
  bool upright = std::abs(shown.m01) < 1e-5f && std::abs(shown.m10) < 1e-5f && shown.m00 > 0;
  // For what is turned or mirrored, the length that one unit to the right has on the screen.
  float scale = upright ? shown.m00 : Vec2{shown.m00, shown.m10}.Length();
  if (scale < 1e-4f || shown.size.x * scale < 0.01f || shown.size.y * scale < 0.01f) {
    if (scale < 1e-4f || graphic.OnPixelGrid()) return;  // texts may stand beside an empty rectangle
  }

  // While something grows or shrinks its picture is stretched; it is drawn sharp once it stands still.
  float sharp = graphic.drawnScale_;
  bool steady = graphic.lastScale_ == scale;
  if (sharp == 0) sharp = std::max(scale, screenScale_);  // what pops up begins small
  if (std::abs(sharp - scale) > 0.002f * scale) {
    if (steady)
      sharp = scale;
    else
      unsettled_ = true;
  }
  graphic.lastScale_ = scale;

  Vec2 low = shown.ToScreen(shown.low);
  bool aligned = upright && sharp == scale;
  Vec2 pixels = shown.size * sharp;
  if (aligned) {
    Vec2 high = shown.ToScreen(shown.low + shown.size);
    low = {std::round(low.x), std::round(low.y)};
    // Both edges are rounded, not the size, so neighbours that share an edge still meet: from 10.4
    // to 20.6 becomes 10 to 21, 11 pixels wide. Thin things keep at least one pixel.
    if (graphic.OnPixelGrid())
      pixels = {std::max(1.0f, std::round(high.x) - low.x), std::max(1.0f, std::round(high.y) - low.y)};
  }

  // Of the opacity only whether it is full counts here, because `solid` depends on it. The rest is
  // multiplied in while copying, so a fade doesn't build the mesh anew.
  uint64_t look = LookHash{graphic.Look()}
                      .Add(graphic.Tint())
                      .Add(uint64_t(Atlas::Version()))
                      .Add(uint64_t(shown.alpha >= 1))
                      .value;
  if (look != graphic.drawnLook_ || pixels != graphic.drawnSize_ || sharp != graphic.drawnScale_) {
    graphic.mesh_.Clear();
    graphic.mesh_.solid = shown.alpha >= 1;
    graphic.Build(graphic.mesh_, pixels, sharp);
    graphic.drawnLook_ = look;
    graphic.drawnSize_ = pixels;
    graphic.drawnScale_ = sharp;
    ++work.drawnAnew;
  }
  if (graphic.mesh_.corners.empty()) return;

  TextureId texture = graphic.Texture();
  // Whether a camera draws after the current batch and before this depth. With a batch at 0, a
  // camera above 0 and a graphic at 1, the batch must end, or the camera couldn't come between
  // them.
  auto cameraBetween = [&] {
    return std::ranges::any_of(cameraDepths_,
                               [&](int above) { return batches_.back().depth <= above && above < depth; });
  };
  if (batches_.empty() || batches_.back().texture != texture || cameraBetween())
    batches_.push_back({.texture = texture, .firstIndex = uint32_t(indices_.size()), .depth = depth});

  // From 0 to 256, so that the shift by 8 divides exactly: 256 would leave a colour as it is, and
  // 128 turns 255 into 127.
  auto alpha = uint32_t(Clamp01(shown.alpha) * 256 + 0.5f);
  // The mesh is in pixels of scale `sharp`; this takes it back to own units, which ToScreen then
  // brings to the present scale.
  float shrink = 1 / sharp;
  const OverlayVertex* vertex = graphic.mesh_.vertices.data();
  for (uint8_t corners : graphic.mesh_.corners) {
    // 32 corners are the most that Build may give a polygon.
    OverlayVertex polygon[32];
    for (int i = 0; i < corners; ++i) {
      polygon[i] = *vertex++;
      Vec2& place = polygon[i].position;
      place = aligned ? place + low : shown.ToScreen(shown.low + place * shrink);
      uint32_t& color = polygon[i].color;
      if (alpha != 256) color = (color & 0xFFFFFF) | ((color >> 24) * alpha >> 8) << 24;
    }
    EmitPolygon(polygon, corners, shown.clip, graphic.additive);
  }
  // Set after each graphic, because the next one may continue the same batch.
  batches_.back().indexCount = uint32_t(indices_.size()) - batches_.back().firstIndex;
}

void UiSystem::EmitPolygon(const OverlayVertex* polygon, int corners, Rect clip, bool additive) {
  Vec2 low{1e30f, 1e30f}, high{-1e30f, -1e30f};
  for (int i = 0; i < corners; ++i) {
    low = {std::min(low.x, polygon[i].position.x), std::min(low.y, polygon[i].position.y)};
    high = {std::max(high.x, polygon[i].position.x), std::max(high.y, polygon[i].position.y)};
  }
  // A polygon that only touches the clip from outside is dropped too.
  if (high.x <= clip.x || high.y <= clip.y || low.x >= clip.Right() || low.y >= clip.Top()) return;
  OverlayVertex one[40], two[40];
  if (low.x < clip.x || low.y < clip.y || high.x > clip.Right() || high.y > clip.Top()) {
    // Cuts at the left, bottom, right and top, going back and forth between the two buffers and
    // ending in `two`. A cut adds at most one corner to a convex polygon, so 32 grow to 36 at most
    // and fit into 40.
    corners = CutPolygon(polygon, corners, {1, 0}, clip.x, one);
    corners = CutPolygon(one, corners, {0, 1}, clip.y, two);
    corners = CutPolygon(two, corners, {-1, 0}, -clip.Right(), one);
    corners = CutPolygon(one, corners, {0, -1}, -clip.Top(), two);
    polygon = two;
  }
  auto first = uint32_t(vertices_.size());
  vertices_.insert(vertices_.end(), polygon, polygon + corners);
  // The mark is on the vertices and not on the batch, so glowing and plain graphics with the same
  // texture share a draw call.
  if (additive)
    for (size_t i = first; i < vertices_.size(); ++i) vertices_[i].glow = 1;
  // A fan around the first corner, which needs convex polygons: four corners give the triangles 0,
  // 1, 2 and 0, 2, 3.
  for (int i = 2; i < corners; ++i)
    indices_.insert(indices_.end(), {first, first + uint32_t(i) - 1, first + uint32_t(i)});
}

// Goes backwards through stacks and graphics, so the first hit is the one on top.
std::vector<Ui::Hit> UiSystem::Raycast(Vec2 pixel) {
  std::vector<Ui::Hit> hits;
  for (size_t stack = stacks_.size(); stack-- > 0;) {
    const std::vector<Shown>& shown = stacks_[stack].shown;
    for (size_t i = shown.size(); i-- > 0;) {
      if (!shown[i].touchable || !shown[i].Contains(pixel)) continue;
      // Since the stacks were filled the graphic may have been destroyed, switched off or closed
      // to touches, so it is asked again.
      Graphic* graphic = shown[i].graphic.Get();
      if (graphic && graphic->IsActive() && graphic->raycastTarget)
        hits.push_back({&graphic->object(), stacks_[stack].depth});
    }
  }
  return hits;
}

std::vector<Object*> Ui::Raycast(Vec2 pixel) {
  std::vector<Object*> objects;
  for (const Hit& hit : UiSystem::Raycast(pixel)) objects.push_back(hit.object);
  return objects;
}

Ui::Hit Ui::Topmost(Vec2 pixel) {
  std::vector<Hit> hits = UiSystem::Raycast(pixel);
  return hits.empty() ? Hit{} : hits[0];
}

const Ui::Work& Ui::LastFrame() { return work; }

void Ui::Layout() {
  std::vector<Canvas*> canvases = Canvas::All();
  for (Canvas* canvas : canvases)
    if (canvas->IsActive() && &canvas->Root() == canvas) Layout(canvas->object());
}

// An active branch has its whole root canvas laid out, not only itself, since a change of its size
// can move what stands around it.
void Ui::Layout(Object& branch) {
  Canvas* canvas = Canvas::Of(branch);
  UiRect& root = UiRect::Of(canvas ? canvas->Root().object() : branch);
  if (canvas) canvas->Root().TakePlace();
  // A branch that is not shown yet is laid out for itself.
  Layouter::Run(branch.IsActive() ? root : UiRect::Of(branch));
}

}  // namespace engine
