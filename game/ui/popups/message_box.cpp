/*
 * Shows the shared message box, the page with the id POPUP_GENERIC, and handles its buttons'
 * callbacks. Tell, Ask and AskAgain find it, fill it through SetContent and then show it; the
 * currency messages are built on them. As there is one box for all, a new call overwrites the text
 * and callbacks of the one before, and Free tells whether it is closed. A button's callback runs
 * from Close, after the page has left the stack.
 */
#include "game/ui/popups/message_box.h"

#include "game/data/data_constants.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/follow_redirect.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(MessageBoxPopup);
COMPONENT(MessageBoxLinksPopup);
COMPONENT(GenericChoice);

bool MessageBoxPopup::Tell(const std::string& header, const std::string& content, std::string_view okKey,
                           Callback ok) {
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  // False means that nothing was shown and ok will not be called. Find also gives null when the
  // page with that id is of another type.
  if (!box) return false;
  box->SetContent(header, content, LocalizationHelper::Find(okKey), "", Buttons::Ok, std::move(ok));
  box->Show();
  return true;
}

bool MessageBoxPopup::Ask(const std::string& header, const std::string& content, std::string_view okKey,
                          std::string_view cancelKey, Callback ok, Callback cancel) {
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  if (!box) return false;
  box->SetContent(header, content, LocalizationHelper::Find(okKey), LocalizationHelper::Find(cancelKey),
                  Buttons::OkCancel, std::move(ok), std::move(cancel));
  box->Show();
  return true;
}

bool MessageBoxPopup::AskAgain(const std::string& header, const std::string& content, std::string_view okKey,
                               std::string_view cancelKey, Callback ok) {
  if (!Ask(header, content, okKey, cancelKey, std::move(ok))) return false;
  // Puts ok before its siblings, so it changes places with cancel. It has to follow Ask, whose
  // SetContent moves ok to the end; the next question is back in the usual order for the same
  // reason.
  PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC")->okButton->object().SetSiblingIndex(0);
  return true;
}

bool MessageBoxPopup::Free() {
  const Page* box = PagesStack::Find("POPUP_GENERIC");
  // False as well when the scene has no such box, so true means that it exists and filling it
  // disturbs no open question.
  return box && !PagesStack::IsInStack(box);
}

void MessageBoxPopup::TellNotEnough(std::string_view currency, std::string_view okKey) {
  // One list serves both texts, as title and description each take the currency's name.
  const std::vector<std::string> name{LocalizationHelper::Find(currency)};
  Tell(LocalizationHelper::Format("SHOP_NOT_ENOUGH_CURRENCY_TITLE", name),
       LocalizationHelper::Format("SHOP_NOT_ENOUGH_CURRENCY_DESCRIPTION", name), okKey);
}

void MessageBoxPopup::OfferShopFor(std::string_view currency, std::string_view titleKey) {
  using Focus = MenuRedirect::ShopFocusType;
  // Anything but the soft currency leads to the gold block. The focus is worked out now and
  // captured by value, because the callback runs later, when the text behind the currency view may
  // be gone.
  auto toTheShop = [focus = currency == KEY_CURRENCY_SOFT ? Focus::Cash : Focus::Gold] {
    // The target has to be set before FollowRedirect, which takes no arguments.
    MenuRedirect::SetRedirect("SHOP", MenuRedirect::Type::Tab, focus);
    FollowRedirect();
  };
  Ask(LocalizationHelper::Format(titleKey, {LocalizationHelper::Find(currency)}),
      LocalizationHelper::Find("SHOP_NOT_ENOUGH_CONTENT"), "MAIN_MENU_BOTTOM_BAR_SHOP", "SHOP_CANCEL",
      toTheShop);
}

void MessageBoxPopup::SetContent(const std::string& header, const std::string& content,
                                 const std::string& okCaption, const std::string& cancelCaption,
                                 Buttons buttons, Callback ok, Callback cancel, Callback toggleAction,
                                 const std::string& toggleDescription) {
  cb_Ok = std::move(ok);
  cb_Cancel = std::move(cancel);
  Write(headerText, header);
  // A box without a header switches that label off, and the next one with a header switches it on
  // again.
  if (headerText) headerText->object().SetActive(!header.empty());
  Write(contentText, content);
  if (okButton) {
    okButton->object().SetActive(buttons != Buttons::Cancel);
    // Undoes the swap that AskAgain may have left in this shared box.
    okButton->object().SetAsLastSibling();
  }
  // Buttons::OkCancel passes both tests, so both buttons show.
  if (cancelButton) cancelButton->object().SetActive(buttons != Buttons::Ok);
  Write(okButtonText, okCaption);
  Write(cancelButtonText, cancelCaption);
  cb_toggleAction = std::move(toggleAction);
  Write(toggleText, toggleDescription);
  // Tell and Ask pass no toggle action, so their boxes appear without the toggle.
  if (toggle) toggle->object().SetActive(cb_toggleAction != nullptr);
  buttons_ = buttons;
}

// Closed first, so that the callback may open the next dialog, this one too.
void MessageBoxPopup::Close(Callback callback) {
  // Settled before closing: the callbacks may refill this box, and then neither the toggle nor its
  // action would belong to the question just answered.
  Callback toggled = toggle && toggle->on ? cb_toggleAction : nullptr;
  PageManager::CloseOverlay();
  // The toggle's action goes first, so what it changes is in place when the button's callback
  // runs.
  if (toggled) toggled();
  if (callback) callback();
}

void MessageBoxPopup::OnBackButtonPressed() {
  // The back key counts as cancel. A box with ok alone ignores it and waits for the button.
  if (buttons_ != Buttons::Ok) OnClick_Cancel();
}

void MessageBoxLinksPopup::SetContent(const std::string& header, const std::string& content,
                                      const std::vector<std::string>& linkTitles,
                                      const std::vector<std::string>& links, const std::string& okCaption,
                                      const std::string& cancelCaption, Buttons buttons, Callback ok,
                                      Callback cancel, Callback toggleAction,
                                      const std::string& toggleDescription) {
  MessageBoxPopup::SetContent(header, content, okCaption, cancelCaption, buttons, std::move(ok),
                              std::move(cancel), std::move(toggleAction), toggleDescription);
  // The plain part of the box is complete by now, so a box without link objects still works as a
  // message.
  if (!linkTemplate || !linkParent) return;
  // Rows stay in the scene between fillings, so the old ones are cleared or they would pile up;
  // the template is kept for copying.
  std::vector<Object*> earlier = linkParent->Children();
  for (Object* row : earlier)
    if (!(linkTemplate == row)) row->Destroy();
  // A missing title falls back to the link: with two links and one title, the second row shows its
  // address.
  for (size_t i = 0; i < links.size(); ++i) {
    Object& row = AddCopy(*linkTemplate, *linkParent);
    if (Text* label = row.FindInChildren<Text>(true))
      label->text = TextUtil::CreateLink(links[i], i < linkTitles.size() ? linkTitles[i] : links[i], false);
  }
  // Switched off after copying, so the template itself isn't seen as an extra row.
  linkTemplate->SetActive(false);
}

}  // namespace game
