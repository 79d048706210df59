// What players and scenes do while something else is still going on.
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/core/temporary_folder.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/math/numbers.h"
#include "engine/render/renderer.h"
#include "engine/ui/ui.h"
#include "game/audio/audio_system.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/ui/back_button_bar.h"
#include "game/ui/covers/full_screen_fader.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/menu_header.h"
#include "game/ui/popups/how_to_play_popup.h"
#include "game/ui/popups/popup_host.h"
#include "game/ui/popups/tooltip.h"
#include "game/ui/render_targets.h"
#include "game/ui/ui_button.h"
#include "tests/pages/pages.h"

namespace game {
namespace {

// The back key is pressed three times: with the pages alone, with the bar present, and after the
// prize has gone.
TEST_F(Pages, TheBackKeyNeverClosesAPageThatRefusesIt) {
  Page& shop = Make("SHOP", PageType::Fullscreen);
  Page& prize = Make("PRIZE", PageType::Popup);
  prize.backButtonEnabled = false;
  shop.Show();
  prize.Show();
  player.Back();
  EXPECT_TRUE(PageManager::IsTopmostPageOfId("PRIZE")) << "the shop heard the key, but it is covered";
  // The bar comes only now, so the first press has tested the pages without it.
  Object::Instantiate("ui/back-bar");
  BackButtonBar::Enable();
  player.Back();
  EXPECT_TRUE(PageManager::IsTopmostPageOfId("PRIZE")) << "neither does the bar speak for it";
  // The flag binds the back key only. Code can still close the page, and after that the key
  // reaches the shop.
  PageManager::CloseOverlay();
  player.Back();
  EXPECT_EQ(PagesStack::Depth(), 0);
}

// Follows the live scene, its still picture and the sound through two orders of opening. A dialog
// puts the still picture in place of the scene and keeps the sound from below, while a full page
// that hides the camera view removes both and brings its own sound.
TEST_F(Pages, TheSoundIsThatOfAFullPageOpenedFromADialog) {
  Connected<MenuCalls, Scene3D> scene;
  Object::Instantiate("audio/root");
  RawImage& still = MakeStillPicture();
  Page& settings = Make("SETTINGS", PageType::Fullscreen);
  settings.hideCameraView = true;
  auto expect = [&](bool sceneVisible, bool stillVisible, const char* sound) {
    EXPECT_EQ(scene.visible, sceneVisible);
    EXPECT_EQ(still.enabled(), stillVisible);
    EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), sound);
  };
  // Sets the sound that must come back later, with no transition time.
  AudioSystem::TransitionToMixerSnapshot("Diorama", 0);
  Box().Show();
  expect(false, true, "Diorama");
  settings.Show();
  expect(false, false, "FullscreenPage");
  // The same dialog now lies over the settings, so the still picture stays off and the sound
  // remains theirs.
  Box().Show();
  expect(false, false, "FullscreenPage");
  PageManager::CloseOverlay();
  expect(false, false, "FullscreenPage");
  PageManager::CloseOverlay();
  expect(true, false, "Diorama");

  // Now the dialog is opened once and the page lies over it. When the page closes, the dialog must
  // get back its still picture and the sound of the menu.
  Box().Show();
  settings.Show();
  PageManager::CloseOverlay();
  expect(false, true, "Diorama");
  PageManager::CloseOverlay();
  expect(true, false, "Diorama");
}

// Does something while it opens or closes.
class RestlessPage : public Page {
 public:
  FIELDS_OF(RestlessPage, Page)
  std::function<void(bool)> then;
  // `then` runs inside Show or the closing, while the page manager is still at work. The base
  // class goes first, so the content is already switched when `then` acts.
  void OnContentActive(bool active) override {
    Page::OnContentActive(active);
    if (then) then(active);
  }
};

// With nothing but a content, "IDContent".
template <class Kind>
Kind& MakeBarePage(const std::string& id) {
  // Builds the page without a template. Canvas and group are added before the page itself, and the
  // tests look for the content child by its name to learn whether the page is open.
  Object& object = Object::Make(id);
  object.Add<engine::Canvas>();
  object.Add<engine::CanvasGroup>();
  Kind& page = object.Add<Kind>();
  page.pageid = id;
  page.pageType = PageType::Fullscreen;
  page.contentPages = {&Object::Make(id + "Content", &object)};
  return page;
}

