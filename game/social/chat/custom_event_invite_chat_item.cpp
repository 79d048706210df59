#include "game/social/chat/custom_event_invite_chat_item.h"

#include "engine/core/json.h"
#include "game/data/find.h"
#include "game/foundation/time_utils.h"
#include "game/services/custom_events_service.h"
#include "game/ui/event_calls.h"
#include "game/ui/event_details.h"

namespace game {

COMPONENT(CustomEventInviteChatItem);

const CustomEventDataWrapper* CustomEventInviteChatItem::Known(const std::string& code) {
  if (const CustomEventData* joined = FindBy(CustomEventsService::CustomEvents, &CustomEventData::code, code))
    return &(events_[code] = CustomEventDataWrapper(*joined));
  auto found = events_.find(code);
  return found == events_.end() ? nullptr : &found->second;
}

void CustomEventInviteChatItem::Show(const ChatMessageWrapper& invitation) {
  object().SetActive(true);
  sender->Show(invitation);
  CustomEventData claimed;
  engine::FromJson(invitation.TextContent, claimed);
  code_ = claimed.code;
  const CustomEventDataWrapper* known = Known(code_);
  ShowEvent(known ? *known : CustomEventDataWrapper(), known || code_.empty());
  if (!known && !code_.empty()) task_FindEvent(code_);
}

engine::Routine CustomEventInviteChatItem::task_FindEvent(std::string code) {
  auto found = [this, code](const CustomEventData* event) {
    events_[code] = event ? CustomEventDataWrapper(*event) : CustomEventDataWrapper();
    if (code == code_) ShowEvent(events_[code], true);  // else the row has gone on to another entry
  };
  co_await CustomEventsService::Async_SearchEvent(*this, code, found);
}

void CustomEventInviteChatItem::ShowEvent(const CustomEventDataWrapper& event, bool answered) {
  event_ = event;
  eventDetails->object().SetActive(bool(event));
  notFound->SetActive(answered && !event);
  if (event) {
    auto& details = dynamic_cast<IEventDetailsView&>(*eventDetails);
    details.SetDetails(event);
    details.SetTimerRanOutCallback([this] { CheckJoinButtonState(); });
  }
  CheckJoinButtonState();
}

void CustomEventInviteChatItem::CheckJoinButtonState() {
  joinButton->object().SetActive(bool(event_));
  const bool joined = event_ && CustomEventsService::HasPlayerJoinedToEvent(*event_);
  joinButtonTextOwn->SetActive(joined);
  joinButtonTextOther->SetActive(!joined);
  joinButton->interactable = event_ && event_.IsOnGoing();
}

void CustomEventInviteChatItem::HandleClickedJoinButton() {
  Upstairs<EventCalls>().EnterHostedEvent(event_->id);
}

}  // namespace game
