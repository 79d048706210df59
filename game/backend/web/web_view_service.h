#pragma once

#include <functional>
#include <optional>
#include <string>

#include "game/backend/requests/service_base.h"
#include "game/foundation/busy_scope.h"

namespace platform {
class WebView;
}

namespace game {

// Shows web pages inside the game: terms, privacy policy, logins. A page talks back by going to an address
// with one of the game's own schemes.
class WebViewService : public Service<WebViewService> {
 public:
  struct WebViewMessage {
    std::string scheme;
    OrderedMap<std::string, std::string> arguments;
  };
  using Closed = std::function<void()>;
  using MessageReceived = std::function<void(const WebViewMessage&)>;

  explicit WebViewService(NetworkClient& client) : Service(client) {}

  // `onViewClosed` runs once: when the player closes the view, or when a page fails. It doesn't when a
  // message has closed it.
  static void OpenWebView(const std::string& url, Closed onViewClosed = {},
                          MessageReceived onMessageReceived = {}, bool closeOnMessageReceived = false);
  static void CloseFromGameUI();

  // A link that begins with "/" leads to the game server.
  static std::string FullAddress(const std::string& url);

 private:
  void Open(const std::string& url);
  void OnPageFinished();
  void OnMessage(const WebViewMessage& message);
  void Hide();
  void Close();

  Ref<platform::WebView> view_;
  std::optional<BusyScope> busy_;  // until the first page is there
  Closed onViewClosed_;
  MessageReceived onMessageReceived_;
  bool closeOnMessageReceived_ = false;
};

}  // namespace game
