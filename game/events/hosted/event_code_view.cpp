/*
 * Shows an event's code and offers three ways to pass it on: the clipboard, the device's share
 * sheet and the team chat. SetData has to come first, since the click handlers read the event or
 * code that it stored. Copying starts a routine that polls the clipboard, while a chat invite
 * reports back through callbacks that may come after the view has moved on to another event.
 */
#include "game/events/hosted/event_code_view.h"

#include "engine/input/input.h"
#include "game/data/data_constants.h"
#include "game/foundation/device/native_share.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/teams_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/consents.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(CopyCodeButton);
COMPONENT(EventCodeView);

void CopyCodeButton::SetCode(const std::string& code) {
  code_ = code;
  // A watch on the previous code would otherwise go on and change the images of the new one.
  watching_.Stop();
  ShowCopied(false);
}

void CopyCodeButton::HandleClickedCopyEventCodeButton() {
  Input::SetClipboard(code_);
  watching_.Stop();
  watching_ = task_WatchClipboard();
}

Routine CopyCodeButton::task_WatchClipboard() {
  ShowCopied(true);
  // The wait comes before the first check, so the copied image stays for at least one interval. If
  // the clipboard changes 7 seconds after the click, the check at 10 seconds notices it.
  do co_await Seconds(CHECK_INTERVAL);
  while (Input::Clipboard() == code_);
  ShowCopied(false);
}

void CopyCodeButton::ShowCopied(bool copied) {
  defaultImage->SetActive(!copied);
  codeCopiedImage->SetActive(copied);
}

void EventCodeView::SetData(const CustomEventDataWrapper& event) {
  event_ = event;
  codeText->text = event->code;
  copyButton->SetCode(event->code);
  ShowSharing(false, "CUSTOM_EVENTS_SHARE_IN_CHAT");
  const bool chats =
      Flags::IsFlagEnabled(Flags::TeamChat) && !Flags::IsFlagEnabled(Flags::TeamChatMaintenance);
  shareInChatButton->object().SetActive(chats && Consents::PhotonEnabled());
  shareInChatButton->interactable = TeamsService::IsPlayerInTeam();
  noTeamTooltip->SetActive(!shareInChatButton->interactable);
}

void EventCodeView::ShowSharing(bool shared, const char* captionKey) {
  hasItemBeenShared_ = shared;
  shareInChatCaption->text = LocalizationHelper::Find(captionKey);
}

// Devices without a sheet for sharing get the text onto their clipboard, and are told so.
void EventCodeView::HandleClickedShareEventLinkButton() {
  const std::string subject = LocalizationHelper::Find("CUSTOM_EVENTS_JOIN_MESSAGE_ENCOURAGEMENT");
  const std::string message =
      std::string(URL_SCHEME_DEEPLINK) + "://open?route=" + ROUTE_PLAYERS_EVENT + "&param=" + event_->code +
      "\n" + LocalizationHelper::Format("CUSTOM_EVENT_SHARE_CODE_HELPER_TEXT", {event_->code});
  NativeShareWrapper::Share(subject, message);
  AnalyticsHit::ShareCustomEvent(*event_, false);
  std::string shown = message;
  // The first question mark is the one after "open", so the zero-width space lands before "route".
  // It goes into the displayed copy alone; the message that was shared keeps an unbroken link.
  shown.insert(shown.find('?') + 1, "\u200B");  // where the long link may go on in the next line
  MessageBoxPopup::Tell(
      LocalizationHelper::Find("CUSTOM_EVENTS_SHARED_TITLE"),
      LocalizationHelper::Find("CUSTOM_EVENTS_SHARED_TEXT") + "\n\n" + subject + "\n" + shown);
}

void EventCodeView::HandleClickedShareEventInTeamChatButton() {
  // The flag is set before the invite goes out, so further clicks do nothing while it is under
  // way. Failure clears it for another try, and success leaves it set until SetData.
  if (hasItemBeenShared_) return;
  ShowSharing(true, "CUSTOM_EVENTS_SHARING_IN_CHAT");
  auto then = [self = Ref<EventCodeView>(this), id = event_->id](bool shared, const char* captionKey) {
    return [=] {
      // The view may be gone or show another event by the time the answer comes, and then the
      // answer is dropped.
      if (self && self->event_->id == id) self->ShowSharing(shared, captionKey);
    };
  };
  chat->SendCustomEventInvite(engine::ToJson(*event_), then(true, "CUSTOM_EVENTS_SHARED_IN_CHAT"),
                              then(false, "CUSTOM_EVENTS_SHARE_IN_CHAT"));
  AnalyticsHit::ShareCustomEvent(*event_, true);
}

}  // namespace game
