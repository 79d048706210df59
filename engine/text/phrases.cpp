#include "engine/text/phrases.h"

#include <unicode/ubrk.h>
#include <unicode/uchar.h>

#include <algorithm>

namespace engine {

namespace {

bool IsOneOf(std::u32string_view letters, char32_t code) { return letters.find(code) != letters.npos; }

// Behind how many characters each word ends, and what stands between the words.
std::vector<size_t> WordEnds(std::u32string_view text) {
  UErrorCode error = U_ZERO_ERROR;
  thread_local const icu::LocalUBreakIteratorPointer breaks(ubrk_open(UBRK_WORD, "ja", nullptr, 0, &error));
  if (breaks.isNull()) return {};
  std::u16string units;
  std::vector<size_t> characters;  // how many stand up to the end of each unit
  for (size_t i = 0; i < text.size(); ++i) {
    const auto code = UChar32(text[i]);
    if (code > 0xFFFF) {
      units += U16_LEAD(code);
      characters.push_back(i);
    }
    units += code > 0xFFFF ? U16_TRAIL(code) : char16_t(code);
    characters.push_back(i + 1);
  }
  ubrk_setText(breaks.getAlias(), units.data(), std::ssize(units), &error);
  std::vector<size_t> ends;
  if (U_SUCCESS(error))
    for (int32_t end; (end = ubrk_next(breaks.getAlias())) != UBRK_DONE;) ends.push_back(characters[end - 1]);
  return ends;
}

bool IsIdeographic(char32_t code) {
  return (code >= 0x2E80 && code <= 0xA4CF) || (code >= 0xF900 && code <= 0xFAFF) ||
         (code >= 0xFE30 && code <= 0xFE4F) || (code >= 0xFF00 && code <= 0xFFEF) ||
         (code >= 0x20000 && code <= 0x3FFFF);
}
bool IsHiragana(char32_t code) { return code >= 0x3041 && code <= 0x309F; }
bool IsKatakana(char32_t code) { return code >= 0x30A1 && code <= 0x30FF; }
bool IsHan(char32_t code) { return u_hasBinaryProperty(UChar32(code), UCHAR_IDEOGRAPHIC); }
bool IsWideMark(char32_t code) { return IsIdeographic(code) && !u_isalnum(UChar32(code)); }
bool IsDigit(char32_t code) { return u_isdigit(UChar32(code)); }

// Nobody writes these in Japanese, but a rider with a Japanese name may stand in a Chinese sentence.
bool IsOnlyChinese(char32_t code) { return IsOneOf(U"，你们們这這吗嗎没沒", code); }
bool IsJapanese(std::u32string_view text) {
  return std::ranges::any_of(text, [](char32_t code) { return IsHiragana(code) || IsKatakana(code); }) &&
         std::ranges::none_of(text, IsOnlyChinese);
}

bool MustNotEnd(char32_t code) { return IsOneOf(U"（「｢『【〈《〔［｛“‘([{$¥￥", code); }

// Chinese and Japanese write no spaces, and their lines may end after almost any character. They read best
// when no phrase is torn apart. Words of `text` end at `at` and at `next`, the first of them begins at
// `first`.
struct Joint {
  std::u32string_view text;
  size_t first, at, next;

  std::u32string_view Word() const { return text.substr(first, at - first); }
  std::u32string_view NextWord() const { return text.substr(at, next - at); }
  char32_t Before() const { return text[at - 1]; }
  char32_t Behind(size_t characters = 0) const {
    return at + characters < text.size() ? text[at + characters] : 0;
  }

  bool MayEndLine(bool japanese) const {
    if (!IsIdeographic(Before()) && !IsIdeographic(Behind())) return false;
    if (MustNotBeginLine(Behind()) || MustNotEnd(Before()) || PointsAhead()) return false;
    return japanese ? BetweenJapanesePhrases() : BetweenChinesePhrases();
  }

