/*
 * Follows links in a text: a tap is looked up in the Text of the same object, and the address
 * found goes to the web view or the browser.
 */
#include "game/ui/embedded_link_helper.h"

#include "engine/ui/text.h"
#include "game/backend/web/web_view_service.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/ui_bank.h"
#include "platform/browser.h"

namespace game {

COMPONENT(EmbeddedLinkHelper);

void EmbeddedLinkHelper::OnStarted() {
  Text* text = object().Find<Text>();
  // The markup is written into the text itself, so words set later come without it.
  if (text && colorizeAndUnderlineLink)
    text->text =
        TextUtil::LinkUnderline(TextUtil::ColorAccentTags(text->text, UIBank::FindColor("COLOR_HTML_LINK")));
}

void EmbeddedLinkHelper::OnPointerClick(PointerEvent& event) {
  Text* text = object().Find<Text>();
  std::string url = text ? text->LinkAt(event.position) : "";
  // This also ends a tap on an object without a Text, whose url is empty.
  if (!url.starts_with("https://") && !url.starts_with("http://")) return;
  if (openInWebView) {
    WebViewService::OpenWebView(url);
  } else {
    platform::Browser::Open(url);
  }
}

}  // namespace game
