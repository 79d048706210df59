#include "game/race/hud/track_title_animation.h"

#include "game/audio/ui_sounds.h"
#include "game/data/level_data.h"
#include "game/data/race_event.h"

namespace game {

COMPONENT(TrackTitleAnimation);

void TrackTitleAnimation::Show() {
  const LevelData* level = RaceEvent::Current() ? RaceEvent::Current()->Level : nullptr;
  if (!instance_ || !level || instance_->titleAnimator->object().activeSelf()) return;
  instance_->title->text = level->LocalizedName();
  if (level->LevelDifficulty() != LevelData::Difficulty::Undefined)
    instance_->difficulty->SetKey("TRACK_DIFFICULTY_" + level->difficulty);
  instance_->titleAnimator->object().SetActive(true);
  UISounds::Play("SHOW_TRACK_TITLE", 0.8f);
}

void TrackTitleAnimation::Disappear() {
  if (instance_) instance_->titleAnimator->SetTrigger("Disappear");
}

void TrackTitleAnimation::StartCountdown() {
  Disappear();
  if (instance_) instance_->task_Countdown();
}

Routine TrackTitleAnimation::task_Countdown() {
  constexpr float kLongOver = 12;  // seconds
  countdownObject->SetActive(true);
  countdownObject->Find<Animator>()->SetTrigger("Countdown");
  co_await Seconds(kLongOver);
  countdownObject->SetActive(false);
}

}  // namespace game
