#pragma once

#include <functional>
#include <string>

#include "engine/core/component.h"
#include "game/social/settings/accounts/switch_account.h"

namespace game {

class RoutineRunner;

// Moves a player from his social login to a brand account, once: at the boot when the flag for it is on, or
// from the account view. Success reloads the game. Whatever else ends it leaves the old login as it was.
class FacebookToKelvoraFlow {
 public:
  using Callback = std::function<void()>;
  static FacebookToKelvoraFlow& Instance();

  bool IsFlowCompleted = false;  // the boot waits for it

  void Begin();                                   // at the boot
  void BeginForceMigration(Callback onComplete);  // by the player

 private:
  using State = SwitchToKelvoraAccountPopup::State;
  void SetUpMigration();
  void ShowGuidePopup();
  void ShowLoginView();
  void ShowGuidePopupLogin(Callback onComplete);
  void Explain(State state, Callback onOk, Callback onDismissed);
  void Complete() { IsFlowCompleted = true; }
  void SendMigrationToBackend();
  static std::string Email();

  Ref<RoutineRunner> runner_;
  std::string originalNetworkAccountId_;
  bool isFacebookUserAtMigrationStart_ = false;
};

}  // namespace game
