#pragma once

#include "engine/core/routine.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/ragdoll/ragdoll_bike.h"
#include "game/presentation/ragdoll/ragdoll_rider.h"

namespace game {

// The same bike and rider once more, limp and hidden: a crash shows them in place of the riding ones and lets
// them tumble.
class RagdollController : public Component {
 public:
  FIELDS(RagdollController, ragdollBike, ragdollRiderMale, ragDollRiderFemale)
  Ref<RagdollBike> ragdollBike;
  Ref<RagdollRider> ragdollRiderMale, ragDollRiderFemale;
  AvatarSet::Gender gender = AvatarSet::Gender::Undefined;
  int skinTone = -1;

  void StreamContent(AvatarAssembly bikeAssembly, AvatarAssembly riderAssembly);
  bool Initialized() const { return initialized_; }
  AvatarSet* GetAvatarSet() const { return object().Find<AvatarSet>(); }
  const std::vector<Ref<Renderer>>& Renderers() const { return renderers_; }  // none until it is initialized
  void SetHidden(bool hidden);
  // For the local player the camera goes on with the ragdoll's bike.
  void Launch(Vec3 bikeVelocity, ICameraDriver* bikeCameraDriver, bool isLocalPlayer);
  void Sleep();

 private:
  Routine task_Stream(AvatarAssembly bikeAssembly, AvatarAssembly riderAssembly);

  Ref<RagdollRider> ragdollRider_;
  std::vector<Ref<Renderer>> renderers_;
  bool initialized_ = false;
};

}  // namespace game
