/*
 * Walks through the Showcase scene as a player would, pressing, dragging and going back on each of
 * its tabs. It is one long test on one scene, so every step starts from what the one before left
 * on the screen. The waits between them give animations and popups their time.
 */
#include <thread>

#include "engine/core/scene.h"
#include "engine/ui/scroll_rect.h"
#include "game/ui/popups/popup_host.h"
#include "game/widgets/pictures/web_image.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

TEST_F(Widgets, EveryPageOfTheShowcaseWorks) {
  overlays->DestroyNow();  // it brings what it needs of them
  Scenes::Load("Showcase");
  player.Press("Earn");
  Wait(3);
  EXPECT_EQ(TestDriver::TextOf("Cash/Amount"), "50100");
  player.Press("Bar/Fuel");
  EXPECT_THAT(TestDriver::Tree(), testing::HasSubstr(LocalizationHelper::Find("FUEL_REGENERATING")));
  // The drag is upward and starts on the pager, so it has to be handed on to the list inside the
  // page.
  player.Drag("Pager", {0, 60}, 30);
  EXPECT_GT(TestDriver::Get<ScrollRect>("Pages/Shop").content->position.y, 20)
      << "the pager lets its page scroll";

  player.Press("GarageTab");
  Wait(1);
  player.Drag("Model", {100, 0});
  // A forward z of 0.8 is a turn of about 37 degrees away from the z axis.
  EXPECT_LT(TestDriver::Get("Podium").Forward().z, 0.8f) << "it spins, however late its page is opened";

  player.Press("BasicsTab");
  for (const char* opener : {"Buttons/Race", "Buttons/Later"}) {
    player.Press(opener);
    player.Press("Ok");
  }
  player.Press("ShowPopup");
  Wait(1);
  player.Back();
  Wait(1);
  EXPECT_TRUE(PopupHost::Empty());
  player.Press("ShowError");
  player.Press("NetworkError/Reload");
  for (const char* cover : {"ShowBusy", "ShowLoading", "ShowFade"}) {
    player.Press(cover);
    Wait(3);
  }

  player.Press("CastTab");
  player.Press("MENTOR_KELUNE");
  Wait(3);
  player.Press("Continue");
  Wait(1);
  player.Press("ShopTab");
  Wait(1);
  EXPECT_TRUE(TestDriver::Exists("Pages/Shop") && !TestDriver::Exists("TutorialRoot/Dimmer"));
  WebImage& loaded = TestDriver::Get<WebImage>("Loaded");
  // The download runs in real time, not in frames. The sleep makes 20000 frames last at least 20
  // seconds, and the loop ends early once the picture is there.
  for (int frame = 0; frame < 20000 && !loaded.DownloadCompleted(); ++frame) {
    player.Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_TRUE(loaded.target->enabled());

  // Visits every page once more and looks through its whole tree, naming the tab if the mark is
  // found.
  for (const char* tab : {"BasicsTab", "GarageTab", "CastTab", "WorldTab", "ShopTab", "RidersTab"}) {
    player.Press(tab);
    EXPECT_THAT(TestDriver::Tree(), testing::Not(testing::HasSubstr("<NF:"))) << tab;
  }
  player.Press("Nobody");
  EXPECT_TRUE(TestDriver::Exists("Riders/Empty"));
}

}  // namespace
}  // namespace game
