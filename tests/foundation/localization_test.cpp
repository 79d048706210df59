/*
 * Checks how texts get from CSV tables to the player: parsing with default cells, lookup and
 * formatting, and whether each supported language covers the English keys with the same
 * placeholders. Letter case outside ASCII, language codes and stored settings follow.
 * LocalizationHelper reads through a static database pointer, and preferences and locale are
 * process-wide too, so the order of steps inside a test matters.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <map>
#include <set>

#include "engine/core/csv_table.h"
#include "engine/core/engine.h"
#include "engine/core/preferences.h"
#include "engine/core/resources.h"
#include "engine/text/unicode.h"
#include "game/data/shipped/localization_database.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"

using namespace game;
using engine::CsvRow;
using engine::CsvTable;

TEST(CsvTable, FillsBlankCellsFromTheDefaults) {
  // The DEFAULTS row stands after b and still fills b's blank cell, so defaults reach the rows
  // above them too. A cell of spaces counts as blank, but spaces around real text stay. A row of
  // blanks is dropped, and d ends without a line break or a second cell.
  CsvTable table("key,text\n\"a\",\"one, \"\"two\"\"\"\r\nb,  \nDEFAULTS,none\r\n\n , \nc, spaced ,x\nd");
  ASSERT_EQ(table.rows().size(), 4u);
  const char* expected[][2] = {{"a", "one, \"two\""}, {"b", "none"}, {"c", " spaced "}, {"d", "none"}};
  for (size_t i = 0; i < 4; ++i) {
    EXPECT_EQ(table.Cell(table.rows()[i], 0), expected[i][0]);
    EXPECT_EQ(table.Cell(table.rows()[i], 1), expected[i][1]);
  }
  EXPECT_TRUE(CsvTable("key,text\ndefaults,\na,b\n").rows().empty());
}

TEST(Localization, FindsPatchesAndFormats) {
  EXPECT_EQ(LocalizationHelper::Find("ANY"), "<DB_NOT_READY>");
  LocalizationDatabase database;
  LocalizationHelper::database = &database;
  // Load replaces the whole table, patches included, so patches have to be applied again after it.
  database.PatchLocalizations({{"OLD", "of the table before"}});
  database.Load("key,text\nDEFAULTS,\nTRACK,Dune Run\n");
  EXPECT_FALSE(database.Contains("OLD"));
  database.PatchLocalizations({{"GREETING", "Hi {0},\\n{1}!"}, {"", "x"}, {"EMPTY", ""}});
  EXPECT_EQ(LocalizationHelper::Find(""), "<NULL>");
  EXPECT_EQ(LocalizationHelper::Find("EMPTY"), "<NF:EMPTY>");
  EXPECT_EQ(LocalizationHelper::Find("EMPTY", true), "EMPTY");
  // Arguments are looked up as keys first: TRACK becomes Dune Run, while Ann is no key and stays.
  // The backslash and n in the patched text turn into a line break.
  EXPECT_EQ(LocalizationHelper::MergeFormat("GREETING", {"Ann", "TRACK"}), "Hi Ann,\nDune Run!");
  EXPECT_EQ(FormatText("{0} {1} {x} {{0}} {", {"a"}), "a {1} {x} {0} {");
  // D pads to a least number of digits and leaves the sign out of the count, so -4 with D3 is
  // -004, and 123 with D2 isn't cut. What is no number passes unchanged.
  EXPECT_EQ(FormatText("{0:D2}:{1:D2} {2:D3} {3:F0} {3:F} {4:D2}", {"7", "123", "-4", "2.6", "soon"}),
            "07:123 -004 3 2.60 soon");
  EXPECT_EQ(LocalizationHelper::LocalizedMonth(13), "Undefined");
  EXPECT_EQ(LocalizationHelper::LocalizedMonth(5), "<NF:MONTH_MAY>");
  // The database is local to this test, so the static pointer must not outlive it.
  LocalizationHelper::database = nullptr;
}

// The values that the code puts into a text, and its coloured words.
std::set<std::string> Marks(const std::string& text) {
  // A set ignores order and repetition, so a translation may move its values around.
  std::set<std::string> found;
  for (const char* mark :
       {"{0}", "{1}", "{2}", "{3}", "{4}", "{5}", "{6}", "{7}", "{8}", "{9}", "<a>", "</a>"})
    if (text.find(mark) != text.npos) found.insert(mark);
  return found;
}

TEST(Localization, EveryLanguageHasAllTextsWithTheirValues) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  std::map<std::string, std::set<std::string>> keys;
  for (const std::string& file : engine::Resources::List("Data/Localization/en", ".csv")) {
    CsvTable table(*engine::Resources::ReadText(file));
    for (const CsvRow& row : table.rows()) keys[table.Cell(row, 0)] = Marks(table.Cell(row, 1));
  }
  // Without keys the loop over the languages would find nothing wrong.
  EXPECT_FALSE(keys.empty());
  keys.erase("DATE_JOINED");  // without the day where it would need "1er"
  LocalizationDatabase database;
  for (int language = 0; language < 42; ++language) {
    if (!Language::IsSupported(SystemLanguage(language))) continue;
    database.SetLanguange(SystemLanguage(language));
    EXPECT_EQ(database.language(), SystemLanguage(language));
    std::string wrong;
    for (const auto& [key, marks] : keys)
      if (!database.Contains(key) || Marks(database.FindLocalizedString(key)) != marks) wrong += key + " ";
    EXPECT_TRUE(wrong.empty()) << Language::Serialize(SystemLanguage(language)) << ": " << wrong;
  }
  database.SetLanguange(SystemLanguage::Unknown);
  EXPECT_TRUE(database.Contains(keys.begin()->first)) << "an unknown language keeps the texts";
}

TEST(LetterCase, InTheGamesAlphabets) {
  EXPECT_EQ(ToUpperCase("straße é ñ ž ł ой ё"), "STRAßE É Ñ Ž Ł ОЙ Ё");
  EXPECT_EQ(ToLowerCase("ÀÉŽŁ ОЙ Ё 日本"), "àéžł ой ё 日本");
  EXPECT_EQ(ToTitleCase("LA VIE D'ÉTÉ, ой"), "La Vie D'été, Ой");
  EXPECT_EQ(ToUpperCase("ș ộ ա 𐐨"), "Ș Ộ Ա 𐐀");
  // Bytes that aren't valid UTF-8 pass through, and the letter after them is still converted: 0xE4
  // announces a longer sequence, but z doesn't continue it.
  std::string damaged = "a\xff\xe4z";
  EXPECT_EQ(ToUpperCase(damaged), "A\xff\xe4Z");
}

TEST(Language, CodesAndDevice) {
  EXPECT_EQ(Language::Deserialize("PT"), SystemLanguage::Portuguese);
  EXPECT_EQ(Language::Deserialize("pl"), SystemLanguage::English);
  EXPECT_EQ(Language::Serialize(SystemLanguage::Unknown), "");
  struct Case {
    const char* locale;
    SystemLanguage language;
  } cases[] = {{"de_CH.UTF-8", SystemLanguage::German},
               {"zh_TW", SystemLanguage::ChineseTraditional},
               {"zh-Hant-MO", SystemLanguage::ChineseTraditional},
               {"zh_CN.UTF-8", SystemLanguage::ChineseSimplified},
               {"pl_PL", SystemLanguage::Unknown},
               {"C.UTF-8", SystemLanguage::Unknown}};
  for (const Case& each : cases) {
    // LC_ALL outranks the other locale variables, so the machine's own language doesn't matter.
    setenv("LC_ALL", each.locale, 1);
    EXPECT_EQ(Language::OfDevice(), each.language) << each.locale;
  }
}

TEST(Settings, DefaultsSwitchesAndLanguage) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  // Stored before SetDefaults, to show that defaults leave an existing choice alone.
  engine::Preferences::SetInt(Settings::PREFS_KEY_MUSIC, 0);
  Settings::SetDefaults();
  EXPECT_TRUE(Settings::SoundsOn());
  EXPECT_FALSE(Settings::MusicOn());
  EXPECT_FALSE(Settings::BatterySaverOn());

  std::string changes;
  Settings::changed.Add([&](std::string key, bool value) { changes += key + (value ? "+" : "-"); });
  Settings::SetFlag(Settings::PREFS_KEY_SOUND, false);
  EXPECT_EQ(changes, "SoundEnabled-");

  Settings::SetDebugStat(Settings::PREFS_KEY_DEBUG_STAT_TOPSPEED, 1500);
  EXPECT_EQ(Settings::DebugStat_TopSpeed(), 1000);

  EXPECT_EQ(Settings::Language(), SystemLanguage::Unknown);
  Settings::SetLanguage(SystemLanguage::Japanese);
  EXPECT_EQ(Settings::Language(), SystemLanguage::Japanese);
  // An empty entry reads as Unknown, and the key is gone afterwards.
  engine::Preferences::SetString(Settings::PREFS_KEY_LANGUAGE, "");
  EXPECT_EQ(Settings::Language(), SystemLanguage::Unknown);
  EXPECT_FALSE(engine::Preferences::Has(Settings::PREFS_KEY_LANGUAGE));
}
