#pragma once

#include "engine/core/component.h"
#include "engine/ui/selectable.h"

namespace game {

// In the first rides: ends the tutorial for good. Besides the button there is a place without a mark that
// takes a few taps. Both go when the first race is won.
class FtueSkipButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(FtueSkipButton, clickAmount)
  ACTIONS(OnClickSkipTutorial, OnClickSecretButton)
  int clickAmount = 3;

  void OnClickSkipTutorial();
  void OnClickSecretButton();
  static void SkipFtue();  // from any step, to the menu

  void OnStarted() override { OnFrame(); }
  void OnFrame() override;

 private:
  int clicked_ = 0;
  bool done_ = false;
};

}  // namespace game