class RestlessPages : public Pages {
 protected:
  RestlessPage& MakeRestless() {
    auto& page = MakeBarePage<RestlessPage>("RESTLESS");
    page.backButtonEnabled = true;
    // Gives the new page a frame before a test sets `then` and shows it.
    player.Step();
    return page;
  }
};

// The box is opened from within the Show of the page. It has to end up above that page, in the
// stack and in the drawing order, and the back key must then close the two one after the other.
TEST_F(RestlessPages, MayAskSomethingWhileTheyOpen) {
  RestlessPage& page = MakeRestless();
  page.then = [this](bool active) {
    if (active) Box().Show();
  };
  page.Show();
  EXPECT_TRUE(PageManager::IsTopmostPageOfId("POPUP_GENERIC"));
  EXPECT_GT(Box().Canvas()->sortingOrder, page.Canvas()->sortingOrder);
  Box().SetContent("Title", "Text", "Yes", "No", MessageBoxPopup::Buttons::OkCancel);
  player.Back();
  EXPECT_TRUE(PageManager::IsTopmostPageOfId("RESTLESS"));
  player.Back();
  EXPECT_EQ(PagesStack::Depth(), 0);
}

// The page is already topmost when its content opens, so CloseOverlay hits the page itself and not
// the shop. The rest of Show must not bring the content back.
TEST_F(RestlessPages, MayCloseThemselvesWhileTheyOpen) {
  Make("SHOP", PageType::Fullscreen).Show();
  RestlessPage& page = MakeRestless();
  page.then = [](bool active) {
    if (active) PageManager::CloseOverlay();
  };
  page.Show();
  EXPECT_TRUE(PageManager::IsTopmostPageOfId("SHOP"));
  EXPECT_FALSE(TestDriver::Exists("RESTLESSContent"));
}

// The shop is shown again in the middle of the other page's closing. What remains of that closing
// must neither cover the shop nor take it off the stack.
TEST_F(RestlessPages, MayOpenTheNextWhileTheyClose) {
  Page& shop = Make("SHOP", PageType::Fullscreen);
  RestlessPage& page = MakeRestless();
  page.then = [&shop](bool active) {
    if (!active) shop.Show();
  };
  page.Show();
  player.Back();
  EXPECT_TRUE(PageManager::IsTopmostPageOfId("SHOP"));
  // A shop left at alpha 0 would be topmost and yet invisible.
  EXPECT_EQ(shop.CanvasGroup()->alpha, 1);
  player.Back();
  EXPECT_EQ(PagesStack::Depth(), 0);
}

// Each closing shows the page again, so CloseAllOverlays could run for ever if it went on until
// the stack was empty. It has to return with the page still open.
TEST_F(RestlessPages, MayInsist) {
  Connected<MenuCalls, Scene3D> scene;
  RawImage& still = MakeStillPicture();
  RestlessPage& page = MakeRestless();
  page.pageType = PageType::Popup;
  page.then = [&page](bool active) {
    if (!active) page.Show();
  };
  page.Show();
  PageManager::CloseAllOverlays();
  EXPECT_TRUE(PageManager::IsTopmostPageOfId("RESTLESS") && TestDriver::Exists("RESTLESSContent"));
  // Exactly one of the two may be seen: neither would leave a hole behind the popup, both would
  // draw the background twice.
  EXPECT_NE(scene.visible, still.enabled()) << "something stands behind it";
  // Without the callback the page gives in, and everything returns to the empty state.
  page.then = nullptr;
  PageManager::CloseAllOverlays();
  EXPECT_TRUE(PagesStack::Depth() == 0 && scene.visible && !still.enabled());
}

// `then` throws on opening and on closing. The exception must reach the caller, but stack, scene
// and header have to be as after a normal opening or closing, or the player would be stuck.
TEST_F(RestlessPages, CanBeLeftWhenTheyFail) {
  Connected<MenuCalls, Scene3D> scene;
  Object::Instantiate("ui/header");
  RestlessPage& page = MakeRestless();
  page.hideCameraView = true;
  page.menuHeaderVisible = false;
  page.then = [](bool) { throw std::runtime_error("no such bike"); };
  EXPECT_THROW(page.Show(), std::runtime_error);
  // The failed page stays on the stack, and this is what lets CloseOverlay find and remove it.
  EXPECT_EQ(PagesStack::Depth(), 1);
  EXPECT_FALSE(scene.visible || MenuHeader::Visible());
  EXPECT_THROW(PageManager::CloseOverlay(), std::runtime_error);
  EXPECT_EQ(PagesStack::Depth(), 0);
  EXPECT_TRUE(scene.visible && MenuHeader::Visible());
  EXPECT_FALSE(TestDriver::Exists("RESTLESSContent"));
}

