#pragma once

#include "engine/ui/text.h"
#include "game/telemetry/hits/hit.h"
#include "game/ui/popups/popup.h"

namespace game {

// The row in the settings that asks a player with a social login to change to a brand account.
class SwitchToKvButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(SwitchToKvButton, loginSource)
  ACTIONS(OnClick_SwitchToKv)
  AnalyticsHit::LoginSource loginSource = AnalyticsHit::LoginSource::SwitchAccount;

  void OnEnabled() override { SetSwitchButtonState(); }
  void SetSwitchButtonState();
  void OnClick_SwitchToKv();
};

// Has a letter sent in which the player chooses a password, and then offers to log out.
class SwitchToKvAccountPopup : public Popup {
 public:
  FIELDS_OF(SwitchToKvAccountPopup, Popup, sendEmailButton, logoutButton, infoLabel, loginSource)
  ACTIONS_OF(Popup, SendMailAndSuggestLogout, Logout)
  Ref<Object> sendEmailButton, logoutButton;
  Ref<Text> infoLabel;
  AnalyticsHit::LoginSource loginSource = AnalyticsHit::LoginSource::SwitchAccount;

  void Init(PopupHost& host, const std::any& content) override;
  void SendMailAndSuggestLogout();
  void Logout();
  void Close() override;
  void OnDestroyed() override;

 private:
  void ShowState(bool sent);
  engine::Routine sending_;
};

// Explains the step before the login page opens.
class SwitchToKelvoraAccountPopup : public Popup {
 public:
  enum class State { StarterGuide, InformLoginKVNotFB };
  FIELDS_OF(SwitchToKelvoraAccountPopup, Popup, title, content)
  ACTIONS_OF(Popup, ClickedOk)
  Ref<Text> title, content;
  std::function<void()> HandleOkClick;

  void Show(State state, std::function<void()> handleOkClick);
  void ClickedOk();
};

}  // namespace game
