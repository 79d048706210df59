#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "tests/english_texts.h"

namespace game {
namespace {

// Not plain words, numbers, or the first half of a key that is put together.
bool IsKey(std::string_view text) {
  return text.size() > 2 && std::isupper(static_cast<unsigned char>(text[0])) && text.back() != '_' &&
         std::all_of(text.begin(), text.end(), [](unsigned char letter) {
           return std::isupper(letter) || std::isdigit(letter) || letter == '_';
         });
}

// Every key that a scene or the code names has its text.
TEST(Content, NoTextIsMissing) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  const EnglishTexts texts;
  // What stands between each of the words and the next quotation mark.
  auto check = [&](const std::filesystem::path& folder, const char* suffix, std::vector<std::string> words) {
    int keys = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (!entry.path().string().ends_with(suffix)) continue;
      std::string text = engine::ReadFile(entry.path()).value_or("");
      for (const std::string& word : words)
        for (size_t at = text.find(word); at != text.npos; at = text.find(word, at)) {
          at += word.size();
          std::string key = text.substr(at, text.find('"', at) - at);
          if (!IsKey(key)) continue;
          ++keys;
          EXPECT_TRUE(texts.Contains(key)) << key << " in " << entry.path().filename();
        }
    }
    return keys;
  };
  std::filesystem::path content = CONTENT_DIR;
  int inScenes = 0;
  for (const char* folder : {"ui", "pages", "popups", "scenes", "race", "game"})
    inScenes += check(content / folder, ".xml",
                      {" key=\"", " text=\"", " title=\"", " placeholder=\"", " textId=\""});
  EXPECT_GT(inScenes, 30);
  EXPECT_GT(check(content.parent_path() / "game", ".cpp",
                  {"LocalizationHelper::Find(\"", "LocalizationHelper::Format(\"", "SetKey(\"", " say(\"",
                   "(say(\""}),
            10);

  // Keys that stand in tables of the code.
  for (int month = 1; month <= 12; ++month)
    EXPECT_FALSE(LocalizationHelper::LocalizedMonth(month).starts_with("<NF")) << month;
  for (const char* purchase : {"TECH_BOOSTER", "CASH_BOOSTER", "RANK_BUNDLE", "MENTOR_BUNDLE", "FUEL", "GOLD",
                               "CASH", "BIKE_SKIN", "GEAR", "TOKEN", "BIKE_RANK_TOKEN"}) {
    std::string text = LocalizationHelper::GetShopInfoText(std::string("PURCHASE_") + purchase);
    EXPECT_FALSE(text.empty() || text.starts_with("<NF")) << purchase;
  }
}

}  // namespace
}  // namespace game
