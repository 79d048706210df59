/*
 * Drives the loading, history and visibility of the browser. Load and the page's links and forms
 * all lead to Go, which replaces the running load with a new Fetch; that one ends in a message, in
 * Arrive or in Fail. Arrive saves a PDF or adds a parsed page to history_, where at_ marks the one
 * on screen. Moving through the history needs no network, as each visit keeps its page.
 */
#include "platform/web/web_view.h"

#include <algorithm>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "platform/deep_links.h"
#include "platform/web/web_address.h"

namespace platform {

COMPONENT(WebView);

using namespace engine;

namespace {

constexpr int kMostRedirects = 5;

bool IsRedirect(const HttpResponse& response) {
  return response.status >= 300 && response.status < 400 && !response.Header("Location").empty();
}

// The last part of the address, with nothing in it that could lead out of a folder.
std::string FileNameOf(std::string_view address) {
  std::string_view path = WebAddress::WithoutQuery(address);
  std::string name(path.substr(path.rfind('/') + 1));
  // The ending comes off first, or its dot would become an underscore: "My file.pdf" gives
  // "My_file.pdf" and not "My_file_pdf.pdf".
  if (name.ends_with(".pdf")) name.resize(name.size() - 4);
  std::ranges::replace_if(
      name, [](unsigned char letter) { return !std::isalnum(letter) && letter != '-'; }, '_');
  return name + ".pdf";
}

}  // namespace

void WebView::OnCreated() {
  page->navigate = [this](const WebPageView::Navigation& navigation) { Follow(navigation); };
  spinner->SetActive(false);
  Hide();
}

void WebView::Follow(const WebPageView::Navigation& navigation) {
  // A double tap would create an account twice, and the page would tell of the second, refused one.
  if (navigation.post && posting_ && !load_.Done()) return;
  HttpRequest request{.url = WebAddress::Resolve(history_[at_].address, navigation.address)};
  if (navigation.post && WebAddress::Scheme(request.url).starts_with("http")) {
    request.method = "POST";
    request.headers = {{"Content-Type", "application/x-www-form-urlencoded"}};
    request.body = navigation.formData;
  } else if (!navigation.formData.empty()) {
    // The form's data replaces a query that the address already has: list?x=1 with a=2 becomes
    // list?a=2. A post form whose address isn't a web address comes here too, so its data travels
    // in the query.
    request.url = std::string(WebAddress::WithoutQuery(request.url)) + "?" + navigation.formData;
  }
  Go(std::move(request));
}

void WebView::Go(HttpRequest request) {
  Stop();
  spinner->SetActive(showSpinner_);
  posting_ = request.method == "POST";
  load_ = Fetch(std::move(request));
}

void WebView::Stop() {
  // A stopped routine can't put out the spinner any more, so that happens here.
  load_.Stop();
  spinner->SetActive(false);
}

// Redirects are followed here, since one may lead to an added scheme: that is how a login page answers.
Routine WebView::Fetch(HttpRequest request) {
  co_await NextFrame();  // no callback comes from inside Load, or from inside a touch on the page
  // With 5 redirects allowed, up to six requests go out; when the sixth answer redirects too, the
  // load fails.
  for (int redirects = 0; redirects <= kMostRedirects; ++redirects) {
    std::string scheme = WebAddress::Scheme(request.url);
    // The scheme is in lower case here, so schemes_ has to hold lower case to match. A message
    // leaves the history and the page on screen as they are.
    if (std::ranges::count(schemes_, scheme) > 0) {
      spinner->SetActive(false);
      Message message{scheme, DeepLinks::Parse(request.url).query};
      if (onMessageReceived) onMessageReceived(message);
      co_return;
    }
    if (scheme != "http" && scheme != "https") co_return Fail(request.url, "that is no web address");

    if (!language.empty()) request.headers.emplace_back("Accept-Language", language);
    auto call = HttpCall::Send(request);
    auto answered = [call] { return call->done(); };
    co_await Until(answered);
    if (!IsRedirect(call->response())) co_return Arrive(request.url, call->response());
    // Built from the address alone, so a form's body isn't sent on, and the language has to be
    // added again for each request.
    request = HttpRequest{.url = WebAddress::Resolve(request.url, call->response().Header("Location"))};
  }
  Fail(request.url, "it redirects without end");
}

// Whatever the status: servers explain their refusals on pages too.
void WebView::Arrive(const std::string& address, const HttpResponse& response) {
  spinner->SetActive(false);
  if (response.error.empty() && response.body.starts_with("%PDF")) return Download(address, response.body);
  std::optional<WebPage> read = WebPage::Parse(response.body);
  if (!read)
    return Fail(address, response.error.empty() ? "it is no page that can be shown" : response.error);
  // A new page drops those ahead of the current one: with three visits and at_ 1, the third goes
  // and the new one takes index 2. at_ must still name the old page here, as ShowVisit saves its
  // fields before leaving it.
  if (!history_.empty()) history_.resize(at_ + 1);
  history_.push_back({address, std::move(*read)});
  ShowVisit(history_.size() - 1);
  if (onPageFinished) onPageFinished(response.status);
}

void WebView::Download(const std::string& address, const std::string& bytes) {
  std::filesystem::path file = Engine::Get().options().data / "documents" / FileNameOf(address);
  if (!WriteFileSafely(file, bytes)) return Fail(address, "the data folder doesn't take it");
  Log::Info("WebView", "saved " + file.string());
  if (onFileDownloadStarted) onFileDownloadStarted();
}

void WebView::Fail(const std::string& address, const std::string& reason) {
  spinner->SetActive(false);
  Log::Warning("WebView", std::string(WebAddress::WithoutQuery(address)) + " stays closed: " + reason);
  if (onPageError) onPageError(reason);
}

void WebView::ShowVisit(size_t index) {
  if (index != at_) history_[at_].page = page->Filled();  // whoever comes back goes on with his form
  at_ = index;
  page->Show(history_[at_].page);
}

void WebView::GoBack() {
  if (!CanGoBack()) return;
  // A load that still arrived would cut the history behind the page gone back to.
  Stop();
  ShowVisit(at_ - 1);
}

void WebView::GoForward() {
  if (!CanGoForward()) return;
  Stop();
  ShowVisit(at_ + 1);
}

void WebView::PressBack() {
  if (CanGoBack()) return GoBack();
  if (onShouldClose && !onShouldClose()) return;
  Stop();
  Hide();
}

void WebView::Show(bool fade, float seconds, std::function<void()> onShown) {
  fade_.Stop();
  fade_ = FadeIn(fade ? seconds : 0, std::move(onShown));
}

Routine WebView::FadeIn(float seconds, std::function<void()> onShown) {
  group->interactable = group->blocksTouches = true;
  // Begins at the present alpha: from 0.5 with 2 seconds, one second remains. With 0 seconds the
  // loop is skipped.
  for (float time = group->alpha * seconds; time < seconds; time += Time::unscaledDelta) {
    group->alpha = time / seconds;
    co_await NextFrame();
  }
  group->alpha = 1;
  if (onShown) onShown();
}

void WebView::Hide() {
  // A fade still running would raise alpha again. Hide leaves the load alone, which is why
  // PressBack stops it first.
  fade_.Stop();
  group->SetVisible(false);
  InputField* field = InputField::Focused();
  if (field && field->object().IsBelow(object())) field->Unfocus();
}

}  // namespace platform
