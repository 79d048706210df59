#pragma once

#include "engine/core/only.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "game/backend/web/web_view_calls.h"
#include "game/foundation/device/back_key.h"
#include "platform/web/web_view.h"

namespace game {

// The frame around the web view: back, forward, close, and a dimmer behind. It is made when the first page is
// opened, and stays. A loading screen gives way to it and comes back afterwards.
class WebViewController : public Only<WebViewController>,
                          public ActionTarget,
                          public IAndroidBackButtonListener {
 public:
  FIELDS(WebViewController, webViewPrototype, webViewCanvas, buttonNavigateBack, buttonNavigateForward,
         dimmer, dimmerColor)
  ACTIONS(OnClick_CloseWebView, OnClick_NavigateBack, OnClick_NavigateForward)
  static constexpr float FADE_TIME = 0.3f;  // real seconds

  Ref<Object> webViewPrototype;
  Ref<Object> webViewCanvas;
  Ref<Object> buttonNavigateBack, buttonNavigateForward;
  Ref<Image> dimmer;
  Color dimmerColor;

  static platform::WebView* ActiveWebView() { return instance_ ? instance_->activeWebView_.Get() : nullptr; }
  static platform::WebView* CreateNewWebView();
  static void CanvasActive(bool active);
  static void ResetDimmer();
  static void FadeInDimmer();

  void OnClick_CloseWebView();
  void OnClick_NavigateBack();
  void OnClick_NavigateForward();

  void OnCreated() override;
  void OnFrame() override;
  std::string ListenerName() const override { return "WebView"; }
  void OnBackKeyPressed() override;

 private:
  void LiftLoadingScreen();
  Routine task_RestoreLoadingScreen();
  Routine task_FadeInDimmer();

  Ref<platform::WebView> activeWebView_;
  Routine fade_;
  bool loadingScreenActive_ = false;  // it must come back
};

struct WebViewAnswers : WebViewCalls {
  platform::WebView* CreateNewWebView() override { return WebViewController::CreateNewWebView(); }
  void SetCanvasActive(bool active) override { WebViewController::CanvasActive(active); }
  void ResetDimmer() override { WebViewController::ResetDimmer(); }
  void FadeInDimmer() override { WebViewController::FadeInDimmer(); }
  void PageFailed() override;
};

}  // namespace game
