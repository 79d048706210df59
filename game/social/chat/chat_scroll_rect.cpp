/*
 * Shows a long list of messages through a small set of rows that are refilled as the window moves.
 * Positions come in two kinds: an index into chatMessages_, and an entry index that also counts
 * the blank fillers on top, so entry = message + Fillers(). With 3 messages and 7 rows there are 7
 * entries, and message 0 is entry 4. Messages are added first; UpdateView then either follows them
 * to the bottom or keeps the position, with a divider in the list and a count on the marker.
 */
#include "game/social/chat/chat_scroll_rect.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/ui.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(ChatNewMessageMarker);
COMPONENT(ChatScrollRect);

namespace {

ChatMessageWrapper Entry(ChatMessageWrapper::MessageType type) {
  ChatMessageWrapper entry;
  entry.Type = type;
  return entry;
}

}  // namespace

void ChatNewMessageMarker::Show(int count) {
  textContent->text = LocalizationHelper::Find("CHAT_NEW_MESSAGES") + " (" + std::to_string(count) + ")";
  object().SetActive(true);
}

void ChatScrollRect::Initialize() {
  chatMessages_.clear();
  newMessageIndex_ = -1;
  newMessageCount_ = 0;
  initialUpdate_ = true;
  newMessageMarker->Hide();
  MakeRows();
}

void ChatScrollRect::MakeRows() {
  shownHeight_ = View().Size().y;
  // A window of 900 units and rows of 200 give ceil(4.5) + 2 = 7 rows. The lower bound of 1
  // prevents a division by zero.
  const int windowful = int(std::ceil(shownHeight_ / std::max(1.0f, itemPrototype->ItemHeight()))) + 2;
  Populate(*itemPrototype, windowful);
  ScrollToBottom();
}

// Rows are never fewer than it takes to fill the window.
void ChatScrollRect::CountEntries() { maxItemCount = std::max(int(chatMessages_.size()), Rows()); }

void ChatScrollRect::ShowFrom(int first) {
  if (!contentInitialized) return;
  CountEntries();
  // CountEntries has made maxItemCount at least Rows(), so the upper bound can't fall below 0, as
  // clamp requires. With 30 entries and 7 rows, the index ends up between 0 and 23.
  firstItemIndex = std::clamp(first, 0, maxItemCount - Rows());
  vertical = float(chatMessages_.size()) * spacing > View().Size().y;
  RegenerateItems();
  Ui::Layout(object());
  StopMovement();
  StandAt(first);
}

void ChatScrollRect::ScrollToBottom() {
  CountEntries();
  ShowFrom(maxItemCount);
}

bool ChatScrollRect::ViewAtBottom() const {
  const float hidden = content->Size().y - View().Size().y;
  return firstItemIndex >= maxItemCount - Rows() && hidden - content->position.y < BOTTOM_POSITION_THRESHOLD;
}

bool ChatScrollRect::InView(int message) const {
  const float top = topMargin + float(message + Fillers() - firstItemIndex) * spacing - content->position.y;
  // About half the row has to show: with a spacing of 200 and a window of 900, top must lie
  // between -100 and 800.
  return top > -spacing / 2 && top < View().Size().y - spacing / 2;
}

void ChatScrollRect::UpdateView() {
  if (initialUpdate_ || int(chatMessages_.size()) < Rows() || ViewAtBottom()) {
    ClearNewMessages();
    ScrollToBottom();
  } else {
    if (newMessageIndex_ < 0 || newMessageDividerShown_) {
      ClearNewMessages();
      // The newest message is already in the list. With 10 elements the index becomes 9; the
      // insertion puts the divider there and moves the message to 10.
      newMessageIndex_ = int(chatMessages_.size()) - 1;
      chatMessages_.insert(chatMessages_.end() - 1,
                           Entry(ChatMessageWrapper::MessageType::NewMessageDivider));
    }
    newMessageMarker->Show(++newMessageCount_);
    CountEntries();
    RegenerateItems();
  }
  initialUpdate_ = false;
}

void ChatScrollRect::ClearNewMessages() {
  if (newMessageIndex_ >= 0) {
    // Has to come before the erase, since Fillers() depends on the size of the list.
    if (newMessageIndex_ + Fillers() < firstItemIndex) --firstItemIndex;  // what is being read stays in place
    chatMessages_.erase(chatMessages_.begin() + newMessageIndex_);
  }
  newMessageIndex_ = -1;
  newMessageCount_ = 0;
  newMessageDividerShown_ = false;
  newMessageMarker->Hide();
}

void ChatScrollRect::ScrollToNewMessages() {
  newMessageMarker->Hide();
  if (newMessageIndex_ < 0) return ScrollToBottom();
  const int inView = int(View().Size().y / spacing);
  ShowFrom(newMessageIndex_ + Fillers() - inView / 2);
}

void ChatScrollRect::RegenerateItems() {
  static const ChatMessageWrapper empty = Entry(ChatMessageWrapper::MessageType::Empty);
  int message = firstItemIndex - Fillers();
  for (const engine::Ref<LongListItem>& row : itemsCache) {
    const bool says = message >= 0 && message < int(chatMessages_.size());
    static_cast<ChatMessageItem&>(*row).Initialize(says ? chatMessages_[size_t(message)] : empty);
    ++message;
  }
}

void ChatScrollRect::OnLateFrame() {
  if (contentInitialized && View().Size().y != shownHeight_) MakeRows();
  LongListScrollRect::OnLateFrame();
  if (newMessageIndex_ < 0) return;
  // Once the divider has been seen, the next UpdateView that finds the player still scrolled up
  // starts a new one, with the count back at 1.
  if (InView(newMessageIndex_)) newMessageDividerShown_ = true;
  if (ViewAtBottom()) newMessageMarker->Hide();
}

}  // namespace game
