/*
 * Waits for the race to load, finds the camera below its object, and from then on copies the
 * followed camera's pose, scale, field of view and mask in each late frame.
 */
#include "game/race/camera/ui_camera.h"

#include "engine/core/object.h"
#include "game/race/camera/game_camera.h"
#include "game/race/race_setup.h"

namespace game {

COMPONENT(UICamera);

Routine UICamera::task_Initialize() {
  // Until this wait ends there is no camera, and OnLateFrame returns at once.
  co_await Until(GameSessionSetup::AllLoaded);
  cameraComponent_ = object().FindInChildren<engine::Camera>(true);
  if (cameraComponent_) defaultCullingMask_ = cameraComponent_->Mask();
}

void UICamera::OnLateFrame() {
  if (!cameraComponent_) return;
  // Pages that cover the scene switch its camera off, and what this one draws belongs to it.
  const GameCamera* game = GameCamera::Instance();
  cameraComponent_->SetEnabled(followOtherCamera_ && game && game->sceneCamera->enabled());
  // The own mask comes back here, since following overwrites it.
  if (!followOtherCamera_) return cameraComponent_->SetMask(defaultCullingMask_);
  Object &own = cameraComponent_->object(), &other = followOtherCamera_->object();
  own.SetPose(other.Position(), other.Rotation());
  own.SetLocalScale(other.LocalScale());
  cameraComponent_->fieldOfView = followOtherCamera_->fieldOfView;
  cameraComponent_->SetMask(followOtherCamera_->Mask());
}

}  // namespace game
