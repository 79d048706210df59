/*
 * Shows short messages in rows, and passes large ones on, through static functions that do nothing
 * without an instance. An area creates its rows up front and lends them out by id; a slot of 0 or
 * more marks a row in use. Each row fades and slides in its own OnFrame and hands itself back to
 * the area when its hide time is over. The finish banner is animated by a separate routine.
 */
#include "game/race/feedback_root.h"

#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "game/race/large_message.h"

namespace game {

COMPONENT(SmallMessage);
COMPONENT(MessagesArea);
COMPONENT(FeedbackRoot);

namespace {

constexpr int kRows = 2;
constexpr float kMove = 0.3f;    // seconds to another row
constexpr float kAppear = 0.1f;  // seconds

}  // namespace

// --- a row

float SmallMessage::SlotY() const { return -UiRect::Of(object()).Size().y * static_cast<float>(slot); }

void SmallMessage::Show(const std::string& text) {
  object().SetActive(true);
  message->text = text;
  SetStars(0, false);
  hiding_ = false;
  shown_ = 0;
  // Starting at the slot's own height keeps a reused row from sliding in from its old place.
  y_ = SlotY();
  // Sets position and opacity at once, so the row is not drawn with the values of its last use.
  OnFrame();
}

void SmallMessage::SetStars(int filled, bool outlineNext) {
  for (int i = 0; i < static_cast<int>(stars.size()); ++i) {
    bool isFilled = i < filled, isNext = outlineNext && i == filled;
    Object& star = *stars[static_cast<size_t>(i)];
    star.SetActive(isFilled || isNext);
    star.Find<Image>()->color.a = isFilled ? 1 : 0.3f;
  }
  // A star that is filled or next brings back a row that was about to go; clearing the stars does
  // not.
  if (filled > 0 || outlineNext) hiding_ = false;
}

void SmallMessage::Hide(float delay) {
  // A row that is already off has nothing to count down.
  if (!object().IsActive()) return;
  hiding_ = true;
  hideTimer_ = delay;
}

// Only the target changes here; OnFrame moves the row there over the next frames.
void SmallMessage::ChangeSlot(int toSlot) { slot = toSlot; }

void SmallMessage::OnFrame() {
  shown_ += Time::delta;
  float target = SlotY();
  // Covers a share of the remaining way, so the row slows down as it arrives: a frame of 0.03
  // seconds takes 0.3 of it. The clamp makes a frame of 0.1 seconds or more land on the target
  // instead of past it.
  y_ += (target - y_) * Clamp01(Time::delta / kMove * 3);
  UiRect::Of(object()).position.y = y_;
  float alpha = Clamp01(shown_ / kAppear);
  if (hiding_) {
    hideTimer_ -= Time::delta;
    // Opacity falls over the last 0.1 seconds, so with 0.05 left it is half.
    alpha *= Clamp01(hideTimer_ / kAppear);
    if (hideTimer_ <= 0 && area_) area_->Remove(*this);
  }
  object().Find<CanvasGroup>()->alpha = alpha;
}

// --- an area

void MessagesArea::OnStarted() {
  for (int i = 0; i < kRows; ++i) {
    SmallMessage* row = Object::Instantiate(prototype, &object()).Find<SmallMessage>();
    row->area_ = this;
    row->object().SetActive(false);
    rows_.push_back(row);
  }
}

SmallMessage* MessagesArea::Find(int id) const {
  // The slot is tested as well, because a row that was handed back keeps its old id.
  for (const Ref<SmallMessage>& row : rows_)
    if (row->slot >= 0 && row->id == id) return row.Get();
  return nullptr;
}

SmallMessage* MessagesArea::Create(int id, const std::string& text) {
  int used = 0;
  SmallMessage* free = nullptr;
  for (const Ref<SmallMessage>& row : rows_) {
    if (row->slot >= 0) {
      ++used;
    } else if (!free) {
      free = row.Get();
    }
  }
  // Nothing is created when all rows are in use or the id is already shown.
  if (!free || Find(id)) return nullptr;
  free->id = id;
  // As the slots in use have no gaps, their count is the next free one. Show reads it, so it is
  // set first.
  free->slot = used;
  free->Show(text);
  return free;
}

void MessagesArea::Remove(SmallMessage& message) {
  // With slots 0 and 1 in use, removing 0 moves the other row up to 0. The slot of the leaving row
  // may be cleared only after this loop, since a value of -1 would make every row in use move.
  for (const Ref<SmallMessage>& row : rows_)
    if (row->slot > message.slot) row->ChangeSlot(row->slot - 1);
  message.slot = -1;
  message.object().SetActive(false);
}

// --- the whole

void FeedbackRoot::OnCreated() {
  // The first root created stays the instance, and later ones do not replace it.
  if (!instance_) instance_ = this;
}

SmallMessage* FeedbackRoot::Find(bool starArea, int id) {
  if (!instance_) return nullptr;
  return (starArea ? instance_->starMessagesArea : instance_->messagesArea)->Find(id);
}

SmallMessage* FeedbackRoot::Create(bool starArea, int id, const std::string& text) {
  if (!instance_) return nullptr;
  MessagesArea& area = starArea ? *instance_->starMessagesArea : *instance_->messagesArea;
  SmallMessage* message = area.Create(id, text);
  // Happens only when a row was really made, so a refused message leaves the large one in front.
  if (message && area.overlapsLargeMessages) instance_->largeMessage->MoveBackwards();
  return message;
}

void FeedbackRoot::ShowLargeMessage(bool positive, const std::string& line1, const std::string& line2,
                                    int stars) {
  if (instance_) instance_->largeMessage->Show(positive, line1, line2, stars);
}

void FeedbackRoot::Show() {
  if (instance_) instance_->content->SetActive(true);
}

void FeedbackRoot::Hide() {
  if (instance_) instance_->content->SetActive(false);
}

void FeedbackRoot::FinishAnimation() {
  if (instance_) instance_->task_Finish();
}

Routine FeedbackRoot::task_Finish() {
  Object* banner = object().Descendant("Finish");
  if (!banner) co_return;
  banner->SetActive(true);
  auto* group = banner->Find<CanvasGroup>();
  for (float time = 0; time < 2.5f; time += Time::delta) {
    // The banner starts at 1.6 times its size and shrinks fast: about 1.27 after 0.1 seconds, and
    // close to 1 after half a second.
    float size = 1 + 0.6f * std::exp(-8 * time);
    banner->SetLocalScale({size, size, 1});
    // Fades in over the first 0.1 seconds and out over the last 0.4, so at 2.3 seconds it is half
    // visible.
    group->alpha = Clamp01(time / 0.1f) * Clamp01((2.5f - time) / 0.4f);
    co_await NextFrame();
  }
  banner->SetActive(false);
}

}  // namespace game
