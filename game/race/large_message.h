#pragma once

#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/routine.h"
#include "engine/ui/text.h"

namespace game {
using namespace engine;

// One big splash: two lines and stars that pop in one after another.
class LargeMessageObject : public Component {
 public:
  FIELDS(LargeMessageObject, textLine1, textLine2, stars, shake)
  Ref<Text> textLine1, textLine2;
  std::vector<Ref<Object>> stars;
  bool shake = false;

  void PrepareShow();
  void Show(const std::string& line1, const std::string& line2, int starCount);
  bool Tick();  // false once its time is over
  void Cancel();
  void MoveBackwards();
  void OnFrame() override;

 private:
  bool active_ = false, inBackground_ = false, backgroundRequested_ = false;
  float timer_ = 0;
  int starCount_ = 0;
};

// Shows one big message at a time; a new one pushes the old ones off.
class LargeMessage : public Component {
 public:
  FIELDS(LargeMessage, positiveMessage, negativeMessage)
  std::string positiveMessage = "race/large-message", negativeMessage = "race/large-message-bad";

  void Show(bool positive, std::string line1, std::string line2, int stars);
  void MoveBackwards();  // something smaller needs the place
  bool Visible() const { return !queue_.empty(); }

  void OnCreated() override;
  void OnFrame() override;

 private:
  struct Ring {
    std::vector<LargeMessageObject*> pool;
    size_t next = 0;
  };
  Routine task_Show(bool positive, std::string line1, std::string line2, int stars, float delay);
  Routine task_Cancel(LargeMessageObject* message, float delay);

  Ring positive_, negative_;
  std::vector<LargeMessageObject*> queue_;  // on the screen or about to come
};

}  // namespace game
