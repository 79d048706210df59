#pragma once

#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "game/race/bike/bike.h"
#include "game/race/bike/bike_visual.h"
#include "game/race/controls.h"
#include "game/race/feedback/player_feedback.h"

namespace game {

// The player's part of a race: makes the bike, waits for the first touch, launches, and leads on from a crash
// or the finish. One per race.
class PlayerSession : public Only<PlayerSession>, public IControlListener, public BikeHost {
 public:
  static constexpr float POST_FINISH_WAIT_TIME = 3;  // seconds from the goal to the results
  FIELDS(PlayerSession, bikeTemplate, visualTemplate)
  std::string bikeTemplate = "race/bike";
  std::string visualTemplate = "race/bike-visual";

  static PlayerSession* Instance() { return instance_.Get(); }
  static game::Bike* Bike() { return instance_ ? instance_->bike_.Get() : nullptr; }
  static BikeVisual* Visual() { return instance_ ? instance_->visual_ : nullptr; }
  static bool BikeVisualizationInitialized() { return instance_ && instance_->visualInitialized_; }

  static Routine Async_LoadPlayerAvatarSet();
  static void DoMatchmakingLoadAvatarAndStart();
  static void LoadAvatarAndStartSoloMode();
  static void StartingPreparations();
  static void SetCameraDriver();
  static void TakeSeat();  // the race takes the bike's statistics, and the camera follows it
  static void SetTrick(bool forceTrick);
  static void BeginStartMinigame();
  static void StartMinigameFinished();
  static void LaunchIntercept();
  static void OnTutorialMidpointCrossed();
  static void BookResult(int position);        // gives the player what that place brings; 0 is the winner
  static void LeaveTheTrack(float cheerTime);  // for the results, or for what the tutorial has next
  static void ShowResultScreen();              // after some cheering
  static void OnGoToMenuClicked();
  static void OnEventIsOver();  // the server has refused the result as too late

  // In track space, 5 cm below the road.
  static Vec3 PlayerStartPosition();
  static Vec3 CalculateStartPositionFor(const Object* spawn);

  void OnStarted() override;
  void OnFrame() override;
  void OnDestroyed() override;

  void OnTouchDown(Vec2 point) override;
  void OnTouchUp(Vec2) override {}

  // --- what the bike asks and tells
  bool FingerDown() const override { return Controls::ControlDown(); }
  float TimeSinceLastTouchUp() const override { return Controls::TimeSinceLastTouchUp(); }
  float SlowMotionDuration() const override;
  bool AllowCornering() const override;
  bool AllowScrub() const override;
  bool AllowTricks() const override;
  bool AllowLandingBoost() const override;
  bool AllowBigAir() const override;
  Vec3 StartPosition(const Object* spawn) const override;
  PhysicsMapperInput PhysicsInput() const override;
  RidingFeedback& Feedback() override { return feedback_; }
  float LaunchBonus() const override;
  void OnFinishLineCrossed(float seconds) override;
  void OnCrashed(bool scram) override;
  void OnLanded(float impactSpeed, bool high) override;
  void OnTutorialMidpoint() override { OnTutorialMidpointCrossed(); }
  void OnSlowDown(TutorialSlowDownTrigger& trigger) override;
  void SetControlHint(ControlHint hint) override;
  void Play(RideSound sound) override;
  void KickFieldOfView(float amount) override;
  void ShakeCamera() override;
  void TurnCamera(float duration, float pullback, float altitudeChange, float angleOffset) override;
  void ToggleInterface(bool feedback, bool pauseMenu, bool controlButton) override;
  void SetTemporaryFlag(std::string_view flag, bool on) override;

 private:
  Routine task_LoadAvatar();
  Routine task_Matchmaking();
  Routine task_Solo();
  Routine task_StartingPreparations();
  Routine task_ShowResultScreen();
  Routine task_TimeUp();
  static void HandTrickToBike();
  bool CanLaunch() const;
  void Launch();

  Ref<game::Bike> bike_;
  BikeVisual* visual_ = nullptr;  // lives as long as the scene
  PlayerFeedback feedback_;
  Routine resultRoutine_;
  bool visualInitialized_ = false;
  bool launchIntercept_ = false;  // the player has asked to go
};

}  // namespace game
