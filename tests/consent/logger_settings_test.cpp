/*
 * Checks that the switches of the logger settings decide which log categories are written, by
 * logging one line per category and collecting the tags that reach a listener.
 */
#include "engine/core/preferences.h"
#include "game/devtools/debug/logger_settings_view.h"
#include "tests/consent/screens_fixture.h"

namespace game {
namespace {

TEST_F(Screens, LogCategoriesFollowTheirSwitches) {
  auto written = [] {
    std::string tags;
    Log::SetListener(
        [&](LogLevel, std::string_view tag, std::string_view) { tags += std::string(tag) + " "; });
    for (Log::LogType type : {Log::LogType::Shop, Log::LogType::Ads, Log::LogType::Login})
      Log::log("hello", type);
    // The listener refers to the local string, so it must go before the string does.
    Log::SetListener(nullptr);
    return tags;
  };
  Preferences::SetInt("Shop", 2);
  EXPECT_EQ(written(), "Shop Ads ");

  Object& canvas = Object::Make("Debug");
  canvas.Add<Canvas>();
  auto& view = *Object::Instantiate("debug/logger-settings", &canvas).Find<LoggerSettingsView>();
  view.Init();
  // A second Init must not add the rows again; there are still nine.
  view.Init();
  view.object().SetActive(true);
  EXPECT_EQ(view.content->Children().size(), 9u);
  // Shop was written while 2 was stored, but not once the view is initialised, and 0 is stored at
  // the end.
  EXPECT_EQ(written(), "Ads ");
  player.Press("Rows/Login");
  player.Press("Rows/Ads");
  player.Press("LoggerSettings/Close");
  EXPECT_EQ(written(), "Login ");
  EXPECT_EQ(Preferences::GetInt("Login", -1), 1);
  EXPECT_EQ(Preferences::GetInt("Shop", -1), 0);
}

}  // namespace
}  // namespace game
