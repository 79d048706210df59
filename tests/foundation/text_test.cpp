/*
 * Pins down how names, numbers, money, times and rich text are written, along with small
 * mathematical helpers. Tables of inputs and expected texts cover the borders where a rule
 * changes, such as a missing closing tag, a rounding carry or the end of a day in local time. The
 * tests share no fixture, but the time zone is set for the whole process.
 */
#include <gtest/gtest.h>

#include "game/foundation/algorithms.h"
#include "game/foundation/text/decimal_extension.h"
#include "game/foundation/text/string_extension.h"
#include "game/foundation/text/text_util.h"
#include "game/foundation/text/time_utils.h"

namespace game {
namespace {

using Algorithms::DecimalExtension;

TEST(Texts, Markup) {
  engine::Color red{1, 0, 0, 1};
  // Channels are cut, not rounded: 0.5 * 255 = 127.5 becomes 7F.
  EXPECT_EQ(TextUtil::ColorToRichTextTag({0.5f, 0, 1, 1}), "<color=#7F00FFFF>");
  EXPECT_EQ(TextUtil::ColorAccentTags("Get <a>100</a> coins", red), "Get <color=#FF0000FF>100</color> coins");
  EXPECT_EQ(TextUtil::ColorAccentTags("Get <a>100", red), "Get <color=#FF0000FF>100</color>");
  EXPECT_EQ(TextUtil::ColorAccentTags("Get <a>", red), "Get <color=#FF0000FF></color>");
  // The underline opens outside the link but closes inside it.
  EXPECT_EQ(TextUtil::LinkUnderline("see <link=\"x\">this</link>!"), "see <u><link=\"x\">this</u></link>!");
  auto items =
      TextUtil::FindBBCodeLinks(R"(Read <a href="x">terms</a> and <a class="c" href="y">policy</a> now)");
  // Plain text between links is an item too: Read, terms, and, policy, now. Item 3 is therefore
  // the second link, whose class attribute is skipped.
  ASSERT_TRUE(items && items->size() == 5);
  EXPECT_EQ((*items)[3], (TextUtil::BBCodeTextItem{"policy", "y"}));
  EXPECT_EQ((*items)[4].label, " now");
  EXPECT_FALSE(TextUtil::FindBBCodeLinks(R"(<a href="x">terms)"));
}

TEST(Texts, Numbers) {
  // Negative numbers such as -5000 stay whole. 999999 is cut to 999.9K, as rounding would give
  // 1000K.
  std::pair<float, const char*> numbers[] = {{999, "999"},   {-5000, "-5000"},   {1500, "1.5K"}, {2050, "2K"},
                                             {2150, "2.2K"}, {999999, "999.9K"}, {1000000, "1M"}};
  for (auto [number, text] : numbers) EXPECT_EQ(TextUtil::AbbreviateNumber(number), text);
  // 11, 13, 111 and 212 end in th despite their last digit, so the last two digits decide.
  std::pair<int, const char*> ordinals[] = {{0, "0"},     {1, "1st"},     {2, "2nd"},     {3, "3rd"},
                                            {4, "4th"},   {11, "11th"},   {13, "13th"},   {21, "21st"},
                                            {22, "22nd"}, {101, "101st"}, {111, "111th"}, {212, "212th"}};
  for (auto [number, text] : ordinals) EXPECT_EQ(TextUtil::IntToOrdinal(number), text);
  EXPECT_EQ(TextUtil::NumberToRomanNumber(9) + TextUtil::NumberToRomanNumber(11), "IX-");
}

TEST(Texts, MoneyAndNumbersAsTheirHomeWritesThem) {
  // The currency picks the separators, the place of the sign and the number of decimals. KRW has
  // no decimals, and the half of 1234.5 isn't rounded up.
  std::pair<const char*, const char*> prices[] = {{"eur", "1.234,50\u00a0€"},
                                                  {"USD", "$1,234.50"},
                                                  {"KRW", "₩1,234"},
                                                  {"RUB", "1\u00a0234,50\u00a0₽"},
                                                  {"NZD", "$1,234.50"}};
  for (auto [code, text] : prices) EXPECT_EQ(DecimalExtension::FormatCurrency(1234.5, code), text);
  EXPECT_TRUE(DecimalExtension::FormatCurrency(1, "XOF")) << "several countries share it";
  EXPECT_EQ(Culture::Decimal(0.352, 2, "de"), "0,35");
  EXPECT_EQ(Culture::Decimal(16, 1, "zh-hant"), "16.0");
  for (const char* none : {"XXX", "USX", "", "dollars"})
    EXPECT_FALSE(DecimalExtension::FormatCurrency(1, none)) << none;
}

TEST(Times, ByLanguageAndTimeZone) {
  // Tokyo is nine hours ahead of UTC all year, so kMidnightUtc is 9:00 there, and five hours later
  // it is 14:00.
  setenv("TZ", "Asia/Tokyo", 1);
  constexpr int64_t kMidnightUtc = 1779494400, kHour = 3600;  // 23 May 2026
  EXPECT_EQ(Culture::ShortTime(kMidnightUtc + 5 * kHour, "en"), "2:00\u00a0PM");
  EXPECT_EQ(Culture::ShortDateAndTime(kMidnightUtc + 5 * kHour, "de"), "23.05.26, 14:00");
  EXPECT_EQ(Culture::ShortTime(kMidnightUtc, "zh-hant"), "上午9:00");
  // In Tokyo these are 8:00 and 23:00 of one day; one hour more reaches midnight and with it the
  // next date.
  EXPECT_TRUE(Culture::OnSameDay(kMidnightUtc - kHour, kMidnightUtc + 14 * kHour));
  EXPECT_FALSE(Culture::OnSameDay(kMidnightUtc, kMidnightUtc + 15 * kHour));
}

TEST(Texts, Names) {
  for (const char* name : {"Jörg Иван 7", "a\u3000b", "Zoe\u0308", ""})
    EXPECT_FALSE(StringExtension::Ext_ContainsForbiddenNameCharacters(name)) << name;
  EXPECT_TRUE(StringExtension::Ext_AllWhiteSpace("\u00a0\u3000\n"));
  for (const char* name : {"a-b", "a.b", "かな", "a\tb", "\u0308a", "a\xff", "x²"})
    EXPECT_TRUE(StringExtension::Ext_ContainsForbiddenNameCharacters(name)) << name;
  EXPECT_EQ(StringExtension::Ext_PascalCaseToSnakeCase("CustomEvent", true), "CUSTOM_EVENT");
  EXPECT_EQ(StringExtension::Ext_PascalCaseToSnakeCase("PvpLadder", false), "Pvp_Ladder");
  EXPECT_EQ(StringExtension::Ext_ToPascalCase("BIKE__RANK_", '_'), "BikeRank");
  // The limit counts characters, not bytes: Grö takes four bytes in UTF-8.
  EXPECT_EQ(TextUtil::LimitNameLength("Größe", 3, true), "Grö...");
}

TEST(Texts, CaseAndKind) {
  using S = StringExtension;
  struct Case {
    const char* text;
    bool upper, lower, number, boolean;
  } cases[] = {{"", false, false, false, false},     {"BIKE_2 É", true, false, false, false},
               {"ой_1", false, true, false, false},  {"A-B", false, false, false, false},
               {"1 2,5", false, false, true, false}, {"TrueBlue", false, false, false, true}};
  for (const Case& each : cases) {
    EXPECT_EQ(S::Ext_IsUpperCase(each.text), each.upper) << each.text;
    EXPECT_EQ(S::Ext_IsLowerCase(each.text), each.lower) << each.text;
    EXPECT_EQ(S::Ext_IsNumber(each.text, true), each.number) << each.text;
    EXPECT_EQ(S::Ext_IsBooleanValue(each.text), each.boolean) << each.text;
  }
  EXPECT_FALSE(S::Ext_ToBoolean("TrueBlue"));
  EXPECT_EQ(S::Ext_StripWhiteSpace(" à\tb\u00a0\n"), "àb");
  EXPECT_EQ(TextUtil::CapitalizeWord("éTÉ") + TextUtil::CapitalizeWord("иВАН"), "ÉtéИван");
}

TEST(Rotations, AverageWhateverTheirSign) {
  using engine::Quat;
  Quat far = Quat::Euler(0, 40, 0);
  // far and its negation are the same rotation. Adding the components as they are would let them
  // work against the other two, so the signs have to be aligned first to reach (20 + 30 + 40) / 3
  // = 30.
  Quat turns[] = {Quat::Euler(0, 20, 0), Quat::Euler(0, 30, 0), {-far.x, -far.y, -far.z, -far.w}};
  EXPECT_NEAR(Algorithms::GetAverageQuaternion(turns).EulerAngles().y, 30, 0.01);
  EXPECT_TRUE(Algorithms::IsIdentity(Algorithms::GetAverageQuaternion({})));
  EXPECT_FALSE(Algorithms::CompareQuaternions(far, turns[2]));
}

TEST(Times, RaceTimesAndDurations) {
  EXPECT_EQ(TimeUtils::MillisToFormattedEventTime(83456), "1:23.456");
  EXPECT_EQ(TimeUtils::MillisToFormattedEventTime(0), "-:--.---");
  EXPECT_EQ(TimeUtils::MillisToFormattedEventTime(3600500), "0:00.500");
  // Rounding to milliseconds has to come before the split into minutes, or this would read
  // 0:60.000.
  EXPECT_EQ(TimeUtils::GetFormattedSmallTime(59.9999f), "1:00.000");
  EXPECT_EQ(TimeUtils::FloatTimeToLong(TimeUtils::LongTimeToFloat(49318)), 49318);
  // 3725 s is 1 h 2 min 5 s; the seconds are left out once there are hours.
  EXPECT_EQ(TimeUtils::GetFormattedTime(3725) + ", " + TimeUtils::GetFormattedTime(65), "1h 2min, 1min 5s");
  EXPECT_EQ(TimeUtils::GetFormattedTimeDifference(1.25f), "- 1.250");
  // The number is in the unit beside it and drops the remainder, which the text may keep: 1.5
  // hours gives 1 and hour, but 1h 30min.
  std::tuple<float, int, const char*, const char*> durations[] = {{36, 24, "hour", "24h"},
                                                                  {48, 2, "day", "2d"},
                                                                  {0.5f, 30, "min", "30min"},
                                                                  {1.5f, 1, "hour", "1h 30min"}};
  for (auto [hours, number, unit, text] : durations) {
    EXPECT_EQ(TimeUtils::GetHourDuration(hours), number);
    EXPECT_EQ(TimeUtils::GetHourDurationType(hours), unit);
    EXPECT_EQ(TimeUtils::GetHourDurationString(hours), text);
  }
}

TEST(Mathematics, ChoicesAndLines) {
  for (int i = 0; i < 50; ++i) {
    // Repeated because the choice is random; a weight of zero must not come up.
    EXPECT_EQ(Algorithms::WeightedRandomIndex({0, 5, 0}), 1);
    int number = Algorithms::QuantizedRandom(10, 30, 5);
    EXPECT_TRUE(number >= 10 && number <= 30 && number % 5 == 0);
  }
  // The coefficient is 0.1 per frame at 60 frames a second. 1/30 s is two such frames, so 1 - 0.9
  // * 0.9 = 0.19.
  EXPECT_NEAR(Algorithms::FramerateIndependent_LerpCoeff(0.1f, 1 / 30.0f, 60), 0.19f, 1e-5);
  engine::Vec2 at;
  EXPECT_TRUE(Algorithms::SegmentSegmentIntersection({{0, 0}, {2, 0}}, {{1, -1}, {1, 0}}, at));
  EXPECT_EQ(at, (engine::Vec2{1, 0}));
  // x = 3 lies past the end of the first segment, but the endless lines do meet there.
  EXPECT_FALSE(Algorithms::SegmentSegmentIntersection({{0, 0}, {2, 0}}, {{3, -1}, {3, 1}}, at));
  EXPECT_TRUE(Algorithms::LineLineIntersection({{0, 0}, {2, 0}}, {{3, -1}, {3, 1}}, at));
}

}  // namespace
}  // namespace game
