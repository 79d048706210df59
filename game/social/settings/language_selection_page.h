#pragma once

#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "game/data/language.h"
#include "game/ui/page.h"

namespace game {

// The languages of the game, each by its own name. Choosing one starts the game anew in it.
class LanguageSelectionPage : public Page {
 public:
  struct LanguageSetting {
    FIELDS(LanguageSetting, language, title)
    std::string language;  // its code
    std::string title;     // in that language
  };
  FIELDS_OF(LanguageSelectionPage, Page, languages, languagesContainer, scrollRect, itemPrototype)
  std::vector<LanguageSetting> languages;
  Ref<Object> languagesContainer;
  Ref<ScrollRect> scrollRect;
  Ref<Object> itemPrototype;

  void Show() override;
  void OnLanguageSelected(SystemLanguage language) { task_ChangeLanguage(language); }

 private:
  void PopulatePage();
  engine::Routine task_ChangeLanguage(SystemLanguage language);
  bool populated_ = false;
};

// A row of that page.
class LanguageItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(LanguageItem, buttonImage, label, checkmark, styleDefault, styleSelected)
  ACTIONS(OnClick)
  Ref<Image> buttonImage;
  Ref<Text> label;
  Ref<Object> checkmark;
  std::string styleDefault = "row", styleSelected = "row-active";

  void SetContent(const std::string& itemLabel, bool selected, SystemLanguage itemLanguage,
                  LanguageSelectionPage& page);
  void OnClick();

 private:
  Ref<LanguageSelectionPage> languagePage_;
  SystemLanguage language_ = SystemLanguage::Unknown;
};

}  // namespace game
