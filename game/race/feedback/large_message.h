#pragma once

#include <string>
#include <vector>

#include "game/race/feedback/large_message_object.h"

namespace game {

// Shows one big message at a time; a new one pushes the old ones off.
class LargeMessage : public Component {
 public:
  FIELDS(LargeMessage, positiveMessage, negativeMessage)
  std::string positiveMessage = "race/large-message", negativeMessage = "race/large-message-bad";

  void Show(bool positive, std::string line1, std::string line2, int numStars);
  void MoveBackwards();  // something smaller needs the place
  bool Visible() const { return !messageQueue_.empty(); }

  void OnCreated() override;
  void OnFrame() override;

 private:
  // Copies of a template, used in turn.
  struct RingBuffer {
    std::vector<Ref<LargeMessageObject>> pool;
    size_t index = 0;
    void Fill(const std::string& prototype, int count, Object& parent);
    LargeMessageObject& Next();
  };
  // No routine waits for its turn: a pause switches the display off, and would end it.
  struct Waiting {
    Ref<LargeMessageObject> message;
    std::string line1, line2;
    int numStars = 0;
    float delay = 0;  // seconds
  };

  RingBuffer ringBuffer_Positive_, ringBuffer_Negative_;
  std::vector<Ref<LargeMessageObject>> messageQueue_;  // on the screen or about to come
  std::vector<Waiting> waiting_;
};

}  // namespace game
