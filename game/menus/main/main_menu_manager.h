#pragma once

#include "engine/core/only.h"
#include "game/foundation/device/back_key.h"
#include "game/menus/main/event_phase_claims.h"

namespace game {

// Runs the main menu: what happens each time the player comes in, one thing after another, and the ways out
// of it to the races.
class MainMenuManager : public Only<MainMenuManager>, public IAndroidBackButtonListener {
 public:
  FIELDS(MainMenuManager, buttonDelayTime, eventPhaseClaims)
  float buttonDelayTime = 0.2f;  // seconds from a press to the loading screen
  Ref<EventPhaseClaims> eventPhaseClaims;

  static inline bool mainMenuOfferShown = false;  // once in a run of the app

  static MainMenuManager* Instance() { return instance_.Get(); }

  void OnClick_RaceButton();
  void OnClick_ChallengesButton();

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override {}  // it listens only while a scene loads

  void OnStarted() override;
  void OnDestroyed() override;

 private:
  enum class Calendar { Due, Seen };

  engine::Routine task_MenuEntered();
  engine::Routine task_LoyaltyTrack(std::shared_ptr<Calendar> calendar);
  engine::Routine task_PlayMusic();
  engine::Routine task_KeepShopCurrent();
  engine::Routine task_ClaimUnfinishedPurchases();
  engine::Routine task_TokenStoreTutorial();
  engine::Routine task_OpenTeamAlertPopup();
  engine::Routine task_ClaimEvents();
  engine::Routine OpenMainMenuTriggerOffer();
  engine::Routine task_Leave(std::function<void()> load);

  bool leaving_ = false;  // no more touches
};

}  // namespace game
