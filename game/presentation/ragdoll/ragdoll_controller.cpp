/*
 * Prepares a hidden double of bike and rider and sets it tumbling on a crash. StreamContent
 * dresses the double and picks the ragdoll for the gender; once the parts are there, the renderers
 * are collected and hidden. Launch and Sleep then drive rider and bike together and move the
 * camera to the ragdoll and back.
 */
#include "game/presentation/ragdoll/ragdoll_controller.h"

#include "engine/render/renderer.h"
#include "game/race/camera/game_camera.h"
#include "game/race/player_session.h"

namespace game {

COMPONENT(RagdollController);

void RagdollController::StreamContent(AvatarAssembly bikeAssembly, AvatarAssembly riderAssembly) {
  task_Stream(std::move(bikeAssembly), std::move(riderAssembly));
}

Routine RagdollController::task_Stream(AvatarAssembly bikeAssembly, AvatarAssembly riderAssembly) {
  AvatarSet* set = GetAvatarSet();
  set->AssignAvatarAssembly(AvatarSubsetType::Bike, &bikeAssembly, -1);
  set->DressRider(gender, riderAssembly, skinTone);
  set->StreamAll();
  // Anything but Male takes the female ragdoll, Undefined included, so gender has to be set before
  // StreamContent.
  ragdollRider_ = gender == AvatarSet::Gender::Male ? ragdollRiderMale : ragDollRiderFemale;
  co_await Streamed(set);
  initialized_ = true;
  // The renderers are listed only after streaming, so SetHidden has nothing to switch before this
  // point.
  for (Renderer* renderer : set->Renderers()) renderers_.push_back(renderer);
  SetHidden(true);
}

void RagdollController::SetHidden(bool hidden) {
  for (const Ref<Renderer>& renderer : renderers_)
    if (renderer) renderer->SetEnabled(!hidden);
}

void RagdollController::Launch(Vec3 bikeVelocity, ICameraDriver* bikeCameraDriver, bool isLocalPlayer) {
  // Keeps the track position of the crash, which the ragdoll's bike reports from then on as camera
  // driver.
  if (bikeCameraDriver && ragdollBike) ragdollBike->trackPositionOnCrash = bikeCameraDriver->PositionTrack();
  if (ragdollRider_) ragdollRider_->Launch(bikeVelocity);
  if (!ragdollBike) return;
  ragdollBike->Launch(bikeVelocity);
  // Behind the finish it has left the bike already, for the podium.
  if (isLocalPlayer && bikeCameraDriver && GameCamera::Instance())
    GameCamera::Instance()->SetDriver(ragdollBike.Get());
}

void RagdollController::Sleep() {
  if (ragdollRider_) ragdollRider_->Sleep();
  if (ragdollBike) ragdollBike->Sleep();
  PlayerSession::SetCameraDriver();
}

}  // namespace game
