/*
 * Shows one web page at a time and turns the view's events into the caller's callbacks.
 * OpenWebView stores the callbacks in the one service; Open makes a view, wires it and loads the
 * address. busy_ lasts from there until the first page has finished or the view is hidden. Close
 * hides the view and tells the caller, while a message that ends the page hides it without
 * onViewClosed.
 */
#include "game/backend/web/web_view_service.h"

#include "game/backend/web/web_view_calls.h"
#include "game/data/data_constants.h"
#include "game/foundation/settings.h"
#include "platform/web/web_view.h"

namespace game {

SERVICE(23, WebViewService);

namespace {
constexpr float kFadeSeconds = 0.3f;
}

std::string WebViewService::FullAddress(const std::string& url) {
  return url.starts_with('/') ? NetworkClient::SERVER_ADDRESS + url : url;
}

void WebViewService::OpenWebView(const std::string& url, Closed onViewClosed,
                                 MessageReceived onMessageReceived, bool closeOnMessageReceived) {
  WebViewService* self = Instance();
  if (!self || url.empty()) return;
  self->onViewClosed_ = std::move(onViewClosed);
  self->onMessageReceived_ = std::move(onMessageReceived);
  self->closeOnMessageReceived_ = closeOnMessageReceived;
  self->Open(FullAddress(url));
}

void WebViewService::Open(const std::string& url) {
  // A document is only saved, so for the caller the link is dealt with.
  bool document = url.ends_with(".pdf");
  // Tells the caller at once and hides the page before; the later calls of Close for this document
  // then find no callback left.
  if (document) Close();
  view_ = Upstairs<WebViewCalls>().CreateNewWebView();
  if (!view_) return Close();

  view_->onPageError = [this](const std::string&) {
    Close();
    Upstairs<WebViewCalls>().PageFailed();
  };
  // A download in place of the first page means that no page will come. Once a page is showing, a
  // download leaves it open.
  view_->onFileDownloadStarted = [this, document] {
    if (document || busy_) Close();
  };
  view_->onPageFinished = [this, document](int) { document ? Close() : OnPageFinished(); };
  view_->onMessageReceived = [this](const platform::WebView::Message& message) {
    OnMessage({message.scheme, message.arguments});
  };
  view_->onShouldClose = [this] {
    Close();
    return true;
  };
  view_->language = Language::Serialize(Settings::Language());
  view_->AddUrlScheme(URL_SCHEME_DEEPLINK);
  view_->AddUrlScheme(URL_SCHEME_KELVORA);
  view_->SetShowSpinnerWhileLoading(true);
  if (!document) {
    busy_.emplace();
    Upstairs<WebViewCalls>().ResetDimmer();
    Upstairs<WebViewCalls>().SetCanvasActive(true);
  }
  // Comes last, so that no event of the loading finds a callback, a scheme or busy_ missing.
  view_->Load(url);
}

void WebViewService::OnPageFinished() {
  if (!busy_) return;
  busy_.reset();
  Upstairs<WebViewCalls>().FadeInDimmer();
  view_->Show(true, kFadeSeconds);
}

void WebViewService::OnMessage(const WebViewMessage& message) {
  // Copied, and the view remembered: the callback may open the next page.
  MessageReceived received = onMessageReceived_;
  Ref<platform::WebView> sender = view_;
  // Worked out before the callback, which may open another page and so overwrite
  // closeOnMessageReceived_.
  bool closes = received && closeOnMessageReceived_;
  if (received) received(message);
  // Another view means that the callback opened a new page, which the lines below would close.
  if (view_ != sender) return;
  if (closes) {
    onViewClosed_ = nullptr;
    Hide();
  } else if (busy_) {
    Close();  // the address itself was the message: no page will come
  }
}

void WebViewService::Hide() {
  busy_.reset();
  Upstairs<WebViewCalls>().SetCanvasActive(false);
  if (!view_) return;
  view_->Hide();
  view_->Stop();
}

void WebViewService::Close() {
  Hide();
  // Emptied before the call, so it runs once even if the callback closes again, and a callback set
  // by a page it opens is kept.
  if (Closed closed = std::exchange(onViewClosed_, nullptr)) closed();
}

void WebViewService::CloseFromGameUI() {
  if (Instance()) Instance()->Close();
}

}  // namespace game
