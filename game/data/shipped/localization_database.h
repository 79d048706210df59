#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/type.h"
#include "game/data/language.h"

namespace game {

// The texts of the current language by their keys. Every subject has a table of its own a language:
// content/Data/Localization/en/network.csv, with the columns key and text.
class LocalizationDatabase {
 public:
  static constexpr std::string_view FOLDER = "Data/Localization/";

  struct LocalizationSetting {
    SystemLanguage language;
    std::vector<std::string> csvFiles;
  };
  // Where a language needs other letters than the rest: FOLDER/LocalizationDatabase.json. Flat texts need
  // none, since the theme's fonts help each other out letter by letter.
  struct FontOverride {
    FIELDS(FontOverride, language, overrideFontFor3DTexts, fontMaterial_Mesh_3D, fontMaterial_Mesh_Outline3D)
    std::string language;                                           // its code
    bool overrideFontFor3DTexts = false;                            // thick letters can't write it
    std::string fontMaterial_Mesh_3D, fontMaterial_Mesh_Outline3D;  // the text styles that do instead
  };
  struct LocalizationEntry {
    FIELDS(LocalizationEntry, id, text)
    std::string id, text;
  };

  // Reads the language's tables; without any the texts stay as they are.
  void SetLanguange(SystemLanguage language);
  // The texts of this table in place of all others; without one, the built-in ones of the language anew.
  void Load(std::string_view csv = {});
  // Texts that the server sends on top of the built-in ones.
  void PatchLocalizations(const std::vector<LocalizationEntry>& entries);

  // "<NF:key>" for a missing key, or the key itself when `canBeNull`; "<NULL>" for an empty one.
  std::string FindLocalizedString(std::string_view key, bool canBeNull = false) const;
  bool Contains(std::string_view key) const { return texts_.contains(std::string(key)); }
  static bool HasFontOverride(SystemLanguage language) { return FindFontOverride(language) != nullptr; }
  const FontOverride* ActiveFontOverride() const { return FindFontOverride(language()); }
  // Nothing calls it.
  const LocalizationSetting* CurrentSettings() const { return current_ ? &*current_ : nullptr; }
  SystemLanguage language() const { return current_ ? current_->language : SystemLanguage::Unknown; }

 private:
  static const FontOverride* FindFontOverride(SystemLanguage language);
  void Add(std::string_view csv);

  std::unordered_map<std::string, std::string> texts_;
  std::optional<LocalizationSetting> current_;
};

}  // namespace game
