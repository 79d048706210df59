#pragma once

#include "engine/core/routine.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/toggle.h"
#include "game/ui/page.h"

namespace game {

// Sound, music, graphics, language and privacy. What is switched here is kept on this device.
class SettingsPage : public Page {
 public:
  FIELDS_OF(SettingsPage, Page, sounds, music, scrollRect, languageSettingsObject)
  ACTIONS_OF(Page, OnClick_Close, OnClick_OpenLanguagePage, OnClick_HowToPlay, OnClick_TermsOfService,
             OnClick_ConsentManagement)
  engine::Ref<engine::Toggle> sounds, music;
  engine::Ref<engine::ScrollRect> scrollRect;
  engine::Ref<engine::Object> languageSettingsObject;

  void OnStart() override { task_Initialize(); }
  void Show() override;
  void OnClick_Close();
  void OnClick_OpenLanguagePage();
  void OnClick_HowToPlay();
  void OnClick_TermsOfService();
  void OnClick_ConsentManagement();

 private:
  engine::Routine task_Initialize();
  void SetToggles();
};

}  // namespace game
