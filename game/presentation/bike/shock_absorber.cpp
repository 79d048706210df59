/*
 * Turns and stretches the part whenever the swing arm's rotation changes, with its top eye held in
 * place.
 */
#include "game/presentation/bike/shock_absorber.h"

namespace game {

COMPONENT(ShockAbsorber);

namespace {

const Quat kExtended = Quat::Euler(0, 90, 0);  // the swing arm's joint in the bikes' skeleton

}  // namespace

void ShockAbsorber::OnCreated() { swung_ = kExtended; }

void ShockAbsorber::OnLateFrame() {
  if (!swingArm_) {
    Object* slot = object().Parent();
    Object* bike = slot ? slot->Parent() : nullptr;
    swingArm_ = bike ? bike->Child("SwingArm") : nullptr;
    if (!swingArm_) return;
  }
  Quat swung = swingArm_->LocalRotation();
  if (swung == swung_) return;
  swung_ = swung;
  Vec3 pivot = swingArm_->LocalPosition();
  // From the top eye to the foot, carried round the arm's pivot by the turn since kExtended. At
  // kExtended itself this is foot - top, so the size is 1.
  Vec3 line = pivot + swung * kExtended.Inverse() * (foot - pivot) - top;
  Quat turn = Quat::FromTo(foot - top, line);
  Vec3 size{1, line.Length() / (top - foot).Length(), 1};
  object().SetLocalPose(top - turn * Vec3{top.x, top.y * size.y, top.z}, turn);
  object().SetLocalScale(size);
}

}  // namespace game
