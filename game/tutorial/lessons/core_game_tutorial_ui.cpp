/*
 * Shows which touch is wanted and watches for it, then lifts the slow motion and, if need be,
 * starts the move for the player. A prompt sets the finger mode; the touch callbacks compare what
 * the finger does with it, and the right one brings praise, hides the prompt and speeds the game
 * up. The mentor's box comes first: while it is open, a touch closes it and does nothing else.
 */
#include "game/tutorial/lessons/core_game_tutorial_ui.h"

#include "game/audio/ui_sounds.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/scenes/slow_motion.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/menus/race/control_button.h"
#include "game/race/feedback/feedback_root.h"
#include "game/tutorial/lessons/core_game_tutorial.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(CoreGameTutorialUI);

void CoreGameTutorialUI::OnCreated() {
  Only::OnCreated();
  mentorDialog->SetActive(false);
  feedbackGlowAnimator->object().SetActive(false);
  Controls::RegisterListener(*this);
}

// Pairs with the registration in OnCreated, so no touch is sent to a destroyed component.
void CoreGameTutorialUI::OnDestroyed() { Controls::UnregisterListener(*this); }

// ---------------------------------------------------------------- the finger

void CoreGameTutorialUI::Show(const TutorialSlowDownTrigger& trigger) {
  UISounds::Play("TUTORIAL_BULLET_TIME_BEGIN", 0.1f);
  Show(trigger.fingerMode, trigger.helperText.empty() ? "" : LocalizationHelper::Find(trigger.helperText));
}

void CoreGameTutorialUI::Show(FingerMode fingerMode, const std::string& text) {
  if (!instance_) return;
  instance_->dimmerCanvas->alpha = 1;
  instance_->fingerText->text = text;
  if (!text.empty()) FeedbackRoot::Hide();  // the race's praise stands at the same place
  instance_->SetFingerAnimation(fingerMode);
}

void CoreGameTutorialUI::Hide() {
  if (!instance_) return;
  FeedbackRoot::Show();
  instance_->dimmerCanvas->alpha = 0;
  instance_->SetFingerAnimation(FingerMode::Hidden);
}

void CoreGameTutorialUI::SetFingerAnimation(FingerMode mode) {
  // Showing the same mode again changes the text but doesn't restart the animation or forget half
  // of a double tap.
  if (mode == currentFingerMode_) return;
  currentFingerMode_ = mode;
  letGo_ = tappedAgain_ = false;
  const bool visible = mode != FingerMode::Undefined && mode != FingerMode::Hidden;
  // Silenced for Up and DoubleTap, but not for Down.
  ControlButton::SetSilenced(visible && mode != FingerMode::Down);  // it says what holding does
  fingerAnimator->object().Find<CanvasGroup>()->alpha = visible ? 1 : 0;
  if (visible) {
    // The enumerator's name is the animator's trigger, so renaming one means renaming the other.
    fingerAnimator->SetTrigger(TextOf(TypeOf<FingerMode>(), &mode));
  } else {
    fingerAnimator->Rebind();
  }
}

void CoreGameTutorialUI::OnTouchDown(Vec2) {
  if (mentorDialog->activeSelf()) return HideMentor();
  if (currentFingerMode_ == FingerMode::Down) return Praise();
  // A double tap goes down, up (letGo_), down (tappedAgain_), up, and then earns its praise. If
  // the finger already rests on the screen when the prompt appears, lifting it counts as the first
  // half and one more tap is enough.
  tappedAgain_ = letGo_;
}

void CoreGameTutorialUI::OnTouchUp(Vec2) {
  letGo_ = true;
  if (currentFingerMode_ == FingerMode::Up || (currentFingerMode_ == FingerMode::DoubleTap && tappedAgain_))
    Praise();
}

void CoreGameTutorialUI::Praise() {
  feedbackGlowAnimator->object().SetActive(true);
  feedbackGlowAnimator->Play("Glow");
  AdvanceTutorial();
}

void CoreGameTutorialUI::AdvanceTutorial() {
  // Read before Hide, which sets the mode to Hidden.
  const bool isMove = instance_ && instance_->currentFingerMode_ == FingerMode::DoubleTap;
  Hide();
  // Prompts outside slow motion, such as the one to start, are done once hidden.
  if (!SlowMotionUtil::IsSlowed()) return;
  UISounds::Play(AudioEnum::TutorialBulletTimeEnd);
  SlowMotionUtil::SpeedUp();
  Bike* bike = CoreGameTutorial::CurrentBike();
  if (!isMove || !bike || bike->SpecialMoveInFlight()) return;  // quick fingers have begun it themselves
  if (CoreGameTutorial::CurrentLesson() == Lesson::Trick) bike->ForceBeginTrick();
  if (CoreGameTutorial::CurrentLesson() == Lesson::Scrub) bike->ForceBeginScrub();
}

// ---------------------------------------------------------------- the mentor

void CoreGameTutorialUI::ShowSmallMentorDialogue(std::string_view textKey, std::string_view accentColor) {
  if (!instance_) return;
  // Without this, a box shown a second time could not be closed.
  instance_->hideMentor_ = false;
  instance_->mentorDialogText->text =
      TextUtil::ColorAccentTags(LocalizationHelper::Find(textKey), UIBank::FindColor(accentColor));
  instance_->mentorDialog->SetActive(true);
  AndroidBackListener::AddListener(instance_.Get());
}

void CoreGameTutorialUI::HideMentor() {
  // The box stays active for another 0.5 s while it leaves. hideMentor_ keeps a second touch in
  // that time from advancing the tutorial twice.
  if (instance_ && instance_->mentorDialog->activeSelf() && !instance_->hideMentor_)
    instance_->task_HideMentor();
}

Routine CoreGameTutorialUI::task_HideMentor() {
  constexpr float kFarewell = 0.5f;  // seconds
  hideMentor_ = true;
  mentorAnimator->SetTrigger("Hide");
  AndroidBackListener::RemoveListener(this);
  co_await Seconds(kFarewell);
  mentorDialog->SetActive(false);
  if (TutorialRoot::Instance()) TutorialRoot::Instance()->AdvanceTutorial();
}

}  // namespace game
