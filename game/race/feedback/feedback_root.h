#pragma once

#include <string>

#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "game/race/feedback/large_message.h"
#include "game/race/feedback/messages_area.h"

namespace game {

// The riding feedback on the screen. Without one in the scene all of this does nothing.
class FeedbackRoot : public Only<FeedbackRoot> {
 public:
  FIELDS(FeedbackRoot, content, largeMessage, messagesArea, starMessagesArea)
  Ref<Object> content;
  Ref<LargeMessage> largeMessage;
  Ref<MessagesArea> messagesArea, starMessagesArea;

  static SmallMessage* FindSmallMessage(int id);
  static SmallMessage* FindStarMessage(int id);
  static SmallMessage* CreateSmallMessage(int id, const std::string& messageText);
  static SmallMessage* CreateStarMessage(int id, const std::string& messageText);
  static void ShowLargeMessage(bool positive, const std::string& messageLine1,
                               const std::string& messageLine2, int numStars);
  static void Show();
  static void Hide();  // while the game is paused
  // Shows whatever is registered as "FINISH" in the sky ahead.
  static void FinishAnimation();

  void OnStarted() override;

 private:
  SmallMessage* CreateSmallMessage(int id, const std::string& messageText, MessagesArea& area);
  Routine task_Finish(Ref<Object> finish);
};

}  // namespace game
