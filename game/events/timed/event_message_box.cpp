#include "game/events/timed/event_message_box.h"

#include "game/foundation/localization_helper.h"
#include "game/ui/message_box.h"
#include "game/ui/pages_stack.h"

namespace game {

void EventMessageBox::ShowTimeUp(std::function<void()> callback_OnContinue) {
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  if (!box) return callback_OnContinue();
  box->SetContent(LocalizationHelper::Find("EVENT_TIME_UP"), LocalizationHelper::Find("EVENT_GENERIC_ENDED"),
                  LocalizationHelper::Find("BUTTON_CONTINUE"), "", MessageBoxPopup::Buttons::Ok,
                  std::move(callback_OnContinue));
  box->Show();
}

}  // namespace game
