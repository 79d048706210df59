#pragma once

#include <functional>

#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "game/ui/page.h"

namespace game {

// The dialog for confirmations, notices and errors:
//   MessageBoxPopup::Tell(title, text);
//   MessageBoxPopup::Ask(title, text, "BUTTON_YES", "BUTTON_NO", [] { ... });
class MessageBoxPopup : public Page {
 public:
  enum class Buttons { Ok, Cancel, OkCancel };
  using Callback = std::function<void()>;
  FIELDS_OF(MessageBoxPopup, Page, okButton, cancelButton, headerText, contentText, okButtonText,
            cancelButtonText, toggle, toggleText)
  ACTIONS_OF(Page, OnClick_Ok, OnClick_Cancel)

  Ref<Button> okButton, cancelButton;
  Ref<Text> headerText, contentText, okButtonText, cancelButtonText;
  Ref<Toggle> toggle;  // such as "don't show this again"
  Ref<Text> toggleText;

  // Shows the scene's own dialog, with one button or with two. Title and text come localized, buttons by the
  // keys of theirs. False in a scene without the dialog.
  static bool Tell(const std::string& header, const std::string& content,
                   std::string_view okKey = "BUTTON_CONTINUE", Callback ok = {});
  static bool Ask(const std::string& header, const std::string& content, std::string_view okKey,
                  std::string_view cancelKey, Callback ok, Callback cancel = {});
  // Makes sure after a yes. The buttons have changed places, so that taps on one spot can't say yes twice.
  static bool AskAgain(const std::string& header, const std::string& content, std::string_view okKey,
                       std::string_view cancelKey, Callback ok);
  // The scene has the dialog, and it says nothing now. A message that comes by itself waits for this: it
  // would take the dialog from a question, whose answer nobody would get.
  static bool Free();
  // The player has too little of a currency. In the shop he is only told; elsewhere he is asked whether to go
  // there.
  static void TellNotEnough(std::string_view currency, std::string_view okKey = "SHOP_ACCEPT");
  static void OfferShopFor(std::string_view currency,
                           std::string_view titleKey = "SHOP_NOT_ENOUGH_CURRENCY_TITLE");

  void SetContent(const std::string& header, const std::string& content, const std::string& okButtonText,
                  const std::string& cancelButtonText, Buttons buttons, Callback ok = {},
                  Callback cancel = {}, Callback toggleAction = {},
                  const std::string& toggleDescription = "");
  void OnClick_Ok() { Close(cb_Ok); }
  void OnClick_Cancel() { Close(cb_Cancel); }
  void OnBackButtonPressed() override;

 private:
  void Close(Callback callback);
  Callback cb_Ok, cb_Cancel, cb_toggleAction;
  Buttons buttons_ = Buttons::Ok;
};

// The same with links to touch under the text.
class MessageBoxLinksPopup : public MessageBoxPopup {
 public:
  FIELDS_OF(MessageBoxLinksPopup, MessageBoxPopup, linkTemplate, linkParent)
  Ref<Object> linkTemplate, linkParent;

  void SetContent(const std::string& header, const std::string& content,
                  const std::vector<std::string>& linkTitles, const std::vector<std::string>& links,
                  const std::string& okButtonText, const std::string& cancelButtonText, Buttons buttons,
                  Callback ok = {}, Callback cancel = {}, Callback toggleAction = {},
                  const std::string& toggleDescription = "");
};

// Two buttons to choose from.
class GenericChoice : public engine::Component {
 public:
  FIELDS(GenericChoice, buttonOne, buttonTwo)
  Ref<Button> buttonOne, buttonTwo;
};

}  // namespace game
