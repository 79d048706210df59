#include "game/ui/page.h"

#include "engine/core/log.h"
#include "engine/ui/canvas.h"
#include "engine/ui/tap_guard.h"
#include "game/audio/ui_sounds.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/calls/menu_calls.h"
#include "game/ui/covers/screen_grab_bg.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(Page);
COMPONENT(MainViewPage);

namespace {

void SetAll(const std::vector<Ref<Object>>& objects, bool active) {
  for (const Ref<Object>& object : objects)
    if (object && object->activeSelf() != active) object->SetActive(active);
}

}  // namespace

engine::Canvas* Page::Canvas() const { return object().Find<engine::Canvas>(); }
engine::CanvasGroup* Page::CanvasGroup() const { return object().Find<engine::CanvasGroup>(); }

void Page::OnStarted() {
  bool stacked = pageType == PageType::Fullscreen || pageType == PageType::Popup;
  if (stacked && !PagesStack::IsInStack(this))
    SetContentActive(false);  // one made on demand is shown at once
  if (stacked && !(Canvas() && CanvasGroup()))
    Log::Error("Page", object().Path() + " needs a Canvas and a CanvasGroup to lie above and below others.");
  OnStart();
  PagesStack::RegisterPage(this);
}

void Page::Show() {
  if (pageType == PageType::Popup) GrabScene();
  AndroidBackListener::RemoveListener(this);  // shown again, it is the first to hear the key again
  PagesStack::Push(this);
  PageManager::RevealTop();
  TapGuard::Raise();
  UISounds::PlayUnlessPlayed(pageType == PageType::Popup ? AudioEnum::PopupOpen : AudioEnum::PageChange);
  // Last: while a page fills itself it may open others, close itself, or fail.
  SetContentActive(true);
  PreparePage();
}

// Dialogs stand on a still picture of the scene; where the scene is hidden they stand on what hides it.
void Page::GrabScene() {
  const Page* below = PagesStack::Ground(this);
  if (below && below->hideCameraView) LeaveScreenGrab();  // it was opened before that page
  MenuCameraScene* scene = Upstairs<MenuCalls>().CameraScene();
  if (IgnoreScreenGrabOptimization() || !ScreenGrabBg::HasScreenGrab()) return;
  if (scene && !scene->CameraSceneVisible() && !overGrab_) return;
  overGrab_ = true;
  ScreenGrabBg::Show(pageid);
}

void Page::LeaveScreenGrab() {
  if (std::exchange(overGrab_, false)) ScreenGrabBg::Dispose(pageid);
}

void Page::Hide() {
  LeaveScreenGrab();
  SetContentActive(false);  // last: it may open the next page, or this one again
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

// The key is for the page on top, whichever of the open ones has heard it.
void Page::OnBackKeyPressed() {
  Page& asked = PagesStack::IsInStack(this) ? *PagesStack::TopmostPage() : *this;
  if (asked.backButtonEnabled) asked.OnBackButtonPressed();
}

void Page::OnBackButtonPressed() {
  if (pageType == PageType::Fullscreen || pageType == PageType::Popup) OnClick_Close();
}

void Page::OnClick_Close() { PageManager::CloseOverlay(); }

void MainViewPage::SetImmediate(bool active) { SetAll(contentPagesDisableImmediate, active); }

}  // namespace game
