#pragma once

#include <map>
#include <string>

#include "engine/core/routine.h"
#include "engine/ui/selectable.h"
#include "game/data/goals/custom_event.h"
#include "game/social/chat/chat_message_item.h"

namespace game {

// An invitation to a hosted event. Only the event's code is taken from the message; what is shown and joined
// is the event that the server knows by it.
class CustomEventInviteChatItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(CustomEventInviteChatItem, sender, eventDetails, notFound, joinButton, joinButtonTextOwn,
         joinButtonTextOther)
  ACTIONS(HandleClickedJoinButton)
  Ref<ChatSenderView> sender;
  Ref<Component> eventDetails;  // an IEventDetailsView
  Ref<Object> notFound;
  Ref<Button> joinButton;
  Ref<Object> joinButtonTextOwn, joinButtonTextOther;  // for an event that he is in, or not

  void Show(const ChatMessageWrapper& invitation);
  void Hide() { object().SetActive(false); }
  void HandleClickedJoinButton();

 private:
  static const CustomEventDataWrapper* Known(const std::string& code);
  engine::Routine task_FindEvent(std::string code);
  void ShowEvent(const CustomEventDataWrapper& event, bool answered);
  void CheckJoinButtonState();

  // What the server has said of a code; an empty one when it knows no such event.
  static inline std::map<std::string, CustomEventDataWrapper, std::less<>> events_;
  std::string code_, searchedCode_;
  engine::Routine search_;
  CustomEventDataWrapper event_;
};

}  // namespace game
