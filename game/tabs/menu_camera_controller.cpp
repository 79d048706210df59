/*
 * Puts the camera rig of the menu at its start pose and glides it to the stations that MoveCamera
 * is given. The rig, the look target below it and the touch orbit have to move together, so
 * task_MoveCamera sets all three in motion and does nothing if one of them is absent.
 */
#include "game/tabs/menu_camera_controller.h"

#include <cmath>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/foundation/scenes/scene_components.h"
#include "game/presentation/weather/sky.h"

namespace game {

COMPONENT(MenuCameraController);

void MenuCameraController::OnCreated() {
  // The first controller stays, and a second one destroys its own object. The check in OnDestroyed
  // keeps that second one from taking the sky away from the first.
  if (instance_) return object().Destroy();
  instance_ = this;
}

void MenuCameraController::OnStarted() {
  if (startPositionObjectId.empty()) return;
  const Object* start = SearchableSceneObject::Find(startPositionObjectId);
  if (start && cameraTransform) cameraTransform->SetPose(start->Position(), start->Rotation());
  if (touchOrbit) {
    touchOrbit->SetLookTarget(SearchableSceneObject::Find(orbitTargetObjectId));
    Vec3 turn = start ? start->Rotation().EulerAngles() : Vec3();
    // The remainder brings the pitch into the range from -180 to 180: an angle of 350 becomes -10.
    touchOrbit->SetNewValues({turn.y, std::remainder(turn.x, 360.0f)}, touchOrbit->distance, 0);
  }
  Sky::FollowTarget(&object());
}

void MenuCameraController::OnDestroyed() {
  if (instance_ == this) Sky::FollowTarget(nullptr);
}

void MenuCameraController::SetSceneVisible(bool visible) {
  cameraSceneVisible_ = visible;
  if (sceneCamera) sceneCamera->SetEnabled(visible);
}

// A move that is under way goes on beside this one; the newer one ends last.
Routine MenuCameraController::task_MoveCamera(CameraSettings settings) {
  if (!cameraTransform || !touchOrbit || !touchOrbit->lookTarget || !settings.orbitTarget ||
      !settings.worldSpaceUiCameraPosition)
    co_return;
  Object &rig = *cameraTransform, &lookTarget = *touchOrbit->lookTarget;
  const Vec3 rigStart = rig.Position(), rigEnd = settings.worldSpaceUiCameraPosition->Position();
  const Quat turnStart = rig.Rotation(), turnEnd = settings.worldSpaceUiCameraPosition->Rotation();
  const Vec3 lookStart = lookTarget.Position(), lookEnd = settings.orbitTarget->Position();

  // Limits, zoom and field of view change at once, while the rig and the look target take
  // cameraMoveTime to arrive.
  touchOrbit->pitchLimits = settings.cameraPitchLimits;
  touchOrbit->yawLimits = settings.cameraYawLimits;
  touchOrbit->allowZoom = settings.allowZoom;
  touchOrbit->minDistance = settings.minDistance;
  touchOrbit->maxDistance = settings.maxDistance;
  touchOrbit->ResetMovement();
  touchOrbit->SetNewValues({settings.yaw, settings.pitch}, settings.distance, cameraMoveTime);
  if (sceneCamera) sceneCamera->fieldOfView = settings.fov;

  for (float t = 0; t < cameraMoveTime; t += Time::delta) {
    float part = Clamp01(animationCurve.Evaluate(t / cameraMoveTime));
    rig.SetPose(Lerp(rigStart, rigEnd, part), Nlerp(turnStart, turnEnd, part));
    // The look target hangs below the rig, so it is placed after it; in the other order the rig
    // would carry it off its path.
    lookTarget.SetPosition(Lerp(lookStart, lookEnd, part));
    co_await EndOfFrame();
  }
  // The loop ends without a step at the full time, so the exact end is set here. With a
  // cameraMoveTime of 0 this is the whole move, and nothing is divided by 0.
  rig.SetPose(rigEnd, turnEnd);
  lookTarget.SetPosition(lookEnd);
}

}  // namespace game
