/*
 * Ties the stack of open pages to what lies around it: header, 3D scene or still picture, and
 * sound. A loaded scene sets currentScene and starts a routine that waits for the boot, then shows
 * the menu and carries out a pending redirect. Page::Show and CloseOverlay both change the stack
 * first and then call RevealTop, which works everything out afresh from the pages now open.
 */
#include "game/ui/page_manager.h"

#include "engine/ui/tap_guard.h"
#include "game/audio/audio_system.h"
#include "game/audio/ui_sounds.h"
#include "game/foundation/boot_state.h"
#include "game/ui/calls/event_calls.h"
#include "game/ui/calls/menu_calls.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/covers/screen_grab_bg.h"
#include "game/ui/menu_header.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(PageManager);

// Defined here, where PagesStack is a complete type; the header only declares it, and unique_ptr
// needs the full type to delete it.
PageManager::PageManager() = default;
PageManager::~PageManager() = default;

void PageManager::OnCreated() {
  Only::OnCreated();
  pagesStack_ = std::make_unique<PagesStack>();
}

// Frees the static place in PagesStack, whose constructor throws while another stack holds it.
void PageManager::OnDestroyed() { pagesStack_.reset(); }

void PageManager::OnEnabled() {
  Scenes::loaded.Add(*this, [this](Scene& scene, LoadMode) { OnSceneLoaded(scene.name()); });
}

void PageManager::OnDisabled() { Scenes::loaded.Remove(*this); }

void PageManager::OnSceneLoaded(const std::string& name) {
  using RedirectScene = MenuRedirect::RedirectScene;
  // In any other scene currentScene is Undefined, and the routine below just marks the manager as
  // initialized.
  currentScene = name == "MainMenu"   ? RedirectScene::MainMenu
                 : name == "MapScene" ? RedirectScene::Map
                                      : RedirectScene::Undefined;
  task_finishLoading();
}

Routine PageManager::task_finishLoading() {
  co_await NextFrame();
  co_await Until(BootState::AllLoaded);
  if (currentScene == MenuRedirect::RedirectScene::MainMenu) {
    Upstairs<MenuCalls>().FinishLoadingTabs();
    // The loading screen covers the menu until the tabs are filled, and the redirect comes after
    // that.
    auto tabsLoaded = [] { return Upstairs<MenuCalls>().TabsLoaded(); };
    co_await Until(tabsLoaded);
    if (LoadingScreen* screen = LoadingScreen::Instance()) screen->Hide();
    if (MenuRedirect::HasRedirect()) DoRedirect();
  } else if (currentScene == MenuRedirect::RedirectScene::Map) {
    DoRedirect();  // to a page; the badges carry out theirs themselves
  }
  initialized_ = true;
}

void PageManager::CloseOverlay() {
  // Pop has already rearranged the remaining pages, so RevealTop below judges the stack without
  // the closed one.
  Page* closed = PagesStack::Pop();
  if (!closed) return;
  closed->LeaveScreenGrab();
  closed->RedirectData.reset();  // it holds for that visit only
  RevealTop();
  TapGuard::Raise();
  UISounds::PlayUnlessPlayed(closed->pageType == PageType::Popup ? AudioEnum::PopupClose
                                                                 : AudioEnum::PageChange);
  closed->Hide();  // last: it may open the next page, or fail
}

void PageManager::RevealTop() {
  // With no page open both are null and the header is shown.
  const Page *top = PagesStack::TopmostPage(), *ground = PagesStack::Ground();
  // A dialog doesn't bring the header back over a page that has one of its own.
  MenuHeader::SetVisible((!top || top->menuHeaderVisible) && (!ground || ground->menuHeaderVisible));
  // A still picture outranks hideCameraView: the scene is switched off, but the sound doesn't
  // count as covered.
  bool still = ground && ground->StandsOnScreenGrab();
  still ? ScreenGrabBg::Show(ground->PageId()) : ScreenGrabBg::Hide();

  MenuCameraScene* scene = Upstairs<MenuCalls>().CameraScene();
  if (!scene) return;
  bool hidden = ground && !still && ground->hideCameraView;
  // RevealTop runs at every change of the stack, so the scene is told only when its state really
  // differs.
  if (bool shown = !still && !hidden; shown != scene->CameraSceneVisible())
    shown ? scene->ShowCameraScene() : scene->HideCameraScene();
  constexpr float kMixerBlend = 0.2f;  // seconds
  // The exchange stores the new state and yields the old one. A second full page over a first
  // leaves hidden true, so no new transition starts.
  if (instance_ && std::exchange(instance_->soundsCovered_, hidden) != hidden)
    AudioSystem::TransitionToMixerSnapshot(hidden ? "FullscreenPage" : "Diorama", kMixerBlend);
}

void PageManager::CloseAllOverlays() {
  constexpr int kMost = 100;  // a page that opens itself again each time would hold the game up for ever
  for (int closed = 0; closed < kMost && PagesStack::Depth() > 0; ++closed) CloseOverlay();
}

bool PageManager::IsTopmostPageOfId(std::string_view pageId) {
  const Page* top = PagesStack::TopmostPage();
  // An empty id matches nothing, not even a page without an id.
  return top && !pageId.empty() && top->PageId() == pageId;
}

void PageManager::DoRedirect() {
  if (!MenuRedirect::HasRedirect()) return;
  // A copy, so that the data stays whole if the page or tab changes the pending redirect while it
  // opens.
  MenuRedirect::RedirectData redirect = *MenuRedirect::ActiveRedirect();
  if (redirect.scene != currentScene) return;
  if (redirect.type == MenuRedirect::Type::Page) {
    Page* page = PagesStack::Find(redirect.id);
    // The views of events carry out theirs themselves.
    if (!page || page->PageId().find("EVENT") != std::string::npos) return;
    if (!PagesStack::IsInStack(page)) {
      // Has to come before Show, which calls PreparePage, where a page may read it.
      page->RedirectData = redirect;
      page->Show();
    }
  } else if (redirect.type == MenuRedirect::Type::Tab) {
    Upstairs<MenuCalls>().RedirectTab(redirect);
  }
  // Also reached when the page was open already or the type is Undefined; the redirect counts as
  // done then.
  MenuRedirect::ClearRedirection();
}

}  // namespace game
