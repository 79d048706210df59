/*
 * Wraps the login view in a page and shows the account's state in a settings row. Show activates
 * the view after the page itself, and closing reports the cancel first, then closes the overlay
 * and runs the callback.
 */
#include "game/social/settings/accounts/zar_page.h"

#include "game/backend/logins/authentication_service.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(ZARPage);
COMPONENT(ZARButton);

void ZARPage::Show() {
  Page::Show();
  zarView->ActivateView();
}

void ZARPage::OnClick_Close() {
  zarView->OnCancel();
  PageManager::CloseOverlay();
  // Emptied before the call, so it runs once and may itself set a new one.
  if (auto callback = std::exchange(CloseCallback, nullptr)) callback();
}

void ZARButton::Refresh() {
  bool loggedIn = ZARService::LoggedIn();
  layoutLogin->SetActive(!loggedIn);
  layoutLogout->SetActive(loggedIn);
  if (!loggedIn) return;
  zarUserName->text = LocalizationHelper::Format("SETTINGS_SIGNED_IN", {ZARService::DisplayName()});
  loginIconSwitcher->SetLoginIcon(AuthenticationService::Cookie().zarLoginMethod);
}

void ZARButton::OnClick() {
  if (Page* page = PagesStack::Find("POPUP_ZAR")) page->Show();
  AnalyticsHit::StartLoginFlow(AnalyticsHit::LoginSource::SettingsMenu);
}

}  // namespace game
