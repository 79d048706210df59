#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/animation/animator.h"
#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/foundation/device/back_key.h"

namespace game {

// The bubble: a picture, a few words, and an arrow towards what they are about.
class TooltipObject : public engine::Component {
 public:
  enum class Positioning { Above, Below };
  FIELDS(TooltipObject, tooltipBody, textContent, imageContent, imageContainer, arrowsContainer, upArrow,
         downArrow, tipSafeArea)
  Ref<UiRect> tooltipBody, arrowsContainer, upArrow, downArrow;
  Ref<Text> textContent;
  Ref<Image> imageContent;
  Ref<Object> imageContainer;
  float tipSafeArea = 150;  // how far from the middle the arrow may stand

  void SetText(const std::string& text);
  void SetContent(const std::string& sprite, const std::string& text, Positioning positioning, float arrowX);
};

// Opens one bubble at a time beside the touch that asked for it. It closes with the next lifted finger, the
// back key, or another tooltip.
class TooltipManager : public Only<TooltipManager>,
                       public IAndroidBackButtonListener,
                       public engine::AnimationListener {
 public:
  enum class State { Appearing, Visible, Disappearing, Hidden };
  FIELDS(TooltipManager, tooltip, positioningFlipY, touchOffsetAbove, touchOffsetBelow, xMargin)
  Ref<TooltipObject> tooltip;
  float positioningFlipY = 100;  // above this height of the canvas the bubble hangs below the touch
  engine::Vec2 touchOffsetAbove{0, 70}, touchOffsetBelow{0, -70};
  float xMargin = 30;

  // Null when the bubble stays as it is: another one is just coming or going, or it says the same already.
  // `closeCallback` is called once, when this bubble closes.
  static TooltipObject* Show(const std::string& sprite, const std::string& text,
                             std::optional<engine::Vec2> inputOverride = {},
                             std::function<void()> closeCallback = {});
  static void Hide();
  static State CurrentState() { return instance_ ? instance_->state_ : State::Hidden; }

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { CloseTooltip(); }
  void OnAnimationEvent(std::string_view name, std::string_view value) override;

  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;

 private:
  bool Request(const std::string& sprite, const std::string& text, engine::Vec2 screenPoint);
  void Open(const std::string& sprite, const std::string& text, engine::Vec2 canvasPoint);
  void CloseTooltip();
  engine::Routine Task_CloseCurrentTooltipAndOpenNew(std::string sprite, std::string text,
                                                     engine::Vec2 canvasPoint);
  void SetVisible(bool visible);
  engine::Vec2 CanvasSize() const;

  State state_ = State::Hidden;
  engine::Vec2 cachedInputPosition_;
  engine::Routine currentTask_;
  std::string shownSprite_, shownText_;
  std::function<void()> CloseCallback;
};

}  // namespace game
