/*
 * Keeps a record of a touch from press to release and turns its changes into calls on objects.
 * What gets the down, the click and the drag is looked up when the touch begins, in each case the
 * nearest object from the hit upwards with an active handler. Handlers may end presses or destroy
 * objects while they run, so events are passed as copies and a press is looked up again by its id
 * before further use. Canceling takes the same way as a release but brings no click.
 */
#include "engine/ui/pointer.h"

#include <algorithm>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/reach.h"
#include "engine/ui/tap_guard.h"

namespace engine {
namespace {

constexpr float kDragDistance = 10;  // canvas units a finger may tremble before it drags
constexpr double kRest = 0.06;       // seconds without movement, after which a finger has come to rest

struct Press {
  PointerEvent event;
  Ref<Object> down, click, drag;
  bool inside = true;
  double movedAt = 0;  // real seconds
};
std::vector<Press> presses;
int64_t lastClick = -1;  // the frame of it

template <class Handler>
Object* HandlerFrom(Object* object) {
  for (; object; object = object->Parent())
    for (Component* component : object->Components())
      if (component->IsActive() && dynamic_cast<Handler*>(component)) return object;
  return nullptr;
}

// Every component of the object that cares gets the call; a failure in one doesn't reach the others.
template <class Handler, class... Arguments>
void Send(Object* object, void (Handler::*call)(Arguments...), std::type_identity_t<Arguments>... arguments) {
  if (!object) return;
  // A handler may change the object's components or destroy it, so the loop runs over a copy of
  // references and checks each before its call.
  std::vector<Ref<Component>> components(object->Components().begin(), object->Components().end());
  for (const Ref<Component>& component : components) {
    if (!component || !component->IsActive()) continue;
    auto* handler = dynamic_cast<Handler*>(component.Get());
    if (!handler) continue;
    try {
      (handler->*call)(arguments...);
    } catch (const std::exception& error) {
      Log::Error(
          "Ui", std::string("A touch on \"") + (object ? object->Path() : "") + "\" failed: " + error.what());
    }
  }
}

void Begin(const Touch& touch) {
  Object* hit = Reach::Under(touch.position);
  Press press;
  press.event = {touch.id, touch.position, touch.position, {}, hit};
  // A touch that the guard keeps presses and clicks nothing but may still drag.
  if (!TapGuard::Keeps(hit)) {
    press.down = HandlerFrom<PointerDownHandler>(hit);
    press.click = HandlerFrom<PointerClickHandler>(hit);
  }
  press.drag = HandlerFrom<DragHandler>(hit);
  presses.push_back(press);
  PointerEvent event = press.event;
  Send(press.down.Get(), &PointerDownHandler::OnPointerDown, event);
}

// Null when the press has ended, as a handler may cause while it is told of it.
Press* Find(int id) {
  for (Press& press : presses)
    if (press.event.id == id) return &press;
  return nullptr;
}

void Move(const Touch& touch) {
  Press* press = Find(touch.id);
  if (!press || touch.position == press->event.position) return;
  press->event.movement = touch.position - press->event.position;
  press->event.position = touch.position;
  press->movedAt = Time::unscaledNow;

  // Once a drag has taken the touch from another object, both are null and no more enter or exit
  // is told.
  Object* owner = press->down ? press->down.Get() : press->click.Get();
  if (owner) {
    Object* now = Reach::Under(touch.position);
    bool inside = now && now->IsBelow(*owner);
    if (inside != press->inside) {
      press->inside = inside;
      PointerEvent event = press->event;
      Send(owner, inside ? &PointerExitHandler::OnPointerEnter : &PointerExitHandler::OnPointerExit, event);
      // The call may have ended this press or moved the vector's contents, so the old pointer
      // can't be used.
      if (!(press = Find(touch.id))) return;
    }
  }
  if (!press->drag) return;
  PointerEvent event = press->event;
  if (!press->event.dragging) {
    // At a window scale of 2 the finger has to get 20 pixels away from where it went down; once it
    // drags, there is no click any more.
    if (Distance(event.position, event.pressPosition) < kDragDistance * Canvas::WindowScale()) return;
    press->event.dragging = event.dragging = true;
    press->click = nullptr;
    Ref<Object> drag = press->drag, down = press->down;
    if (!(down == drag)) {  // a drag takes the touch away from the button it began on
      press->down = nullptr;
      Send(down.Get(), &PointerUpHandler::OnPointerUp, event);
    }
    Send(drag.Get(), &DragHandler::OnBeginDrag, event);
    if (!(press = Find(touch.id))) return;
    event = press->event;
  }
  Send(press->drag.Get(), &DragHandler::OnDrag, event);
}

void End(int id, bool canceled) {
  Press* found = Find(id);
  if (!found) return;
  Press press = *found;
  // Removed before the handlers run, so that a handler that cancels all presses doesn't end this
  // one a second time.
  std::erase_if(presses, [id](const Press& one) { return one.event.id == id; });
  // Slow frames stretch the limit: at 0.1 seconds a frame it is 0.15, so a finger that moved one
  // frame ago still counts as moving.
  if (Time::unscaledNow - press.movedAt > std::max(kRest, 1.5 * Time::unscaledDelta))
    press.event.movement = {};
  Object* under = canceled ? nullptr : Reach::Under(press.event.position);
  Ref<Object> released = under ? HandlerFrom<PointerClickHandler>(under) : nullptr;
  Send(press.down.Get(), &PointerUpHandler::OnPointerUp, press.event);
  if (press.event.dragging) Send(press.drag.Get(), &DragHandler::OnEndDrag, press.event);
  // Another finger of the same frame may have changed what stands here; its picture comes with the next one.
  if (canceled || !press.click || !(released == press.click) || lastClick == Time::frame) return;
  lastClick = Time::frame;
  Send(press.click.Get(), &PointerClickHandler::OnPointerClick, press.event);
}

}  // namespace

void Pointers::Update() {
  TapGuard::OnFrame();
  for (const Touch& touch : Input::Touches()) {
    if (touch.id == Touch::kSpaceBar) continue;  // rides, but presses no buttons
    if (touch.phase == TouchPhase::Began && !Find(touch.id)) Begin(touch);
    // A release passes through Move first, so its last position counts and may still begin a drag.
    if (touch.phase == TouchPhase::Moved || touch.phase == TouchPhase::Ended) Move(touch);
    if (!touch.IsDown()) End(touch.id, touch.phase == TouchPhase::Canceled);
  }
  if (float notches = Input::Wheel(); notches != 0)
    Send(HandlerFrom<ScrollHandler>(Reach::Under(Input::MousePosition())), &ScrollHandler::OnScroll, notches);
}

void Pointers::PassUp(const Object& from, void (DragHandler::*step)(PointerEvent&), PointerEvent& event) {
  // The parent is read after the call; if the reference has become null through it, the climb
  // ends.
  for (Ref<Object> above = from.Parent(); above; above = above ? above->Parent() : nullptr)
    Send(above.Get(), step, event);
}

void Pointers::CancelAll() {
  // The ids are gathered first because End takes entries out of `presses`.
  std::vector<int> ids;
  for (const Press& press : presses) ids.push_back(press.event.id);
  for (int id : ids) End(id, true);
}

}  // namespace engine
