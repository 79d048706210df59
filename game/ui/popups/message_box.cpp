#include "game/ui/popups/message_box.h"

#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/text_util.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(MessageBoxPopup);
COMPONENT(MessageBoxLinksPopup);
COMPONENT(GenericChoice);

namespace {

void SetText(const Ref<Text>& label, const std::string& text) {
  if (label) label->text = text;
}

}  // namespace

bool MessageBoxPopup::Tell(const std::string& header, const std::string& content, std::string_view okKey,
                           Callback ok) {
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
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

void MessageBoxPopup::SetContent(const std::string& header, const std::string& content,
                                 const std::string& okCaption, const std::string& cancelCaption,
                                 Buttons buttons, Callback ok, Callback cancel, Callback toggleAction,
                                 const std::string& toggleDescription) {
  cb_Ok = std::move(ok);
  cb_Cancel = std::move(cancel);
  SetText(headerText, header);
  if (headerText) headerText->object().SetActive(!header.empty());
  SetText(contentText, content);
  if (okButton) okButton->object().SetActive(buttons != Buttons::Cancel);
  if (cancelButton) cancelButton->object().SetActive(buttons != Buttons::Ok);
  SetText(okButtonText, okCaption);
  SetText(cancelButtonText, cancelCaption);
  cb_toggleAction = std::move(toggleAction);
  SetText(toggleText, toggleDescription);
  if (toggle) toggle->object().SetActive(cb_toggleAction != nullptr);
  buttons_ = buttons;
}

// Closed first, so that the callback may open the next dialog, this one too.
void MessageBoxPopup::Close(Callback callback) {
  Callback toggled = toggle && toggle->on ? cb_toggleAction : nullptr;
  PageManager::CloseOverlay();
  if (toggled) toggled();
  if (callback) callback();
}

void MessageBoxPopup::OnBackButtonPressed() {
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
  if (!linkTemplate || !linkParent) return;
  std::vector<Object*> earlier = linkParent->Children();
  for (Object* row : earlier)
    if (!(linkTemplate == row)) row->Destroy();
  for (size_t i = 0; i < links.size(); ++i) {
    Object& row = Object::Copy(*linkTemplate, linkParent.Get());
    row.SetActive(true);
    if (Text* label = row.FindInChildren<Text>(true))
      label->text = TextUtil::CreateLink(links[i], i < linkTitles.size() ? linkTitles[i] : links[i], false);
  }
  linkTemplate->SetActive(false);
}

}  // namespace game
