#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/test_driver.h"
#include "game/foundation/device/back_key.h"
#include "game/ui/calls/menu_calls.h"
#include "game/ui/covers/screen_grab_bg.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"
#include "tests/pages/connected_screens.h"

namespace game {

using namespace engine;

// A menu without a scene of its own: the overlays, a page manager and the message box.
class Pages : public testing::Test {
 protected:
  // Stands before the player, which is built from a reference to it and is destroyed first.
  Engine engine{{.headless = true, .width = 480, .height = 854, .content = CONTENT_DIR}};
  TestDriver player{engine};
  ConnectedScreens screens;

  void SetUp() override {
    Scenes::Keep(Object::Make("BackKey").Add<AndroidBackListener>().object());
    Scenes::Keep(Object::Instantiate("ui/overlays"));
    Object::Make("Manager").Add<PageManager>();
    Object::Instantiate("pages/message-box");
    player.Step();
  }

  // The content is named after the id, so the page "SHOP" can be looked for as "ContentSHOP". Id,
  // type and content are set before the step, so the first frame already finds them.
  Page& Make(const std::string& id, PageType type) {
    Object& object = Object::Make(id);
    object.Add<engine::Canvas>();
    object.Add<engine::CanvasGroup>();
    Object& content = Object::Make("Content" + id, &object);
    content.Add<Image>();
    Page& page = object.Add<Page>();
    page.pageid = id;
    page.pageType = type;
    page.contentPages = {&content};
    page.backButtonEnabled = true;
    player.Step();
    return page;
  }
  // What dialogs stand on.
  static RawImage& MakeStillPicture() {
    // Made inactive, so that the grabber has its image by the time it is switched on.
    Object& still = Object::Make("Still", nullptr, false);
    RawImage& picture = Object::Make("Picture", &still).Add<RawImage>();
    still.Add<ScreenGrabBg>().image = &picture;
    still.SetActive(true);
    return picture;
  }
  MessageBoxPopup& Box() { return *PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC"); }
};

// The 3D scene of a menu, as pages see it.
struct Scene3D : MenuCameraScene, MenuCalls {
  bool visible = true;
  MenuCameraScene* CameraScene() override { return this; }
  bool CameraSceneVisible() const override { return visible; }
  void ShowCameraScene() override { visible = true; }
  void HideCameraScene() override { visible = false; }
};

}  // namespace game
