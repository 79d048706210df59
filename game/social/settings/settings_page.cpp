/*
 * Shows the stored settings on switches, stores what the player changes and opens the pages and
 * links around them. Start-up waits for loading, sets the switches and only then attaches their
 * listeners. Sound and music go straight to the settings and the audio system, while notifications
 * need the system's permission before they are stored as on. The privacy panel lies within this
 * page and is closed first by the back button.
 */
#include "game/social/settings/settings_page.h"

#include "engine/ui/ui.h"
#include "game/audio/audio_system.h"
#include "game/backend/web/web_view_service.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/flags.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/notifications/notification_service.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/how_to_play_popup.h"
#include "game/ui/popups/popup_host.h"

namespace game {

COMPONENT(SettingsPage);

Routine SettingsPage::task_Initialize() {
  // The switches and the flag are read only after this wait. Until then the switches have no
  // listener from this page, so touching one stores nothing.
  co_await Until(BootState::AllLoaded);
  SetToggles();
  languageSettingsObject->SetActive(Flags::IsFlagEnabled(Flags::LanguageSelector));
}

// Listens only after the switches show what is stored, so that showing it stores nothing.
void SettingsPage::SetToggles() {
  sounds->SetSilently(Settings::SoundsOn());
  music->SetSilently(Settings::MusicOn());
  notifications->SetSilently(Settings::NotificationsOn());
  sounds->changed.Add(*this, [](bool isOn) {
    // The setting is written before the audio system is told, here and for the music below.
    Settings::SetFlag(Settings::PREFS_KEY_SOUND, isOn);
    AudioSystem::OnToggleSfx();
  });
  music->changed.Add(*this, [](bool isOn) {
    Settings::SetFlag(Settings::PREFS_KEY_MUSIC, isOn);
    AudioSystem::OnToggleMusic();
  });
  notifications->changed.Add(*this, [this](bool isOn) { OnToggleChanged_Notifications(isOn); });
}

// The system is asked first; the setting stays as it was until it has answered, and whoever switches back
// meanwhile needs no answer.
void SettingsPage::OnToggleChanged_Notifications(bool isOn) {
  if (!isOn) return SetNotifications(false);
  // The answer may come after the page is gone, so the callbacks hold a Ref that they can test.
  Ref<SettingsPage> page = this;
  // Builds one callback for each outcome: answer(true) and answer(false) differ only in the value
  // they pass on.
  auto answer = [page](bool allowed) {
    return [page, allowed] {
      // The switch is looked at again when the answer arrives. If it was turned off meanwhile,
      // that has already been stored, and a late permission must not turn the setting on again.
      if (page && page->notifications->on) page->SetNotifications(allowed);
    };
  };
  NotificationService::Async_WaitForSettingsPermission(*this, answer(true), answer(false));
}

void SettingsPage::SetNotifications(bool on) {
  // Takes the switch back after a refusal. It is done silently, since a normal change would call
  // the listener and store and report the same thing twice. When the player turned it off himself,
  // the switch is already off.
  if (!on) notifications->SetSilently(false);
  Settings::SetFlag(Settings::PREFS_KEY_NOTIFICATIONS, on);
  NotificationService::OnToggleNotifications();
  if (on) {
    AnalyticsHit::NotificationsEnabled(AnalyticsHit::LoginSource::SettingsMenu);
  } else {
    AnalyticsHit::NotificationsDisabledHard(AnalyticsHit::LoginSource::SettingsMenu);
  }
}

void SettingsPage::Show() {
  Page::Show();
  // The panel may still be open from the last visit, so each Show starts with it hidden.
  privacySettings->Hide();
  zarButton->Refresh();
  Ui::Layout(object());
  scrollRect->SetVerticalPosition(1);
}

void SettingsPage::OnBackButtonPressed() {
  // The first press closes only the panel; the next one closes the page.
  if (privacySettings->Visible()) return privacySettings->Hide();
  OnClick_Close();
}

void SettingsPage::OnClick_OpenLanguagePage() {
  if (Page* languages = PagesStack::Find("LANGUAGE_SELECTION")) languages->Show();
}

void SettingsPage::OnClick_OpenHowToPlayPopup() { PopupHost::Show<HowToPlayPopup>(); }

void SettingsPage::OnClick_PrivacySettings() { privacySettings->Show(); }

void SettingsPage::OnClick_TermsOfService() {
  WebViewService::OpenWebView(LocalizationHelper::Find("LINK_TERMS"));
}

void SettingsPage::OnClick_Support() {
  WebViewService::OpenWebView(LocalizationHelper::Find("LINK_SUPPORT"));
}

}  // namespace game
