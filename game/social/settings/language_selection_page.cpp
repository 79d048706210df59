/*
 * Lists the configured languages and switches the game to the one that is touched. The rows are
 * built on the first Show and kept; each holds its language and a way back to the page. A touch
 * goes from the row to the page, whose routine sends the choice, stores it and reloads the game.
 */
#include "game/social/settings/language_selection_page.h"

#include "engine/ui/ui.h"
#include "game/backend/player_data_service.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(LanguageSelectionPage);
COMPONENT(LanguageItem);

void LanguageSelectionPage::Show() {
  if (!populated_) PopulatePage();
  populated_ = true;
  Page::Show();
  Ui::Layout(object());
  scrollRect->SetVerticalPosition(1);
}

void LanguageSelectionPage::PopulatePage() {
  for (const LanguageSetting& setting : languages) {
    SystemLanguage language = Language::Deserialize(setting.language);
    LanguageItem& row = AddRow<LanguageItem>(*itemPrototype, *languagesContainer);
    row.object().name = setting.language;
    // The mark for the current language is worked out only here, when the row is made. A later
    // Show does not move it.
    row.SetContent(setting.title, Settings::Language() == language, language, *this);
  }
}

Routine LanguageSelectionPage::task_ChangeLanguage(SystemLanguage language) {
  // Lives until the routine ends, so it covers the wait for the send as well.
  BusyScope busy;
  // The setting is changed only after this wait, and the reload comes last, when the new language
  // is already stored.
  co_await PlayerDataService::Async_SendSetLanguage(*this, Language::Serialize(language));
  Settings::SetLanguage(language);
  LocalizationHelper::Speak(language);
  Upstairs<BootCalls>().ReloadGame(true);
}

void LanguageItem::SetContent(const std::string& itemLabel, bool selected, SystemLanguage itemLanguage,
                              LanguageSelectionPage& page) {
  languagePage_ = &page;
  language_ = itemLanguage;
  label->text = itemLabel;
  buttonImage->style = selected ? styleSelected : styleDefault;
  checkmark->SetActive(selected);
}

void LanguageItem::OnClick() {
  if (languagePage_ && Language::IsSupported(language_)) languagePage_->OnLanguageSelected(language_);
}

}  // namespace game
