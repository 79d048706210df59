#pragma once

#include <string>

#include "engine/animation/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/race/bike/bike_host.h"
#include "game/race/controls.h"

namespace game {

// Says what holding the screen does right now: accelerate, push the nose down, slide. For players who want
// it, and in lessons.
class ControlButton : public engine::Component, public IControlListener {
 public:
  using GameState = ControlHint;
  FIELDS(ControlButton, circleImage, arrowImage, text, highlightColor, arrowHighlightColor, buttonAnimator)
  Ref<Image> circleImage, arrowImage;
  Ref<Text> text;
  engine::Color highlightColor{1, 1, 1, 0.3f},
      arrowHighlightColor{1, 1, 1, 0.1f};  // while the screen is held
  Ref<Animator> buttonAnimator;

  static void SetState(GameState state);
  static void SetVisibility(bool visible);
  static void SetSilenced(bool silenced);  // while a lesson asks for something else
  static void ToggleCanvas();

  void OnTouchDown(engine::Vec2 point) override;
  void OnTouchUp(engine::Vec2 point) override;

  void OnCreated() override;
  ~ControlButton() override;

 private:
  void ChangeGameState(GameState state);
  void ToggleVisibility(bool visible);
  void UpdateVisibility();
  void Paint(engine::Color circle, engine::Color arrow);

  static inline Ref<ControlButton> instance_;
  static inline GameState state_ = GameState::Undefined;
  engine::Color originalColor_, originalArrowColor_;
  bool visible_ = false, silenced_ = false;
};

}  // namespace game
