/*
 * Checks that what is chosen on the settings page takes effect and outlasts the game. Where a test
 * keeps one Phone and calls Play twice, the first start makes the changes and the second only
 * reads them back. The language is also kept on the server, so those tests look at its record as
 * well.
 */
#include "game/foundation/settings.h"

#include "engine/audio/mixer.h"
#include "engine/ui/font.h"
#include "engine/ui/toggle.h"
#include "game/audio/audio_system.h"
#include "game/foundation/device/graphics_detail.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

TEST_F(Journey, SwitchesStayAsTheyWereLeft) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Bar/Settings");
    player.Wait(1);
    // Sounds is pressed once and ends off. Notifications is pressed twice here and once more
    // below, so it ends off too. Music is left alone and must still be on at the next start.
    for (const char* button : {"Scroll/Sounds", "Scroll/Notifications", "Scroll/Notifications"}) {
      player.Press(button);
      player.Wait(1);
    }
    EXPECT_TRUE(Settings::NotificationsOn()) << "off, and on again";
    player.Press("Scroll/Notifications");
    // This opens a panel over the page, so it takes two steps back to reach home.
    player.Press("Scroll/Privacy");
    player.Back();
    EXPECT_EQ(Player::Place(), "SETTINGS_OVERLAY") << "only the panel should have closed";
    player.Back();
    EXPECT_TRUE(Player::AtHome());
  });
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Bar/Settings");
    EXPECT_FALSE(player.Get<Toggle>("Scroll/Sounds").on);
    EXPECT_TRUE(player.Get<Toggle>("Scroll/Music").on);
    EXPECT_FALSE(player.Get<Toggle>("Scroll/Notifications").on);
  });
}

TEST_F(Journey, SoundAndGraphicsChangeAtOnceAndStay) {
  constexpr float kSilent = -80;  // decibels
  // Reads the mixer itself, so a switch that only changed its picture would fail.
  auto effects = [] { return AudioMixer::GetParameter(AudioSystem::AUDIO_BUS_SFX); };
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([&](Player& player) {
    player.GoHome();
    player.Press("Bar/Settings");
    // Taken before the first press, so switching on again is measured against the volume the game
    // began with.
    const float loud = effects();
    player.Press("Scroll/Sounds");
    player.Wait(1);
    EXPECT_FLOAT_EQ(effects(), kSilent);
    player.Press("Scroll/Sounds");
    player.Wait(1);
    EXPECT_FLOAT_EQ(effects(), loud);
    player.Press("Scroll/Sounds");
    player.Press("Scroll/Low");
    EXPECT_EQ(GraphicsDetailManager::CurrentDetailLevel(), DetailLevel::Low);
  });
  phone.Play([&](Player& player) {
    player.GoHome();
    // Asked before the settings page is opened: the start itself has to bring back both choices,
    // not the page.
    EXPECT_FLOAT_EQ(effects(), kSilent);
    EXPECT_EQ(GraphicsDetailManager::CurrentDetailLevel(), DetailLevel::Low);
    player.Press("Bar/Settings");
    EXPECT_TRUE(player.Get<Toggle>("Scroll/Low").on);
  });
}

// The switch for reminders waits for the system's answer.
TEST_F(Journey, RemindersThatAreTakenBackStayOff) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.GoHome();
    player.Press("Bar/Settings");
    // Three presses without a wait leave the switch off. The five seconds after them give answers
    // to the earlier presses time to arrive, and none of these may turn it on again.
    for (int i = 0; i < 3; ++i) player.Press("Scroll/Notifications");
    player.Wait(5);
    EXPECT_FALSE(player.Get<Toggle>("Scroll/Notifications").on);
    EXPECT_FALSE(Settings::NotificationsOn());
  });
}

TEST_F(Journey, ALanguageThatNeverReachedTheServer) {
  Phone(server, Phone::Owner::Seasoned).Play([this](Player& player) {
    player.GoHome();
    for (const char* button : {"Bar/Settings", "Scroll/Language"}) player.Press(button);
    player.PressWithoutServer("Scroll/ja");
    player.Wait(1);
    player.GoHome();
    player.Press("Bar/Settings");
    // Without the server the choice doesn't hold: the title stays English and the record is not
    // changed to ja.
    EXPECT_EQ(Player::TextOf("Settings/Title"), "Settings");
    EXPECT_NE(player.RecordOnServer().language, "ja");
  });
}

TEST_F(Journey, AnotherLanguageReachesTheServerAndTheNextStart) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoHome();
    for (const char* button : {"Bar/Settings", "Scroll/Language", "Scroll/ja"}) player.Press(button);
    player.Wait(1);
    // Nobody presses the way home here; choosing a language leads back to the menu by itself.
    player.WaitUntil(Player::AtHome, "the menu");
    player.Settle();
    EXPECT_EQ(player.RecordOnServer().language, "ja");
    // Setting a language that is already in force leaves the version alone. If the number rises
    // here, the fonts had not followed the choice.
    const uint32_t shapes = engine::Fonts::Version();
    engine::Fonts::SetLanguage("ja");
    EXPECT_EQ(engine::Fonts::Version(), shapes) << "its letters have their own shapes at once";
  });
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Bar/Settings");
    EXPECT_EQ(Player::TextOf("Settings/Title"), "設定");
  });
}

}  // namespace
}  // namespace journeys
