/*
 * Switches the faces of interface buttons, tints and clicks meshes of the 3D scene, and plays
 * sounds named by animation events. UIButton compares its pressed state frame by frame and swaps
 * faces when it changes. MeshButton works from pointer events: a press sets the focus and the
 * highlight, and a click counts only while that focus is still set.
 */
#include "game/ui/ui_button.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/input/screen.h"
#include "game/audio/ui_sounds.h"

namespace game {

COMPONENT(UIButton);
COMPONENT(MeshButton);
COMPONENT(MenuButton);
COMPONENT(AnimEventSound);

// Undefined leaves everything as it is. Pressed is not remembered as the default, so that OnFrame
// can return to the last Enabled or Disabled face on release.
void UIButton::ButtonLayout(Layout layout) {
  if (layout == Layout::Undefined) return;
  if (layoutEnabled) layoutEnabled->SetActive(layout == Layout::Enabled);
  if (layoutDisabled) layoutDisabled->SetActive(layout == Layout::Disabled);
  if (layoutPressed) layoutPressed->SetActive(layout == Layout::Pressed);
  SetEnabled(layout != Layout::Disabled || interactableInDisabledState);
  if (layout != Layout::Pressed) defaultLayout_ = layout;
}

void UIButton::ButtonColor(Color color) {
  auto paint = [](const Ref<Object>& face, Color with) {
    if (Image* image = face ? face->Find<Image>() : nullptr) image->color = with;
  };
  paint(layoutEnabled, color);
  // The alpha is drawn towards 1 instead of being darkened: 0.5 becomes 1 - 0.8 * 0.5 = 0.6, while
  // 1 stays 1.
  paint(layoutPressed, {color.r * 0.8f, color.g * 0.8f, color.b * 0.8f, 1 - 0.8f * (1 - color.a)});
}

void UIButton::OnFrame() {
  if (!layoutPressed || IsPressed() == pressed_) return;
  pressed_ = IsPressed();
  ButtonLayout(pressed_ ? Layout::Pressed : defaultLayout_);
}

std::string_view ColorPropertyOf(const Material& material) {
  return material.Has("_SurfaceColor") ? "_SurfaceColor" : "_Color";
}

void MeshButton::OnStarted() {
  if (!buttonMeshRenderer) buttonMeshRenderer = object().FindInChildren<Renderer>();
  if (!buttonMeshRenderer) return;
  const Material& material = buttonMeshRenderer->OwnMaterial();
  DefaultColor = material.GetColor(ColorPropertyOf(material));
}

void MeshButton::Paint(Color color) {
  if (!buttonMeshRenderer) return;
  Material& material = buttonMeshRenderer->OwnMaterial();
  material.Set(ColorPropertyOf(material), color);
}

void MeshButton::OnPointerDown(PointerEvent&) {
  hasPointerFocus_ = true;
  Paint(DefaultColor * highlightColor);
}

// Leaves hasPointerFocus_ alone, because OnPointerClick still requires it.
void MeshButton::OnPointerUp(PointerEvent&) { Paint(DefaultColor); }

void MeshButton::OnPointerExit(PointerEvent&) {
  hasPointerFocus_ = false;
  Paint(DefaultColor);
}

void MeshButton::OnDisabled() {
  if (std::exchange(hasPointerFocus_, false)) Paint(DefaultColor);
}

// A swipe that begins and ends on it was meant for the view.
void MeshButton::OnPointerClick(PointerEvent& event) {
  constexpr float kTrembling = 0.05f;  // of the window's shorter side
  const float moved = Distance(event.position, event.pressPosition);
  // The focus is used up here even if the movement turns out to be too long, so each click needs a
  // new press.
  if (!std::exchange(hasPointerFocus_, false)) return;
  // In a window of 1080 by 1920 the limit is 0.05 * 1080 = 54.
  if (moved > kTrembling * std::min(Screen::Size().x, Screen::Size().y)) return;
  Ref<MeshButton> self(this);
  if (onClickCallback) onClickCallback();
  // The callback may have destroyed this button, so `self` is asked before any member is read
  // again.
  if (self && !clickEvent.empty()) ActionTarget::CallFrom(object(), clickEvent);
}

void AnimEventSound::OnAnimationEvent(std::string_view name, std::string_view value) {
  if (name != "AnimEvent_PlaySound") return;
  AudioEnum sound;
  if (SetFromText(TypeOf<AudioEnum>(), &sound, value)) {
    UISounds::Play(sound);
  } else {
    Log::Error("AnimEventSound", "There is no sound \"" + std::string(value) + "\".");
  }
}

}  // namespace game
