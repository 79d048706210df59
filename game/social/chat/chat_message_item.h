#pragma once

#include <string>

#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "game/social/chat/chat_message.h"
#include "game/widgets/lists/long_list_scroll_rect.h"
#include "game/widgets/players/player_icon_widget.h"

namespace game {

class CustomEventInviteChatItem;

// Who has said something in the chat, and when. The player's own bubbles stand on the right, all others on
// the left.
class ChatSenderView : public engine::Component {
 public:
  FIELDS(ChatSenderView, line, icon, bubble, tipOther, tipUser, senderText, roleText, timeStampText)
  Ref<HorizontalLayout> line;  // of icon and bubble
  Ref<PlayerIconWidget> icon;
  Ref<Image> bubble, tipOther, tipUser;
  Ref<Text> senderText, roleText, timeStampText;

  void Show(const ChatMessageWrapper& message);

 private:
  void TakeSide(bool own);
  void ShowTime(int64_t time);
  int64_t shownTime_ = -1;
};

// A row of the chat: something said, an invitation to a hosted event, the line above what is new, or nothing.
class ChatMessageItem : public LongListItem {
 public:
  FIELDS_OF(ChatMessageItem, LongListItem, message, messageText, newMessageDivider, customEventInviteView)
  Ref<ChatSenderView> message;
  Ref<Text> messageText;
  Ref<Object> newMessageDivider;
  Ref<CustomEventInviteChatItem> customEventInviteView;

  void Initialize(const ChatMessageWrapper& message);
};

}  // namespace game
