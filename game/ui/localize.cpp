#include "game/ui/localize.h"

#include "engine/core/object.h"
#include "engine/ui/text.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/text_util.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(LocalizeThis);
COMPONENT(LocalizeWithAccentTags);
COMPONENT(LocalizeWithLineSelect);

void LocalizeThis::ForceContentUpdate() {
  engine::Text* text = object().Find<engine::Text>();
  if (text && !textId.empty()) text->text = Shape(LocalizationHelper::Find(textId));
}

std::string LocalizeWithAccentTags::Shape(std::string text) const {
  return TextUtil::ColorAccentTags(text, UIBank::FindColor(accentColorId));
}

std::string LocalizeWithLineSelect::Shape(std::string text) const {
  size_t end = text.find('\n');
  switch (lineSelect) {
    case LineSelect::NoLineBreaks:
      return TextUtil::RemoveLineBreaks(text);
    case LineSelect::First:
      return text.substr(0, end);
    case LineSelect::Second:
      if (end == text.npos) return "";
      return text.substr(end + 1, text.find('\n', end + 1) - end - 1);
  }
  return text;
}

bool LocalizeName::HasOverrideCharacters(std::string_view text) {
  static constexpr std::string_view kQuotes = "«‹»›„“‟”‘“❝❞❮❯〝〞〟＂‚’‛❛❜";
  for (size_t at = 0; at < text.size();) {
    auto first = static_cast<unsigned char>(text[at]);
    size_t length = first < 0x80 ? 1 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : 4;
    std::string_view letter = text.substr(at, length);
    at += length;
    bool ascii = first >= 32 && first <= 126;
    // Two bytes that begin with C2 or C3 are the letters 128 to 255.
    auto second = letter.size() == 2 ? static_cast<unsigned char>(letter[1]) : 0;
    bool latin = (first == 0xc2 && second >= 0xa1) || (first == 0xc3 && second <= 0xbe);
    if (!ascii && !latin && (letter.size() < 2 || kQuotes.find(letter) == kQuotes.npos)) return true;
  }
  return false;
}

}  // namespace game
