/*
 * Fills and closes the generic dialogs, opens web links tapped in a text, and runs the network
 * error popup. A dialog keeps its callbacks from SetContent until a button hands one to Close,
 * which takes the page off the stack before running it. The network popup stays off that stack:
 * its first instance hooks itself into NetworkNotices::error and switches its own canvas on and
 * off.
 */
#include "game/ui/message_box.h"

#include "engine/core/log.h"
#include "engine/ui/canvas.h"
#include "game/backend/network_notices.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/text_util.h"
#include "game/ui/page_manager.h"

namespace game {

COMPONENT(MessageBoxPopup);
COMPONENT(MessageBoxLinksPopup);
COMPONENT(EmbeddedLinkHandler);
COMPONENT(NetworkErrorPopup);
COMPONENT(GenericChoice);

using namespace engine;

namespace {

void SetText(const Ref<Text>& label, const std::string& text) {
  if (label) label->text = text;
}

}  // namespace

void MessageBoxPopup::SetContent(const std::string& header, const std::string& content,
                                 const std::string& okCaption, const std::string& cancelCaption,
                                 Buttons buttons, Callback ok, Callback cancel, Callback toggleAction,
                                 const std::string& toggleDescription) {
  cb_Ok = std::move(ok);
  cb_Cancel = std::move(cancel);
  SetText(headerText, header);
  SetText(contentText, content);
  // Buttons::Ok hides cancel and Buttons::Cancel hides ok; any other value leaves both on.
  if (okButton) okButton->object().SetActive(buttons != Buttons::Cancel);
  if (cancelButton) cancelButton->object().SetActive(buttons != Buttons::Ok);
  SetText(okButtonText, okCaption);
  SetText(cancelButtonText, cancelCaption);
  cb_toggleAction = std::move(toggleAction);
  SetText(toggleText, toggleDescription);
  // A box filled without a toggle action hides the toggle, so one left from an earlier question
  // doesn't reappear.
  if (toggle) toggle->object().SetActive(cb_toggleAction != nullptr);
  buttons_ = buttons;
}

// Closed first, so that the callback may open the next dialog, this one too.
void MessageBoxPopup::Close(Callback callback) {
  // Copied before anything runs, because a callback may call SetContent on this same box and
  // replace cb_toggleAction. A toggle that is off gives an empty callback.
  Callback toggled = toggle && toggle->on ? cb_toggleAction : nullptr;
  PageManager::CloseOverlay();
  if (toggled) toggled();
  if (callback) callback();
}

void MessageBoxPopup::OnBackButtonPressed() {
  // With ok alone there is no cancel for the back key to stand for, so the key does nothing and
  // the box stays.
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
  // Without a template or a parent the header, text and buttons are still filled; just the links
  // are left out.
  if (!linkTemplate || !linkParent) return;
  std::vector<Object*> earlier = linkParent->Children();
  // Rows of the previous filling go, but the template is spared, as it may lie under the same
  // parent.
  for (Object* row : earlier)
    if (!(linkTemplate == row)) row->Destroy();
  for (size_t i = 0; i < links.size(); ++i) {
    Object& row = Object::Copy(*linkTemplate, linkParent.Get());
    // The template is switched off after the first filling, so a copy has to be switched on
    // itself.
    row.SetActive(true);
    if (Text* label = row.FindInChildren<Text>(true))
      label->text = TextUtil::CreateLink(links[i], i < linkTitles.size() ? linkTitles[i] : links[i], false);
  }
  linkTemplate->SetActive(false);
}

void EmbeddedLinkHandler::OnPointerClick(PointerEvent& event) {
  Text* text = object().Find<Text>();
  std::string link = text ? text->LinkAt(event.position) : "";
  // Web addresses alone reach openUrl. Another scheme is logged and dropped, and an empty link is
  // passed over in silence.
  if (link.starts_with("https://") || link.starts_with("http://")) {
    openUrl(link);
  } else if (!link.empty()) {
    Log::Warning("EmbeddedLinkHandler", "Only web addresses are opened.");
  }
}

// ---------------------------------------------------------------- network error

void NetworkErrorPopup::OnCreated() {
  // A second popup hides itself and leaves the first in charge; OnDestroyed then sees that it
  // isn't the instance and keeps the hook in place.
  if (instance_) return SetVisible(false);
  instance_ = this;
  SetVisible(false);
  // The hook captures no object: it goes through the static calls, which look up instance_ each
  // time.
  NetworkNotices::error = [](const std::string& title, const std::string& details, bool redirectToAppStore) {
    SetContent(title, details, redirectToAppStore);
    Show();
  };
}

void NetworkErrorPopup::OnDestroyed() {
  if (instance_ != this) return;
  instance_ = nullptr;
  NetworkNotices::error = nullptr;
}

void NetworkErrorPopup::SetVisible(bool visible) {
  if (Canvas* canvas = object().Find<Canvas>()) canvas->SetEnabled(visible);
  if (content) content->SetActive(visible);
}

void NetworkErrorPopup::SetContent(const std::string& title, const std::string& details,
                                   bool redirectToAppStore) {
  // With no popup to show it, the message at least reaches the log.
  if (!instance_) return Log::Error("NetworkErrorPopup", "Nothing can show: " + title + " " + details);
  SetText(instance_->titleText, title);
  SetText(instance_->detailsText, details);
  SetText(instance_->buttonCaption,
          LocalizationHelper::Find(redirectToAppStore ? "NETWORK_ERROR_OPEN_GOOGLE"
                                                      : "NETWORK_ERROR_RELOAD_APP"));
  // Kept for the button, so that what it does matches the caption chosen just above.
  instance_->redirectToAppStore_ = redirectToAppStore;
}

void NetworkErrorPopup::Show() {
  if (instance_) instance_->SetVisible(true);
}

void NetworkErrorPopup::OnReloadGameButtonClicked() {
  // On the way to the store the popup stays up; it is hidden just for a reload.
  if (redirectToAppStore_) return openAppStore();
  SetVisible(false);
  BootState::reloadGame(true);
}

}  // namespace game
