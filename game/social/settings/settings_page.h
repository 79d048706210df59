/*
 * Declares the settings page with its switches, its privacy panel and the handlers of its buttons.
 * OnStart begins a routine that fills the switches once loading is done, while Show resets the
 * panel and the scroll position on each visit.
 */
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/toggle.h"
#include "game/social/settings/accounts/zar_page.h"
#include "game/social/settings/privacy_settings.h"
#include "game/ui/page.h"

namespace game {

// Sound, music, reminders, graphics, account, language, help and privacy. What is switched here is kept on
// this device.
class SettingsPage : public Page {
 public:
  FIELDS_OF(SettingsPage, Page, sounds, music, notifications, scrollRect, languageSettingsObject, zarButton,
            privacySettings)
  ACTIONS_OF(Page, OnClick_OpenLanguagePage, OnClick_OpenHowToPlayPopup, OnClick_PrivacySettings,
             OnClick_TermsOfService, OnClick_Support)
  Ref<Toggle> sounds, music, notifications;
  Ref<ScrollRect> scrollRect;
  // Active only if the flag for the language selector is on.
  Ref<Object> languageSettingsObject;
  Ref<ZARButton> zarButton;
  Ref<PrivacySettings> privacySettings;

  void OnStart() override { task_Initialize(); }
  void Show() override;
  void OnBackButtonPressed() override;
  void OnClick_OpenLanguagePage();
  void OnClick_OpenHowToPlayPopup();
  void OnClick_PrivacySettings();
  void OnClick_TermsOfService();
  void OnClick_Support();

 private:
  engine::Routine task_Initialize();
  // Adds listeners each time it runs, so it belongs in the start-up routine and not in Show.
  void SetToggles();
  void OnToggleChanged_Notifications(bool isOn);
  // Stores, applies and reports the final state, once any question of permission is settled.
  void SetNotifications(bool on);
};

}  // namespace game
