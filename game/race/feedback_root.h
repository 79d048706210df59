#pragma once

#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/routine.h"
#include "engine/ui/text.h"
#include "game/race/large_message.h"

namespace game {
using namespace engine;

class MessagesArea;

// One row of a message area: a text, and stars that fill while a move goes on.
class SmallMessage : public Component {
 public:
  FIELDS(SmallMessage, message, stars)
  Ref<Text> message;
  std::vector<Ref<Object>> stars;

  int id = 0;
  int slot = -1;  // row from the top

  void Show(const std::string& text);
  void Hide(float delay);  // new stars bring it back until then
  void SetStars(int filled, bool outlineNext);
  void ChangeSlot(int toSlot);
  void OnFrame() override;

 private:
  friend class MessagesArea;
  float SlotY() const;
  Ref<MessagesArea> area_;
  bool hiding_ = false;
  float hideTimer_ = 0, shown_ = 0, y_ = 0;
};

// A column of at most two rows.
class MessagesArea : public Component {
 public:
  FIELDS(MessagesArea, prototype, overlapsLargeMessages)
  std::string prototype = "race/small-message";
  bool overlapsLargeMessages = false;

  SmallMessage* Find(int id) const;
  SmallMessage* Create(int id, const std::string& text);  // null when there is no room
  void Remove(SmallMessage& message);

  void OnStarted() override;

 private:
  std::vector<Ref<SmallMessage>> rows_;
};

// The riding feedback on the screen.
class FeedbackRoot : public Component {
 public:
  FIELDS(FeedbackRoot, content, largeMessage, messagesArea, starMessagesArea)
  Ref<Object> content;
  Ref<LargeMessage> largeMessage;
  Ref<MessagesArea> messagesArea, starMessagesArea;

  static SmallMessage* Find(bool starArea, int id);
  static SmallMessage* Create(bool starArea, int id, const std::string& text);
  static void ShowLargeMessage(bool positive, const std::string& line1, const std::string& line2, int stars);
  static void Show();
  static void Hide();  // while the game is paused
  static void FinishAnimation();

  void OnCreated() override;

 private:
  Routine task_Finish();
  static inline Ref<FeedbackRoot> instance_;
};

}  // namespace game
