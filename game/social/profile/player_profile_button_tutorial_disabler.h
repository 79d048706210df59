#pragma once

#include "engine/ui/selectable.h"
#include "game/foundation/calls/tutorial_calls.h"

namespace game {

// On the menu's profile button: lets the tutorial lock it at some of its steps.
class PlayerProfileButtonTutorialDisabler : public engine::Component,
                                            public IPlayerProfileButtonTutorialDisabler {
 public:
  FIELDS(PlayerProfileButtonTutorialDisabler, playerProfileButton)
  Ref<Button> playerProfileButton;

  void OnStarted() override { Upstairs<TutorialCalls>().SetPlayerProfileTutorialDisabler(this); }
  void OnDestroyed() override { Upstairs<TutorialCalls>().SetPlayerProfileTutorialDisabler(nullptr); }
  void DisableButton() override { SetButtonActive(false); }
  void EnableButton() override { SetButtonActive(true); }
  void SetButtonActive(bool isActive) { playerProfileButton->interactable = isActive; }
};

}  // namespace game
