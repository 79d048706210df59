/*
 * Declares the overlay that closes a lesson, with ways to retry it, go to the next one or finish
 * the tutorial, and the rows that count up its stars. The overlay is itself a listener for the
 * Android back key and leaves the listeners when it is hidden. A row gets its text, its numbers
 * and its delay through SetContent; its counting is a routine of its own.
 */
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/foundation/device/back_key.h"
#include "game/menus/race/ingame_overlay.h"

namespace game {

// The stars of a lesson that has ended, and the ways on.
class LessonSummaryUI : public IngameOverlay, public ActionTarget, public IAndroidBackButtonListener {
 public:
  static constexpr const char* kId = "LESSON_SUMMARY";
  FIELDS_OF(LessonSummaryUI, IngameOverlay, buttonNextLesson, buttonFinishTutorial, extraHintLabel,
            starsContainer, starsTallyPrototype)
  ACTIONS(OnClick_RetryLesson, OnClick_NextLesson, OnClick_FinishTutorial)
  Ref<Object> buttonNextLesson, buttonFinishTutorial;
  Ref<Text> extraHintLabel;
  Ref<Object> starsContainer;
  std::string starsTallyPrototype = "lessons/star-tally";

  void OnBecomeVisible() override;
  // Without this a hidden overlay would stay among the listeners and could still be handed the
  // key.
  void OnBecomeHidden() override { AndroidBackListener::RemoveListener(this); }
  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override;  // goes on
  void OnClick_RetryLesson();
  void OnClick_NextLesson();
  void OnClick_FinishTutorial();
};

// A row of it: the stars of one kind, counted up.
class LessonSummaryStarTally : public Component {
 public:
  static constexpr float ANIMATION_DURATION = 0.5f;  // seconds
  FIELDS(LessonSummaryStarTally, labelScoringType, labelScore, canvasGroup)
  Ref<Text> labelScoringType, labelScore;
  Ref<CanvasGroup> canvasGroup;

  void SetContent(const std::string& scoringTypeText, int stars, int maxStars, float predelay);

 private:
  Routine task_Count(int stars, int maxStars, float predelay);
};

}  // namespace game
