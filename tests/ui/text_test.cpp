/*
 * Checks how marked-up text turns into characters and how these are laid out in lines. The first
 * tests call the parser and the UTF-8 helpers directly and need no engine. The others share a
 * headless engine and one text in a box of 200 x 100 units, change its fields and measure again,
 * and run a frame only where the language changes. Where a word has ended up is found indirectly:
 * it is wrapped in a link, and the text is asked which link lies under a point.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/text/unicode.h"
#include "engine/ui/canvas.h"
#include "engine/ui/font.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/text.h"

namespace engine {
namespace {

struct Plain {
  const char *text, *shown;
};

TEST(RichText, KnownTagsVanishAndOthersStay) {
  // Tags may close in the wrong order, while an unknown tag, or a known one with a useless value,
  // stays as it was written. \xC3 opens a sequence of two bytes, but a space follows, so only that
  // byte is replaced and the space survives.
  for (auto [text, shown] :
       std::initializer_list<Plain>{{"<color=#FF0000>red</color> <b>bold</b>", "red bold"},
                                    {"<u><link=\"https://a.b\">here</u></link>", "here"},
                                    {"a < b <x>", "a < b <x>"},
                                    {"<sprite index=0>", "∞"},
                                    {"<nobr>12 m</nobr>", "12 m"},
                                    {"<color=nonsense>x", "<color=nonsense>x"},
                                    {"broken \xC3 byte", "broken \uFFFD byte"}})
    EXPECT_EQ(PlainTextOf(ParseRichText(text, false)), shown);
}

TEST(RichText, WithoutTagsEverythingIsLetters) {
  // With the last argument false, angle brackets are ordinary characters.
  EXPECT_EQ(PlainTextOf(ParseRichText("<b>Zoe</b>", false, false)), "<b>Zoe</b>");
}

TEST(Letters, StayWholeAndDamagedOnesAreMarked) {
  // The letters take 1, 2 and 4 bytes, and then come two bytes of a sequence that needs three. The
  // damaged end counts as one character, which makes 4. Byte 5 is inside the motorcycle, which
  // begins at byte 3.
  const std::string text = "aë🏍\xE2\x82";
  EXPECT_EQ(CountCharacters(text), 4);
  EXPECT_EQ(CharacterStart(text, 5), text.find("🏍"));
  std::string again;
  // NextCharacter takes what it has read off the front of rest. It has to do so for damaged bytes
  // too, or this loop would not end.
  for (std::string_view rest = text; !rest.empty();) AppendUtf8(again, NextCharacter(rest));
  EXPECT_EQ(again, "aë🏍\uFFFD");
}

TEST(RichText, CapitalsOfAllLanguages) {
  // The ß becomes two letters, so capitals can't be made by swapping one character for another.
  EXPECT_EQ(PlainTextOf(ParseRichText("straße über ñandú łódź žluťoučký гонка ёж", true)),
            "STRASSE ÜBER ÑANDÚ ŁÓDŹ ŽLUŤOUČKÝ ГОНКА ЁЖ");
}

TEST(RichText, CrossedTagsKeepTheirLink) {
  RichText rich = ParseRichText("<u><link=\"id\">ab</u>c</link>d", false);
  ASSERT_EQ(rich.links.size(), 1u);
  // The characters are a, b, c and d. The underline ends after b, c still belongs to link 0, and d
  // has no link, which is written as -1.
  EXPECT_EQ(rich.characters[2].link, 0);
  EXPECT_FALSE(rich.characters[2].underline);
  EXPECT_EQ(rich.characters[3].link, -1);
}

class Texts : public testing::Test {
 protected:
  Engine engine{{.headless = true, .width = 480, .height = 854, .content = CONTENT_DIR}};
  Object& screen = Object::Make("Screen");
  // Make() uses the screen, so this member has to stay below it.
  Text& text = Make();
  Text& Make() {
    screen.Add<Canvas>();
    Object& object = Object::Make("Text", &screen);
    UiRect& rect = UiRect::Of(object);
    rect.anchorMin = rect.anchorMax = {0.5f, 0.5f};
    rect.size = {200, 100};
    return object.Add<Text>();
  }
};

TEST_F(Texts, BreakBetweenWordsAndInsideJapanese) {
  text.text = "The quick brown fox jumps over the lazy dog";
  // Without an argument Measure ignores the width of the box and puts the text on one line, while
  // LineCount goes by the 200 units of the box.
  EXPECT_EQ(text.Measure().y, text.Measure(1000).y);
  EXPECT_GE(text.LineCount(), 2);
  EXPECT_LE(text.Measure(200).x, 200);
  // There is no space in this text, so it has to break between two characters.
  text.text = "砂ぼこりの中を走れ、砂ぼこりの中を走れ、砂ぼこりの中を走れ";
  EXPECT_GE(text.LineCount(), 2);
  text.text = "<nobr>砂ぼこりの中を</nobr>";
  EXPECT_EQ(text.LineCount(), 1);
}

TEST_F(Texts, LinesEndBetweenPhrasesAndLongWords) {
  // A bar stands for a place where a line may end. The bars are removed, the plain text is parsed,
  // and a bar is put back after each character with breakAfter set. Not every hyphen is such a
  // place: Connecte-toi stays whole, and 1000-Meter-Lauf can only be split before Lauf.
  for (std::string marked : {"もう一度|お試しください", "次に|進む", "いまは|お得", "毎日|ご利用を|どうぞ",
                             "いちご味", "燃料満タン。|少し|待って|次のステージへ", "贈り物を|受け取る",
                             "进度|会保存|在玩家|编号下，|其他车手看得到|你的比赛。",
                             "使用|自己的|機車|完成|3場比賽", "ケルーン|赢得了|比赛，|你也可以|来挑战他。",
                             "Connecte-toi", "Réunis-en |assez", "Saison-|Belohnung", "1000-Meter-|Lauf"}) {
    std::string plain = marked, found;
    std::erase(plain, '|');
    for (const RichCharacter& character : ParseRichText(plain, false, false).characters) {
      AppendUtf8(found, character.code);
      if (character.breakAfter) found += '|';
    }
    EXPECT_EQ(found, marked);
  }
}

TEST_F(Texts, AWideColonTakesNoSpace) {
  text.text = "残り時間： 5分 10秒";
  // Only the space behind the wide colon goes; the one before 10 stays.
  EXPECT_EQ(text.PlainText(), "残り時間：5分 10秒");
  text.richText = false;  // a player's own
  EXPECT_EQ(text.PlainText(), "残り時間： 5分 10秒");
}

// The game speaks none of these languages, but its players' names do.
TEST_F(Texts, NamesInAnyLettersCanBeRead) {
  for (const char* name : {"heading", "strong", "plain"})
    for (char32_t letter : {U'א', U'ع', U'🏍'}) {
      const Font& font = Fonts::Get(name);
      // The first face belongs to the font itself, so each of these letters has to be given a
      // different one.
      EXPECT_NE(Fonts::FaceFor(font, letter), font.faces[0]) << name << " " << uint32_t(letter);
    }
}

// Each of the others takes megabytes.
TEST_F(Texts, ALatinOneOpensOnlyTheFirstFont) {
  for (const char* language : {"ko", "en"}) Fonts::SetLanguage(language);  // closes them
  text.text = "Über\nallen Gipfeln";
  EXPECT_EQ(text.LineCount(), 2);
  // The faces are counted after a layout, which LineCount does here and Measure does below.
  EXPECT_EQ(Fonts::Get("plain").faces.size(), 1u);
  text.text = "砂ぼこり";
  text.Measure();
  EXPECT_EQ(Fonts::Get("plain").faces.size(), 2u);
}

TEST_F(Texts, LeaveNoWordAlone) {
  text.text = "One two three four five six seven eight <link=\"last\">nine</link>";
  float whole = text.Measure().x;
  // Filling the first line as far as possible would leave "nine" alone on the second.
  text.rect().size.x = whole * 0.93f;  // all but the last word would fit on the first line
  ASSERT_EQ(text.LineCount(), 2);
  Rect box = text.rect().OnScreen();
  // Two lines are centred on the middle of the box and y grows upwards, so 11 units below the
  // middle is on the second line.
  float lowerLine = box.Center().y - 11;
  EXPECT_EQ(text.LinkAt({box.x + 5, lowerLine}), "") << "it has company in front";
  EXPECT_EQ(text.LinkAt({box.x + whole * 0.45f, lowerLine}), "last");
}

TEST_F(Texts, LeaveNoWordAloneInAnyParagraph) {
  const std::string line = "One two three four five six seven ";
  text.text = line;
  text.align = {0, 0};
  // Just wide enough for these seven words. Three such lines and "eight" would leave that word
  // alone on a fourth.
  text.rect().size.x = text.Measure().x + 5;
  const float lineHeight = text.Measure().y;
  text.text = "Hello.\n" + line + line + line + "<link=\"last\">eight</link>\nBye.";
  // One line each for "Hello." and "Bye.", and four for the paragraph between them, so keeping the
  // last word company must not cost another line.
  ASSERT_EQ(text.LineCount(), 6);
  Rect box = text.rect().OnScreen();
  // The text stands on the bottom of the box, so one and a half line heights up is the last line
  // of the long paragraph. The search goes right from the edge, unit by unit, until it meets the
  // link; without one it stops at the width of the box.
  float start = 0;
  while (start < box.width && text.LinkAt({box.x + start, box.y + lineHeight * 1.5f}).empty()) ++start;
  EXPECT_LT(start, box.width);
  EXPECT_GT(start, 30) << "it has company in front";
}

TEST_F(Texts, ChineseLinesEndWithAClauseRatherThanInsideAWord) {
  text.text = "就能为车队出赛，<link=\"next\">先</link>上几堂课再回来看看吧。";
  text.align = {0, 0.5f};
  // Of the 20 characters, all about equally wide, 14 would fit on the first line. It ends after
  // the comma instead, the eighth, and the other 12 go to the second line, which then begins with
  // the link.
  text.rect().size.x = text.Measure().x * 0.7f;
  ASSERT_EQ(text.LineCount(), 2);
  const Rect box = text.rect().OnScreen();
  EXPECT_EQ(text.LinkAt({box.x + 5, box.Center().y - 11}), "next");
}

TEST_F(Texts, ShowAsMuchAsPossibleOfWhatIsCutOff) {
  text.text = "MM MM MM MM MM <link=\"sixth\">MM</link> MM MM MM MM";
  text.align = {0, 0.5f};
  text.overflow = TextOverflow::Ellipsis;
  text.maxLines = 1;
  const float whole = text.Measure().x;
  text.rect().size.x = whole * 0.75f;
  const Rect box = text.rect().OnScreen();
  // The sixth of ten equal words covers about 50 to 60 percent of the whole width, so this is its
  // middle. It lies well within the 75 percent that the box has room for and must not be cut off
  // with the rest.
  EXPECT_EQ(text.LinkAt({box.x + whole * 0.55f, box.Center().y}), "sixth");
}

TEST_F(Texts, ShrinkUntilTheyFit) {
  text.text = "Donaudampfschifffahrtsgesellschaft";
  text.fontSize = 40;
  EXPECT_GT(text.LineCount(), 1);
  // A minimum below fontSize allows the letters to shrink, which then comes before breaking a
  // word.
  text.minimumSize = 8;
  EXPECT_EQ(text.LineCount(), 1);
}

TEST_F(Texts, KnowWhenTheyDoNotFit) {
  text.text = "Donaudampfschifffahrtsgesellschaft";
  EXPECT_FALSE(text.Fits()) << "it breaks inside the word";
  text.wrap = false;
  EXPECT_FALSE(text.Fits()) << "too wide";
  text.overflow = TextOverflow::Ellipsis;
  EXPECT_FALSE(text.Fits()) << "cut off";
  // The settings add up: wrapping is still off and the ellipsis still on, but smaller letters
  // leave nothing to cut off.
  text.minimumSize = 8;
  EXPECT_TRUE(text.Fits());
}

TEST_F(Texts, LinksAreFoundUnderTheFinger) {
  text.text = "<link=\"left\">MMMMMMMM</link>";
  text.align = {0, 0.5f};
  Rect box = text.rect().OnScreen();
  EXPECT_EQ(text.LinkAt({box.x + 20, box.Center().y}), "left");
  // The letters end before the right edge. A point that is in the box but past them belongs to no
  // link.
  EXPECT_EQ(text.LinkAt({box.Right() - 2, box.Center().y}), "");
}

TEST_F(Texts, FollowThePlayersLanguage) {
  Text::localize = [](const std::string& key) { return "[" + key + "]"; };
  text.SetKey("BUTTON_CLOSE");
  EXPECT_EQ(text.text, "[BUTTON_CLOSE]");
  Text::localize = [](const std::string&) { return "Zu"; };
  // The text still knows its key, so it can look it up again; the frame below gives it the time to
  // do so.
  Text::LanguageChanged();
  engine.Frame(0.02f);
  EXPECT_EQ(text.text, "Zu");
  // The function is shared by all texts and would outlive this test.
  Text::localize = nullptr;
}

TEST_F(Texts, KnowWhatTheirFontLacks) {
  text.text = "Zoë 42";
  EXPECT_FALSE(text.NeedsFallback());
  // A single character that the font lacks is enough.
  text.text = "Zoë 42 走";
  EXPECT_TRUE(text.NeedsFallback());
}

}  // namespace
}  // namespace engine
