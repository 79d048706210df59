/*
 * Turns the latest BikeSnapshot into animator parameters, layer weights and inverse kinematics
 * fades for a rider. Initialize finds the animator, RiderIk and RiderAnimationEvents on the active
 * rider's skeleton; after that SetUpdateData stores new input and OnLateFrame runs the Tick
 * methods on it. These share flags such as airborne_, isScrubbing_, doingTrick_ and footIk_, so
 * their order in TickAnimation matters: a method placed before the one that sets a flag works with
 * the previous frame's value. While the bike is idle only letGo and three zeroed parameters are
 * written.
 */
#include "game/presentation/rider/rider_animations.h"

#include <cmath>
#include <stdexcept>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/render/renderer.h"
#include "game/foundation/scenes/slow_motion.h"
#include "game/presentation/rider/rider_animation_events.h"
#include "game/presentation/rider/rider_ik.h"
#include "game/race/camera/camera_driver.h"

namespace game {

COMPONENT(RiderAnimations);

namespace {

constexpr float kFullSpeed = 25;  // m/s at which shaking and flapping are strongest

bool NearZero(float value) { return std::abs(value) < 1e-6f; }
// The result isn't normalized: TickSlope and TurnHandlebar use its length to notice a direction
// that is nearly vertical.
Vec3 Flat(Vec3 v) { return {v.x, 0, v.z}; }

}  // namespace

void RiderAnimations::OnCreated() { InitializeRiderAnimator(); }

// Runs from OnCreated and again after each search for references. The animator stays off until
// Initialize has set the clips and found the remaining layers.
void RiderAnimations::InitializeRiderAnimator() {
  if (!riderAnimator_) return;
  riderAnimator_->SetEnabled(false);
  layerTricks_ = riderAnimator_->FindLayer("Tricks");
}

// Throws if the avatar set or its active rider is absent. The animator, events and IK may be null
// afterwards, so their users check them.
void RiderAnimations::QueryReferencesFromAvatarSet(bool fullQuality) {
  if (!avatarSet) throw std::invalid_argument("Avatar set cannot be null");
  avatarSet->gender = gender_;
  const AvatarSet::Subset* rider = avatarSet->GetActiveRiderSubset();
  if (!rider) throw std::invalid_argument("Cannot find active rider subset");
  Object& skeleton = rider->avatarInfo->object();
  riderAnimator_ = skeleton.Find<Animator>();
  events_ = skeleton.Find<RiderAnimationEvents>();
  ik_ = skeleton.Find<RiderIk>();
  if (events_) events_->SetFullQualityIk(fullQuality);
  if (ik_) {
    head_ = ik_->Head();
    // The same skeleton may come through here again, so the proxy is added only if it isn't there
    // yet.
    if (head_ && !head_->Find<FirstPersonHeadProxy>()) head_->Add<FirstPersonHeadProxy>();
    ik_->lookTarget = lookTarget;
    if (const AvatarSet::Subset* bike = avatarSet->FindSubset(AvatarSubsetType::Bike))
      ik_->HoldOnTo(bike->avatarInfo->object());
  }
  // Filled anew each time, so renderers of an earlier jersey are dropped. Without full quality the
  // list stays empty and FlapJersey has nothing to do.
  jersey_.clear();
  for (const CombineInfo::BoundTarget& bound : rider->avatarInfo->boundTargets())
    if (fullQuality && bound.target == CombineTargetType::RiderJersey)
      for (Renderer* renderer : bound.Renderers()) {
        renderer->OwnMaterial().SetKeyword("FLAPS", true);
        jersey_.push_back(renderer);
      }
  InitializeRiderAnimator();
}

void RiderAnimations::Initialize(AvatarSet::Gender gender, bool fullQuality) {
  gender_ = gender;
  QueryReferencesFromAvatarSet(fullQuality);
  // Makes the next TickAnimation only set the starting fades, also when a rider is initialized a
  // second time.
  firstFrame_ = isStopped_ = true;
  initialized_ = true;
  layerAcceleration_ = layerNoise_ = layerWeightShifting_ = 0;
  if (riderAnimator_) {
    SetFemaleAnimationOverrides();
    layerAcceleration_ = riderAnimator_->FindLayer("acceleration");
    layerNoise_ = riderAnimator_->FindLayer("noise");
    layerWeightShifting_ = riderAnimator_->FindLayer("weight shifting");
    riderAnimator_->SetEnabled(true);
  }
  MoveLookTarget();
}

void RiderAnimations::SetFemaleAnimationOverrides() {
  if (gender_ == AvatarSet::Gender::Female) riderAnimator_->SetReplacementClips(femaleAnimOverrideController);
}

void RiderAnimations::SetUpdateData(const BikeSnapshot& data, const SplineFollower::SplineReadout& handlebar,
                                    const SplineFollower::SplineReadout& ahead) {
  updateData_ = data;
  readoutHandlebar_ = handlebar;
  readoutLookTarget_ = ahead;
}

void RiderAnimations::JumpOntoBike() {
  if (riderAnimator_) riderAnimator_->SetTrigger("JumpOntoBike");
}

void RiderAnimations::OnLateFrame() {
  // The Tick methods use riderAnimator_ and rigTransform unchecked and rely on this test. The
  // events, IK and bike animator are tested where they are used.
  if (initialized_ && riderAnimator_ && rigTransform) TickAnimation();
}

void RiderAnimations::TickAnimation() {
  if (firstFrame_) {
    firstFrame_ = footIk_ = false;
    if (events_) {
      events_->FadeOutFootIK(0);
      events_->FadeInInertia(0.5f);
    }
    return;
  }
  Animator::StateInfo base = riderAnimator_->CurrentState();
  // Counts the state being blended to as well, so the limbs are let go from the start of a
  // transition into it.
  auto playing = [&base](std::string_view state) { return base.name == state || base.next == state; };
  if (ik_) ik_->letGo = doingTrick_ || playing("Mount") || playing("Helmet");
  if (updateData_.idle) {
    // Lets TickStance see a change from standing to riding at the first speed of 0.1 or more after
    // idling.
    isStopped_ = true;
    for (const char* parameter : {"Stance", "Turn", "Slope"}) riderAnimator_->SetFloat(parameter, 0);
    return;
  }
  float speed = updateData_.linearVelocity.Length();
  // TickStance comes before TickSlope, which needs a fresh isStopped_. TickSlope and TickThrottle
  // still see last frame's airborne_, while TickLayers, further down, gets this frame's value.
  TickStance(speed);
  TickSlope();
  TickThrottle(speed);
  TickScrub();
  TickAir();
  TickCorner();
  MoveLookTarget();
  if (!doingTrick_ && !isScrubbing_) TurnHandlebar();
  TickTrick();
  TickLayers(speed);
  FlapJersey(speed);
}

void RiderAnimations::TickStance(float speed) {
  float wave = std::sin(static_cast<float>(Time::now));
  // Subtracting 0.5 lets the noise push both ways: at weight 2 a noise of 0.75 adds 0.5 to the
  // speed.
  riderAnimator_->SetFloat("Stance", speed + (PerlinNoise(wave, wave) - 0.5f) * ridingStanceNoiseWeight);
  bool stopped = speed < 0.1f;
  if (stopped == isStopped_) return;
  isStopped_ = stopped;
  // Only clears the flag, so that TickSlope fades the feet in again once the bike moves.
  if (stopped) footIk_ = false;
  if (events_) events_->FadeInAimIK(0.5f);
}

void RiderAnimations::TickSlope() {
  Vec3 forward = rigTransform->Forward(), level = Flat(forward);
  // A level part of 0.1 or less means the bike points within about 6 degrees of straight up or
  // down. Its level direction is then unreliable, so Slope and AirStance keep their last values.
  if (level.LengthSquared() <= 0.01f) {
    if (footIk_ && events_) events_->FadeOutFootIK(0.5f);
    footIk_ = false;
    return;
  }
  if (!footIk_ && !isStopped_ && !doingTrick_ && !airborne_ && !cornerEngaged_) {
    if (events_) events_->FadeInFootIK(0.5f);
    footIk_ = true;
  }
  // Rounding can bring the dot product slightly above 1, where acos gives NaN; the clamp prevents
  // that. A NaN already in the direction passes through the clamp and is caught below.
  float angle = std::acos(std::clamp(Dot(level.Normalized(), forward), -1.0f, 1.0f)) * kDegrees;
  if (std::isnan(angle))
    throw std::logic_error("Angle is NaN, bike forward is (" + PrintText(forward) + ") bikeGround is " +
                           PrintText(level.Normalized()));
  // Nose down is negative, and both ways end at 50 degrees.
  float slope = std::clamp(forward.y < 0 ? -angle : angle, -SLOPE_RANGE, SLOPE_RANGE);
  float wave = std::sin(static_cast<float>(Time::now) + 42);
  float target = slope + (PerlinNoise(wave, wave) - 0.5f) * ridingStanceNoiseWeight;
  // Goes half of the remaining way each frame: from 0 towards 20 it gives 10, 15, 17.5.
  riderAnimator_->SetFloat("Slope", LerpUnclamped(target, riderAnimator_->GetFloat("Slope"), 0.5f));
  // Uses the slope without noise or smoothing. A slope of 30 gives 0, 50 gives 0.5, and -10 or
  // less gives -1.
  riderAnimator_->SetFloat("AirStance",
                           std::clamp((slope - AIR_ANGLE_OFFSET) * AIR_ANGLE_MULTIPLIER, -1.0f, 1.0f));
}

void RiderAnimations::TickThrottle(float speed) {
  bool engaged = updateData_.throttleEngaged;
  riderAnimator_->SetBool("ThrottleEngaged", engaged);
  // Fires only in the frame the throttle opens. throttleWasEngaged_ is updated even if another
  // condition blocks the trigger, so a throttle held through a landing doesn't fire it late.
  if (engaged && !throttleWasEngaged_ && !airborne_ && !isScrubbing_ && !inTrickState_ &&
      !SlowMotionUtil::IsSlowed() && NearZero(updateData_.leanAmount) && speed > 0.1f)
    riderAnimator_->SetTrigger("Accelerate");
  throttleWasEngaged_ = engaged;
}

void RiderAnimations::TickScrub() {
  isScrubbing_ = updateData_.scrubEngaged;
  float progress = isScrubbing_ ? updateData_.scrubProgress : 0;
  // Rider and bike get the same values in the same frame, which keeps their scrub movements
  // together.
  for (Animator* animator : {riderAnimator_.Get(), bikeAnimator.Get()}) {
    if (!animator) continue;
    animator->SetBool("Scrub", isScrubbing_);
    animator->SetFloat("scrubProgress", progress);
  }
  if (isScrubbing_ != wasScrubbing_ && events_)
    isScrubbing_ ? events_->FadeOutAimIK(0.1f) : events_->FadeInAimIK(0.1f);
  wasScrubbing_ = isScrubbing_;
}

void RiderAnimations::TickAir() {
  const BikeSnapshot& bike = updateData_;
  if (bike.frontWheelAirborne && bike.rearWheelAirborne) airborne_ = true;
  if (airborne_) {
    // Both wheels must be below 0.2 to end the flight, so one wheel touching down isn't a landing
    // yet. A hop with both wheels lower than that is ended in the frame it began.
    if (bike.frontWheelAltitude < 0.2f && bike.rearWheelAltitude < 0.2f) {
      airborne_ = false;
      if (events_) events_->FadeOutInertiaImpulse(1.5f);
    } else {
      aboutToLand_ = bike.frontWheelAltitude < 2 || bike.rearWheelAltitude < 2;
    }
  }
  riderAnimator_->SetBool("Airborne", airborne_);
  riderAnimator_->SetBool("AirControlEngaged", bike.airControlEngaged);
  riderAnimator_->SetBool("AboutToLand", aboutToLand_);
  if (bike.airControlEngaged) {
    // Takes one second to fill and, at 1.5 times the rate, two thirds of a second to empty. The
    // frame that reaches 0 still writes the curve's start value; later frames return early.
    airTimer_ = Clamp01(airTimer_ + Time::delta);
  } else if (airTimer_ > 0) {
    airTimer_ = Clamp01(airTimer_ - 1.5f * Time::delta);
  } else {
    return;
  }
  riderAnimator_->SetFloat("AirControlAmount", airControlCurve.Evaluate(airTimer_));
}

void RiderAnimations::TickCorner() {
  // A leanAmount of 10 gives a Turn of 12 and rolls the rig by -30 degrees.
  float turn = std::clamp(updateData_.leanAmount * LEAN_TO_TURN_FACTOR, -TURN_RANGE, TURN_RANGE);
  riderAnimator_->SetFloat("Turn", turn);
  // The visual sets the rig's rotation afresh every frame, so this doesn't add up.
  rigTransform->SetLocalRotation(rigTransform->LocalRotation() *
                                 Quat::AngleAxis(turn * -2.5f, Vec3::Forward()));
  if (updateData_.cornerBoostable == cornerEngaged_) return;
  cornerEngaged_ = updateData_.cornerBoostable;
  // Set together with the fade, so that TickSlope doesn't start the same fade again.
  footIk_ = !cornerEngaged_;
  if (events_) cornerEngaged_ ? events_->FadeOutFootIK(0.5f) : events_->FadeInFootIK(0.5f);
}

void RiderAnimations::TurnHandlebar() {
  if (!frontHandlebarBone) return;
  Vec3 ahead = Flat(rigTransform->Forward()), along = Flat(readoutHandlebar_.direction);
  // Compares headings only, seen from above. If either direction has no level part there is no
  // heading, and the bar is set straight.
  float angle = ahead.Length() * along.Length() < 1e-15f ? 0 : SignedAngle(ahead, along, rigTransform->Up());
  Vec3 angles = frontHandlebarBone->LocalRotation().EulerAngles();
  frontHandlebarBone->SetLocalRotation(Quat::Euler(angles.x, angle, angles.z));
}

void RiderAnimations::TickTrick() {
  int trick = updateData_.trick;
  // A trick starts when its id changes to one above 0, so repeating the same trick needs another
  // id in between.
  if (riderAnimator_->GetInt("TrickId") != trick) {
    riderAnimator_->SetInt("TrickId", trick);
    if (trick > 0) {
      riderAnimator_->SetTrigger("Trick");
      doingTrick_ = true;
    }
  }
  if (bikeAnimator && bikeAnimator->GetInt("TrickId") != trick) {
    bikeAnimator->SetInt("TrickId", trick);
    if (trick > 0) {
      inTrickState_ = false;
      bikeAnimator->SetTrigger("Trick");
    }
  }
  if (doingTrick_) {
    Animator::StateInfo state = riderAnimator_->CurrentState(layerTricks_);
    // Works in two steps, because the trick layer may still show a finished state, with a time of
    // 1 or more, just after the trigger. First it waits for a state that is running, then for that
    // one to end outside a transition.
    if (!inTrickState_) {
      inTrickState_ = state.normalizedTime < 1;
    } else if (state.normalizedTime >= 1 && !state.inTransition) {
      doingTrick_ = inTrickState_ = false;
    }
  }
}

void RiderAnimations::SetLayer(int layer, float weight) {
  if (layer >= 0) riderAnimator_->SetLayerWeight(layer, weight);
}

void RiderAnimations::TickLayers(float speed) {
  bool shaken = speed > NOISE_THRESHOLD_SPEED && !airborne_;
  // At 12.5 m/s the weight is 0.15, and from 25 m/s on it stays at 0.3.
  SetLayer(layerNoise_, shaken ? std::min(speed / kFullSpeed, 1.0f) * 0.3f : 0);
  bool busy = updateData_.leanAmount > 0.1f || isScrubbing_;
  // Has to follow the call above, whose weight it replaces.
  if (busy) SetLayer(layerNoise_, 0);
  SetLayer(layerAcceleration_, busy ? 0 : 1);
  SetLayer(layerWeightShifting_, busy ? 0 : riderRandomMovementWeight);
}

void RiderAnimations::FlapJersey(float speed) {
  // The sine is held between 0.5 and 1, so the wind swells but never dies while riding: at 12.5
  // m/s it moves between 0.25 and 0.5.
  float wind =
      std::min(speed / kFullSpeed, 1.0f) * std::clamp(std::sin(static_cast<float>(Time::now)), 0.5f, 1.0f);
  for (const Ref<Renderer>& jersey : jersey_)
    if (jersey) jersey->OwnMaterial().Set("_Amount", jerseyFlapCurve.Evaluate(wind));
}

void RiderAnimations::MoveLookTarget() {
  if (!readoutLookTarget_.Valid() || !lookTarget) return;
  Vec3 target = readoutLookTarget_.point + Vec3::Up() * lookTargetOffsetUp;
  // The 0.2 is the share of the old place that is kept: a target 10 m away is 2 m away after one
  // frame and 0.4 m after two.
  Vec3 place = Lerp(target, lookTarget->Position(), 0.2f);
  if (head_) {
    float height = head_->Position().y;
    // Keeps the height within maxUpLook above and maxDownLook below the head, so steep track ahead
    // doesn't bend the neck too far.
    place.y = std::max(std::min(place.y, height + maxUpLook), height - maxDownLook);
  }
  lookTarget->SetPosition(place);
}

}  // namespace game
