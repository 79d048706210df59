/*
 * Shows short splash messages, taken in turn from two small pools that are filled at creation. A
 * new message first has the queued one dismissed and then appears in its place. Each message
 * object runs on its own timer, from which its size, opacity, shaking and stars follow.
 * LargeMessage ticks the queued objects and drops those whose time is up.
 */
#include "game/race/large_message.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/ui/canvas.h"

namespace game {

COMPONENT(LargeMessageObject);
COMPONENT(LargeMessage);

namespace {

constexpr float kDuration = 1;          // seconds that a message stays
constexpr float kWait = 0.4f;           // for each message that has to go first
constexpr float kStarInterval = 0.04f;  // between two stars
constexpr float kPop = 0.16f;           // seconds in which things spring up

// Springs beyond its size and back.
float Spring(float time) {
  // Half the time gives 0.85, 0.85 of it about 1.03, and the end exactly 1. Time below zero gives
  // size 0, which keeps later stars unseen.
  float t = Clamp01(time / kPop);
  return t * (1 + 1.4f * (1 - t));
}

}  // namespace

// An inactive message can stand in the queue without its time running.
void LargeMessageObject::PrepareShow() { active_ = false; }

void LargeMessageObject::Show(const std::string& line1, const std::string& line2, int starCount) {
  textLine1->object().SetActive(!line1.empty());
  textLine1->text = line1;
  textLine2->text = line2;
  textLine2->style = line1.empty() ? "splash-big" : "splash";
  starCount_ = starCount;
  active_ = true;
  // Takes up a request to move back that came while the message was waiting.
  inBackground_ = backgroundRequested_;
  backgroundRequested_ = false;
  timer_ = 0;
  object().SetActive(true);
  // Applies the size for time zero at once, so no frame shows the scale of the last use.
  OnFrame();
}

// Returns false only when the message has just ended; one that is still waiting counts as alive.
bool LargeMessageObject::Tick() {
  if (!active_) return true;
  timer_ += Time::delta;
  if (timer_ < kDuration) return true;
  Cancel();
  return false;
}

void LargeMessageObject::Cancel() {
  active_ = backgroundRequested_ = false;
  object().SetActive(false);
}

void LargeMessageObject::MoveBackwards() {
  if (!active_) {
    backgroundRequested_ = true;
    return;
  }
  inBackground_ = true;
  // Turns the timer back if needed, so at least half a second remains to be seen.
  timer_ = std::min(timer_, 0.5f);
}

void LargeMessageObject::OnFrame() {
  float size = Spring(timer_) * (inBackground_ ? 0.7f : 1);
  object().SetLocalScale({size, size, 1});
  // Fades out in the last 0.15 seconds: at 0.925 the opacity is half.
  object().Find<CanvasGroup>()->alpha = Clamp01((kDuration - timer_) / 0.15f) * (inBackground_ ? 0.5f : 1);
  if (shake)
    object().SetLocalRotation(Quat::AngleAxis(Random::Range(-2.0f, 2.0f) * (1 - timer_), Vec3::Forward()));
  for (size_t i = 0; i < stars.size(); ++i) {
    stars[i]->SetActive(static_cast<int>(i) < starCount_);
    // The stars follow the text one by one: the third begins at 0.16 + 2 * 0.04 = 0.24 seconds.
    float star = Spring(timer_ - kPop - static_cast<float>(i) * kStarInterval);
    stars[i]->SetLocalScale({star, star, 1});
  }
}

void LargeMessage::OnCreated() {
  auto fill = [this](Ring& ring, const std::string& prototype, int count) {
    for (int i = 0; i < count; ++i) {
      Object& made = Object::Instantiate(prototype, &object());
      ring.pool.push_back(made.Find<LargeMessageObject>());
      made.SetActive(false);
    }
  };
  fill(positive_, positiveMessage, 3);
  fill(negative_, negativeMessage, 2);
}

void LargeMessage::Show(bool positive, std::string line1, std::string line2, int stars) {
  float delay = 0;
  // One queued message goes after 0.4 seconds, and the new one comes after the same delay. With an
  // empty queue it comes at once.
  for (LargeMessageObject* message : queue_) task_Cancel(message, delay += kWait);
  // Dismissed messages get no more ticks; their cancel routine ends them. Clearing must precede
  // task_Show, which queues the new message.
  queue_.clear();
  task_Show(positive, std::move(line1), std::move(line2), stars, delay);
}

Routine LargeMessage::task_Cancel(LargeMessageObject* message, float delay) {
  co_await Seconds(delay);
  message->Cancel();
}

Routine LargeMessage::task_Show(bool positive, std::string line1, std::string line2, int stars, float delay) {
  Ring& ring = positive ? positive_ : negative_;
  LargeMessageObject* message = ring.pool[ring.next];
  ring.next = (ring.next + 1) % ring.pool.size();
  message->PrepareShow();
  // Queued before the wait, so that MoveBackwards and the next Show already reach it.
  queue_.push_back(message);
  if (delay > 0) co_await Seconds(delay);
  message->Show(line1, line2, stars);
}

void LargeMessage::MoveBackwards() {
  for (LargeMessageObject* message : queue_) message->MoveBackwards();
}

void LargeMessage::OnFrame() {
  std::erase_if(queue_, [](LargeMessageObject* message) { return !message->Tick(); });
}

}  // namespace game
