#include "game/social/settings/language_selection_page.h"

#include "engine/ui/ui.h"
#include "game/backend/player_data_service.h"
#include "game/data/shipped/localization_database.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/page_manager.h"

namespace game {

COMPONENT(LanguageSelectionPage);
COMPONENT(LanguageItem);

void LanguageSelectionPage::OnStart() {
  if (itemPrototype) itemPrototype->SetActive(false);
}

void LanguageSelectionPage::Show() {
  if (!populated_) PopulatePage();
  populated_ = true;
  Page::Show();
  if (!scrollRect) return;
  Ui::Layout(object());
  scrollRect->SetVerticalPosition(1);
}

void LanguageSelectionPage::PopulatePage() {
  if (!itemPrototype || !languagesContainer) return;
  for (const LanguageSetting& setting : languages) {
    SystemLanguage language = Language::Deserialize(setting.language);
    Object& row = Object::Copy(*itemPrototype, languagesContainer.Get());
    row.name = setting.language;
    if (LanguageItem* item = row.Find<LanguageItem>())
      item->SetContent(setting.title, Settings::Language() == language, language, *this);
    row.SetActive(true);
  }
}

Routine LanguageSelectionPage::task_ChangeLanguage(SystemLanguage language) {
  BusyScope busy;
  co_await PlayerDataService::Async_SendSetLanguage(*this, Language::Serialize(language));
  Settings::SetLanguage(language);
  if (LocalizationHelper::database) LocalizationHelper::database->SetLanguange(language);
  Upstairs<BootCalls>().ReloadGame(true);
}

void LanguageSelectionPage::OnClick_Close() { PageManager::CloseOverlay(); }

void LanguageItem::SetContent(const std::string& itemLabel, bool selected, SystemLanguage itemLanguage,
                              LanguageSelectionPage& page) {
  languagePage_ = &page;
  language_ = itemLanguage;
  if (label) label->text = itemLabel;
  if (buttonImage) buttonImage->style = selected ? styleSelected : styleDefault;
  if (checkmark) checkmark->SetActive(selected);
}

void LanguageItem::OnClick() {
  if (languagePage_ && Language::IsSupported(language_)) languagePage_->OnLanguageSelected(language_);
}

}  // namespace game
