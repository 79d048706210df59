#include "game/race/camera/ui_camera.h"

#include "engine/core/object.h"
#include "game/race/race_setup.h"

namespace game {

COMPONENT(UICamera);

void UICamera::OnCreated() {
  if (!instance_) instance_ = this;
}

Routine UICamera::task_Initialize() {
  co_await Until(GameSessionSetup::AllLoaded);
  cameraComponent_ = object().FindInChildren<engine::Camera>(true);
  if (cameraComponent_) defaultCullingMask_ = cameraComponent_->Mask();
}

void UICamera::OnFrame() {
  if (!cameraComponent_) return;
  bool follows = static_cast<bool>(followOtherCamera_);
  if (follows != following_) cameraComponent_->SetEnabled(follows);
  following_ = follows;
  if (!follows) return cameraComponent_->SetMask(defaultCullingMask_);
  Object &own = cameraComponent_->object(), &other = followOtherCamera_->object();
  own.SetPose(other.Position(), other.Rotation());
  own.SetLocalScale(other.LocalScale());
  cameraComponent_->fieldOfView = followOtherCamera_->fieldOfView;
  cameraComponent_->SetMask(followOtherCamera_->Mask());
}

}  // namespace game
