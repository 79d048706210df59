// Through the main menu, from tab to tab.
#include <functional>

#include "game/audio/audio_system.h"
#include "game/boot/deep_linking.h"
#include "game/data/player/fuel.h"
#include "game/tabs/menu_camera_controller.h"
#include "game/ui/popups/tooltip.h"
#include "game/widgets/lists/swipe_drawer.h"
#include "platform/deep_links.h"
#include "tests/journeys/journey.h"

namespace journeys {

// One long Play in which each stretch starts where the last one ended: the tabs, the garage's
// shelf, the view, the web pages and at last the empty tank. A step put in between has to lead
// back to the tab that the next one expects.
TEST_F(Journey, ATallPhoneInJapanese) {
  Phone(server, Phone::Owner::Seasoned, {.width = 360, .height = 780, .language = "ja"})
      .Play([](Player& player) {
        // Kept until the very end, to see that none of the pages on the way has left the sound
        // changed.
        const std::string mixer = AudioSystem::CurrentMixerSnapshot();
        DeepLinking::LinkActivated(platform::DeepLinks::Parse("vantoravale://open?route=SHOP&focus=gold"));
        player.Wait(1);
        player.Settle();
        EXPECT_EQ(Player::Place(), "SHOP");
        for (const char* tab : {"GARAGE", "GEAR", "MAIN", "SHOP", "TEAMS", "MAIN"}) {
          player.Press(std::string("Tabs/") + tab);
          player.Wait(1);
          EXPECT_EQ(Player::Place(), tab);
        }
        player.Press("Tabs/SHOP");
        player.Press("Tabs/GARAGE");  // while the shop is still sliding in
        player.Wait(1.5f);
        EXPECT_EQ(Player::Place(), "GARAGE");
        for (const char* tab : {"SHOP", "GARAGE", "SHOP"}) player.Press(std::string("Tabs/") + tab);
        player.Wait(1.5f);
        EXPECT_EQ(Player::Place(), "SHOP") << "the last tap counts";
        // The tab of the page he is on cannot be pressed again.
        EXPECT_FALSE(Player::Get<engine::Button>("Tabs/SHOP").IsInteractable());
        player.Press("Tabs/GARAGE");
        player.Wait(1);
        auto& shelf = Player::Get<SwipeDrawer>("Garage/Content/Shelf");
        player.Drag("Garage/Content/Shelf/Handle", {0, 200});
        player.Wait(1);
        EXPECT_EQ(shelf.DrawerPosition(), SwipeDrawer::Position::Up);
        player.Press("Tabs/MAIN");
        player.Wait(1);

        const engine::Object& eye = MenuCameraController::Instance()->SceneCamera()->object();
        // A copy of the direction before the drag, while eye stays a reference and shows the
        // direction after it.
        const engine::Vec3 forward = eye.Forward();
        player.Drag({300, 330}, {200, 330});
        player.Wait(1);
        // The product of two unit vectors is the cosine of the angle between them. A turn of 2
        // degrees gives 0.9994 and is too little, 3 degrees give 0.9986 and pass.
        EXPECT_LT(Dot(forward, eye.Forward()), 0.999f) << "a finger turns the view";

        player.Press("Bar/Settings");
        player.Press("Scroll/TermsOfService");
        player.WaitFor("WebView/Content/Title");
        const std::string terms = Player::TextOf("WebView/Content/Title");
        // Tells the pages apart by their titles: first it must stop being true, when the link is
        // followed, and then become true again on the way back.
        auto reads = [&terms] { return Player::TextOf("WebView/Content/Title") == terms; };
        const engine::Rect link = engine::UiRect::Of(Player::Get("WebView/Content/Paragraph")).OnScreen();
        // The middle of the paragraph may be empty beside so short a text, so the tap goes 10 from
        // its left edge.
        player.Tap({link.x + 10, link.Center().y});  // a short one, at the left
        player.WaitUntil(std::not_fn(reads), "the other page");
        player.Press("Web/Frame/Back");
        player.WaitUntil(reads, "the terms");
        player.Press("Web/Close");
        player.WaitUntilGone("Web/Frame");
        player.Back();
        EXPECT_TRUE(Player::AtHome());
        // The menu's camera must be running once the web page is closed.
        EXPECT_TRUE(eye.Find<engine::Camera>()->enabled());

        while (Fuel::ConsumeFuel()) continue;
        // The loop above ends when there is nothing left to consume, so the button has to lead to
        // the prompt and not to a race.
        player.Press("Race");
        player.Settle();
        EXPECT_EQ(Player::Place(), "FUEL_PROMPT");
        player.GoHome();
        EXPECT_TRUE(Player::AtHome());
        player.Press("Bar/Fuel");
        // Copied as text, because the tooltip is read afresh two seconds later and has to differ.
        const std::string wait = Player::Get<TooltipObject>("Tooltip/Body").textContent->text;
        player.Wait(2);
        EXPECT_NE(Player::Get<TooltipObject>("Tooltip/Body").textContent->text, wait) << "counts down";
        EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), mixer);
      });
}

}  // namespace journeys
