#include <gtest/gtest.h>

#include "game/foundation/algorithms.h"
#include "game/foundation/text_util.h"
#include "game/foundation/time_utils.h"

namespace game {
namespace {

TEST(Texts, Markup) {
  engine::Color red{1, 0, 0, 1};
  EXPECT_EQ(TextUtil::ColorToRichTextTag({0.5f, 0, 1, 1}), "<color=#7F00FFFF>");
  EXPECT_EQ(TextUtil::ColorAccentTags("Get <a>100</a> coins", red), "Get <color=#FF0000FF>100</color> coins");
  EXPECT_EQ(TextUtil::ColorAccentTags("Get <a>100", red), "Get <color=#FF0000FF>100</color>");
  EXPECT_EQ(TextUtil::ColorAccentTags("Get <a>", red), "Get <color=#FF0000FF></color>");
  EXPECT_EQ(TextUtil::LinkUnderline("see <link=\"x\">this</link>!"), "see <u><link=\"x\">this</u></link>!");
  auto items =
      TextUtil::FindBBCodeLinks(R"(Read <a href="x">terms</a> and <a class="c" href="y">policy</a> now)");
  ASSERT_TRUE(items && items->size() == 5);
  EXPECT_EQ((*items)[3], (TextUtil::BBCodeTextItem{"policy", "y"}));
  EXPECT_EQ((*items)[4].label, " now");
  EXPECT_FALSE(TextUtil::FindBBCodeLinks(R"(<a href="x">terms)"));
}

TEST(Texts, Numbers) {
  std::pair<float, const char*> numbers[] = {{999, "999"},   {-5000, "-5000"},   {1500, "1.5K"}, {2050, "2K"},
                                             {2150, "2.2K"}, {999999, "999.9K"}, {1000000, "1M"}};
  for (auto [number, text] : numbers) EXPECT_EQ(TextUtil::AbbreviateNumber(number), text);
  std::pair<int, const char*> ordinals[] = {{0, "0"},     {1, "1st"},   {2, "2nd"},   {3, "3rd"},  {4, "4th"},
                                            {11, "11th"}, {13, "13th"}, {21, "21st"}, {22, "22nd"}};
  for (auto [number, text] : ordinals) EXPECT_EQ(TextUtil::IntToOrdinal(number), text);
  EXPECT_EQ(TextUtil::NumberToRomanNumber(9) + TextUtil::NumberToRomanNumber(11), "IX-");
  EXPECT_EQ(FormatCurrency(1234567.5, "eur"), "1.234.567,50 €");
  EXPECT_EQ(FormatCurrency(1200, "JPY"), "¥1,200");
  EXPECT_FALSE(FormatCurrency(1, "XXX"));
}

TEST(Texts, Names) {
  EXPECT_FALSE(StringExtension::ContainsForbiddenNameCharacters("Jörg Иван 7"));
  for (const char* name : {"a-b", "a.b", "かな", "a\tb"})
    EXPECT_TRUE(StringExtension::ContainsForbiddenNameCharacters(name)) << name;
  EXPECT_EQ(StringExtension::PascalCaseToSnakeCase("CustomEvent", true), "CUSTOM_EVENT");
  EXPECT_EQ(StringExtension::PascalCaseToSnakeCase("PvpLadder", false), "Pvp_Ladder");
  EXPECT_EQ(StringExtension::ToPascalCase("BIKE__RANK_", '_'), "BikeRank");
  EXPECT_EQ(TextUtil::LimitNameLength("Größe", 3, true), "Grö...");
}

TEST(Times, RaceTimesAndDurations) {
  EXPECT_EQ(TimeUtils::MillisToFormattedEventTime(83456), "1:23.456");
  EXPECT_EQ(TimeUtils::MillisToFormattedEventTime(0), "-:--.---");
  EXPECT_EQ(TimeUtils::MillisToFormattedEventTime(3600500), "0:00.500");
  EXPECT_EQ(TimeUtils::GetFormattedSmallTime(59.9999f), "1:00.000");
  EXPECT_EQ(TimeUtils::GetFormattedTimeDifference(1.25f), "- 1.250");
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
    EXPECT_EQ(Algorithms::WeightedRandomIndex({0, 5, 0}), 1);
    int number = Algorithms::QuantizedRandom(10, 30, 5);
    EXPECT_TRUE(number >= 10 && number <= 30 && number % 5 == 0);
  }
  EXPECT_NEAR(Algorithms::FramerateIndependent_LerpCoeff(0.1f, 1 / 30.0f, 60), 0.19f, 1e-5);
  engine::Vec2 at;
  EXPECT_TRUE(Algorithms::SegmentSegmentIntersection({{0, 0}, {2, 0}}, {{1, -1}, {1, 0}}, at));
  EXPECT_EQ(at, (engine::Vec2{1, 0}));
  EXPECT_FALSE(Algorithms::SegmentSegmentIntersection({{0, 0}, {2, 0}}, {{3, -1}, {3, 1}}, at));
  EXPECT_TRUE(Algorithms::LineLineIntersection({{0, 0}, {2, 0}}, {{3, -1}, {3, 1}}, at));
}

}  // namespace
}  // namespace game
