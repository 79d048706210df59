#include "game/foundation/settings.h"
#include "engine/ui/toggle.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

TEST_F(Journey, SwitchesStayAsTheyWereLeft) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Bar/Settings");
    player.Wait(1);
    for (const char* button : {"Scroll/Sounds", "Scroll/Notifications", "Scroll/Notifications"}) {
      player.Press(button);
      player.Wait(1);
    }
    EXPECT_TRUE(Settings::NotificationsOn()) << "off, and on again";
    player.Press("Scroll/Notifications");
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

TEST_F(Journey, AnotherLanguageReachesTheServerAndTheNextStart) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.GoHome();
    for (const char* button : {"Bar/Settings", "Scroll/Language", "Scroll/it"}) player.Press(button);
    player.Wait(1);
    player.WaitUntil(Player::AtHome, "the menu");
    player.Settle();
    EXPECT_EQ(player.RecordOnServer().language, "it");
  });
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Bar/Settings");
    EXPECT_EQ(Player::TextOf("Settings/Title"), "Impostazioni");
  });
}

}  // namespace
}  // namespace journeys
