/*
 * Takes large messages from two small pools and sees that the old one leaves before the new one
 * comes. Show cancels what is queued, makes the next copy ready and either shows it at once or
 * parks its text in waiting_. OnFrame then runs both clocks: that of the queued messages and that
 * of the waiting texts.
 */
#include "game/race/feedback/large_message.h"

#include "engine/core/time.h"

namespace game {

COMPONENT(LargeMessage);

namespace {
constexpr float kWait = 0.4f;  // seconds for each message that has to go first
}

void LargeMessage::RingBuffer::Fill(const std::string& prototype, int count, Object& parent) {
  for (int i = 0; i < count; ++i)
    pool.push_back(Object::Instantiate(prototype, &parent).Find<LargeMessageObject>());
}

LargeMessageObject& LargeMessage::RingBuffer::Next() {
  LargeMessageObject& next = *pool[index];
  // Three copies are used in the order 0, 1, 2, 0. An empty pool would divide by zero here.
  index = (index + 1) % pool.size();
  return next;
}

void LargeMessage::OnCreated() {
  ringBuffer_Positive_.Fill(positiveMessage, 3, object());
  ringBuffer_Negative_.Fill(negativeMessage, 2, object());
}

void LargeMessage::Show(bool positive, std::string line1, std::string line2, int numStars) {
  float delay = 0;
  // With one message queued, it is told to go in 0.4 seconds and the new one waits just as long.
  for (const Ref<LargeMessageObject>& old : messageQueue_) old->Cancel(delay += kWait);
  LargeMessageObject& message = (positive ? ringBuffer_Positive_ : ringBuffer_Negative_).Next();
  // A copy that comes round again may still have a text waiting, which would later overwrite the
  // new one.
  std::erase_if(waiting_, [&](const Waiting& entry) { return entry.message.Get() == &message; });
  message.PrepareShow();
  messageQueue_ = {&message};
  if (delay > 0) {
    waiting_.push_back({&message, std::move(line1), std::move(line2), numStars, delay});
  } else {
    message.Show(line1, line2, numStars);
  }
}

void LargeMessage::MoveBackwards() {
  for (const Ref<LargeMessageObject>& message : messageQueue_) message->MoveBackwards();
}

void LargeMessage::OnFrame() {
  // Tick also advances the message's clock, so it has to run once a frame for each entry.
  std::erase_if(messageQueue_, [](const Ref<LargeMessageObject>& message) { return !message->Tick(); });
  for (Waiting& entry : waiting_) {
    entry.delay -= Time::delta;
    if (entry.delay <= 0) entry.message->Show(entry.line1, entry.line2, entry.numStars);
  }
  std::erase_if(waiting_, [](const Waiting& entry) { return entry.delay <= 0; });
}

}  // namespace game
