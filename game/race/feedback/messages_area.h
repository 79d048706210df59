#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/race/feedback/small_message.h"

namespace game {

// A column of small messages, packed from the top.
class MessagesArea : public Component {
 public:
  static constexpr int MAX_ROWS = 2;
  FIELDS(MessagesArea, prototype, overlapsLargeMessages)
  std::string prototype = "race/small-message";
  bool overlapsLargeMessages = false;  // a new row pushes them into the background

  // Nothing calls it.
  const std::map<int, Ref<SmallMessage>>& ActiveMessages() const { return activeMessages_; }
  SmallMessage* FindMessage(int id) const;
  SmallMessage* FindFreeMessage() const;
  SmallMessage* CreateMessage(int id, const std::string& text);  // none when it is there, or there is no room
  void RemoveFromActiveQueue(int id);

  void OnStarted() override;
  void OnDisabled() override;

 private:
  std::vector<Ref<SmallMessage>> messagesPool_;
  std::map<int, Ref<SmallMessage>> activeMessages_;
};

}  // namespace game
