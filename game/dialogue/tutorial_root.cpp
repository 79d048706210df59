/*
 * Queues sequences of tutorial steps and plays them one after another over the scene.
 * ExecuteTutorialStep takes the next step off the first sequence and Run hands it to the method
 * for its kind. Some kinds go straight on to the next step, others leave a continuation with a
 * timer, dialogue, button or film that calls back later. A continuation uses ExecuteTutorialStep
 * directly, or AdvanceTutorial where slow motion and the dialogue must end first. When the queue
 * runs empty, or ForceHide drops it, ClearOverlay puts the overlay away.
 */
#include "game/dialogue/tutorial_root.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/dialogue/tutorial_button.h"
#include "game/dialogue/tutorial_screen_calls.h"
#include "game/foundation/scenes/slow_motion.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(TutorialRoot);

namespace {

using Step = TutorialStep::Type;

constexpr float kPatience = 5;  // seconds for a highlighted button to appear and be of use

// False when it failed. The sequence goes on all the same: it may have blocked the screen.
bool Try(const TutorialStep::Action& callback) {
  try {
    if (callback) callback();
    return true;
  } catch (const std::exception& error) {
    Log::Error("TutorialRoot", std::string("A step failed, the next one runs: ") + error.what());
    return false;
  }
}

}  // namespace

void TutorialRoot::OnCreated() {
  Only::OnCreated();
  quitButton->SetActive(false);
  ClearOverlay();
}

bool TutorialRoot::CanUseBackButton() {
  // A sequence may keep fingers away before anything is seen of it.
  if (!instance_ || !(instance_->visible_ || instance_->inputBlocker->enabled())) return true;
  Step step = instance_->currentStep_;
  // During these four steps the back key is refused, so a pause in the middle of a visible
  // sequence can't be left by it. With a line or a film up it stays usable.
  return step != Step::ScriptMethodCallBlocking && step != Step::WaitTime && step != Step::ButtonHighlight &&
         step != Step::BlockInput;
}

std::function<void()> TutorialRoot::Later(void (TutorialRoot::*operation)()) {
  // The Ref is checked when the callback fires, not when it is made, so a late answer does nothing
  // once this component is gone.
  return [self = Ref<TutorialRoot>(this), operation] {
    if (self) (self.Get()->*operation)();
  };
}

void TutorialRoot::ExecuteSequence(TutorialSequence sequence, float delay) {
  // A delayed sequence joins the queue only when its delay ends, so one that is given in the
  // meantime without a delay runs before it.
  if (delay > 0) {
    Task_DelayedExecuteSequence(std::move(sequence), delay);
  } else {
    ExecuteSequence_Impl(std::move(sequence));
  }
}

Routine TutorialRoot::Task_DelayedExecuteSequence(TutorialSequence sequence, float delay) {
  co_await Seconds(delay);
  ExecuteSequence_Impl(std::move(sequence));
}

void TutorialRoot::ExecuteSequence_Impl(TutorialSequence sequence) {
  if (sequence.empty()) return;
  tutorialSequences_.emplace_back(sequence.begin(), sequence.end());
  // A size of 1 means that nothing was running, so this call has to start it. If a line of another
  // sequence is still up the size is 2, and the new one waits until FindNextStep reaches it.
  if (tutorialSequences_.size() == 1) ExecuteTutorialStep();
}

bool TutorialRoot::FindNextStep() {
  // A sequence is removed on the call after its last step was taken, not together with that step.
  // Hiding the overlay in between lets the first line of the next sequence fade in again.
  while (!tutorialSequences_.empty() && tutorialSequences_.front().empty()) {
    canvas->SetEnabled(false);
    SetVisible(false);
    tutorialSequences_.pop_front();
  }
  return !tutorialSequences_.empty();
}

void TutorialRoot::ExecuteTutorialStep() {
  if (!FindNextStep()) return ClearOverlay();
  // The step is moved out before it runs, because running it can come back into this method or
  // clear the queue.
  TutorialStep step = std::move(tutorialSequences_.front().front());
  tutorialSequences_.front().pop_front();
  currentStep_ = step.type;
  // ShowLine sets new callbacks for a line. Before any other step the old ones must go, or a
  // button of the last line could advance a step that isn't its own.
  if (step.type != Step::Mentor) MentorDialog::ClearAllCallbacks();
  zarLogin->SetActive(false);
  if (!step.title.empty()) titleText->text = step.title;
  titleContainer->SetActive(!step.title.empty());
  Run(step);
}

