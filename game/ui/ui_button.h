#pragma once

#include <functional>
#include <string>

#include "engine/animation/animator.h"
#include "engine/render/renderer.h"
#include "engine/ui/selectable.h"

namespace game {

// A button with up to three faces, each an object of its own.
class UIButton : public engine::Button {
 public:
  enum class Layout { Undefined, Enabled, Disabled, Pressed };
  FIELDS_OF(UIButton, engine::Button, layoutEnabled, layoutDisabled, layoutPressed,
            interactableInDisabledState)
  Ref<Object> layoutEnabled, layoutDisabled, layoutPressed;
  bool interactableInDisabledState = false;

  virtual void ButtonLayout(Layout layout);
  // Of the enabled face; the pressed one gets a darker shade.
  void ButtonColor(engine::Color color);
  void OnFrame() override;

 private:
  bool pressed_ = false;
  Layout defaultLayout_ = Layout::Enabled;
};

// Where a material keeps its main colour: surfaces and captions have different names for it.
std::string_view ColorPropertyOf(const engine::Material& material);

// A mesh of the 3D scene that can be touched; it needs a collider.
class MeshButton : public engine::Component,
                   public engine::PointerClickHandler,
                   public engine::PointerDownHandler,
                   public engine::PointerUpHandler,
                   public engine::PointerExitHandler {
 public:
  FIELDS(MeshButton, clickEvent, buttonMeshRenderer, highlightColor)
  std::string clickEvent;  // an action of a component above
  Ref<Renderer> buttonMeshRenderer;
  engine::Color highlightColor{0.5f, 0.5f, 0.5f, 1};
  engine::Color DefaultColor;  // the material's own at first
  std::function<void()> onClickCallback;

  void OnStarted() override;  // when the model below it is there
  void OnPointerClick(engine::PointerEvent& event) override;
  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnPointerExit(engine::PointerEvent& event) override;
  void OnDisabled() override;  // nobody will tell it that the finger has gone

 private:
  void Paint(engine::Color color);
  bool hasPointerFocus_ = false;
};

// Base of buttons of the main menu.
class MenuButton : public engine::Component {
 public:
  FIELDS(MenuButton)
  virtual void OnClick() {}
};

// Lets an animation play a sound of the interface: event "AnimEvent_PlaySound" with the sound's name.
class AnimEventSound : public engine::Component, public engine::AnimationListener {
 public:
  FIELDS(AnimEventSound)
  void OnAnimationEvent(std::string_view name, std::string_view value) override;
};

}  // namespace game
