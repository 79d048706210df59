/*
 * Lends rows from a fixed pool and finds those in use by id in a map. Slots in use run from 0
 * without gaps: a new row goes to the end, and removing one moves the rows below it up.
 */
#include "game/race/feedback/messages_area.h"

namespace game {

COMPONENT(MessagesArea);

void MessagesArea::OnStarted() {
  for (int i = 0; i < MAX_ROWS; ++i) {
    SmallMessage* row = Object::Instantiate(prototype, &object()).Find<SmallMessage>();
    row->messagesArea = this;
    row->object().SetActive(false);
    messagesPool_.push_back(row);
  }
}

// Moves that are still under way make their rows anew.
void MessagesArea::OnDisabled() {
  for (const Ref<SmallMessage>& row : messagesPool_)
    if (row) row->object().SetActive(false);
  // Forgetting the ids lets the same ones be created again.
  activeMessages_.clear();
}

SmallMessage* MessagesArea::FindMessage(int id) const {
  auto found = activeMessages_.find(id);
  return found == activeMessages_.end() ? nullptr : found->second.Get();
}

SmallMessage* MessagesArea::FindFreeMessage() const {
  for (const Ref<SmallMessage>& row : messagesPool_)
    if (!row->object().activeSelf()) return row.Get();
  return nullptr;
}

SmallMessage* MessagesArea::CreateMessage(int id, const std::string& text) {
  SmallMessage* row = FindFreeMessage();
  // Refuses when every row is taken, when the id is already shown, or while the area is off.
  if (!row || FindMessage(id) || !object().IsActive()) return nullptr;
  row->id = id;
  // Has to be read before the map grows and set before Show, which places the row by it: with one
  // row in use, the new one gets slot 1.
  row->slot = static_cast<int>(activeMessages_.size());
  activeMessages_[id] = row;
  row->Show(text);
  return row;
}

void MessagesArea::RemoveFromActiveQueue(int id) {
  SmallMessage* leaving = FindMessage(id);
  if (!leaving) return;
  activeMessages_.erase(id);
  for (auto& [other, row] : activeMessages_)
    if (row->slot > leaving->slot) row->ChangeSlot(row->slot - 1);
  leaving->slot = -1;
}

}  // namespace game
