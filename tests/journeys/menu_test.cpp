// Through the main menu, from tab to tab.
#include "game/audio/audio_system.h"
#include "game/data/player/fuel.h"
#include "game/tabs/main_tabs.h"
#include "game/tabs/menu_camera_controller.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/tooltip.h"
#include "game/widgets/lists/swipe_drawer.h"
#include "tests/journeys/journey.h"

namespace journeys {

TEST_F(Journey, ATallPhoneInJapanese) {
  Phone(server, Phone::Owner::Seasoned, {.width = 360, .height = 780, .language = "ja"})
      .Play([](Player& player) {
        const std::string mixer = AudioSystem::CurrentMixerSnapshot();
        MainTabs::RedirectTab(
            {.id = "SHOP", .type = MenuRedirect::Type::Tab, .shopFocus = MenuRedirect::ShopFocusType::Gold});
        player.Wait(1);
        EXPECT_EQ(Player::Place(), "SHOP");
        for (const char* tab : {"GARAGE", "GEAR", "MAIN", "SHOP", "MAIN"}) {
          player.Press(std::string("Tabs/") + tab);
          player.Wait(1);
          EXPECT_EQ(Player::Place(), tab);
        }
        player.Press("Tabs/GARAGE");
        player.Wait(1);
        auto& shelf = Player::Get<SwipeDrawer>("Garage/Content/Shelf");
        player.Drag("Garage/Content/Shelf/Handle", {0, 200});
        player.Wait(1);
        EXPECT_EQ(shelf.DrawerPosition(), SwipeDrawer::Position::Up);
        player.Press("Tabs/MAIN");
        player.Wait(1);

        const engine::Object& eye = MenuCameraController::Instance()->SceneCamera()->object();
        const engine::Vec3 forward = eye.Forward();
        player.Drag({300, 330}, {200, 330});
        player.Wait(1);
        EXPECT_LT(Dot(forward, eye.Forward()), 0.999f) << "a finger turns the view";

        player.Press("Bar/Settings");
        player.Press("Scroll/Support");
        player.Settle();
        player.GoHome();
        EXPECT_TRUE(eye.Find<engine::Camera>()->enabled());

        while (Fuel::ConsumeFuel()) continue;
        player.Press("Race");
        player.Settle();
        EXPECT_EQ(Player::Place(), "FUEL_PROMPT");
        player.GoHome();
        EXPECT_TRUE(Player::AtHome());
        player.Press("Bar/Fuel");
        const std::string wait = Player::Get<TooltipObject>("Tooltip/Body").textContent->text;
        player.Wait(2);
        EXPECT_NE(Player::Get<TooltipObject>("Tooltip/Body").textContent->text, wait) << "counts down";
        EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), mixer);
      });
}

}  // namespace journeys