TEST_F(Pages, ARedirectHoldsForOneVisit) {
  Page& garage = Make("GARAGE", PageType::Fullscreen);
  PageManager::currentScene = MenuRedirect::RedirectScene::MainMenu;
  auto redirect = [](const char* id) {
    MenuRedirect::SetRedirect(id, MenuRedirect::Type::Page, MenuRedirect::RedirectScene::MainMenu, "hx450");
    PageManager::DoRedirect();
  };
  redirect("NOWHERE");
  // No page has this id, so nothing opens and the redirect stays pending.
  EXPECT_TRUE(MenuRedirect::HasRedirect() && PagesStack::Depth() == 0);
  redirect("GARAGE");
  EXPECT_EQ(garage.RedirectData->extraParam, "hx450");
  player.Back();
  garage.Show();
  // The data belongs to the visit that the redirect caused. The plain Show after it must not see
  // the old bike.
  EXPECT_FALSE(garage.RedirectData) << "the player came by himself";
}

// Show comes right after the making, without the frame that MakeRestless grants. The page's own
// start in the next frames must not hide the content again.
TEST_F(Pages, APageMadeOnDemandIsShownAtOnce) {
  auto& page = MakeBarePage<Page>("LATE");
  page.Show();
  player.Step(2);
  EXPECT_TRUE(TestDriver::Exists("LATEContent"));
  EXPECT_EQ(PagesStack::Find("LATE"), &page);
}

// A stage for another bike replaces the one that a page shows.
TEST_F(Pages, APictureFollowsItsStages) {
  auto stage = [] {
    // Made inactive, so that the name of the render target is set before the component wakes up.
    Object& eye = Object::Make("Eye", nullptr, false);
    eye.Add<Camera>();
    eye.Add<CameraRenderTarget>().renderTargetName = "Bike";
    eye.SetActive(true);
    return Ref<Camera>(eye.Find<Camera>());
  };
  Object& object = Object::Make("Picture", &Make("GARAGE", PageType::MainPage).object());
  object.Add<UiRect>().size = {100, 50};
  RawImage& picture = object.Add<RawImage>();
  object.Add<FetchRenderTarget>().renderTargetName = "Bike";
  Ref<Camera> first = stage();
  player.Step(3);
  // Camera, picture and the entry under the name must all agree on one target. A picture that
  // still held the old texture would fail here.
  auto shows = [&](const Ref<Camera>& camera) {
    return camera->target && camera->target->Id() == picture.texture &&
           CameraRenderTarget::GetRenderTarget(CameraRenderTarget::NameToId("Bike")) == camera->target;
  };
  EXPECT_TRUE(shows(first));
  // The new stage comes before the old one goes, so for a moment both claim the name. The
  // destruction of the first must not remove the entry of the second.
  Ref<Camera> second = stage();
  first->object().Destroy();
  player.Step(3);
  EXPECT_TRUE(shows(second));
  // This time there is a gap of three frames without a stage. The picture has to pick up the third
  // one all the same.
  second->object().Destroy();
  player.Step(3);
  Ref<Camera> third = stage();
  player.Step(3);
  EXPECT_TRUE(shows(third));
}

TEST_F(Pages, TwoFingersGiveOneAnswer) {
  std::string said;
  // Both callbacks append to the same text, so a double answer would read "yesno".
  Box().SetContent(
      "Title", "Text", "Yes", "No", MessageBoxPopup::Buttons::OkCancel, [&] { said += "yes"; },
      [&] { said += "no"; });
  Box().Show();
  player.Step(30);
  Vec2 places[] = {UiRect::Of(TestDriver::Get("MessageBox/Ok")).OnScreen().Center(),
                   UiRect::Of(TestDriver::Get("MessageBox/Cancel")).OnScreen().Center()};
  // Both fingers go down together and are lifted together. Finger 0 is on Ok and is handed in
  // first, so its answer counts and the one on Cancel finds the question settled.
  for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
    for (int finger : {0, 1}) Input::InjectTouch(finger, phase, places[finger]);
    player.Step(2);
  }
  EXPECT_EQ(said, "yes");
  EXPECT_EQ(PagesStack::Depth(), 0);
}

