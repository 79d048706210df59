#pragma once

#include <vector>

#include "engine/ui/selectable.h"
#include "game/social/chat/chat_message_item.h"

namespace game {

// Tells a player who reads older messages that there are new ones. A touch leads to them.
class ChatNewMessageMarker : public engine::Component {
 public:
  FIELDS(ChatNewMessageMarker, textContent)
  Ref<Text> textContent;
  void Show(int count);
  void Hide() { object().SetActive(false); }
};

// What has been said in the chat, the latest at the bottom. It follows new messages unless the player has
// scrolled up; then they stay below a line.
class ChatScrollRect : public LongListScrollRect {
 public:
  FIELDS_OF(ChatScrollRect, LongListScrollRect, itemPrototype, newMessageMarker)
  static constexpr float BOTTOM_POSITION_THRESHOLD = 100;  // canvas units
  Ref<ChatMessageItem> itemPrototype;
  Ref<ChatNewMessageMarker> newMessageMarker;

  void Initialize();  // empties it
  void AddMessage(const ChatMessageWrapper& message) { chatMessages_.push_back(message); }
  void UpdateView();  // once after several
  bool Empty() const { return chatMessages_.empty(); }
  void ScrollToBottom();
  void ScrollToNewMessages();

  void RegenerateItems() override;
  void OnLateFrame() override;

 private:
  int Rows() const { return int(itemsCache.size()); }
  // Entries above the first message, while there are fewer messages than rows.
  int Fillers() const { return maxItemCount - int(chatMessages_.size()); }
  void MakeRows();  // as many as the window takes
  void CountEntries();
  void ShowFrom(int first);
  bool ViewAtBottom() const;
  bool InView(int message) const;
  void ClearNewMessages();

  std::vector<ChatMessageWrapper> chatMessages_;  // and the line above the new ones
  int newMessageIndex_ = -1;                      // of that line
  int newMessageCount_ = 0;
  bool initialUpdate_ = true, newMessageDividerShown_ = false;
  float shownHeight_ = 0;
};

}  // namespace game
