#include "game/data/language.h"

#include <array>
#include <cstdlib>

#include "engine/text/unicode.h"

namespace game {
namespace {

struct Code {
  SystemLanguage language;
  std::string_view text;
};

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

SystemLanguage Language::OfDevice() {
  // The first that is set decides, as for every program: "de_CH.UTF-8", "zh_TW".
  std::string locale;
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(name);
    if (!value || !*value) continue;
    locale = ToLowerCase(value);
    break;
  }
  std::string code = locale.substr(0, locale.find_first_of("_.@-"));
  if (code == "zh") {
    bool traditional =
        locale.starts_with("zh_tw") || locale.starts_with("zh_hk") || locale.starts_with("zh_mo");
    code += traditional ? "-hant" : "-hans";
  }
  for (const Code& known : kCodes)
    if (known.text == code) return known.language;
  return SystemLanguage::Unknown;
}

}  // namespace game
