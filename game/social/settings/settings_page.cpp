#include "game/social/settings/settings_page.h"

#include "engine/ui/ui.h"
#include "game/audio/audio_system.h"
#include "game/backend/web_view_service.h"
#include "game/foundation/boot_calls.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/settings.h"
#include "game/social/settings/consent/consent_management_helper.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popup_host.h"

namespace game {

COMPONENT(SettingsPage);

Routine SettingsPage::task_Initialize() {
  auto loaded = [] { return BootState::allLoaded; };
  co_await Until(loaded);
  SetToggles();
}

// Listens only after the switches show what is stored, so that showing it stores nothing.
void SettingsPage::SetToggles() {
  if (sounds) {
    sounds->SetSilently(Settings::SoundsOn());
    sounds->changed.Add(*this, [](bool isOn) {
      Settings::SetFlag(Settings::PREFS_KEY_SOUND, isOn);
      AudioSystem::OnToggleSfx();
    });
  }
  if (music) {
    music->SetSilently(Settings::MusicOn());
    music->changed.Add(*this, [](bool isOn) {
      Settings::SetFlag(Settings::PREFS_KEY_MUSIC, isOn);
      AudioSystem::OnToggleMusic();
    });
  }
}

void SettingsPage::Show() {
  Page::Show();
  if (!scrollRect) return;
  Ui::Layout(object());
  scrollRect->SetVerticalPosition(1);
}

void SettingsPage::OnClick_Close() { PageManager::CloseOverlay(); }

void SettingsPage::OnClick_OpenLanguagePage() {
  if (Page* languages = PagesStack::Find("LANGUAGE_SELECTION")) languages->Show();
}

void SettingsPage::OnClick_HowToPlay() { PopupHost::ShowPopup("HowToPlayPopup"); }

void SettingsPage::OnClick_TermsOfService() {
  WebViewService::OpenWebView(LocalizationHelper::Find("LINK_TERMS"));
}

void SettingsPage::OnClick_ConsentManagement() {
  auto reload = [] { Upstairs<BootCalls>().ReloadGame(true); };
  ConsentManagementHelper::ShowConsentManagement(ConsentManagement::EntryPoint::Preferences, reload, nullptr);
}

}  // namespace game
