#pragma once

#include <array>

#include "engine/core/component.h"
#include "engine/core/object.h"
#include "game/frame_order.h"

namespace game {

class AvatarSet;

// Corrects the animated pose of a rider so that hands hold the grips and boots stand on the pegs, the head
// looks where it should, and the body lags a little behind the bike. Each correction has a weight;
// RiderAnimationEvents fades them.
class RiderIk : public Component {
 public:
  FIELDS(RiderIk, lookTarget, hipEffector)
  static constexpr int kOrder = FrameOrder::Limbs;
  enum Limb { HandRight, HandLeft, FootRight, FootLeft, LimbCount };

  // Takes the bike's grips and pegs as the places to hold on to.
  void HoldOnTo(Object& bike);

  float ikWeight = 1;  // of hands and feet together
  int iterations = 1;  // of moving the hips so that all limbs reach; 0 = only the limbs bend
  std::array<float, LimbCount> positionWeight{1, 1, 1, 1}, rotationWeight{1, 1, 1, 1};
  // In tricks and while mounting a limb is only led where the movement itself brings it near its place.
  bool letGo = false;

  Ref<Object> lookTarget;
  Ref<Object> hipEffector;  // the hips are moved as far as it is from the skeleton's origin
  float aimWeight = 0;
  float inertiaWeight = 0;
  float twistWeight = 1;  // how much of a hand's turn the forearm shares

  Object* Effector(Limb limb) const { return limbs_[limb].effector.Get(); }
  Object* End(Limb limb) const { return limbs_[limb].end.Get(); }  // the hand or foot itself
  Object* Head() const { return head_.Get(); }

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  struct Chain {
    Ref<Object> upper, lower, end, effector;
    float length = 0;
  };
  float Weight(Limb limb) const;
  Vec3 Missing(Limb limb) const;
  void FollowHipEffector();
  void LagBehind();
  void LookAtTarget();
  void LeanIntoReach();
  void Solve(Limb limb);

  std::array<Chain, LimbCount> limbs_;
  Ref<Object> hips_, chest_, neck_, head_;
  Vec3 follower_, followerVelocity_;
  bool following_ = false;
};

}  // namespace game
