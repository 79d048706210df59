/*
 * Drives the menu's pages, popups and overlays as a player would, with presses, taps and the Back
 * key, and reads the outcome from the page stack, the canvases and the presence of named objects.
 * Fades, refreshes and counters move on as the player steps, so a check before a step sees the
 * state from before it. The stack, redirects, fader and tooltips are reached through static calls,
 * and tests that leave a redirect or a player behind clear it before they end.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/reach.h"
#include "engine/ui/sprites.h"
#include "engine/ui/test_driver.h"
#include "engine/ui/ui.h"
#include "game/audio/audio_system.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/events/timed/event_race_button.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/device/back_key.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/ui/calls/menu_calls.h"
#include "game/ui/covers/full_screen_fader.h"
#include "game/ui/covers/fullscreen_busy_indicator.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/covers/screen_grab_bg.h"
#include "game/ui/embedded_link_helper.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/how_to_play_popup.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/popups/popup_host.h"
#include "game/ui/popups/tooltip.h"
#include "game/ui/render_targets.h"
#include "game/ui/ui_bank.h"
#include "game/ui/ui_button.h"
#include "game/widgets/counters/currency_view.h"
#include "game/widgets/counters/resource_hoover.h"
#include "platform/browser.h"
#include "tests/pages/pages.h"

namespace game {
namespace {

using testing::ElementsAre;

TEST_F(Pages, StackUpAndUncoverEachOther) {
  Page& shop = Make("SHOP", PageType::Fullscreen);
  Page& offer = Make("OFFER", PageType::Fullscreen);
  EXPECT_FALSE(TestDriver::Exists("ContentSHOP"));
  PagesStack::Find("SHOP")->Show();
  PagesStack::Find("OFFER")->Show();
  // Orders count up from 50 on an empty stack, so the second page gets 51 and draws above the
  // first.
  EXPECT_EQ(shop.Canvas()->sortingOrder, 50);
  EXPECT_EQ(offer.Canvas()->sortingOrder, 51);
  // A full page hides the one below through its group's alpha. Closing the upper page has to set
  // it back to 1.
  EXPECT_EQ(shop.CanvasGroup()->alpha, 0);

  player.Back();
  EXPECT_FALSE(TestDriver::Exists("ContentOFFER"));
  EXPECT_EQ(shop.CanvasGroup()->alpha, 1);
  EXPECT_TRUE(PageManager::IsTopmostPageOfId("SHOP"));
  player.Back();
  EXPECT_EQ(PagesStack::Depth(), 0);
}

TEST_F(Pages, APageShownTwiceStaysVisible) {
  Page& shop = Make("SHOP", PageType::Fullscreen);
  shop.Show();
  // The page is already on top. If this pushed it again, it would cover itself and its alpha would
  // fall to 0, as happens to a covered page in the test above.
  shop.Show();
  EXPECT_EQ(PagesStack::Depth(), 1);
  EXPECT_EQ(shop.CanvasGroup()->alpha, 1);
}

TEST_F(Pages, AMessageBoxAsksAndAnswers) {
  std::vector<std::string> said;
  // Makes a callback that notes its word, so one list shows both which answers came and in what
  // order.
  auto say = [&said](const char* what) { return [&said, what] { said.push_back(what); }; };
  Box().SetContent("Title", "Text", "Yes", "No", MessageBoxPopup::Buttons::OkCancel, say("ok"), say("cancel"),
                   say("never"), "Don't ask again");
  Box().Show();
  player.Press("MessageBox/Ok");
  EXPECT_THAT(said, ElementsAre("ok"));
  EXPECT_FALSE(TestDriver::Exists("MessageBox/Ok"));

  // Shown again without new content: the texts and callbacks of the first time still hold. Back
  // counts as "No" here, so the list grows by "never" and then "cancel".
  Box().Show();
  player.Press("MessageBox/Option");
  player.Back();
  EXPECT_THAT(said, ElementsAre("ok", "never", "cancel"));

  Box().SetContent("Title", "Text", "OK", "", MessageBoxPopup::Buttons::Ok);
  Box().Show();
  // With a single button there is nothing that Back could answer, so the key leaves the box open.
  player.Back();
  EXPECT_TRUE(TestDriver::Exists("MessageBox/Ok")) << "a notice stays until it is confirmed";
  EXPECT_FALSE(TestDriver::Exists("MessageBox/Cancel"));
}

TEST_F(Pages, ACallbackMayOpenTheNextBox) {
  // The callback refills and shows the very box whose button is being pressed. A box that closed
  // itself after running its callback would take the second message away with the first.
  Box().SetContent("First", "", "OK", "", MessageBoxPopup::Buttons::Ok, [this] {
    Box().SetContent("Second", "", "OK", "", MessageBoxPopup::Buttons::Ok);
    Box().Show();
  });
  Box().Show();
  player.Press("MessageBox/Ok");
  EXPECT_EQ(TestDriver::TextOf("MessageBox/Title"), "Second");
  player.Press("MessageBox/Ok");
  EXPECT_EQ(PagesStack::Depth(), 0);
}

TEST_F(Pages, RedirectsWaitForTheirScene) {
  Page& shop = Make("SHOP", PageType::Fullscreen);
  Make("EVENT_INFO", PageType::Fullscreen);
  // Set by hand, as the test loads no menu scene. The redirect to the Map has to stay pending
  // while this is MainMenu.
  PageManager::currentScene = MenuRedirect::RedirectScene::MainMenu;
  MenuRedirect::SetRedirect("SHOP", MenuRedirect::Type::Page, MenuRedirect::RedirectScene::Map, "");
  PageManager::DoRedirect();
  EXPECT_TRUE(MenuRedirect::HasRedirect());
  // Takes the place of the pending redirect. Now the scene matches, so DoRedirect shows the page,
  // hands it the redirect's data and clears the request.
  MenuRedirect::SetRedirect("SHOP", MenuRedirect::Type::Page, MenuRedirect::RedirectScene::MainMenu, "gold");
  PageManager::DoRedirect();
  EXPECT_FALSE(MenuRedirect::HasRedirect());
  EXPECT_TRUE(PagesStack::IsInStack(&shop));
  EXPECT_EQ(shop.RedirectData->extraParam, "gold");
  MenuRedirect::SetRedirect("EVENT_INFO", MenuRedirect::Type::Page, MenuRedirect::RedirectScene::MainMenu,
                            "");
  PageManager::DoRedirect();
  EXPECT_TRUE(MenuRedirect::HasRedirect()) << "event views open theirs themselves";
  // The last redirect is still pending by design, so it is taken back here.
  MenuRedirect::ClearRedirection();
}

TEST_F(Pages, OverlaysStandInTheOneOrder) {
  std::pair<const char*, int> orders[] = {{"PopupHost", CanvasOrder::Popups},
                                          {"Tooltip", CanvasOrder::Tooltip},
                                          {"FullScreenFader", CanvasOrder::Fader},
                                          {"LoadingScreen", CanvasOrder::Loading},
                                          {"Busy", CanvasOrder::Busy},
                                          {"NetworkError", CanvasOrder::NetworkError}};
  for (auto [name, order] : orders)
    EXPECT_EQ(TestDriver::Get<engine::Canvas>(name).sortingOrder, order) << name;
}

TEST_F(Pages, TheBusyScreenCounts) {
  FullscreenBusyIndicator::Enabled(true);
  FullscreenBusyIndicator::Enabled(true);
  // Two calls to switch on and one to switch off leave a count of 1, so the screen stays.
  FullscreenBusyIndicator::Enabled(false);
  EXPECT_TRUE(FullscreenBusyIndicator::Enabled());
  player.Step();
  Make("SHOP", PageType::MainPage);
  // The busy screen lies over the page, so the driver cannot reach the content and throws once its
  // 0.1 seconds are up.
  EXPECT_THROW(player.Press("ContentSHOP", 0.1f), std::runtime_error);
  FullscreenBusyIndicator::Enabled(false);
  // One call more than was switched on. If the count fell to -1 here, the next call would bring it
  // to 0 and the screen would stay away.
  FullscreenBusyIndicator::Enabled(false);
  FullscreenBusyIndicator::Enabled(true);
  EXPECT_TRUE(FullscreenBusyIndicator::Enabled());
}

TEST_F(Pages, TheErrorPopupLiesAboveAllAndReloads) {
  struct Boot : BootCalls {
    bool reloaded = false;
    void ReloadGame(bool) override { reloaded = true; }
  };
  Connected<BootCalls, Boot> boot;
  // The busy screen is on throughout, so the press on Reload succeeds only because the error popup
  // has the higher order.
  FullscreenBusyIndicator::Enabled(true);
  Upstairs<UiCalls>().ShowNetworkError("Lost the signal", "Error code: 10000", false);
  // Back must not dismiss the error: the press that follows would find no button.
  player.Back();
  player.Press("NetworkError/Reload");
  EXPECT_TRUE(boot.reloaded);
  EXPECT_FALSE(TestDriver::Exists("NetworkError/Reload"));
}

// The key is pressed under one cover and then under the other, and the page has to outlast both.
// After Reload has removed the last cover, the same key closes the page, which shows that it was
// held back and not broken.
TEST_F(Pages, CoversKeepTheBackKeyFromWhatTheyCover) {
  Make("SHOP", PageType::Fullscreen).Show();
  FullscreenBusyIndicator::Enabled(true);
  player.Back();
  FullscreenBusyIndicator::Enabled(false);
  Upstairs<UiCalls>().ShowNetworkError("Lost the signal", "", false);
  player.Back();
  EXPECT_EQ(PagesStack::Depth(), 1);
  player.Press("NetworkError/Reload");
  player.Back();
  EXPECT_EQ(PagesStack::Depth(), 0);
}

TEST_F(Pages, LinksInABoxOpenOnlyWebPages) {
  std::vector<std::string> opened;
  // Takes the place of the real browser, so that an opened link ends up in the list.
  platform::Browser::launch = [&](const std::string& url) { opened.push_back(url); };
  auto& box = *Object::Instantiate("pages/message-box-links").Find<MessageBoxLinksPopup>();
  // Set on the template before SetContent fills in the links. With the web view off, a link goes
  // out through the browser call above.
  box.linkTemplate->Find<EmbeddedLinkHelper>()->openInWebView = false;
  player.Step();
  // Both links can be pressed and the box behaves alike, but the file address must not reach the
  // browser.
  for (const char* link : {"file:///etc/passwd", "https://example.org/rules"}) {
    box.SetContent("Rules", "Read them", {"The rules"}, {link}, "OK", "", MessageBoxPopup::Buttons::Ok);
    box.Show();
    player.Press("Links/Link");
    player.Press("MessageBoxLinks/Ok");
  }
  EXPECT_THAT(opened, ElementsAre("https://example.org/rules"));
}

TEST_F(Pages, ACameraThatComesLateFindsItsPicture) {
  auto camera = [&](const char* name) -> Camera& {
    // Inactive until the target's name is set, so the component does not start with an empty one.
    // The steps afterwards give camera and picture time to find each other.
    Object& eye = Object::Make("Eye", nullptr, false);
    Camera& made = eye.Add<Camera>();
    eye.Add<CameraRenderTarget>().renderTargetName = name;
    eye.SetActive(true);
    player.Step(3);
    return made;
  };
  // This camera comes before its picture and "Bike" comes after, so both orders of arrival are
  // covered.
  Camera& early = camera("Rider");
  for (const char* name : {"Rider", "Bike"}) {
    Object& picture = Object::Make(name, &Make(name, PageType::MainPage).object());
    picture.Add<UiRect>().size = {100, 50};
    picture.Add<RawImage>();
    picture.Add<FetchRenderTarget>().renderTargetName = name;
  }
  player.Step(3);
  Camera& late = camera("Bike");
  ASSERT_TRUE(early.target && late.target);
  EXPECT_NE(early.target, late.target);
  // The picture is 100 wide and its target 200, two pixels for each unit of width.
  EXPECT_EQ(late.target->Width(), 200);

  std::string drawn;
  early.afterRender.Add([&drawn](Camera&) { drawn += "rider "; });
  late.afterRender.Add([&drawn](Camera&) { drawn += "bike "; });
  Object::Instantiate("ui/camera");
  // The path names the picture inside the page of the same name. Its camera has nothing left to
  // draw for, so one step adds "bike " alone.
  TestDriver::Get("Rider/Rider").SetActive(false);
  player.Step();
  EXPECT_EQ(drawn, "bike ") << "without any camera of the scene, and only for pictures that are shown";
}

TEST_F(Pages, PopupsFollowEachScenesCameraUntilTheHostLetsGo) {
  PopupHost& host = *PopupHost::Instance();
  Camera& own = Object::Make("Own").Add<Camera>();
  Scenes::Load("Demo", LoadMode::Additive);
  player.Step();
  // The host takes the camera that the loaded scene tags as its main one, although "Own" was there
  // before.
  EXPECT_EQ(host.WorldCamera()->object().tag, "MainCamera");
  host.Destroy();
  // Once the host has been told to go, a camera given by hand must survive the next scene that
  // loads.
  host.SetWorldCamera(&own);
  Scenes::Load("Demo", LoadMode::Additive);
  player.Step();
  EXPECT_EQ(host.WorldCamera(), &own);
}

TEST_F(Pages, TheLoadingScreenFadesAndIgnoresShowMeanwhile) {
  LoadingScreen& screen = *LoadingScreen::Instance();
  screen.Show(LoadingSource::LoadTrack, true);
  EXPECT_EQ(screen.state(), LoadingScreen::State::FadingIn);
  EXPECT_TRUE(player.StepUntil([&] { return screen.Visible(); }, 0.3f));
  screen.Hide();
  // Comes while the screen is fading out. If it were taken up, the screen would not have reached
  // Hidden 20 steps later.
  screen.Show(LoadingSource::ReturnToMenu, false);
  player.Step(20);
  EXPECT_EQ(screen.state(), LoadingScreen::State::Hidden);
}

TEST_F(Pages, FadesCrossInTheMiddleAndCanBeCanceled) {
  int middle = 0, done = 0;
  FullScreenFader::CrossfadeBlack(
      1, [&] { ++middle; }, [&] { ++done; });
  // At 60 steps a second the middle of a one second fade falls near step 30: 28 steps are just
  // short of it, 34 just past. After 74 steps the whole fade is over.
  player.Step(28);
  EXPECT_EQ(middle, 0);
  player.Step(6);
  EXPECT_EQ(middle, 1);
  player.Step(40);
  EXPECT_EQ(done, 1);
  // Five steps into it, the fade without a delay is already moving, while the other is still
  // waiting out its second. Pause has to halt both kinds. The second round also replaces the
  // unfinished fade of the first, whose callback must not run.
  for (float predelay : {0.0f, 1.0f}) {
    FullScreenFader::FadeIn(1, predelay, [&] { ++done; });
    player.Step(5);
    FullScreenFader::Pause();
    player.Step(200);
    EXPECT_EQ(done, 1);
    EXPECT_FALSE(FullScreenFader::FadeInProgress()) << "nothing moves while it waits";
    FullScreenFader::Resume();
    player.Step(5);
    // After Resume the fade counts as in progress even in the round where its delay has not yet
    // passed.
    EXPECT_TRUE(FullScreenFader::FadeInProgress());
  }
  FullScreenFader::Cancel();
  // Delay and fade together need about 120 steps, so 200 would have run the callback had Cancel
  // kept it.
  player.Step(200);
  EXPECT_EQ(done, 1);
  EXPECT_FALSE(FullScreenFader::FadeInProgress());
}

TEST_F(Pages, AFadeThatIsHaltedInAnyOfItsFramesStillEnds) {
  // A fade of 0.2 seconds takes about 12 frames, so halting after 1 to 14 meets it in its first
  // frame, in its last and when it is already over. The 30 steps after Resume are more than a
  // whole fade needs.
  for (int frames = 1; frames <= 14; ++frames) {
    FullScreenFader::FadeOut(0.2f);
    player.Step(frames);
    FullScreenFader::Pause();
    player.Step(3);
    FullScreenFader::Resume();
    player.Step(30);
    EXPECT_FALSE(FullScreenFader::FadeInProgress()) << frames;
  }
}

// Counts a refresh once before its wait and once after it. The gap between the two numbers tells
// how many runs were dropped halfway.
class CountingView : public ObserverBase {
 public:
  FIELDS(CountingView)
  int started = 0, finished = 0;
  Routine task_Refresh() override {
    ++started;
    co_await NextFrame();
    ++finished;
  }
};

TEST_F(Pages, ViewsRefreshOnceForManySignals) {
  CountingView& view = Object::Make("View").Add<CountingView>();
  for (int i = 0; i < 3; ++i) UIObservables::Refresh();
  player.Step(3);
  // Three signals and the view's own first refresh make 4 starts. A new start drops the run that
  // is still waiting, so the last one alone gets to the end.
  EXPECT_EQ(view.started, 4);
  EXPECT_EQ(view.finished, 1);
  view.object().SetActive(false);
  // An inactive view does not hear the signal, so the count stays at 4.
  UIObservables::Refresh();
  EXPECT_EQ(view.started, 4);
}

TEST_F(Pages, TheBankKnowsItsIds) {
  EXPECT_EQ(UIBank::FindSprite("HARD_CURRENCY"), "gold");
  EXPECT_EQ(UIBank::FindColor("NO_SUCH_COLOUR"), (Color{0, 0, 0, 0}));
  EXPECT_EQ(UIBank::FindColor(""), (Color{0, 0, 0, 0}));
  // An unknown texture comes back as plain white and not as null. The loop below relies on this: a
  // listed id that yields white was not found.
  EXPECT_EQ(UIBank::FindTexture("NO_SUCH_TEXTURE"), Texture::White());
  const UIBank& bank = *Scenes::FindComponent<UIBank>();
  // With an empty list the loop would pass without having checked anything.
  ASSERT_FALSE(bank.textures.empty());
  for (const auto& entry : bank.textures)
    EXPECT_NE(UIBank::FindTexture(entry.id), Texture::White()) << entry.id;
  std::shared_ptr<Texture> kept = UIBank::FindTexture(bank.textures[0].id);
  // Equal shared pointers mean the same object, so a texture drawn afresh would fail here even if
  // it looked alike.
  EXPECT_EQ(UIBank::FindTexture(bank.textures[0].id), kept) << "drawn once";
  for (const auto& entry : bank.sprites) EXPECT_TRUE(Sprites::Info(entry.sprite).known) << entry.id;
}

// Buttons of the 3D scene stand behind all pages.
TEST_F(Pages, MeshesOfTheSceneCanBeTouched) {
  Object& eye = Object::Make("Eye");
  // The eye stands back from the origin, where the sign is, so the sign lies in the middle of the
  // screen.
  eye.SetPosition({0, 0, -5});
  eye.Add<Camera>();
  Object& sign = Object::Make("Sign");
  sign.Add<BoxCollider>();
  MeshRenderer& face = sign.Add<MeshRenderer>();
  face.OwnMaterial().Set("_SurfaceColor", Color{1, 0.5f, 0, 1});
  MeshButton& button = sign.Add<MeshButton>();
  int clicks = 0;
  button.onClickCallback = [&clicks] { ++clicks; };
  player.Step(2);
  Vec2 middle = Screen::Size() * 0.5f;
  // Each phase gets two steps of its own, so that the button sees press, move and release one
  // after the other.
  auto tap = [&](Vec2 from, Vec2 to) {
    Input::InjectTouch(0, TouchPhase::Began, from);
    player.Step(2);
    Input::InjectTouch(0, TouchPhase::Moved, to);
    player.Step(2);
    Input::InjectTouch(0, TouchPhase::Ended, to);
    player.Step(2);
  };
  // Written out instead of using the helper, because the colour has to be read while the finger is
  // down. Pressing halves red, green and blue and keeps alpha: 1, 0.5, 0 becomes 0.5, 0.25, 0.
  Input::InjectTouch(0, TouchPhase::Began, middle);
  player.Step(2);
  EXPECT_EQ(face.OwnMaterial().GetColor("_SurfaceColor"), (Color{0.5f, 0.25f, 0, 1}));
  Input::InjectTouch(0, TouchPhase::Ended, middle);
  player.Step(2);
  EXPECT_EQ(face.OwnMaterial().GetColor("_SurfaceColor"), (Color{1, 0.5f, 0, 1}));
  EXPECT_EQ(clicks, 1);
  tap(middle, {5, 5});
  tap({5, 5}, middle);
  EXPECT_EQ(clicks, 1) << "who slides off or onto it means something else";
  FullscreenBusyIndicator::Enabled(true);
  player.Step(2);
  // A proper tap on the sign this time, which the busy screen has to swallow.
  tap(middle, middle);
  EXPECT_EQ(clicks, 1);
}

TEST_F(Pages, DialogsStandOnAStillPictureOfTheScene) {
  Object& still = Object::Make("Still", nullptr, false);
  still.Add<engine::Canvas>();
  auto& grab = still.Add<ScreenGrabBg>();
  RawImage& picture = Object::Make("Picture", &still).Add<RawImage>();
  grab.image = &picture;
  still.SetActive(true);
  Page& shop = Make("SHOP", PageType::Fullscreen);
  Page& offer = Make("OFFER", PageType::Popup);
  Page& price = Make("PRICE", PageType::Popup);
  shop.Show();
  // A full page alone needs no picture. The first popup switches it on.
  EXPECT_FALSE(picture.enabled());
  offer.Show();
  TextureId first = picture.texture;
  EXPECT_TRUE(picture.enabled());
  EXPECT_EQ(shop.CanvasGroup()->alpha, 1) << "the picture holds only the 3D scene";
  EXPECT_FALSE(shop.CanvasGroup()->interactable);
  price.Show();
  // The second dialog takes a picture of its own. The first must be kept meanwhile, since closing
  // the upper dialog has to bring back that same texture.
  EXPECT_NE(picture.texture, first);
  PageManager::CloseOverlay();
  EXPECT_TRUE(picture.enabled()) << "the dialog below needs its picture again";
  EXPECT_EQ(picture.texture, first);
  // Closes the last dialog, so the picture goes and the page is left by itself.
  PageManager::CloseOverlay();
  EXPECT_FALSE(picture.enabled());
  EXPECT_EQ(shop.CanvasGroup()->alpha, 1);
}

TEST_F(Pages, FullPagesHideTheSceneAndDialogsLeaveThemVisible) {
  Connected<MenuCalls, Scene3D> scene;
  MakeStillPicture();
  Page& shop = Make("SHOP", PageType::Fullscreen);
  shop.hideCameraView = true;
  shop.Show();
  EXPECT_FALSE(scene.visible);
  // The dialog opens over a page that has already hidden the scene. Neither opening nor closing it
  // may bring the scene back, as the page below still wants it hidden.
  Box().Show();
  EXPECT_EQ(shop.CanvasGroup()->alpha, 1);
  EXPECT_FALSE(scene.visible);
  PageManager::CloseOverlay();
  EXPECT_FALSE(scene.visible);
  // The first call closed the box, this one closes the page, and with it goes the last reason to
  // hide the scene.
  PageManager::CloseOverlay();
  EXPECT_TRUE(scene.visible);
  Box().Show();
  EXPECT_FALSE(scene.visible) << "a picture of it is enough behind a dialog";
}

TEST_F(Pages, TheSoundFollowsTheSceneWhenASheetIsUncovered) {
  Connected<MenuCalls, Scene3D> scene;
  Object::Instantiate("audio/root");
  Page& workshop = Make("WORKSHOP", PageType::Popup);
  Page& settings = Make("SETTINGS", PageType::Fullscreen);
  settings.hideCameraView = true;
  workshop.Show();
  settings.Show();
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "FullscreenPage");
  player.Back();
  // The popup below does not hide the scene, and this test makes no still picture to stand in for
  // it. So the scene returns behind the popup, and the sound must leave the full page's snapshot
  // with it.
  EXPECT_TRUE(scene.visible);
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "Diorama");
}

TEST_F(Pages, ABoxThatIsShownAgainComesToTheFront) {
  Page& shop = Make("SHOP", PageType::Fullscreen);
  Box().SetContent("Title", "Text", "Yes", "No", MessageBoxPopup::Buttons::OkCancel);
  for (bool byKey : {false, true}) {
    Box().Show();
    shop.Show();
    // The box already lies under the page. Showing it again has to move its entry to the top, not
    // add another: once it is closed, a single Back empties the stack.
    Box().Show();
    byKey ? player.Back() : player.Press("MessageBox/Ok");
    EXPECT_FALSE(TestDriver::Exists("MessageBox/Ok"));
    EXPECT_TRUE(PageManager::IsTopmostPageOfId("SHOP") && shop.CanvasGroup()->interactable);
    player.Back();
    EXPECT_EQ(PagesStack::Depth(), 0);
  }
}

TEST_F(Pages, TheHeaderLiesBetweenAFullPageAndItsDialog) {
  Object::Instantiate("ui/header");
  Page& shop = Make("SHOP", PageType::Fullscreen);
  // No page with the id "PROFILE" has been made, so the header leaves out the button that would
  // open it.
  EXPECT_FALSE(TestDriver::Exists("Bar/Profile")) << "there is no such page";
  shop.Show();
  Box().Show();
  player.Step(30);
  std::vector<std::string> hits;
  // The ray goes through the middle of a header button and lists what it meets from front to back:
  // the dialog's shade, the button, then the page's content.
  for (Object* hit : Ui::Raycast(UiRect::Of(TestDriver::Get("Bar/Settings")).OnScreen().Center()))
    hits.push_back(hit->name);
  EXPECT_THAT(hits, ElementsAre("Shade", "Settings", "ContentSHOP"));
}

TEST_F(Pages, WhatOpensCoversThePrizesThatFly) {
  Object::Instantiate("ui/header");
  Page& settings = Make("SETTINGS", PageType::Fullscreen);
  // Showing this page takes the header away, and with it the counter the icons fly to.
  settings.menuHeaderVisible = false;
  ResourceHoover::Activate(ResourceType::SoftCurrency, 5, 300);
  auto label = [] { return engine::CanvasGroup::AlphaOf(TestDriver::Get("Amounts/Label")); };
  player.Step(30);
  const auto& icons = TestDriver::Get<engine::Canvas>("FlyingIcons");
  // The icons share the header's order, so a dialog's canvas comes out above them.
  EXPECT_EQ(icons.sortingOrder, CanvasOrder::Header);
  EXPECT_GT(label(), 0);

  Box().Show();
  player.Step();
  EXPECT_LT(icons.sortingOrder, Box().Canvas()->sortingOrder);
  settings.Show();
  player.Step();
  EXPECT_EQ(label(), 0) << "their counter is gone";
}

TEST_F(Pages, TheProfileButtonOpensItsPageOnce) {
  Object::Instantiate("ui/header");
  Make("PROFILE", PageType::Fullscreen);
  Page& card = Make("CARD", PageType::Fullscreen);
  player.Press("Bar/Profile");
  card.Show();
  // The header can still be pressed above "CARD". "PROFILE" is already in the stack below it, so
  // the press neither adds an entry nor raises the old one.
  player.Press("Bar/Profile");
  EXPECT_EQ(PagesStack::Depth(), 2);
  EXPECT_TRUE(PageManager::IsTopmostPageOfId("CARD"));
}

// The menu's buttons lie everywhere under a page. Whoever taps as it closes has aimed at the page.
TEST_F(Pages, ATapAtAPageThatHasJustClosedPressesNothingBelow) {
  int pressed = 0;
  Object& menu = Object::Make("Menu");
  menu.Add<engine::Canvas>();
  Object& sign = Object::Make("Sign", &menu);
  sign.Add<Image>();
  auto& button = sign.Add<Button>();
  button.clicked.Add(button, [&pressed] { ++pressed; });
  // The button fills the canvas, so a tap anywhere would press it. The first press proves that it
  // works, otherwise a count that stays at 1 later would mean nothing.
  UiRect::Of(sign).Fill();
  player.Press("Sign");
  ASSERT_EQ(pressed, 1);

  MessageBoxPopup::Tell("Collected", "All of it");
  player.WaitFor("MessageBox/Ok");
  // The condition never holds, so this simply lets half a second pass.
  player.StepUntil([] { return false; }, 0.5f);
  // Looked up while the box is open, because its button can no longer be found after closing.
  const Vec2 finger = *Reach::PlaceOf(player.Get("MessageBox/Ok"));
  player.Tap(finger);
  EXPECT_EQ(PagesStack::Depth(), 0);
  // The first tap closed the box. These two follow at once and must be lost, one at the same spot
  // and one far from it.
  player.Tap(finger);
  player.Tap({finger.x, Screen::Size().y * 0.9f});  // nor elsewhere
  EXPECT_EQ(pressed, 1);
  player.StepUntil([] { return false; }, 0.3f);
  player.Tap(finger);
  EXPECT_EQ(pressed, 2) << "only for a moment";
}

TEST_F(Pages, TheBackKeyLeavesAFieldBeforeThePage) {
  Page& name = Make("NAME", PageType::Fullscreen);
  Object::Instantiate("ui/field", name.FirstContentPage());
  name.Show();
  // Typing leaves the field focused, so the first Back merely takes the focus away and the second
  // one reaches the page.
  player.Type("Field", "Zoe");
  player.Back();
  EXPECT_EQ(InputField::Focused(), nullptr);
  EXPECT_EQ(PagesStack::Depth(), 1);
  player.Back();
  EXPECT_EQ(PagesStack::Depth(), 0);
}

TEST_F(Pages, ATicketThatIsTooDearLeadsToTheShelfOfItsMoney) {
  using Focus = MenuRedirect::ShopFocusType;
  PlayerData poor;
  // The context points at a local object here, so it is emptied at the end before that object
  // goes.
  DataContext::Current().player = &poor;
  Object& screen = Object::Make("Screen");
  screen.Add<Canvas>();
  auto& button = *Object::Instantiate("events/race-button", &screen).Find<EventRaceButton>();
  for (auto [currency, shelf] : {std::pair{"SOFT_CURRENCY", Focus::Cash}, {"HARD_CURRENCY", Focus::Gold}}) {
    EventData event;
    // The new player cannot pay 5 of either currency, so the click asks in a message box. Its Ok
    // button sets the redirect with the shelf that fits the currency.
    event.parameters.emplace().ticketPrice[currency] = 5;
    button.Initialize(event, {}, false);
    button.OnClick();
    player.Press("MessageBox/Ok");
    ASSERT_TRUE(MenuRedirect::ActiveRedirect());
    EXPECT_EQ(MenuRedirect::ActiveRedirect()->shopFocus, shelf) << currency;
  }
  MenuRedirect::ClearRedirection();
  DataContext::Current() = {};
}

TEST_F(Pages, OneTooltipAtATimeBesideTheTouch) {
  using State = TooltipManager::State;
  std::string closed;
  auto show = [&](const char* text, Vec2 touch) {
    return TooltipManager::Show("fuel", text, touch, [&closed, text] { closed += text; });
  };
  TooltipObject* bubble = show("A", {10, 400});
  ASSERT_NE(bubble, nullptr);
  // While a tooltip is still appearing, another request is turned down with null and does not
  // close the first.
  EXPECT_EQ(show("while A comes", {10, 400}), nullptr);
  EXPECT_TRUE(player.StepUntil([] { return TooltipManager::CurrentState() == State::Visible; }, 1));
  Rect place = bubble->tooltipBody->OnScreen();
  // The bubble begins 20 to the right of the touch: 10 + 20 = 30. Heights grow upwards on a screen
  // of 854, so 400 is in the lower half.
  EXPECT_NEAR(place.x, 30, 1);
  EXPECT_GT(place.y, 400) << "above a touch in the lower half";

  // A visible tooltip gives way: its callback runs, then the same bubble shows the new text. The
  // touch at 800 is in the upper half, so the bubble has to stay below it.
  show("B", {470, 800});
  EXPECT_EQ(closed, "A");
  player.Step(60);
  EXPECT_EQ(TestDriver::TextOf("Tooltip/Text"), "B");
  EXPECT_LT(bubble->tooltipBody->OnScreen().Top(), 800);

  Input::InjectTouch(0, TouchPhase::Began, {240, 300});
  player.Step();
  Input::InjectTouch(0, TouchPhase::Ended, {240, 300});
  player.Step(30);
  // A touch elsewhere closes the second one. "AB" also shows that the first callback did not run
  // twice.
  EXPECT_EQ(closed, "AB");
  EXPECT_EQ(TooltipManager::CurrentState(), State::Hidden);
}

TEST_F(Pages, CountersCountUpWhatWasEarned) {
  // The last values outlive a single counter, so they are cleared to make 100 a first value, which
  // appears at once.
  CurrencyView::ClearResourceValues();
  auto make = [] { return Object::Instantiate("ui/counter").Find<CurrencyView>(); };
  CurrencyView* counter = make();
  counter->UpdateValue(100);
  EXPECT_EQ(counter->text->text, "100");
  counter->UpdateValue(400);
  EXPECT_TRUE(counter->Hoovering());
  EXPECT_EQ(counter->text->text, "100") << "until the icons arrive";
  player.Step(60 * 3);
  EXPECT_EQ(counter->text->text, "400");
  // A smaller value has to come out right as well, here going down from 400 to 350.
  counter->UpdateValue(350);
  player.Step(60 * 2);
  EXPECT_EQ(counter->text->text, "350");

  // Earned on another screen: the next counter shows it when it comes up.
  counter->object().DestroyNow();
  CurrencyView* next = make();
  next->UpdateValue(360);
  // The new counter begins with the 350 last shown by the old one and then counts up to 360.
  EXPECT_EQ(next->text->text, "350");
  player.Step(60 * 3);
  EXPECT_EQ(next->text->text, "360");
  CurrencyView* second = make();
  second->UpdateValue(360);
  // By now 360 has been shown, so a further counter has nothing to catch up on and shows it
  // straight away.
  EXPECT_EQ(second->text->text, "360");
}

TEST_F(Pages, PopupsShareOneShadeAndTheBackKey) {
  EXPECT_EQ(PopupHost::Show<Popup>(), nullptr) << "there is no template for the base";
  int closed = 0;
  Popup* first = PopupHost::Show<HowToPlayPopup>();
  ASSERT_NE(first, nullptr);
  first->OnClose.push_back([&] { ++closed; });
  Popup* second = PopupHost::Show<HowToPlayPopup>();
  player.Step();
  Object* shade = second->object().Child("Shade");
  ASSERT_NE(shade, nullptr);
  // First among its siblings, the shade is drawn behind the rest of the popup it belongs to.
  EXPECT_EQ(shade->SiblingIndex(), 0);

  // One press closes the upper one, and no page hears it.
  Page& shop = Make("SHOP", PageType::Fullscreen);
  shop.Show();
  Time::scale = 0;  // as over a race that stands still
  // The popup is closed while it is still coming in. With the time scale at 0, its way out must
  // run on time that is not scaled, or the 20 steps would not finish it.
  EXPECT_TRUE(second->IsAppearing());
  player.Back();
  EXPECT_EQ(second->PopupState(), Popup::State::Disappearing);
  player.Step(20);
  EXPECT_EQ(PopupHost::TopmostPopup(), first);
  // The one shade moves down to the popup that is left, and switches off when that one has closed
  // too.
  EXPECT_TRUE(shade->IsBelow(first->object()));
  EXPECT_EQ(PagesStack::Depth(), 1);
  player.Press("HowToPlay/Ok");
  player.Step(20);
  EXPECT_EQ(closed, 1);
  EXPECT_TRUE(PopupHost::Empty());
  EXPECT_FALSE(shade->IsActive());
  // With no popup left to take it, the key reaches the page again.
  player.Back();
  EXPECT_EQ(PagesStack::Depth(), 0);
}

}  // namespace
}  // namespace game
