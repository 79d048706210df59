/*
 * Shows one bubble at a time next to the place of the touch. The state goes from Hidden through
 * Appearing, Visible and Disappearing back to Hidden; Open and CloseTooltip start the animations,
 * and the events at their ends complete the steps. Show passes through Request, which opens the
 * bubble, swaps it for another or refuses. OnFrame remembers where a touch began, which is the
 * default place, and closes a visible bubble when a touch ends.
 */
#include "game/ui/popups/tooltip.h"

#include <algorithm>
#include <utility>

#include "engine/core/scene.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/ui.h"
#include "game/audio/ui_sounds.h"

namespace game {

COMPONENT(TooltipObject);
COMPONENT(TooltipManager);

namespace {
constexpr float kArrowHeight = 12;  // canvas units
}

void TooltipObject::SetText(const std::string& text) {
  if (textContent) textContent->text = text;
}

void TooltipObject::SetContent(const std::string& sprite, const std::string& text, Positioning positioning,
                               float arrowX) {
  if (imageContainer) imageContainer->SetActive(!sprite.empty());
  if (imageContent) imageContent->sprite = sprite;
  SetText(text);
  if (upArrow) upArrow->object().SetActive(positioning == Positioning::Below);
  if (downArrow) downArrow->object().SetActive(positioning == Positioning::Above);
  if (!arrowsContainer || !tooltipBody) return;
  // On the edge that faces the touch.
  float edge = tooltipBody->Size().y / 2 + kArrowHeight / 2;
  // The arrow points at the touch, measured from the body: a touch at 300 and a body at 250 give
  // 50. The clamp keeps it within tipSafeArea of the middle. A bubble below the touch has its
  // arrow on the upper edge.
  arrowsContainer->position = {std::clamp(arrowX - tooltipBody->position.x, -tipSafeArea, tipSafeArea),
                               positioning == Positioning::Below ? edge : -edge};
}

// ---------------------------------------------------------------- the manager

void TooltipManager::OnCreated() {
  Only::OnCreated();
  // The bubble goes with the scene of what it explains.
  Scenes::loaded.Add(*this, [this](Scene&, LoadMode mode) {
    // Scenes loaded in addition leave the bubble alone.
    if (mode != LoadMode::Single) return;
    // Stopped first, or a swap that waits for the old bubble to go would open the new one in the
    // new scene.
    currentTask_.Stop();
    CloseTooltip();
  });
}

void TooltipManager::OnStarted() {
  // A bubble asked for before the start is already on its way and must not be hidden.
  if (state_ == State::Hidden) SetVisible(false);
}

void TooltipManager::SetVisible(bool visible) {
  if (Canvas* canvas = object().Find<Canvas>()) canvas->SetEnabled(visible);
}

Vec2 TooltipManager::CanvasSize() const { return UiRect::Of(object()).Size(); }

TooltipObject* TooltipManager::Show(const std::string& sprite, const std::string& text,
                                    std::optional<Vec2> inputOverride, std::function<void()> closeCallback) {
  if (!instance_ || !instance_->tooltip) return nullptr;
  // A refused request returns before the callback is stored, so the bubble on screen keeps its
  // own.
  if (!instance_->Request(sprite, text, inputOverride.value_or(instance_->cachedInputPosition_)))
    return nullptr;
  instance_->CloseCallback = std::move(closeCallback);
  return instance_->tooltip.Get();
}

void TooltipManager::Hide() {
  if (instance_ && instance_->state_ == State::Visible) instance_->CloseTooltip();
}

bool TooltipManager::Request(const std::string& sprite, const std::string& text, Vec2 screenPoint) {
  // A swap under way has already settled what comes next; further requests are refused until it
  // ends.
  if (currentTask_.Running()) return false;
  // Turns window pixels into canvas units. With a window of 2000 by 1000 and a canvas of 1000 by
  // 500, a touch at (500, 750) becomes (250, 125).
  Vec2 size = CanvasSize(), window = Screen::Size();
  // From the left edge, at half the height.
  Vec2 point{screenPoint.x / window.x * size.x, screenPoint.y / window.y * size.y - size.y / 2};
  if (state_ == State::Visible) {
    if (shownSprite_ == sprite && shownText_ == text) return false;
    currentTask_ = Task_CloseCurrentTooltipAndOpenNew(sprite, text, point);
  } else if (state_ == State::Hidden) {
    Open(sprite, text, point);
  } else {
    // Appearing or Disappearing: the animation must end before another request is taken.
    return false;
  }
  AndroidBackListener::AddListener(this);
  return true;
}

Routine TooltipManager::Task_CloseCurrentTooltipAndOpenNew(std::string sprite, std::string text,
                                                           Vec2 canvasPoint) {
  CloseTooltip();
  auto closed = [this] { return state_ == State::Hidden; };
  // Both bubbles are the same object, so the new content has to wait until the hide animation has
  // ended.
  co_await Until(closed);
  Open(sprite, text, canvasPoint);
  AndroidBackListener::AddListener(this);
}

void TooltipManager::Open(const std::string& sprite, const std::string& text, Vec2 point) {
  shownSprite_ = sprite;
  shownText_ = text;
  float width = CanvasSize().x;
  point.x = std::clamp(point.x, xMargin, width - xMargin);
  using Positioning = TooltipObject::Positioning;
  Positioning positioning = point.y > positioningFlipY ? Positioning::Below : Positioning::Above;
  Vec2 offset = positioning == Positioning::Below ? touchOffsetBelow : touchOffsetAbove;

  SetVisible(true);
  // Filled in twice: the layout needs the text to size the body, and the arrow needs the size and
  // position that are known only afterwards.
  tooltip->SetContent(sprite, text, positioning, 0);
  Ui::Layout(object());  // the body is as large as its words
  UiRect& body = *tooltip->tooltipBody;
  float half = body.Size().x / 2, x = width / 2;
  // A touch in the left or right third puts the body against that margin, otherwise it is centred.
  // For a width of 900 and a body of 300, the middle lies at 150 plus the margin, at 450, or at
  // 750 minus the margin.
  if (point.x + offset.x < width / 3) {
    x = half + xMargin;
  } else if (point.x + offset.x > width - width / 3) {
    x = width - half - xMargin;
  }
  body.position = {x, point.y + offset.y};
  tooltip->SetContent(sprite, text, positioning, point.x);
  if (Animator* animator = object().Find<Animator>()) animator->SetTrigger("OnShow");
  state_ = State::Appearing;
}

void TooltipManager::CloseTooltip() {
  if (state_ == State::Hidden || state_ == State::Disappearing) return;
  if (Animator* animator = object().Find<Animator>()) animator->SetTrigger("OnHide");
  state_ = State::Disappearing;
  AndroidBackListener::RemoveListener(this);
  UISounds::Play(AudioEnum::TooltipClose);
  // Emptied before the call, so it runs once. The state is already Disappearing, so a callback
  // that calls Hide changes nothing.
  std::function<void()> callback = std::exchange(CloseCallback, nullptr);
  if (callback) callback();
}

void TooltipManager::OnAnimationEvent(std::string_view name, std::string_view) {
  // The state is checked too, so a late event of the show animation can't bring back a bubble that
  // is already closing.
  if (name == "AnimEvent_ShowExit" && state_ == State::Appearing) state_ = State::Visible;
  if (name == "AnimEvent_HideExit" && state_ == State::Disappearing) {
    SetVisible(false);
    state_ = State::Hidden;
  }
}

void TooltipManager::OnFrame() {
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase == TouchPhase::Began) {
      cachedInputPosition_ = touch.position;
      return;
    }
    if (touch.phase == TouchPhase::Ended) {
      // A touch that ends while the bubble is still appearing, such as the one that called it up,
      // doesn't close it.
      if (state_ == State::Visible) CloseTooltip();
      return;
    }
  }
}

}  // namespace game
