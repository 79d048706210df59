#pragma once

#include <array>

#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "game/ui/calls/menu_calls.h"
#include "game/widgets/models/touch_orbit.h"

namespace game {

// How a station of the menu is seen, and how far a finger may turn the view.
struct CameraSettings {
  FIELDS(CameraSettings, fov, yaw, pitch, distance, minDistance, maxDistance, allowZoom, cameraPitchLimits,
         cameraYawLimits, orbitTarget, worldSpaceUiCameraPosition)
  float fov = 50;
  float yaw = 0, pitch = 0, distance = 5;
  float minDistance = 1, maxDistance = 20;
  bool allowZoom = false;
  TouchOrbit::PitchLimits cameraPitchLimits;
  TouchOrbit::YawLimits cameraYawLimits;
  Ref<Object> orbitTarget;                 // what the camera looks at
  Ref<Object> worldSpaceUiCameraPosition;  // where the rig goes
};

// The cameras of the menu: one sees the 3D scene, the other what stands in 3D on the pages. Each tab has a
// station in the scene; the rig glides there, and a finger turns the view around what stands there. What the
// camera looks at is an object below the rig, so that pushing the rig pushes the view.
class MenuCameraController : public engine::Component, public MenuCameraScene {
 public:
  FIELDS(MenuCameraController, cameraMoveTime, animationCurve, cameraTransform, sceneCamera, uiCamera,
         touchOrbit, startPositionObjectId, orbitTargetObjectId)
  float cameraMoveTime = 0.5f;  // seconds
  engine::Curve animationCurve = engine::Curve::Linear({{0, 0}, {1, 1}});
  Ref<Object> cameraTransform;  // the rig
  Ref<Camera> sceneCamera, uiCamera;
  Ref<TouchOrbit> touchOrbit;
  std::string startPositionObjectId, orbitTargetObjectId;  // tags of SearchableSceneObjects

  static MenuCameraController* Instance() { return instance_.Get(); }
  engine::Object* CameraTransform() const { return cameraTransform.Get(); }
  engine::Camera* SceneCamera() const { return sceneCamera.Get(); }
  engine::Camera* UICamera() const { return uiCamera.Get(); }
  std::array<engine::Camera*, 2> Cameras() const { return {sceneCamera.Get(), uiCamera.Get()}; }
  bool CameraSceneVisible() const override { return cameraSceneVisible_; }
  void ShowCameraScene() override { SetSceneVisible(true); }
  void HideCameraScene() override { SetSceneVisible(false); }
  void MoveCamera(CameraSettings settings) { task_MoveCamera(settings); }

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  engine::Routine task_MoveCamera(CameraSettings settings);
  void SetSceneVisible(bool visible);

  static inline Ref<MenuCameraController> instance_;
  bool cameraSceneVisible_ = true;
};

}  // namespace game
