#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/ordered_map.h"
#include "engine/core/routine.h"
#include "engine/net/http.h"
#include "engine/ui/canvas.h"
#include "platform/web/web_page_view.h"

namespace platform {

// A browser inside the game. This one fetches a small subset of XHTML (see WebPage) and keeps neither cookies
// nor a cache. Every load ends in exactly one of the first four callbacks, unless it is stopped or replaced.
class WebView : public engine::Component {
 public:
  FIELDS(WebView, page, group, spinner)
  engine::Ref<WebPageView> page;
  engine::Ref<engine::CanvasGroup> group;
  engine::Ref<engine::Object> spinner;

  // A page has gone to an address with one of the added schemes.
  struct Message {
    std::string scheme;
    engine::OrderedMap<std::string, std::string> arguments;
  };

  std::function<void(int status)> onPageFinished;
  std::function<void(const std::string& reason)> onPageError;
  std::function<void(const Message&)> onMessageReceived;
  std::function<void()> onFileDownloadStarted;  // a PDF, which goes to the data folder's "documents"
  std::function<bool()> onShouldClose;

  std::string language;  // that pages are asked for: "de"
  void AddUrlScheme(std::string scheme) { schemes_.push_back(std::move(scheme)); }
  void SetShowSpinnerWhileLoading(bool show) { showSpinner_ = show; }
  void Load(const std::string& address) { Go({.url = address}); }
  void Stop();

  // It begins hidden.
  void Show(bool fade, float seconds, std::function<void()> onShown = {});
  void Hide();

  bool CanGoBack() const { return at_ > 0; }
  bool CanGoForward() const { return at_ + 1 < history_.size(); }
  void GoBack();
  void GoForward();
  // The device's back key: a page back, or out.
  void PressBack();

  void OnCreated() override;

 private:
  struct Visit {
    std::string address;
    WebPage page;
  };

  void Follow(const WebPageView::Navigation& navigation);
  void Go(engine::HttpRequest request);
  engine::Routine Fetch(engine::HttpRequest request);
  void Arrive(const std::string& address, const engine::HttpResponse& response);
  void Download(const std::string& address, const std::string& bytes);
  void Fail(const std::string& address, const std::string& reason);
  void ShowVisit(size_t index);
  engine::Routine FadeIn(float seconds, std::function<void()> onShown);

  std::vector<std::string> schemes_;
  std::vector<Visit> history_;
  size_t at_ = 0;
  engine::Routine load_, fade_;
  bool showSpinner_ = false;
  bool posting_ = false;  // the latest load began by sending a form
};

}  // namespace platform
