/*
 * Shows the track's title while the race waits and replaces it with a countdown in the world ahead
 * of the camera. Show fills in the texts and switches the title on, StartCountdown sends it away
 * and starts a timed routine, and Cancel breaks off both. The static functions work on a single
 * instance and leave the screen alone if there is none.
 */
#include "game/race/hud/track_title_animation.h"

#include "game/audio/ui_sounds.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/race/camera/game_camera.h"
#include "game/race/lesson_calls.h"

namespace game {

COMPONENT(TrackTitleAnimation);

void TrackTitleAnimation::Show() {
  if (Upstairs<LessonCalls>().IsTutorial()) return;  // there a finger shows how to start
  const LevelData* level = RaceEvent::Current() ? RaceEvent::Current()->Level : nullptr;
  // A title that is already on isn't filled in again and plays no second sound.
  if (!instance_ || !level || instance_->titleAnimator->object().activeSelf()) return;
  instance_->title->text = level->LocalizedName();
  if (level->LevelDifficulty() != LevelData::Difficulty::Undefined)
    instance_->difficulty->SetKey("TRACK_DIFFICULTY_" + level->difficulty);
  instance_->howToStart->SetKey(RaceEvent::Current()->HasStartMinigame() ? "INGAME_HINT_REV"
                                                                         : "INGAME_MESSAGE_TAP_TO_START");
  instance_->titleAnimator->object().SetActive(true);
  UISounds::Play("SHOW_TRACK_TITLE", 0.8f);
}

void TrackTitleAnimation::OnStarted() {
  // Cancel calls this too, to return to the state before Show.
  titleAnimator->object().SetActive(false);
  if (countdownObject) countdownObject->SetActive(false);
}

void TrackTitleAnimation::Disappear() {
  if (instance_) instance_->task_Disappear();
}

void TrackTitleAnimation::StartCountdown() {
  // The title leaves even where there is no countdown object.
  Disappear();
  if (instance_ && instance_->countdownObject) instance_->task_Countdown();
}

void TrackTitleAnimation::Cancel() {
  if (!instance_) return;
  // Must come first, or a waiting routine could still bring up the countdown after the cancel.
  instance_->StopRoutines();
  // The routine switches the camera and the object on together, so an active object means that the
  // camera is on. This has to be asked before OnStarted hides the object.
  if (instance_->countdownObject && instance_->countdownObject->activeSelf())
    GameCamera::ToggleWSHudCamera(false);
  instance_->OnStarted();
}

Routine TrackTitleAnimation::task_Disappear() {
  co_await Seconds(disappearDelay);
  titleAnimator->SetTrigger("Disappear");
}

Routine TrackTitleAnimation::task_Countdown() {
  constexpr float kBefore = 0.1f, kLength = 5;  // seconds; that camera costs time in each frame
  co_await Seconds(kBefore);
  GameCamera::ToggleWSHudCamera(true);
  countdownObject->SetActive(true);
  countdownObject->FindInChildren<Animator>()->SetTrigger("Countdown");
  PlaceCountdown();
  co_await Seconds(kLength);
  countdownObject->SetActive(false);
  GameCamera::ToggleWSHudCamera(false);
}

// Every track begins towards +x.
void TrackTitleAnimation::PlaceCountdown() {
  if (!GameCamera::Instance()) return;
  const Object& camera = GameCamera::Instance()->object();
  // Set once from the camera's pose at this moment; it isn't updated when the camera rides on.
  countdownObject->SetPose(camera.Position() + camera.Forward() * 35 + Vec3{-2, 10, 0},
                           Quat::Euler(90, -110, 0));
  // Cancels the parent's scale: under a parent of 0.5 the local scale is 5, which gives 2.5 in the
  // world. Only x is read, so the parent should be scaled evenly.
  float scale = 2.5f / (countdownObject->Parent() ? countdownObject->Parent()->LocalScale().x : 1);
  countdownObject->SetLocalScale({scale, scale, scale});
}

}  // namespace game