void TutorialRoot::Run(const TutorialStep& step) {
  switch (step.type) {
    case Step::WaitTime:
      Task_WaitTime(step.waitDuration);
      return;
    case Step::BlockInput:
      // Blocking needs the canvas on as well. EnableInput enters below and leaves the canvas as it
      // is.
      canvas->SetEnabled(true);
      [[fallthrough]];
    case Step::EnableInput:
      ToggleInputBlocker(step.type == Step::BlockInput);
      return ExecuteTutorialStep();
    case Step::ScriptMethodCall:
    case Step::ScriptMethodCallBlocking:
      return Call(step);
    case Step::Mentor:
      return ShowLine(step);
    case Step::ButtonHighlight:
      return ShowHighlight(step);
    case Step::PlayVideo:
      SetVisible(true);
      return Upstairs<TutorialScreenCalls>().PlayVideo(step.videoClip, Later(&TutorialRoot::AdvanceTutorial));
    case Step::BikeSelection:
      ShowBikeSelectionScreen();
      // The sequence doesn't wait for the page to close; the next step runs at once.
      return AdvanceTutorial();
    case Step::NameQuery:
      if (LoadingScreen::Instance()) LoadingScreen::Instance()->Hide();
      return ShowCharacterSelectionScreen(Later(&TutorialRoot::AdvanceTutorial));
    case Step::ZARLogin:
      return ShowZARLoginScreen();
    case Step::Undefined:
    case Step::PopupMessage:
      return;
  }
}

Routine TutorialRoot::Task_WaitTime(float seconds) {
  // If ForceHide runs during the pause, the count goes from 0 to 1, say, and the comparison below
  // fails.
  int timesDropped = timesDropped_;
  // Even a wait of 0 gives up one frame, so the next step doesn't run within the same call.
  Wait pause = seconds > 0 ? Seconds(seconds) : NextFrame();
  co_await pause;
  if (timesDropped == timesDropped_) ExecuteTutorialStep();
}

void TutorialRoot::Call(const TutorialStep& step) {
  // Made before the callback runs, as the callback may take this component away with its scene. A
  // blocking call normally goes on by itself, but after an exception nobody would, so the next
  // step runs from here.
  auto next = Later(&TutorialRoot::ExecuteTutorialStep);
  if (!Try(step.callback) || step.type == Step::ScriptMethodCall) next();
}

void TutorialRoot::ShowLine(const TutorialStep& step) {
  if (auto* animator = object().Find<Animator>(); animator && !visible_) animator->SetTrigger("FadeIn");
  SetVisible(true);  // first, so that the dialogue lies above it for the back key
  MentorDialog::SetContent(step.buttonLayout, step.side, step.npcCharacter, step.textContent, step.predelay,
                           step.questionText, step.giveRewards);
  auto advance = Later(&TutorialRoot::AdvanceTutorial);
  MentorDialog::SetCallbacks(advance, advance, Later(&TutorialRoot::ForceHide), step.callback);
  MentorDialog::Show(true, step.useDimmer);
  if (step.side == TooltipSide::Undefined) {
    canvas->SetEnabled(true);
    ToggleInputBlocker(true);
  }
  // While a button is highlighted its surroundings stay dim, also behind a line that has no dimmer.
  if (!step.useDimmer && highlighted_ && highlighted_->IsHighlighted()) SetDimmerLayer(true);
}

void TutorialRoot::ShowHighlight(const TutorialStep& step) {
  // The callback is copied because the step is gone by the time the highlight ends. The flag is
  // cleared first, so that OnLateFrame doesn't run the next step a second time, and self is
  // checked again because the callback may end the scene.
  auto onHide = [self = Ref<TutorialRoot>(this), callback = step.callback] {
    if (self) self->waitsForPress_ = false;
    Try(callback);
    if (self) self->ExecuteTutorialStep();
  };
  if (!TutorialButton::FindButton(step.buttonId)) {
    Log::Warning("TutorialRoot",
                 "There is no button \"" + step.buttonId + "\" to highlight; the next step runs.");
    ToggleInputBlocker(false);
    buttonTip.root->SetActive(false);
    // A highlight that should have waited counts as ended, callback included.
    return step.waitForInput ? onHide() : AdvanceTutorial();
  }
  canvas->SetEnabled(true);
  SetVisible(true);
  ToggleInputBlocker(step.waitForInput);
  highlighted_ = TutorialButton::Highlight(step.buttonId, onHide, step.waitForInput);
  waitsForPress_ = step.waitForInput;
  ShowTip(step, *highlighted_);
  // Without waiting, the highlight stays up while the following steps run, which is the case that
  // ShowLine handles with the dimmer.
  if (!step.waitForInput) AdvanceTutorial();
}

