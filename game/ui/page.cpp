#include "game/ui/page.h"

#include "engine/ui/canvas.h"
#include "game/audio/audio_system.h"
#include "game/audio/ui_sounds.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/menu_calls.h"
#include "game/ui/menu_header.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/screen_grab_bg.h"

namespace game {

COMPONENT(Page);
COMPONENT(MainViewPage);

namespace {

constexpr float kMixerBlend = 0.2f;  // seconds

void SetAll(const std::vector<Ref<Object>>& objects, bool active) {
  for (const Ref<Object>& object : objects)
    if (object && object->activeSelf() != active) object->SetActive(active);
}

}  // namespace

Page::~Page() { AndroidBackListener::RemoveListener(this); }

engine::Canvas* Page::Canvas() const { return object().Find<engine::Canvas>(); }
engine::CanvasGroup* Page::CanvasGroup() const { return object().Find<engine::CanvasGroup>(); }

void Page::OnStarted() {
  if (pageType == PageType::Fullscreen || pageType == PageType::Popup) SetContentActive(false);
  OnStart();
  PagesStack::RegisterPage(this);
}

void Page::Show() {
  // Dialogs stand on a still picture of the scene; where a full page hides the scene they stand on that page.
  MenuCameraScene* scene = Upstairs<MenuCalls>().CameraScene();
  bool overGrab = pageType == PageType::Popup && !IgnoreScreenGrabOptimization() &&
                  ScreenGrabBg::HasScreenGrab() && (!scene || scene->CameraSceneVisible());
  if (overGrab) {
    bool header = MenuHeader::Visible();
    if (header) MenuHeader::SetVisible(false);  // it stays alive above the frozen picture
    ScreenGrabBg::Show(pageid);
    if (header) MenuHeader::SetVisible(true);
    if (scene) scene->HideCameraScene();
  } else if (pageType != PageType::Popup) {
    ScreenGrabBg::Hide();
  }

  Page* below = PagesStack::TopmostPage();
  bool covers =
      pageType == PageType::Fullscreen || (overGrab && below && !below->IgnoreScreenGrabOptimization());
  if (below && below != this && covers) below->SetCovered(true);
  SetCovered(false);  // it may have been covered before

  SetContentActive(true);
  PreparePage();
  UISounds::PlayUnlessPlayed(pageType == PageType::Popup ? AudioEnum::PopupOpen : AudioEnum::PageChange);
  MenuHeader::SetVisible(menuHeaderVisible);
  if (engine::Canvas* canvas = Canvas()) {
    canvas->overrideSorting = true;
    canvas->sortingOrder = PagesStack::Depth() + BASE_SORT_ORDER;
  }
  MenuHeader::PlaceOver(this);
  PagesStack::Push(this);
  UpdateMenuCameraVisibility(overGrab);
}

void Page::UpdateMenuCameraVisibility(bool overScreenGrab) {
  MenuCameraScene* scene = Upstairs<MenuCalls>().CameraScene();
  if (!scene || scene->CameraSceneVisible() == !hideCameraView) return;
  if (pageType == PageType::Popup && !overScreenGrab) return;
  AudioSystem::TransitionToMixerSnapshot(hideCameraView ? "FullscreenPage" : "Diorama", kMixerBlend);
  if (hideCameraView) {
    scene->HideCameraScene();
  } else if (!overScreenGrab) {
    scene->ShowCameraScene();
  }
}

void Page::Hide() {
  SetContentActive(false);
  if (pageType == PageType::Popup && !IgnoreScreenGrabOptimization() && ScreenGrabBg::HasScreenGrab())
    ScreenGrabBg::Dispose(pageid);
}

void Page::SetCovered(bool covered) {
  if (engine::CanvasGroup* group = CanvasGroup()) group->SetVisible(!covered);
}

void Page::SetContentActive(bool active) {
  SetAll(contentPages, active);
  if (active) AnalyticsHit::EnterMenu(pageid);
  OnContentActive(active);
}

void Page::OnContentActive(bool active) {
  if (!backButtonEnabled) return;
  if (active) {
    AndroidBackListener::AddListener(this);
  } else {
    AndroidBackListener::RemoveListener(this);
  }
}

void Page::OnBackKeyPressed() {
  if (backButtonEnabled) OnBackButtonPressed();
}

void Page::OnBackButtonPressed() {
  if (pageType == PageType::Fullscreen || pageType == PageType::Popup) PageManager::CloseOverlay();
}

void MainViewPage::SetImmediate(bool active) { SetAll(contentPagesDisableImmediate, active); }

}  // namespace game
