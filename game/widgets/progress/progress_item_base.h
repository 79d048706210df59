#pragma once

#include <functional>
#include <string>

#include "engine/core/routine.h"
#include "engine/math/curve.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"

namespace game {

// A card that slides in from the side, fills its bar from an old score to the new one, and leaves again; a
// tap sends it away at once. Each kind of card has a Show of its own.
class ProgressItemBase : public Component, public PointerDownHandler {
 public:
  enum class Type { Undefined, Achievement, SeasonMission };
  using Disappeared = std::function<void(ProgressItemBase&)>;
  FIELDS(ProgressItemBase, canvasGroup, content, background, icon, fill, title, description, points,
         completedCheckmark, movementCurve, start_x)
  static constexpr float APPEAR_DURATION = 0.4f, CANCEL_DURATION = 0.2f, SHOW_DURATION_BEFORE_FILL = 0.3f,
                         SHOW_DURATION_FILL = 0.4f, SHOW_DURATION_AFTER_FILL = 2.5f;  // real seconds
  Ref<CanvasGroup> canvasGroup;
  Ref<UiRect> content;  // the part that slides
  Ref<Image> background, icon;
  Ref<Slider> fill;
  Ref<Text> title, description, points;
  Ref<Object> completedCheckmark;
  Curve movementCurve = Curve::Linear({{0, 0}, {1, 1}});
  float start_x = -300;  // out of sight

  Type Kind() const { return type_; }
  bool CanDismiss() const { return canDismiss_; }  // it stands still
  void BeginDismiss();
  void OnPointerDown(PointerEvent&) override {
    if (CanDismiss()) BeginDismiss();
  }

 protected:
  struct Progress {
    int from = 0, to = 0, target = 1;
  };
  void Begin(Type type, const std::string& titleText, const std::string& descriptionText, Progress progress,
             float predelay, Disappeared onDisappeared);

 private:
  Routine task_Show(float predelay, Progress progress);
  Routine task_Slide(float from, float to, float duration);
  Routine task_WaitInSight(float seconds);
  Routine task_Cancel();
  void ShowScore(float score, int target);
  void Leave();

  Type type_ = Type::Undefined;
  float anchor_ = 0;  // where `content` stands
  bool canDismiss_ = false;
  Routine showRoutine_;
  Disappeared onDisappeared_;
};

}  // namespace game
