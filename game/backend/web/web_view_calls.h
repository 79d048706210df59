#pragma once

#include "game/foundation/calls/upstairs.h"

namespace platform {
class WebView;
}

namespace game {

// What WebViewService asks of the frame that stands around a page.
// WebViewAnswers answers, in ui/popups/web_view_controller.h.
struct WebViewCalls {
  virtual ~WebViewCalls() = default;
  virtual platform::WebView* CreateNewWebView() { return nullptr; }  // in place of the one before
  virtual void SetCanvasActive(bool /*active*/) {}
  virtual void ResetDimmer() {}
  virtual void FadeInDimmer() {}
  virtual void PageFailed() {}  // the player has waited for it
};

}  // namespace game
