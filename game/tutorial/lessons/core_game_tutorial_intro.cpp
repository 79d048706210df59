/*
 * Holds a lesson back through wait_ while its film runs and, for the initial lesson, while a
 * second camera looks round the bike. The film's end, or its absence, leads to ContinueAfterVideo,
 * which either frees the lesson at once or hides the rider and starts the look round. Later the
 * lesson's script shows the rider again and has the camera glide back to the ride's view. The pose
 * and driver saved at the start of the look round are what the way back needs.
 */
#include "game/audio/audio_system.h"
#include "game/audio/ui_sounds.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/presentation/rider/rider_animations.h"
#include "game/presentation/rider/rider_ik.h"
#include "game/race/camera/game_camera.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/tutorial/lessons/core_game_tutorial.h"
#include "game/ui/video/video_manager.h"

// Before the very first lesson: a film, a look round the waiting bike, and the rider who mounts it.
namespace game {

// Whoever loads the first ride has the film wait; it isn't seen again when the lesson begins anew.
Routine CoreGameTutorial::task_ShowVideo(LessonData lesson) {
  wait_ = true;
  VideoManager* film = VideoManager::Instance();
  // Just a film that is already buffering gets played; in any other state the lesson goes on
  // without it.
  if (film && VideoManager::VideoState() == VideoManager::State::Buffering &&
      !Flags::IsFlagEnabled(Flags::SkipMoodVideo)) {
    AudioSystem::TransitionToMixerSnapshot("VideoAd", 0);
    // The callback outlives this routine, so it carries its own copy of the lesson and tests
    // whether the component still exists.
    film->PlayVideo([self = Ref<CoreGameTutorial>(this), lesson] {
      if (self) self->ContinueAfterVideo(lesson);
    });
    co_return;
  }
  co_await NextFrame();
  if (film) VideoManager::SetVideoState(VideoManager::State::Done);
  Upstairs<UiCalls>().HideLoadingScreen();
  ContinueAfterVideo(lesson);
}

void CoreGameTutorial::ContinueAfterVideo(const LessonData& lesson) {
  AudioSystem::TransitionToMixerSnapshot("IngameDialogue", 0.2f);
  // Other lessons may have a film too, but they get no look round, so the wait ends here.
  if (!lesson.initialLesson) {
    wait_ = false;
    return;
  }
  ToggleBikeRiderVisibility(false);
  GameCamera::ToggleWSHudCamera(false);
  GameSession::SetSessionState(GameSession::State::IntroSequence);
  task_StartFtueIntroSequence();
  // Runs beside the camera's routine and doesn't depend on it: even if that one gives up, the
  // lesson is freed after 2.5 s.
  task_HoldIntro();
}

Routine CoreGameTutorial::task_HoldIntro() {
  constexpr float kFirstLook = 2.5f;  // seconds
  co_await Seconds(kFirstLook);
  wait_ = false;
}

Routine CoreGameTutorial::task_StartFtueIntroSequence() {
  auto ridden = [] { return GameCamera::Instance() && GameCamera::Instance()->Driver(); };
  co_await Until(ridden);
  co_await EndOfFrame();  // the race's camera takes its place first
  GameCamera& camera = *GameCamera::Instance();
  // Read before the other camera takes over, since this pose is where the glide back has to end.
  rideCameraPosition_ = camera.object().Position();
  rideCameraRotation_ = camera.object().Rotation();
  // Giving up here leaves origDriver_ as it was; if it is empty, task_StopIntroCameraSequence has
  // nothing to undo and returns.
  if (!tutorialCamera || !PlayerSession::Visual()) co_return;
  tutorialCameraAnimator->object().SetPosition(PlayerSession::Visual()->Node().Position());
  tutorialCameraAnimator->SetEnabled(true);
  // Kept for the way back. It also tells task_StopIntroCameraSequence that the look round has
  // taken the camera.
  origDriver_ = camera.Driver();
  camera.SetDriver(nullptr);
  UISounds::Play("TUTORIAL_CAMERA_PAN", 0.1f);
  camera.FollowOtherCamera(tutorialCamera.Get());
}

Routine CoreGameTutorial::task_StopIntroCameraSequence() {
  GameCamera* camera = GameCamera::Instance();
  if (!camera || !origDriver_) co_return;
  // Off before the pose is read, so that the glide begins where the look round stopped.
  tutorialCameraAnimator->SetEnabled(false);
  Object& eye = tutorialCamera->object();
  const Vec3 from = eye.Position();
  const Quat turned = eye.Rotation();
  for (float passed = 0; passed < TUTORIAL_CAMERA_LERP_TIME; passed += Time::delta) {
    // After 1 s of the 2 the curve is read at 0.5. The clamp keeps a curve that overshoots from
    // carrying the camera past its goal.
    const float share = Clamp01(tutorialCameraEndCurve.Evaluate(passed / TUTORIAL_CAMERA_LERP_TIME));
    eye.SetPose(Lerp(from, rideCameraPosition_, share), Slerp(turned, rideCameraRotation_, share));
    co_await EndOfFrame();
  }
  // The loop ends without a step at the full time, so the exact pose is set here; the driver then
  // takes over with no jump.
  eye.SetPose(rideCameraPosition_, rideCameraRotation_);
  camera->FollowOtherCamera(nullptr);
  camera->SetDriver(origDriver_.Get());
}

void CoreGameTutorial::ToggleBikeRiderVisibility(bool visible) {
  BikeVisual* visual = PlayerSession::Visual();
  auto* bike = visual ? visual->Node().Find<BikeVisualization>() : nullptr;
  if (!bike) return;
  // Off in both cases: a hidden rider doesn't need it, and during the jump it stays off until
  // task_Mount turns it on again.
  if (RiderIk* ik = bike->object().FindInChildren<RiderIk>()) ik->SetEnabled(false);
  if (visible) {
    task_Mount();
  } else {
    for (Renderer* renderer : bike->RiderRenderers()) renderer->SetEnabled(false);
  }
}

Routine CoreGameTutorial::task_Mount() {
  constexpr float kBeforeHeIsSeen = 0.5f, kUntilHeSits = 1.5f;  // seconds
  Object& bike = PlayerSession::Visual()->Node();
  // The jump begins while the rider is still hidden. He appears after 0.5 s and the IK returns 1.5
  // s later, 2 s in all, which matches TUTORIAL_CAMERA_LERP_TIME.
  if (auto* animations = bike.FindInChildren<RiderAnimations>()) animations->JumpOntoBike();
  co_await Seconds(kBeforeHeIsSeen);
  for (Renderer* renderer : bike.Find<BikeVisualization>()->RiderRenderers()) renderer->SetEnabled(true);
  co_await Seconds(kUntilHeSits);
  if (RiderIk* ik = bike.FindInChildren<RiderIk>()) ik->SetEnabled(true);
}

}  // namespace game