// The button gets a press but no release. Switching its object off has to undo the pressed colour,
// or the sign would come back looking held.
TEST_F(Pages, AMeshForgetsAFingerWhenItsSceneGoes) {
  Object& sign = Object::Make("Sign");
  sign.Add<MeshRenderer>();
  MeshButton& button = sign.Add<MeshButton>();
  player.Step();
  // The button colours a material of its own, so the colour before the press is read from there.
  Material& material = button.buttonMeshRenderer->OwnMaterial();
  Color before = material.GetColor(ColorPropertyOf(material));
  PointerEvent event;
  button.OnPointerDown(event);
  EXPECT_NE(material.GetColor(ColorPropertyOf(material)), before);
  sign.SetActive(false);
  sign.SetActive(true);
  EXPECT_EQ(material.GetColor(ColorPropertyOf(material)), before);
}

// Opens and closes six pages at random and checks after each step the rules that hold in any
// order. The trace names the step at which a rule broke.
TEST_F(Pages, StandAnyOrder) {
  Connected<MenuCalls, Scene3D> scene;
  Object::Instantiate("audio/root");
  Object::Instantiate("ui/header");
  AudioSystem::TransitionToMixerSnapshot("Diorama", 0);
  RawImage& still = MakeStillPicture();
  std::vector<Page*> pages{&Make("MAP", PageType::Fullscreen),    &Make("SHOP", PageType::Fullscreen),
                           &Make("GARAGE", PageType::Fullscreen), &Make("OFFER", PageType::Popup),
                           &Make("PRICE", PageType::Popup),       &Box()};
  // Indices follow the list above: SHOP and GARAGE hide the camera view, GARAGE and PRICE hide the
  // header.
  pages[1]->hideCameraView = pages[2]->hideCameraView = true;
  pages[2]->menuHeaderVisible = pages[4]->menuHeaderVisible = false;
  Box().SetContent("Title", "Text", "Yes", "No", MessageBoxPopup::Buttons::OkCancel);

  for (int step = 0; step < 1500; ++step) {
    SCOPED_TRACE(step);
    int depth = PagesStack::Depth(), choice = Random::Range(0, 9);
    Page* top = PagesStack::TopmostPage();
    // 0 to 5 shows the page with that index, which may be open already. 6 and 7 press the back
    // key, and anything above closes all.
    if (choice < 6) {
      top = pages[size_t(choice)];
      top->Show();
      EXPECT_EQ(PagesStack::TopmostPage(), top);
    } else if (choice < 8) {
      player.Back();
      // The key takes away one page, and on an empty stack it does nothing, hence the lower bound
      // of 0.
      EXPECT_EQ(PagesStack::Depth(), std::max(depth - 1, 0));
    } else {
      PageManager::CloseAllOverlays();
    }
    // Read again, because the step may have changed which page is on top.
    top = PagesStack::TopmostPage();
    bool full = top && top->pageType == PageType::Fullscreen, hides = top && top->hideCameraView;
    for (const Page* page : pages) {
      // The content is active exactly while the page is on the stack, and a full page leaves
      // nothing visible beneath it.
      bool open = PagesStack::IsInStack(page);
      EXPECT_EQ(page->FirstContentPage()->activeSelf(), open) << page->pageid;
      EXPECT_FALSE(open && full && page != top && page->CanvasGroup()->alpha > 0) << page->pageid;
    }
    EXPECT_TRUE(!top || (top->CanvasGroup()->interactable && top->CanvasGroup()->alpha == 1));
    // The header needs the consent of both the topmost page and the ground. A page that is missing
    // has no objection.
    const Page* ground = PagesStack::Ground();
    EXPECT_EQ(MenuHeader::Visible(),
              (!top || top->menuHeaderVisible) && (!ground || ground->menuHeaderVisible));
    EXPECT_FALSE(scene.visible && still.enabled()) << "one of them is enough";
    // Example: with PRICE over SHOP the topmost page is a popup, so scene and sound are not
    // checked in this step. With no page at all `hides` is false, and the scene and "Diorama" are
    // expected.
    bool told = !top || full;  // of a dialog the pages below decide
    EXPECT_TRUE(!told || scene.visible == !hides);
    EXPECT_TRUE(!told || AudioSystem::CurrentMixerSnapshot() == (hides ? "FullscreenPage" : "Diorama"));
    // A broken state would fail in the following steps too, so the first one is enough.
    if (HasFailure()) break;
  }
}

