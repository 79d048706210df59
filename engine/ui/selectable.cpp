/*
 * Makes a pressed face go down and come back like a spring, and passes a button's click on to
 * those who handle it. A press puts the selectable on a shared list; Animate steps those on the
 * list and keeps the ones that still move. Release, exit and enter only set flags, from which
 * Spring takes its goal and the tint.
 */
#include "engine/ui/selectable.h"

#include <cmath>
#include <vector>

#include "engine/core/log.h"
#include "engine/ui/canvas.h"
#include "engine/ui/theme.h"

namespace engine {

COMPONENT(Selectable);
COMPONENT(Button);

Event<Button&> Button::anyClicked;

namespace {

// Without a bounce the damping would have to be at least 2 * sqrt(900) = 60.
constexpr float kStiffness = 900,
                kDamping = 34;  // settles in about a fifth of a second, with a touch of bounce
constexpr float kShrink = 0.05f;

std::vector<Ref<Selectable>>& Moving() {
  static std::vector<Ref<Selectable>> moving;
  return moving;
}

}  // namespace

bool Selectable::IsInteractable() const {
  if (!interactable || !IsActive()) return false;
  for (const Object* at = &object(); at; at = at->Parent()) {
    const CanvasGroup* group = at->Find<CanvasGroup>();
    if (!group || !group->enabled()) continue;
    if (!group->interactable) return false;
    // The group's own word has counted already; only those further out are passed over.
    if (group->ignoreParents) break;
  }
  return true;
}

Graphic* Selectable::Face() const { return target ? target.Get() : object().Find<Graphic>(); }

void Selectable::OnCreated() {
  if (colors) SetColors(*colors);
}

void Selectable::SetColors(Colors newColors) {
  colors = newColors;
  if (Graphic* face = Face()) face->CrossFade(tinted_ ? colors->pressed : colors->normal, 0);
}

void Selectable::OnPointerDown(PointerEvent&) {
  if (!IsInteractable()) return;
  held_ = inside_ = true;
  // Pressed again while it still moves, it is on the list already, and its shrunken scale must not
  // be taken for the resting one.
  if (!moving_) {
    Moving().emplace_back(this);
    restingScale_ = object().LocalScale();
  }
  moving_ = true;
}

void Selectable::OnPointerUp(PointerEvent&) { held_ = false; }
void Selectable::OnPointerExit(PointerEvent&) { inside_ = false; }
// Coming back presses it again only if the finger went down here and is still held.
void Selectable::OnPointerEnter(PointerEvent&) { inside_ = held_; }

void Selectable::Animate(float seconds) {
  std::vector<Ref<Selectable>> moving;
  // Emptied first, so that the survivors can be put back without changing the list that is being
  // walked.
  std::swap(moving, Moving());
  for (const Ref<Selectable>& one : moving)
    if (one && one->Spring(seconds)) Moving().push_back(one);
}

bool Selectable::Spring(float seconds) {
  if (!IsActive()) {  // nobody will tell it that the finger has gone
    held_ = false;
    press_ = speed_ = 0;
  }
  float goal = IsPressed() ? 1 : 0;
  // Long steps would make so stiff a spring swing out of control: 10 ms are taken as 4, 4 and 2.
  // After a stall at most 0.1 seconds are made up.
  for (float left = std::min(seconds, 0.1f); left > 0; left -= 0.004f) {
    float step = std::min(left, 0.004f);
    speed_ += ((goal - press_) * kStiffness - speed_ * kDamping) * step;
    press_ += speed_ * step;
  }
  // While held it stays on the list even when still, because the release doesn't put it back
  // there.
  moving_ = held_ || std::abs(press_ - goal) > 0.002f || std::abs(speed_) > 0.02f;
  if (!moving_) press_ = goal, speed_ = 0;
  Graphic* face = Face();
  if (colors && face && tinted_ != IsPressed()) {
    tinted_ = IsPressed();
    face->CrossFade(tinted_ ? colors->pressed : colors->normal, colors->fadeSeconds);
  }
  if (!Springs()) return moving_;

  auto* image = dynamic_cast<Image*>(face);
  const PanelLook* look = image && image->sprite.empty() ? Theme::Look(image->style) : nullptr;
  if (look && look->sink > 0) {
    image->press = std::min(press_, 1.0f);
    rect().contentShift = {0, -look->sink * press_};
  } else {
    rect().SetPivot({0.5f, 0.5f});
    object().SetLocalScale(restingScale_ * (1 - kShrink * press_));
  }
  return moving_;
}

void Button::OnPointerClick(PointerEvent&) {
  if (IsInteractable()) Click();
}

void ActionTarget::CallFrom(const Object& object, const std::string& action, const Object* parent) {
  // With `parent` given, the walk goes from the object straight to it, then up through the real
  // parents.
  for (const Object* at = &object; at; at = at == &object && parent ? parent : at->Parent())
    for (Component* component : at->Components())
      if (auto* actions = dynamic_cast<ActionTarget*>(component); actions && actions->Act(action, true))
        return;
  Log::Error("Ui", "Nobody above \"" + object.Path() + "\" has the action \"" + action + "\".");
}

void Button::Click() {
  // The listeners and the action may destroy the button, so it is checked again before its members
  // are used.
  Ref<Button> self(this);
  anyClicked(*this);
  if (self && !click.empty()) ActionTarget::CallFrom(object(), click, home.Get());
  if (self) clicked();
}

}  // namespace engine
