/*
 * Loads the English texts and serves them to code and to screen elements for as long as the object
 * exists.
 */
#pragma once

#include "engine/ui/text.h"
#include "game/data/shipped/localization_database.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

constexpr const char* kLanguages[] = {"en", "de", "fr", "it",      "es",     "pt",
                                      "ru", "ja", "ko", "zh-hans", "zh-hant"};

// The texts that code and screens show as long as it lives.
class EnglishTexts : public LocalizationDatabase {
 public:
  EnglishTexts() {
    SetLanguange(SystemLanguage::English);
    LocalizationHelper::database = this;
    engine::Text::localize = [](const std::string& key) { return LocalizationHelper::Find(key); };
  }
  ~EnglishTexts() {
    LocalizationHelper::database = nullptr;
    engine::Text::localize = nullptr;
  }
  // A copy would clear both hooks when it is destroyed, although the first object is still in use.
  EnglishTexts(const EnglishTexts&) = delete;
};

}  // namespace game
