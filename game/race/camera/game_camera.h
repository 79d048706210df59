#pragma once

#include <string>
#include <vector>

#include "engine/core/layers.h"
#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "game/frame_order.h"
#include "game/race/camera/camera_driver.h"
#include "game/race/camera/camera_view_chase.h"
#include "game/race/camera/camera_view_first_person.h"
#include "game/race/camera/camera_view_trick.h"
#include "game/race/camera/curve_analyzer.h"
#include "game/race/controls.h"
#include "game/race/track/spline_follower.h"

namespace game {

// Where the chase camera stands in a level.
struct CamSetting {
  FIELDS(CamSetting, lookAhead, lookdown, angle, altitude, distance, fov)
  float lookAhead = 8;    // metres before the bike that it looks at
  float lookdown = 1.2f;  // and how far below its own height
  float angle = 8;        // degrees round the bike
  float altitude = 1.6f;  // above it
  float distance = 5.5f;  // behind it
  float fov = 50;
};

// Levels that want the camera elsewhere than most.
struct LevelCamSetting {
  FIELDS(LevelCamSetting, scenes, setting)
  std::vector<std::string> scenes;
  CamSetting setting;
};

// A short jolt up and down.
struct ShakeEffect {
  FIELDS(ShakeEffect, shakeCurve, shakeAmplitude, shakeDuration)
  Curve shakeCurve;
  float shakeAmplitude = 0.25f, shakeDuration = 0.45f;
  float timer = 0;
  void Apply() { timer = std::abs(shakeAmplitude) > 0.01f ? shakeDuration : 0; }
  void Tick();
  float CurrentOffset() const;
};

// The camera of a race. It follows the bike through several views and blends them by what is going on.
class GameCamera : public Only<GameCamera>, public IControlListener {
 public:
  FIELDS(GameCamera, sceneCamera, worldSpaceHudCamera, cameraSetting, levelSettings, curveAnalyzer,
         shakeEffect, fovEffectCurve, fovEffectCurveHeadCam, startCameraBlendCurve)
  Ref<Camera> sceneCamera;
  Ref<Camera> worldSpaceHudCamera;  // draws the layer "HUD3D" over everything else, while it is on
  CamSetting cameraSetting;
  std::vector<LevelCamSetting> levelSettings;
  CurveAnalyzer curveAnalyzer;
  ShakeEffect shakeEffect;
  Curve fovEffectCurve, fovEffectCurveHeadCam, startCameraBlendCurve;

  static GameCamera* Instance() { return instance_.Get(); }
  static void FovEffect(float amount);  // a kick that widens the view for two seconds
  static void ApplyShake();
  static void ToggleWSHudCamera(bool on);
  static void OnPauseMenuClosed();

  void BeginTurnTransition(float duration, float pullback, float altitudeChange, float angleOffset) {
    curveAnalyzer.BeginTurnTransition(duration, pullback, altitudeChange, angleOffset);
  }
  void SetDriver(ICameraDriver* driver) { driver_ = driver; }
  ICameraDriver* Driver() const { return driver_.Get(); }
  // Copies a menu's camera while no bike leads. None: back to the race.
  void FollowOtherCamera(Camera* other);

  // --- for the views
  bool ControlDown() const { return controlDown_; }
  bool FirstFrame() const { return firstFrame_; }
  bool HasFovEffect() const { return fovRoutine_.Running(); }
  float FovMultiplier() const { return fovMultiplier_; }
  Vec3 BikeWorldPosition() const { return worldPosition_; }
  Vec3 TrackForward() const { return worldForward_; }  // no view asks for it
  float InitialFov() const { return cameraSetting.fov; }
  // The world's place for one of track space, `altitude` above the road.
  Vec3 ResolveSplinePoint(Vec3 trackSpacePosition, float altitude) const;
  static float GetTerrainY(Vec3 worldPoint);  // -1000 beside the road
  bool UseCinematicTricks() const { return cinematicTricks_; }

  void OnStarted() override;
  void OnLateFrame() override;
  void OnDestroyed() override { Controls::UnregisterListener(*this); }
  static constexpr int kOrder = FrameOrder::Cameras;

  void OnTouchDown(Vec2) override { controlDown_ = true; }
  void OnTouchUp(Vec2) override { controlDown_ = false; }

 private:
  using CameraOutput = CameraViewBase::CameraOutput;

  void ReadSettings();
  void TakeLevelSetting();
  void CalculateWorldPosition(Vec3 trackSpacePosition);
  float RoadHeight(Vec3 trackSpacePosition) const;
  void SetFov(float degrees);
  CameraOutput ThirdPerson();
  CameraOutput FirstPerson();
  Routine FovEffect_Impl(float duration, float amount);

  Ref<ICameraDriver> driver_;
  Ref<Camera> followOtherCamera_;
  bool firstFrame_ = true, controlDown_ = false;
  Routine fovRoutine_;
  float fovMultiplier_ = 1;
  bool headCam_ = false, cinematicTricks_ = false, hasStartMinigame_ = false;
  float raceTime_ = 0, startMinigameTime_ = 0;
  float defaultFov_ = 45;
  uint32_t defaultCullingMask_ = ~0u;
  const uint32_t layerMask_TrackSpace_ = Layers::Mask("Road|Obstacles");
  Vec3 worldPosition_, worldForward_ = Vec3::Forward();

  CameraViewChase cameraViewChase_{*this};
  CameraViewFirstPerson cameraViewFirstPerson_{*this};
  CameraViewGoal cameraViewGoal_{*this};
  CameraViewStart cameraViewStart_{*this};
  CameraViewStartMinigame cameraViewStartMinigame_{*this};
  CameraViewTrick cameraViewTrick_{*this};
};

}  // namespace game
