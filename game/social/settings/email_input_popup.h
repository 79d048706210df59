/*
 * Declares a dialog whose owner supplies the texts and a callback for each way out. Both buttons
 * leave through Close, and the back button counts as a cancel. The text stays in the field after
 * closing, so a callback can still read it through Email().
 */
#pragma once

#include <functional>

#include "engine/ui/input_field.h"
#include "engine/ui/selectable.h"
#include "game/ui/page.h"

namespace game {

// Asks for an e-mail address.
class EmailInputPopup : public Page {
 public:
  using Action = std::function<void()>;
  FIELDS_OF(EmailInputPopup, Page, headerText, contentText, okButtonText, cancelButtonText, errorText,
            inputField)
  ACTIONS_OF(Page, OnClick_Ok, OnClick_Cancel)
  Ref<Text> headerText, contentText, okButtonText, cancelButtonText;
  Ref<Object> errorText;  // a hint only: any address is taken
  Ref<InputField> inputField;

  void SetContent(const std::string& header, const std::string& content, const std::string& okCaption,
                  const std::string& cancelCaption, Action ok, Action cancel);
  const std::string& Email() const { return inputField->text; }

  void OnStart() override;
  void OnBackButtonPressed() override { OnClick_Cancel(); }
  void OnClick_Ok() { Close(cb_Ok); }
  void OnClick_Cancel() { Close(cb_Cancel); }

 private:
  void CheckEmail();
  // Takes its own copy of the callback, so one that calls SetContent again may replace cb_Ok or
  // cb_Cancel while it runs.
  static void Close(Action callback);
  Action cb_Ok, cb_Cancel;
};

}  // namespace game
