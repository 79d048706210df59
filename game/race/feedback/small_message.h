#pragma once

#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/core/object.h"
#include "engine/ui/text.h"
#include "game/ui/text3d/text_object_3d.h"

namespace game {

class MessagesArea;

// A star of a small message: the outline of the next one to earn, or one that has been earned.
class SmallStar : public Component {
 public:
  enum class State { Undefined, Hidden, Outline, Filled };
  FIELDS(SmallStar, animator)
  Ref<Animator> animator;

  void SetState(State state);

 private:
  bool appearSet_ = false;
};

// One row of a message area: a text, and stars that fill while a move goes on.
class SmallMessage : public Component {
 public:
  FIELDS(SmallMessage, content, message, message3d, performanceStars)
  Ref<Animator> content;
  Ref<Text> message;
  Ref<TextObject3D> message3d;  // instead of it
  std::vector<Ref<SmallStar>> performanceStars;

  Ref<MessagesArea> messagesArea;
  int id = 0;
  int slot = -1;  // row from the top

  float Position_y() const;  // of its slot
  void Show(const std::string& text);
  void Hide(float time);  // new stars bring it back until then
  void SetStars(int numComplete, bool showPartial);
  void ChangeSlot(int toSlot);
  void OnFrame() override;

 private:
  bool isHiding_ = false;
  float hideTimer_ = 0;
  float moveFrom_ = 0, moved_ = 1;  // 0..1 of the way to its slot
};

}  // namespace game