 private:
  // "This", "your", "the same" or "the next" stand on the line of what they name.
  static bool Points(std::u32string_view word) {
    static constexpr std::u32string_view kPointers[] = {U"この", U"その", U"あの", U"どの", U"同じ",
                                                        U"同一", U"你的", U"我的", U"他的", U"她的"};
    return std::ranges::find(kPointers, word) != std::end(kPointers);
  }
  bool PointsAhead() const { return Points(Word()) || text.substr(0, at).ends_with(U"次の"); }

  // A single character mostly belongs to its neighbours, as a number does to what it counts. But particles
  // end a phrase, and prepositions and the like begin one.
  bool BetweenChinesePhrases() const {
    if (IsWideMark(Before()) || IsWideMark(Behind())) return true;
    if (IsDigit(Before()) || Before() == '%') return false;
    if (IsOneOf(U"一二两兩三四五六七八九十", Before()) && IsOneOf(U"只隻张張整", Behind())) return false;
    if (Behind() == U'的' || NextWord() == U"中的") return false;
    const bool lastOfClause = next == text.size() || MustNotBeginLine(text[next]);
    if (lastOfClause && NextWord().size() == 1) return false;
    return (Word().size() > 1 || !IsHan(Before()) ||
            IsOneOf(U"的了着著过過吗嗎吧呢啊中里裡后後时時们們地得", Before())) &&
           (NextWord().size() > 1 || !IsHan(Behind()) ||
            IsOneOf(U"在就会會能已可把被給给让讓从從到为為用和与與或也都还還你我他她它这這那每请請"
                    U"别別再更最很又才只将將不没沒有等跟比按来來去想要",
                    Behind()));
  }

  // A phrase mostly begins where the endings in hiragana are over, and "wo" never belongs to what follows it.
  // A polite prefix begins one too; "go" is never taken for one behind hiragana, as "ichigo" ends in it.
  bool BetweenJapanesePhrases() const {
    if (IsPolitePrefix(0) && (Behind() == U'お' || !IsHiragana(Before()))) return true;
    if (IsHiragana(Before())) {
      if (IsHiragana(Behind())) return Before() == U'を' || Points(NextWord());
      return !IsPolitePrefix(-1) && !IsStemOfLongerVerb() && !CountsMonthsOrPlaces() && Before() != U'っ';
    }
    if (IsKatakana(Behind()))  // "full" and "tank" are one word, as "new" and "season" are
      return IsIdeographic(Before()) && !IsKatakana(Before()) && (Word().size() > 1 || !IsHan(Before()));
    return IsOneOf(U"、。！？…：；", Before());
  }
  // In "oyasumi" or "goriyou": written in hiragana, but a part of the word that follows.
  bool IsPolitePrefix(int behind) const {
    const char32_t code = text[at + behind], follower = Behind(behind + 1);
    return (code == U'お' || code == U'ご') && follower && !IsHiragana(follower) &&
           !MustNotBeginLine(follower);
  }
  // "Uke" and "toru" make one word, as "take" and "over" do.
  bool IsStemOfLongerVerb() const {
    return at > 1 && (IsHan(text[at - 2]) || IsKatakana(text[at - 2])) && text[at - 2] != U'少' &&
           IsHan(Behind()) && IsOneOf(U"きぎしちびみりけげせめべれえ", Before());
  }
  bool CountsMonthsOrPlaces() const { return at > 1 && IsDigit(text[at - 2]) && IsOneOf(U"かつ", Before()); }
};

}  // namespace

bool MustNotBeginLine(char32_t code) {
  return IsOneOf(
      U" ～〜·｡､｣、。，．・：；？！）」』】〉》〕］｝”’…‥ー々ゝゞヽヾぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ"
      U"ヵヶ,.!?:"
      U";)]}%％»",
      code);
}

std::vector<size_t> PhraseEnds(std::u32string_view text) {
  if (std::ranges::none_of(text, IsIdeographic)) return {};
  const bool japanese = IsJapanese(text);
  std::vector<size_t> words = WordEnds(text), phrases;
  for (size_t i = 0, first = 0; i + 1 < words.size(); first = words[i++])
    if (Joint{text, first, words[i], words[i + 1]}.MayEndLine(japanese)) phrases.push_back(words[i]);
  return phrases;
}

}  // namespace engine
