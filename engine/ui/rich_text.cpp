/*
 * Turns text with tags into a flat list of characters, each with the style that held at its place,
 * and marks where lines may end. The parser eats the text from the front: a known tag changes the
 * current state, and the letters between tags are added with a copy of that state. Breaks are
 * found once at the end, since they depend on the characters that follow and on the phrases of the
 * whole text.
 */
#include "engine/ui/rich_text.h"

#include "engine/core/type.h"
#include "engine/text/phrases.h"
#include "engine/text/unicode.h"

namespace engine {

namespace {

bool EndsClause(char32_t code) {
  return std::u32string_view(U"、。，：；？！…").find(code) != std::u32string_view::npos;
}

class Parser {
 public:
  Parser(std::string_view text, bool upper, bool tags) : rest_(text), upper_(upper), tags_(tags) {}

  RichText Read() {
    while (!rest_.empty()) {
      // When ReadTag refuses, nothing has been taken from the text, and the '<' goes on as an
      // ordinary letter.
      if (tags_ && rest_[0] == '<' && ReadTag()) continue;
      char32_t code = NextCharacter(rest_);
      if (code == '\r' || (code == ' ' && FollowsWideColon())) continue;
      // The sharp s has two letters as its capital: "ß" becomes "SS".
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
    // Grows in step with the characters, so that one index fits both lists in FindBreaks.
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
    // The comma operator sets the style and then answers true: the tag is known.
    if (tag == "b" || tag == "/b") return state_.bold = tag[0] != '/', true;
    if (tag == "i" || tag == "/i") return state_.italic = tag[0] != '/', true;
    if (tag == "u" || tag == "/u") return state_.underline = tag[0] != '/', true;
    if (tag == "nobr" || tag == "/nobr") return noBreak_ = tag[0] != '/', true;
    if (tag == "/link") return state_.link = -1, true;
    if (tag == "/color") {
      // Colours nest: the end of one brings back the one around it, and an end too many changes
      // nothing.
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
      // Taken before the link is added, so it is the index of the new entry.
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
    // In "lève-toi" the hyphen has index 4 of 8 characters: 4 + 4 >= 8, so too few letters follow
    // it.
    if (hyphen < letters || hyphen + letters >= all.size()) return false;
    for (size_t i = 1; i <= letters; ++i)
      if (all[hyphen - i].code <= '9' || all[hyphen + i].code <= '9') return false;
    return true;
  }

  void FindBreaks() {
    auto& all = result_.characters;
    std::u32string text;
    for (const RichCharacter& character : all) text += character.code;
    for (size_t i = 0; i < all.size(); ++i)
      all[i].breakAfter = (text[i] == ' ' && !(i + 1 < all.size() && MustNotBeginLine(text[i + 1]))) ||
                          text[i] == '\t' || text[i] == 0x200B || (text[i] == '-' && JoinsLongWords(i));
    for (size_t end : PhraseEnds(text)) all[end - 1].breakAfter = true;
    for (size_t i = 0; i < all.size(); ++i) {
      // Comes after the phrases to overrule them. Both neighbours must be in a nobr, so the line
      // may still end behind its last letter.
      if (together_[i] && i + 1 < all.size() && together_[i + 1]) all[i].breakAfter = false;
      all[i].clauseAfter = all[i].breakAfter && EndsClause(text[i]);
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
