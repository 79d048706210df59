#pragma once

#include "engine/animation/animator.h"
#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "game/foundation/device/back_key.h"
#include "game/race/controls.h"
#include "game/race/track/lesson_triggers.h"

namespace game {

// Lies over a race and shows what the finger should do now, while the game stands still for it; and a small
// box in which a mentor says one line.
class CoreGameTutorialUI : public Only<CoreGameTutorialUI>,
                           public IControlListener,
                           public IAndroidBackButtonListener {
 public:
  using FingerMode = TutorialSlowDownTrigger::FingerMode;
  FIELDS(CoreGameTutorialUI, fingerAnimator, fingerText, mentorDialog, mentorDialogText, mentorAnimator,
         dimmerCanvas, feedbackGlowAnimator)
  Ref<Animator> fingerAnimator;  // beside a canvas group
  Ref<Text> fingerText;
  Ref<Object> mentorDialog;
  Ref<Text> mentorDialogText;
  Ref<Animator> mentorAnimator;
  Ref<CanvasGroup> dimmerCanvas;
  Ref<Animator> feedbackGlowAnimator;  // praises the right touch

  static void Show(const TutorialSlowDownTrigger& trigger);
  static void Show(FingerMode fingerMode, const std::string& text);
  static void Hide();
  static void AdvanceTutorial();  // the player has done it

  // The words that the text marks get that colour of the bank.
  static void ShowSmallMentorDialogue(std::string_view textKey, std::string_view accentColor);
  static void HideMentor();  // and the tutorial goes on

  void OnTouchDown(Vec2 point) override;
  void OnTouchUp(Vec2 point) override;
  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { HideMentor(); }

  void OnCreated() override;
  void OnStarted() override { Hide(); }
  void OnDestroyed() override;

 private:
  void SetFingerAnimation(FingerMode mode);
  void Praise();
  Routine task_HideMentor();

  FingerMode currentFingerMode_ = FingerMode::Undefined;
  bool letGo_ = false, tappedAgain_ = false;  // since it is shown: the halves of a double tap
  bool hideMentor_ = false;
};

}  // namespace game
