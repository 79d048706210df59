#pragma once

#include "engine/ui/text.h"
#include "game/backend/logins/zar_service.h"
#include "game/social/settings/accounts/login_icons.h"
#include "game/telemetry/hits/hit.h"

namespace game {

// Where the player signs in to his brand account or out of it. It stands on a page of its own and in the
// first lessons; whoever shows it calls ActivateView.
class ZARView : public engine::Component, public engine::ActionTarget {
 public:
  struct ErrorLayout {
    FIELDS(ErrorLayout, root, header, explanation)
    Ref<Object> root;
    Ref<Text> header, explanation;

    void Show(const std::string& headerText, const std::string& explanationText);
    void Hide() { root->SetActive(false); }
  };
  FIELDS(ZARView, layoutUserTypeSelection, layoutLogin, layoutLogout, layoutError, windowHeader, zarUserName,
         zarUserInfo, buttonApple, buttonFacebook, buttonFacebookMigration, loginSource, logoutIconSwitcher)
  ACTIONS(OnClick_SelectNewUser, OnClick_SelectOldUser, OnClick_ReturnToUserTypeSelection,
          OnClick_LoginKelvora, OnClick_LoginApple, OnClickFacebookFallbackLogin,
          OnClick_MigrateFacebookToKelvora, OnClick_Logout, OnClick_DismissError)

  Ref<Object> layoutUserTypeSelection, layoutLogin, layoutLogout;
  ErrorLayout layoutError;
  Ref<Text> windowHeader, zarUserName, zarUserInfo;
  Ref<Object> buttonApple, buttonFacebook, buttonFacebookMigration;
  AnalyticsHit::LoginSource loginSource = AnalyticsHit::LoginSource::Undefined;
  Ref<LoginIconSwitcher> logoutIconSwitcher;
  bool IsNewUserSelected = true;

  static constexpr bool ShowAppleLogin = false, ShowUserInfo = false;
  bool IsFacebookButtonEnabled() const;

  void ActivateView();
  void SetLayout_UserTypeSelection();
  void SetLayout_Login();
  void SetLayout_Logout();

  void OnClick_SelectNewUser() { SelectUser(true); }
  void OnClick_SelectOldUser() { SelectUser(false); }
  void OnClick_ReturnToUserTypeSelection() { SetLayout_UserTypeSelection(); }
  void OnClick_LoginKelvora();
  void OnClick_LoginApple() { task_LoginApple(); }
  void OnClickFacebookFallbackLogin();
  void OnClick_MigrateFacebookToKelvora();
  void OnClick_Logout();
  void OnClick_DismissError();
  bool StepBack();  // for the back key; false: there is no earlier step
  void OnCancel() { AnalyticsHit::LoginCancel(loginSource); }

  // The login with Facebook needs a permission. With `forceReload` the player can't go on without an answer.
  static void ShowFacebookConsentPopup(bool forceReload);

 private:
  void SelectUser(bool isNew);
  void ShowOnly(const Ref<Object>& layout, const char* header);
  void ShowError(AnalyticsHit::LoginProvider provider, const char* header, const std::string& explanation);
  engine::Routine task_LoginFacebook();
  engine::Routine task_LoginApple();
  engine::Routine task_Logout();

  engine::Routine login_;
};

}  // namespace game