void TutorialRoot::ShowTip(const TutorialStep& step, TutorialButton& button) {
  bool shown = step.buttonTip.enabled && step.side != TooltipSide::Undefined;
  buttonTip.root->SetActive(shown);
  button.ButtonTip(shown ? buttonTip.root.Get() : nullptr);
  if (!shown) return;
  buttonTip.buttonTipText->text =
      TextUtil::ColorAccentTags(step.buttonTip.textContent, UIBank::FindColor("TEXT_ACCENT"));
  buttonTip.ActivateButtonCharacter(step.side);
  tipSide_ = step.side;
  buttonTip.PointAt(button.AlignmentPoint(), button.OnScreen(), tipSide_);
}

// The button's page may still be sliding in, or take the button away for good.
void TutorialRoot::OnLateFrame() {
  if (highlighted_) {
    if (buttonTip.root->activeSelf())
      buttonTip.PointAt(highlighted_->AlignmentPoint(), highlighted_->OnScreen(), tipSide_);
    // Counts real time, so slow motion doesn't stretch the patience. One frame in which the button
    // can be pressed starts the count again, even after 4.9 seconds.
    deadFor_ = waitsForPress_ && !highlighted_->CanBePressed() ? deadFor_ + Time::unscaledDelta : 0;
    if (deadFor_ < kPatience) return;
    deadFor_ = 0;
    Log::Warning("TutorialRoot",
                 "The button \"" + highlighted_->id + "\" can't be pressed; the next step runs.");
    TutorialButton::UnHighlight(highlighted_->id);
  } else if (std::exchange(waitsForPress_, false)) {
    buttonTip.root->SetActive(false);
    SetDimmerLayer(false);
    ExecuteTutorialStep();
  }
}

void TutorialRoot::AdvanceTutorial() {
  if (SlowMotionUtil::IsSlowed()) SlowMotionUtil::SpeedUp();
  // The front sequence may already be empty, so the search goes on to the next one with steps. If
  // a line comes next, the dialogue stays open and only changes its content.
  auto next = std::ranges::find_if(tutorialSequences_, [](const auto& steps) { return !steps.empty(); });
  if (next == tutorialSequences_.end() || next->front().type != Step::Mentor) MentorDialog::Show(false, true);
  ExecuteTutorialStep();
}

void TutorialRoot::ForceHide() {
  // Emptied first, so that whatever the clean-up below sets off finds no step to run.
  tutorialSequences_.clear();
  ++timesDropped_;
  MentorDialog::Show(false, true);
  ClearOverlay();
}

void TutorialRoot::ClearOverlay() {
  TutorialButton::CancelHighlights();
  waitsForPress_ = loginFlow_ = false;
  refCount_Dimmer_ = 0;
  for (Object* part : {DimmerContainer.Get(), buttonTip.root.Get(), titleContainer.Get(), zarLogin.Get()})
    part->SetActive(false);
  ToggleInputBlocker(false);
  canvas->SetEnabled(false);
  SetVisible(false);
}

void TutorialRoot::SetVisible(bool visible) {
  visible_ = visible;
  if (visible) {
    AndroidBackListener::AddListener(this);
  } else {
    AndroidBackListener::RemoveListener(this);
  }
}

void TutorialRoot::SetDimmerLayer(bool enable) {
  // Held at 0, so a surplus release does no harm: from 0 it stays 0 instead of -1, and the next
  // request gives 1 and shows the dimmer.
  refCount_Dimmer_ = std::max(refCount_Dimmer_ + (enable ? 1 : -1), 0);
  DimmerContainer->SetActive(refCount_Dimmer_ > 0);
}

}  // namespace game
