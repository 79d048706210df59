#pragma once

#include "engine/animation/animator.h"
#include "engine/math/curve.h"
#include "game/data/races/bike_snapshot.h"
#include "game/frame_order.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/race/track/spline_follower.h"

namespace engine {
class Material;
}

namespace game {

class RiderAnimationEvents;
class RiderIk;

// Makes an assembled rider ride: reads the bike's snapshot each frame and turns it into parameters of the
// rider's and the bike's animator, leans the rig into corners, turns the handlebar along the track and moves
// what the rider looks at.
class RiderAnimations : public Component {
 public:
  static constexpr int kOrder = FrameOrder::Poses;
  static constexpr float NOISE_THRESHOLD_SPEED = 5, TURN_RANGE = 45, SLOPE_RANGE = 50,
                         LEAN_TO_TURN_FACTOR = 1.2f;
  static constexpr float AIR_ANGLE_MULTIPLIER = 0.025f, AIR_ANGLE_OFFSET = 30;

  FIELDS(RiderAnimations, rigTransform, avatarSet, femaleAnimOverrideController, bikeAnimator,
         riderRandomMovementWeight, ridingStanceNoiseWeight, airControlCurve, lookTarget, lookTargetOffsetUp,
         maxUpLook, maxDownLook, lookTargetOffsetForward, frontHandlebarBone, jerseyFlapCurve)
  Ref<Object> rigTransform;  // leans with the bike
  Ref<AvatarSet> avatarSet;
  std::string femaleAnimOverrideController;  // movements of the same names for women
  Ref<Animator> bikeAnimator;
  float riderRandomMovementWeight = 0.5f, ridingStanceNoiseWeight = 2;
  Curve airControlCurve = Curve::Linear({{0, 0}, {0.25f, 1}, {1, 1}});
  Ref<Object> lookTarget;
  float lookTargetOffsetUp = 3, maxUpLook = 5, maxDownLook = 5;  // metres
  Vec3 lookTargetOffsetForward{10, 0, 0};                        // in track space
  Ref<Object> frontHandlebarBone;
  Curve jerseyFlapCurve = Curve::Linear({{0, 0}, {1, 1}});

  // Once all parts are there. `fullQuality` corrects the pose by inverse kinematics.
  void Initialize(AvatarSet::Gender gender, bool fullQuality);
  bool initialized() const { return initialized_; }
  // From the visual, every frame: the bike's state, and the track under the bike and
  // `lookTargetOffsetForward` ahead.
  void SetUpdateData(const BikeSnapshot& data, const SplineFollower::SplineReadout& handlebar,
                     const SplineFollower::SplineReadout& ahead);
  void JumpOntoBike();  // the rider gets on, in place of standing there already

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  void QueryReferencesFromAvatarSet(bool fullQuality);
  void InitializeRiderAnimator();
  void SetFemaleAnimationOverrides();
  void TickAnimation();
  void TickStance(float speed);
  void TickSlope();
  void TickThrottle(float speed);
  void TickScrub();
  void TickAir();
  void TickCorner();
  void TurnHandlebar();
  void TickTrick();
  void TickLayers(float speed);
  void FlapJersey(float speed);
  void MoveLookTarget();
  void SetLayer(int layer, float weight);

  BikeSnapshot updateData_;
  SplineFollower::SplineReadout readoutLookTarget_, readoutHandlebar_;
  AvatarSet::Gender gender_ = AvatarSet::Gender::Undefined;
  Ref<RiderAnimationEvents> events_;
  Ref<RiderIk> ik_;
  Ref<Animator> riderAnimator_;
  Ref<Object> head_;
  std::vector<Ref<Renderer>> jersey_;  // its fine and its coarse shape
  int layerAcceleration_ = 0, layerNoise_ = 0, layerWeightShifting_ = 0, layerTricks_ = 0;

  bool initialized_ = false, firstFrame_ = true, isStopped_ = true;
  bool airborne_ = false, aboutToLand_ = false, throttleWasEngaged_ = false;
  bool doingTrick_ = false, inTrickState_ = false, cornerEngaged_ = false;
  bool isScrubbing_ = false, wasScrubbing_ = false, footIk_ = false;
  float airTimer_ = 0;
};

}  // namespace game
