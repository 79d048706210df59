#pragma once

#include <deque>

#include "engine/core/only.h"
#include "engine/ui/input_field.h"
#include "game/dialogue/button_tip_config.h"
#include "game/dialogue/tutorial_step.h"

namespace game {

class TutorialButton;

// Runs sequences of tutorial steps, one after another, and owns the overlay with its dimmer, blocker, title
// and tip. One stands in each scene. Whenever it has nothing left to run, nothing of it is left on the
// screen.
class TutorialRoot : public Only<TutorialRoot>, public ActionTarget, public IAndroidBackButtonListener {
 public:
  FIELDS(TutorialRoot, canvas, DimmerContainer, inputBlocker, buttonsContainer, buttonTip, titleContainer,
         titleText, zarLogin, nameQueryContainer, nameQueryField, quitButton)
  ACTIONS(OnSkipClicked, OnClick_SendPlayerName, OnClick_QuitFTUE)
  Ref<Canvas> canvas;
  Ref<Object> DimmerContainer;
  Ref<Image> inputBlocker;
  Ref<Object> buttonsContainer;  // highlighted buttons are lifted into it
  ButtonTipConfig buttonTip;
  Ref<Object> titleContainer;
  Ref<Text> titleText;
  Ref<Object> zarLogin, nameQueryContainer;
  Ref<InputField> nameQueryField;
  Ref<Object> quitButton;

  static TutorialRoot* Instance() { return instance_.Get(); }
  static bool CanUseBackButton();
  bool Visible() const { return visible_; }  // from a line, highlight or film to the end of its sequence

  void ExecuteSequence(TutorialSequence sequence, float delay = 0);  // behind those that are waiting
  void ExecuteTutorialStep();
  void AdvanceTutorial();  // ends the step on the screen and runs the next
  void ForceHide();        // drops all sequences

  void SetDimmerLayer(bool enable);  // counted
  void ToggleInputBlocker(bool block) { inputBlocker->SetEnabled(block); }
  void ShowBikeSelectionScreen();
  void ShowCharacterSelectionScreen(std::function<void()> onComplete);
  void ShowZARLoginScreen();
  void ConfirmBike();

  void OnSkipClicked();
  void OnClick_SendPlayerName();
  void OnClick_QuitFTUE();

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override;
  void OnCreated() override;
  void OnLateFrame() override;

 private:
  void ExecuteSequence_Impl(TutorialSequence sequence);
  Routine Task_DelayedExecuteSequence(TutorialSequence sequence, float delay);
  Routine Task_WaitTime(float seconds);
  bool FindNextStep();  // false when there is none
  void Run(const TutorialStep& step);
  void Call(const TutorialStep& step);
  void ShowLine(const TutorialStep& step);
  void ShowHighlight(const TutorialStep& step);
  void ShowTip(const TutorialStep& step, TutorialButton& button);
  void SetVisible(bool visible);
  void ClearOverlay();
  std::function<void()> Later(void (TutorialRoot::*operation)());  // which may outlive the scene

  std::deque<std::deque<TutorialStep>> tutorialSequences_;  // the first stays until its last step has ended
  TutorialStep::Type currentStep_ = TutorialStep::Type::Undefined;
  int refCount_Dimmer_ = 0;
  int timesDropped_ = 0;  // a pause doesn't wake the sequences that came after its own was dropped
  bool visible_ = false, loginFlow_ = false;
  Ref<TutorialButton> highlighted_;
  TooltipSide tipSide_ = TooltipSide::Undefined;
  bool waitsForPress_ = false;
  float deadFor_ = 0;  // real seconds for which the button that it waits for can't have been pressed
};

}  // namespace game
