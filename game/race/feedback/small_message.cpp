/*
 * Runs a row through its life: Show places it and starts its animation, SetStars updates the
 * stars, and Hide starts a countdown that new stars can still stop. OnFrame slides the row to its
 * slot and, when the countdown ends, takes it out of its area and switches it off for the next
 * use.
 */
#include "game/race/feedback/small_message.h"

#include "engine/core/time.h"
#include "game/race/feedback/messages_area.h"

namespace game {

COMPONENT(SmallStar);
COMPONENT(SmallMessage);

namespace {
constexpr float kMoveTime = 0.3f;  // seconds to another row
}

void SmallStar::SetState(State state) {
  object().SetActive(state == State::Outline || state == State::Filled);
  bool filled = state == State::Filled;
  // Only a change reaches the animator, so repeated calls with the same state do not start the
  // star's animation again.
  if (filled == appearSet_) return;
  appearSet_ = filled;
  filled ? animator->SetTrigger("Appear") : animator->Rebind();
}

// Slots go downwards: with a height of 80, slot 0 lies at 0 and slot 1 at -80.
float SmallMessage::Position_y() const { return -UiRect::Of(object()).size.y * static_cast<float>(slot); }

void SmallMessage::Show(const std::string& text) {
  object().SetActive(true);
  UiRect::Of(object()).position = {0, Position_y()};
  // Marks the move as done, so a new row appears in its slot without sliding there.
  moved_ = 1;
  if (message) message->text = text;
  if (message3d) message3d->SetText(text);
  SetStars(0, false);
  isHiding_ = false;
  content->Rebind();
  content->SetTrigger("Show");
}

void SmallMessage::SetStars(int numComplete, bool showPartial) {
  using State = SmallStar::State;
  int index = 0;
  for (const Ref<SmallStar>& star : performanceStars) {
    // With 2 complete and a partial one, stars 0 and 1 are filled, star 2 is an outline and the
    // rest are hidden.
    star->SetState(index < numComplete                   ? State::Filled
                   : index == numComplete && showPartial ? State::Outline
                                                         : State::Hidden);
    ++index;
  }
  if (!isHiding_ || (numComplete <= 0 && !showPartial)) return;
  isHiding_ = false;
  content->ResetTrigger("Hide");
  content->SetTrigger("FullSize");
}

void SmallMessage::Hide(float time) {
  if (!object().IsActive()) return;
  isHiding_ = true;
  hideTimer_ = time;
  content->ResetTrigger("FullSize");
  content->SetTrigger("Hide");
}

void SmallMessage::ChangeSlot(int toSlot) {
  slot = toSlot;
  // Starts from where the row is now, so a change in the middle of a move does not make it jump.
  moveFrom_ = UiRect::Of(object()).position.y;
  moved_ = 0;
}

void SmallMessage::OnFrame() {
  if (moved_ < 1) {
    moved_ = std::min(moved_ + Time::delta / kMoveTime, 1.0f);
    // Squaring makes the row start slowly: halfway through the time it has gone a quarter of the
    // way.
    UiRect::Of(object()).position.y = Lerp(moveFrom_, Position_y(), moved_ * moved_);
  }
  if (!isHiding_) return;
  hideTimer_ -= Time::delta;
  if (hideTimer_ > 0) return;
  // Both steps are needed, as the area packs slots by its map but finds free rows by their being
  // switched off.
  messagesArea->RemoveFromActiveQueue(id);
  object().SetActive(false);
}

}  // namespace game