// ---------------------------------------------------------------- popups of the host
class Popups : public Pages {
 protected:
  static Popup& Open() { return *PopupHost::Show<HowToPlayPopup>(); }
  // The shade must be the first child, so that it lies behind the content of its popup. There is
  // one for all popups, and it moves to the one in front.
  static bool Shades(const Popup& popup) {
    const Object* shade = popup.object().Child("Shade");
    return shade && shade->IsActive() && shade->SiblingIndex() == 0;
  }
  // The next one finds everything in its place.
  void ExpectAllAsBefore() {
    // The frames let a closing popup finish. Then no popup, block or shade may be left, and a new
    // popup must open, get the shade and close by its button.
    player.Step(30);
    EXPECT_TRUE(PopupHost::Empty() && !PopupHost::Blocking());
    EXPECT_FALSE(TestDriver::Exists("Popups/Shade"));
    Popup& next = Open();
    EXPECT_TRUE(Shades(next) && next.Canvas()->overrideSorting);
    player.Step(30);
    player.Press("HowToPlay/Ok");
    player.Step(30);
    EXPECT_TRUE(PopupHost::Empty());
  }
};

// Popups and a dialog are open when the scene changes. Each reference turns false once its popup
// is destroyed, and that is how the test sees them go.
TEST_F(Popups, GoWithTheirScene) {
  std::vector<Ref<Popup>> open{&Open(), &Open(), &Open()};
  Box().Show();
  Scenes::Load("Demo");
  player.Step(30);
  for (const Ref<Popup>& popup : open) EXPECT_FALSE(popup);
  // A new manager for the new scene has to begin with an empty stack, although the box was never
  // closed.
  Object::Make("Manager").Add<PageManager>();
  EXPECT_EQ(PagesStack::Depth(), 0);
  ExpectAllAsBefore();
}

// The popups are destroyed directly and never asked to close. The shade hangs on the front popup,
// so it has to be saved from the first destruction and handed to the popup below.
TEST_F(Popups, LeaveTheShadeBehindWhenTheyAreDestroyed) {
  Popup &first = Open(), &second = Open();
  second.object().Destroy();
  player.Step();
  EXPECT_TRUE(Shades(first) && first.Canvas()->overrideSorting);
  first.object().Destroy();
  player.Step();
  // Both popups are gone, and the next one must still find a shade.
  Popup& alone = *PopupHost::ShowPopup("HowToPlayPopup", {}, false);
  EXPECT_TRUE(Shades(alone));
  Scenes::Load("Demo");
  ExpectAllAsBefore();
}

// The popup opened first is brought to the front, and the shade has to leave the second for it.
// CloseAll must then clear both.
TEST_F(Popups, TakeTheShadeAlongToTheFront) {
  Popup &first = Open(), &second = Open();
  PopupHost::BringToFront<HowToPlayPopup>();
  EXPECT_EQ(PopupHost::TopmostPopup(), &first);
  EXPECT_TRUE(Shades(first) && !Shades(second));
  PopupHost::CloseAll();
  ExpectAllAsBefore();
}

// Accepts only an int as content. With anything else any_cast throws std::bad_any_cast in the
// middle of the opening.
class BrokenPopup : public Popup {
 public:
  FIELDS_OF(BrokenPopup, Popup)
  void Init(PopupHost&, const std::any& content) override { std::any_cast<int>(content); }
};
COMPONENT(BrokenPopup);

TEST_F(Popups, LeaveNoShadeWhenTheyCannotOpen) {
  TemporaryFolder folder;
  // The template lies under a root of its own, so the root is switched for this one call and put
  // back before ExpectAllAsBefore opens a shipped popup.
  WriteFileSafely(folder / "popups/BrokenPopup.xml",
                  "<template><object name=\"Broken\"><BrokenPopup/></object></template>");
  Popup& first = Open();
  Resources::SetRoot(folder.path());
  // A string is passed where an int is needed, so Init throws. Show has to answer with null and
  // give the shade back to the first popup.
  EXPECT_EQ(PopupHost::Show<BrokenPopup>(std::string("no number")), nullptr);
  Resources::SetRoot(CONTENT_DIR);
  EXPECT_TRUE(Shades(first));
  EXPECT_EQ(PopupHost::TopmostPopup(), &first);
  PopupHost::CloseAll();
  ExpectAllAsBefore();
}

