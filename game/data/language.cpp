/*
 * Converts between languages, their codes and the locale names of devices. One table serves all
 * directions and also decides what is supported. Stored codes that are unknown become the default
 * language, while locales that match nothing give Unknown, so callers can tell that case apart.
 */
#include "game/data/language.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "engine/text/unicode.h"
#include "game/data/text.h"

namespace game {
namespace {

struct Code {
  SystemLanguage language;
  std::string_view text;
};

// A language becomes supported by its entry here. Codes must be in lower case, because input is
// lowered before it is compared.
constexpr std::array<Code, 11> kCodes{{{SystemLanguage::English, "en"},
                                       {SystemLanguage::French, "fr"},
                                       {SystemLanguage::German, "de"},
                                       {SystemLanguage::Italian, "it"},
                                       {SystemLanguage::Japanese, "ja"},
                                       {SystemLanguage::Korean, "ko"},
                                       {SystemLanguage::Portuguese, "pt"},
                                       {SystemLanguage::Russian, "ru"},
                                       {SystemLanguage::Spanish, "es"},
                                       {SystemLanguage::ChineseSimplified, "zh-hans"},
                                       {SystemLanguage::ChineseTraditional, "zh-hant"}}};

}  // namespace

std::string Language::Serialize(SystemLanguage language) {
  for (const Code& code : kCodes)
    if (code.language == language) return std::string(code.text);
  return "";
}

SystemLanguage Language::Deserialize(std::string_view text) {
  std::string lower = ToLowerCase(text);
  for (const Code& code : kCodes)
    if (code.text == lower) return code.language;
  return DefaultLanguage;
}

bool Language::IsSupported(SystemLanguage language) { return !Serialize(language).empty(); }

// Chinese needs its second part, the writing or a country.
SystemLanguage Language::OfLocale(std::string_view locale) {
  // Drops the encoding and modifier: "de_CH.UTF-8" becomes "de_ch", then "de-ch", and its first
  // part "de" is looked up.
  std::string code = ToLowerCase(locale.substr(0, locale.find_first_of(".@")));
  std::replace(code.begin(), code.end(), '_', '-');
  const std::vector<std::string> parts = Split(code, '-');
  code = parts.front();
  if (code == "zh") {
    // Only the second part counts: "zh-TW" and "zh-Hant-HK" give "zh-hant", while a bare "zh"
    // gives "zh-hans".
    const std::string second = parts.size() > 1 ? parts[1] : "";
    code += second == "hant" || second == "tw" || second == "hk" || second == "mo" ? "-hant" : "-hans";
  }
  for (const Code& known : kCodes)
    if (known.text == code) return known.language;
  return SystemLanguage::Unknown;
}

// The first that is set decides, as for every program.
SystemLanguage Language::OfDevice() {
  // An empty variable counts as unset. The first one with a value ends the search even if its
  // language isn't supported: LC_ALL=C with LANG=de_DE gives Unknown.
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (const char* value = std::getenv(name); value && *value) return OfLocale(value);
  return SystemLanguage::Unknown;
}

}  // namespace game
