/*
 * Runs a dialog that asks for an e-mail address and leaves through one of two callbacks.
 * SetContent sets the texts and both callbacks, so it has to run before the dialog is shown; from
 * then on each change of the field renews the hint.
 */
#include "game/social/settings/email_input_popup.h"

#include "game/ui/page_manager.h"

namespace game {

COMPONENT(EmailInputPopup);

void EmailInputPopup::OnStart() {
  inputField->changed.Add(*this, [this](const std::string&) { CheckEmail(); });
}

void EmailInputPopup::SetContent(const std::string& header, const std::string& content,
                                 const std::string& okCaption, const std::string& cancelCaption, Action ok,
                                 Action cancel) {
  inputField->Set("", false);
  // Comes after the field is emptied: an empty text has no '@', so a check run by that change
  // would leave the hint showing.
  errorText->SetActive(false);
  headerText->text = header;
  contentText->text = content;
  okButtonText->text = okCaption;
  cancelButtonText->text = cancelCaption;
  cb_Ok = std::move(ok);
  cb_Cancel = std::move(cancel);
}

void EmailInputPopup::CheckEmail() { errorText->SetActive(Email().find('@') == std::string::npos); }

// Closed first, so that the callback may open the next dialog.
void EmailInputPopup::Close(Action callback) {
  PageManager::CloseOverlay();
  if (callback) callback();
}

}  // namespace game