// Close is asked twice with a press of the back key in between, and OnClose may still be called
// only once.
TEST_F(Popups, CloseOnceHoweverOftenTheyAreAsked) {
  int closed = 0;
  Popup& popup = Open();
  popup.OnClose.push_back([&] { ++closed; });
  popup.Close();
  player.Back();
  popup.Close();
  ExpectAllAsBefore();
  EXPECT_EQ(closed, 1);
}

// ---------------------------------------------------------------- covers and bubbles
TEST_F(Pages, TheLoadingScreenLeavesAlsoWhatStandsStill) {
  // Game time stands still from here on. The screen must fade by a clock that does not follow the
  // scale, or it would never reach Hidden.
  Time::scale = 0;
  LoadingScreen::Instance()->Show(LoadingSource::LoadTrack, true);
  player.Step(30);
  EXPECT_TRUE(LoadingScreen::Instance()->Visible());
  LoadingScreen::Instance()->Hide();
  player.Step(30);
  EXPECT_EQ(LoadingScreen::Instance()->state(), LoadingScreen::State::Hidden);
}

// The second fade starts while the first is still running. It takes over the colour of the cover,
// but the first one's callback still comes in its time.
TEST_F(Pages, ANewerFadeTakesThePictureOver) {
  std::string done;
  const Image& cover = *TestDriver::Get("FullScreenFader").FindInChildren<Image>(true);
  FullScreenFader::CrossfadeWhite(0.5f, {}, [&] { done += "white "; });
  player.Step(12);
  FullScreenFader::FadeIn(0.5f, 0, [&] { done += "black "; });
  // 36 frames after the white fade began its callback has come. The black one is only 24 frames
  // old and still under way.
  player.Step(24);
  EXPECT_EQ(done, "white ");
  EXPECT_TRUE(FullScreenFader::FadeInProgress() && cover.IsActive());
  // Red at 0 shows that the cover is no longer white.
  EXPECT_EQ(cover.color.r, 0);
  player.Step(24);
  EXPECT_EQ(done, "white black ");
  EXPECT_TRUE(cover.IsActive() && cover.color.a == 1);

  FullScreenFader::CrossfadeWhite(0.5f, {}, [&] { done += "never "; });
  FullScreenFader::FadeOut(0.5f, 0, [&] { done += "never "; });
  // Cancel drops both fades, the one taken over as well as the new one. Neither callback may come
  // afterwards, and the cover goes.
  FullScreenFader::Cancel();
  player.Step(60);
  EXPECT_EQ(done, "white black ");
  EXPECT_FALSE(cover.IsActive());
}

// Nobody closes the tooltip. The change of scene has to hide it and still call its callback, once.
TEST_F(Pages, ATooltipGoesWithItsScene) {
  int closed = 0;
  TooltipManager::Show("fuel", "A", Vec2{10, 400}, [&] { ++closed; });
  player.Step(30);
  Scenes::Load("Demo");
  player.Step(30);
  EXPECT_EQ(TooltipManager::CurrentState(), TooltipManager::State::Hidden);
  EXPECT_EQ(closed, 1);
}

class SelfishView : public ObserverBase {
 public:
  FIELDS(SelfishView)
  int finished = 0, left = 3;
  // Asks for another refresh from within its own. `left` falls from 3 to 2, 1 and 0 with a new
  // call each time, and the fourth pass finds 0, calls no more and leaves -1.
  Routine task_Refresh() override {
    co_await NextFrame();
    if (left-- > 0) UIObservables::Refresh();
    ++finished;
  }
};

TEST_F(Pages, AViewMayCallForARefreshOfItself) {
  SelfishView& view = Object::Make("View").Add<SelfishView>();
  player.Step(10);
  // -1 proves that every request led to a new pass and that they came to an end. How many passes
  // ran through to the last line is left open, so `finished` has only a lower bound.
  EXPECT_EQ(view.left, -1);
  EXPECT_GE(view.finished, 1);
}

}  // namespace
}  // namespace game
