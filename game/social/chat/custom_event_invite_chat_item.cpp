/*
 * Shows an invitation as the event behind its code, with a button to join. Show takes the code
 * from the message, looks among the joined events and the shared answers in events_, and otherwise
 * starts a search whose callback stores the answer and fills the row. While the search runs,
 * neither the details nor the not-found note is visible.
 */
#include "game/social/chat/custom_event_invite_chat_item.h"

#include "engine/core/json.h"
#include "game/data/find.h"
#include "game/foundation/text/time_utils.h"
#include "game/services/custom_events_service.h"
#include "game/ui/calls/event_calls.h"
#include "game/ui/calls/event_details.h"

namespace game {

COMPONENT(CustomEventInviteChatItem);

namespace {

// Whatever the message holds, the server is asked only for what could be a code.
std::string CodeIn(const std::string& invitation) {
  constexpr size_t kLongest = 12;  // letters; players can't type more either
  CustomEventData claimed;
  engine::FromJson(invitation, claimed);
  return claimed.code.size() <= kLongest ? claimed.code : "";
}

}  // namespace

const CustomEventDataWrapper* CustomEventInviteChatItem::Known(const std::string& code) {
  // Joined events come first and overwrite the stored answer. Null means that nothing is known
  // yet, whereas a pointer to an empty wrapper means that a search has found no event.
  if (const CustomEventData* joined = FindBy(CustomEventsService::CustomEvents, &CustomEventData::code, code))
    return &(events_[code] = CustomEventDataWrapper(*joined));
  auto found = events_.find(code);
  return found == events_.end() ? nullptr : &found->second;
}

void CustomEventInviteChatItem::Show(const ChatMessageWrapper& invitation) {
  object().SetActive(true);
  sender->Show(invitation);
  code_ = CodeIn(invitation.TextContent);
  const CustomEventDataWrapper* known = Known(code_);
  ShowEvent(known ? *known : CustomEventDataWrapper(), known || code_.empty());
  // An empty code counts as answered and isn't searched for. A running search for the same code
  // goes on when the row is filled again.
  if (known || code_.empty() || (code_ == searchedCode_ && search_.Running())) return;
  searchedCode_ = code_;
  search_ = task_FindEvent(code_);
}

// The code is taken by value because the routine outlives the call, and Show may change code_
// while the search is waiting.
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
  // The button is hidden while event_ is empty, so a click finds an event to dereference.
  Upstairs<EventCalls>().EnterHostedEvent(event_->id);
}

}  // namespace game
