/*
 * Creates, shows and hides the web view frame through static entry points that all work on one
 * kept instance. A page's view is made first, and the canvas around it is switched on and off
 * separately, so a view can exist while the canvas is hidden. Both steps may hide the loading
 * screen; a flag remembers that, and closing the canvas uses it up to bring the screen back.
 * Except for CreateNewWebView, the entry points do nothing until the frame exists.
 */
#include "game/ui/popups/web_view_controller.h"

#include "engine/core/scene.h"
#include "engine/ui/tap_guard.h"
#include "game/backend/web/web_view_service.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(WebViewController);

void WebViewController::OnCreated() {
  Only::OnCreated();
  webViewPrototype->SetActive(false);
  webViewCanvas->SetActive(false);
}

// The view hangs beside the frame, not in it: a document is fetched while nothing is shown.
platform::WebView* WebViewController::CreateNewWebView() {
  // The lines below use instance_ at once, so the frame has to register itself while it is being
  // instantiated.
  if (!instance_) Scenes::Keep(Object::Instantiate("web/frame"));
  if (platform::WebView* before = ActiveWebView()) {
    before->object().SetActive(false);
    before->object().Destroy();
  }
  Object& view = Object::Copy(*instance_->webViewPrototype, instance_->webViewPrototype->Parent());
  view.SetActive(true);
  instance_->activeWebView_ = view.Find<platform::WebView>();
  instance_->LiftLoadingScreen();
  return ActiveWebView();
}

void WebViewController::LiftLoadingScreen() {
  LoadingScreen* screen = LoadingScreen::Instance();
  if (!screen || !screen->Visible()) return;
  // Set only when a visible screen was really hidden here, so closing the canvas does not bring up
  // a screen that was not there before.
  loadingScreenActive_ = true;
  screen->Hide();
}

void WebViewController::CanvasActive(bool active) {
  if (!instance_) return;
  instance_->webViewCanvas->SetActive(active);
  if (active) {
    AndroidBackListener::AddListener(instance_.Get());
    return instance_->LiftLoadingScreen();
  }
  TapGuard::Raise();
  AndroidBackListener::RemoveListener(instance_.Get());
  // The flag is cleared before the routine starts, so a second call with false does not start a
  // second restore.
  if (std::exchange(instance_->loadingScreenActive_, false)) instance_->task_RestoreLoadingScreen();
}

// A screen that is still fading out takes no orders.
Routine WebViewController::task_RestoreLoadingScreen() {
  auto settled = [] { return LoadingScreen::Instance()->state() != LoadingScreen::State::FadeOut; };
  co_await Until(settled);
  // Looked at again after the wait, because a page opened meanwhile would be covered by the
  // loading screen. Setting the flag again leaves the restoring to the next close.
  if (webViewCanvas->activeSelf()) {
    loadingScreenActive_ = true;  // the next page has come in between
  } else {
    LoadingScreen::Instance()->Show(LoadingSource::WebView, false);
  }
}

void WebViewController::ResetDimmer() {
  if (!instance_) return;
  // A fade that is still running would write its own colour over the clear one in its next step,
  // so it is stopped first.
  instance_->fade_.Stop();
  instance_->dimmer->color = {0, 0, 0, 0};
}

void WebViewController::FadeInDimmer() {
  ResetDimmer();
  if (instance_) instance_->fade_ = instance_->task_FadeInDimmer();
}

Routine WebViewController::task_FadeInDimmer() {
  for (float time = 0; time < FADE_TIME; time += Time::unscaledDelta) {
    float part = time / FADE_TIME;
    dimmer->color = {dimmerColor.r * part, dimmerColor.g * part, dimmerColor.b * part, dimmerColor.a * part};
    co_await EndOfFrame();
  }
  // The loop ends before the part reaches 1, so the full colour is set here. At 0.15 of the 0.3
  // seconds all four channels, alpha included, stand at half.
  dimmer->color = dimmerColor;
}

void WebViewController::OnFrame() {
  if (!activeWebView_ || !webViewCanvas->activeSelf()) return;
  buttonNavigateBack->SetActive(activeWebView_->CanGoBack());
  buttonNavigateForward->SetActive(activeWebView_->CanGoForward());
}

void WebViewAnswers::PageFailed() {
  MessageBoxPopup::Tell(LocalizationHelper::Find("API_TITLE_ERROR"),
                        LocalizationHelper::Find("NETWORK_ERROR_NO_INTERNET"));
}

void WebViewController::OnClick_CloseWebView() { WebViewService::CloseFromGameUI(); }

void WebViewController::OnClick_NavigateBack() {
  if (activeWebView_) activeWebView_->GoBack();
}

void WebViewController::OnClick_NavigateForward() {
  if (activeWebView_) activeWebView_->GoForward();
}

void WebViewController::OnBackKeyPressed() {
  // The back key is handed to the page's view; the frame does not close itself here.
  if (activeWebView_) activeWebView_->PressBack();
}

}  // namespace game
