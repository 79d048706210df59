/*
 * Plays one large message from its show trigger to its interrupt trigger, with active_ marking the
 * time between. The owner calls PrepareShow to clear what is left of the last use, then Show, and
 * then Tick each frame until it returns false. OnFrame does the rest on its own: it carries out a
 * delayed cancel, pops the stars and shakes the message.
 */
#include "game/race/feedback/large_message_object.h"

#include "engine/core/time.h"
#include "game/audio/ui_sounds.h"
#include "game/data/find.h"

namespace game {

COMPONENT(LargeMessageObject);

namespace {

constexpr float kStarInterval = 0.04f;  // seconds
constexpr float kShake = 10;            // canvas units
constexpr float kShakeTime = 0.35f;     // seconds; after it the words can be read

}  // namespace

void LargeMessageObject::OnCreated() {
  animator_ = object().Find<Animator>();
  // The shake places the message relative to this point each frame, so the offsets do not add up.
  anchor_ = UiRect::Of(object()).position;
  textLine2->Initialize();  // reading the letters takes most of a frame, so not in the middle of a jump
}

void LargeMessageObject::PrepareShow() {
  Interrupt();
  cancelDelay_.reset();
}

void LargeMessageObject::Show(const std::string& line1, const std::string& line2, int numStars) {
  if (!splatMaterials.empty()) splatRenderer->sprite = Algorithms::RandomEntry(splatMaterials);
  textLine1->SetText(line1);
  textLine2->SetText(line2);
  line1.empty() ? textLine2->ScaleBig() : textLine2->ScaleNormal();
  textLine1->object().Parent()->Parent()->SetActive(!line1.empty());  // the other line takes the middle

  HideAllStars();
  // Negative numbers become 0 before the cast, which would make them huge, and large ones stop at
  // the last root: 5 stars with three roots give 3.
  size_t count = std::min(static_cast<size_t>(std::max(numStars, 0)), starRoots.size());
  // The children go in reversed, because PopStars takes from the back and the first child should
  // come first.
  if (count > 0)
    comingStars_.assign(starRoots[count - 1]->Children().rbegin(), starRoots[count - 1]->Children().rend());
  nextStar_ = 0;

  active_ = true;
  timer_ = 0;
  object().SetAsLastSibling();  // above the one that leaves
  // An interrupt that the animator has not used yet could otherwise end the new message at once.
  animator_->ResetTrigger(ANIM_TRIGGER_INTERRUPT);
  animator_->SetTrigger(ANIM_TRIGGER_SHOW);
  // A MoveBackwards that came before the show is used up here, so it counts for one message only.
  animator_->SetBool(ANIM_BOOL_BACKGROUND, std::exchange(backgroundRequestedInPredelay_, false));
  UISounds::Play(sound);
}

void LargeMessageObject::HideAllStars() {
  comingStars_.clear();
  for (const Ref<Object>& root : starRoots)
    for (Object* star : root->Children()) {
      star->Find<Animator>()->Rebind();
      star->Find<Animator>()->SetTrigger(ANIM_TRIGGER_HIDE_STAR);
    }
}

bool LargeMessageObject::Tick() {
  // A message that still waits for its turn counts as alive and so stays in the owner's queue.
  if (!active_) return true;
  timer_ += Time::delta;
  if (timer_ < MESSAGE_DURATION) return true;
  Interrupt();
  return false;
}

void LargeMessageObject::Cancel(float delay) {
  if (delay > 0) {
    cancelDelay_ = delay;
  } else {
    Interrupt();
  }
}

void LargeMessageObject::Interrupt() {
  if (!active_) return;
  animator_->ResetTrigger(ANIM_TRIGGER_SHOW);
  animator_->SetTrigger(ANIM_TRIGGER_INTERRUPT);
  active_ = backgroundRequestedInPredelay_ = false;
}

void LargeMessageObject::MoveBackwards() {
  if (!active_) {
    backgroundRequestedInPredelay_ = true;
    return;
  }
  animator_->SetBool(ANIM_BOOL_BACKGROUND, true);
  // Leaves at least half the duration: a message at 0.8 seconds goes back to 0.5, one at 0.2 stays
  // there.
  timer_ = std::min(timer_, MESSAGE_DURATION / 2);
}

void LargeMessageObject::PopStars() {
  // The stars wait until the animator has switched the visible part on, so none pops unseen.
  if (comingStars_.empty() || !feedbackRoot->IsActive()) return;
  nextStar_ -= Time::delta;
  if (nextStar_ > 0) return;
  nextStar_ = kStarInterval;
  Animator& star = *comingStars_.back()->Find<Animator>();
  comingStars_.pop_back();
  star.ResetTrigger(ANIM_TRIGGER_HIDE_STAR);
  star.SetTrigger(ANIM_TRIGGER_SHOW);
}

void LargeMessageObject::OnFrame() {
  // The countdown runs even while the message is inactive, since it comes before the test of
  // active_. A cancel that runs out early stays set and ends the message on its first active
  // frame.
  if (cancelDelay_ && (*cancelDelay_ -= Time::delta) <= 0 && active_) {
    cancelDelay_.reset();
    Interrupt();
  }
  if (!active_) return;
  PopStars();
  if (!shake) return;
  // The reach falls from 10 to 5 after 0.175 seconds and is 0 from 0.35 on, which leaves the
  // message at its anchor.
  float reach = kShake * Clamp01(1 - timer_ / kShakeTime);
  UiRect::Of(object()).position = anchor_ + Vec2{Random::Range(-reach, reach), Random::Range(-reach, reach)};
}

}  // namespace game
