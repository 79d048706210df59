#include "engine/ui/rich_text.h"

#include "engine/core/type.h"
#include "engine/text/unicode.h"

namespace engine {

namespace {

// Chinese and Japanese lines may end after almost any character.
bool IsIdeographic(char32_t code) {
  return (code >= 0x2E80 && code <= 0xA4CF) || (code >= 0xF900 && code <= 0xFAFF) ||
         (code >= 0xFE30 && code <= 0xFE4F) || (code >= 0xFF00 && code <= 0xFFEF) ||
         (code >= 0x20000 && code <= 0x3FFFF);
}
bool MustNotBegin(char32_t code) {
  static constexpr std::u32string_view marks =
      U"、。，．・：；？！）」』】〉》〕］｝”’…‥ー々ゝゞヽヾぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ,.!?:"
      U";)]}%％»";
  return marks.find(code) != marks.npos;
}
bool MustNotEnd(char32_t code) {
  static constexpr std::u32string_view marks = U"（「『【〈《〔［｛“‘([{$¥￥";
  return marks.find(code) != marks.npos;
}

bool EndsClause(char32_t code) {
  return std::u32string_view(U"、。，：；？！…").find(code) != std::u32string_view::npos;
}

bool IsHiragana(char32_t code) { return code >= 0x3041 && code <= 0x309F; }
bool IsKatakana(char32_t code) { return code >= 0x30A1 && code <= 0x30FF; }
// In "oyasumi" or "goriyou": written in hiragana, but a part of the word that follows.
bool IsPolitePrefix(char32_t code, char32_t next) {
  return (code == U'お' || code == U'ご') && next && !IsHiragana(next) && !MustNotBegin(next);
}

// Chinese lines may end nearly anywhere. Japanese ones read better when no word is torn apart: a phrase
// mostly begins where the endings in hiragana are over, and "wo" never belongs to what follows it. A
// polite prefix begins one too; "go" is never taken for one behind hiragana, as "ichigo" ends in it.
bool MayEndBetween(char32_t code, char32_t next, char32_t afterNext, bool japanese) {
  if (MustNotBegin(next) || MustNotEnd(code)) return false;
  if (!japanese) return IsIdeographic(code) || IsIdeographic(next);
  if (IsPolitePrefix(next, afterNext) && (next == U'お' || !IsHiragana(code))) return true;
  if (IsHiragana(code)) return IsHiragana(next) ? code == U'を' : !IsPolitePrefix(code, next);
  if (IsKatakana(next)) return IsIdeographic(code) && !IsKatakana(code);
  return std::u32string_view(U"、。！？…").find(code) != std::u32string_view::npos;
}

class Parser {
 public:
  Parser(std::string_view text, bool upper, bool tags) : rest_(text), upper_(upper), tags_(tags) {}

  RichText Read() {
    while (!rest_.empty()) {
      if (tags_ && rest_[0] == '<' && ReadTag()) continue;
      char32_t code = NextCharacter(rest_);
      if (code == '\r' || (code == ' ' && FollowsWideColon())) continue;
      if (upper_ && code == 0xDF) {
        Add('S');
        code = 'S';
      }
      Add(upper_ ? ToUpperCase(code) : code);
    }
    FindBreaks();
    return std::move(result_);
  }

 private:
  // "Time left:" and its time are joined by a space, but this colon brings its own. Players write as they
  // like.
  bool FollowsWideColon() const {
    return tags_ && !result_.characters.empty() && result_.characters.back().code == U'：';
  }

  void Add(char32_t code) {
    RichCharacter character = state_;
    character.code = code;
    if (!colors_.empty()) {
      character.colored = true;
      character.color = colors_.back();
    }
    result_.characters.push_back(character);
    together_.push_back(noBreak_ > 0);
  }

  bool ReadTag() {
    size_t end = rest_.find('>');
    if (end == rest_.npos || end > 400) return false;
    std::string_view tag = rest_.substr(1, end - 1);
    if (!Apply(tag)) return false;
    rest_.remove_prefix(end + 1);
    return true;
  }

  bool Apply(std::string_view tag) {
    if (tag == "b" || tag == "/b") return state_.bold = tag[0] != '/', true;
    if (tag == "i" || tag == "/i") return state_.italic = tag[0] != '/', true;
    if (tag == "u" || tag == "/u") return state_.underline = tag[0] != '/', true;
    if (tag == "nobr" || tag == "/nobr") return noBreak_ = tag[0] != '/', true;
    if (tag == "/link") return state_.link = -1, true;
    if (tag == "/color") {
      if (!colors_.empty()) colors_.pop_back();
      return true;
    }
    if (tag.starts_with("color=")) {
      Color color;
      std::string_view name = Unquoted(tag.substr(6));
      if (!ParseText(name, color)) return false;
      colors_.push_back(color);
      return true;
    }
    if (tag.starts_with("link=")) {
      state_.link = int(result_.links.size());
      result_.links.emplace_back(Unquoted(tag.substr(5)));
      return true;
    }
    if (tag == "sprite index=0") return Add(0x221E), true;
    return false;
  }

  static std::string_view Unquoted(std::string_view text) {
    if (text.size() >= 2 && text.front() == '"' && text.back() == '"') return text.substr(1, text.size() - 2);
    return text;
  }

  // "Ultra-light" may be torn apart there, "lève-toi" and "10-second" may not.
  bool JoinsLongWords(size_t hyphen) const {
    constexpr size_t letters = 4;
    const auto& all = result_.characters;
    if (hyphen < letters || hyphen + letters >= all.size()) return false;
    for (size_t i = 1; i <= letters; ++i)
      if (all[hyphen - i].code <= '9' || all[hyphen + i].code <= '9') return false;
    return true;
  }

  void FindBreaks() {
    auto& all = result_.characters;
    const bool japanese = std::ranges::any_of(
        all, [](const RichCharacter& each) { return IsHiragana(each.code) || IsKatakana(each.code); });
    for (size_t i = 0; i < all.size(); ++i) {
      char32_t code = all[i].code, next = i + 1 < all.size() ? all[i + 1].code : 0;
      char32_t afterNext = i + 2 < all.size() ? all[i + 2].code : 0;
      bool may = (code == ' ' && !MustNotBegin(next)) || code == '\t' || code == 0x200B ||
                 (code == '-' && JoinsLongWords(i));
      if (next && (IsIdeographic(code) || IsIdeographic(next)) &&
          MayEndBetween(code, next, afterNext, japanese))
        may = true;
      all[i].breakAfter = may && !(together_[i] && i + 1 < all.size() && together_[i + 1]);
      all[i].clauseAfter = all[i].breakAfter && EndsClause(code);
    }
  }

  std::string_view rest_;
  bool upper_, tags_;
  RichText result_;
  RichCharacter state_;
  std::vector<Color> colors_;
  std::vector<bool> together_;
  bool noBreak_ = false;
};

}  // namespace

RichText ParseRichText(std::string_view text, bool upper, bool tags) {
  return Parser(text, upper, tags).Read();
}

std::string PlainTextOf(const RichText& text) {
  std::string plain;
  for (const RichCharacter& character : text.characters) AppendUtf8(plain, character.code);
  return plain;
}

}  // namespace engine
