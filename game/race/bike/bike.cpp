/*
 * Takes the bike through its states and runs its physics step: it keeps the old snapshot, updates
 * both wheels, checks for a fall, a wreck or a pending kill, and while the race is on applies
 * throttle, brake, flight, landing, cornering and special moves in a fixed order.
 * InitializeSimulation sets the rig on the road and holds it still until Launch frees it. The race
 * clock and the ghost recording advance only in running steps, so both stop at the goal. Other
 * methods read the three bodies, move them together, or pack their state into snapshots for
 * display and recording.
 */
#include "game/race/bike/bike.h"

#include "engine/math/angles.h"
#include "engine/physics/rigid_body.h"
#include "game/race/bike/bike_wheel.h"
#include "game/race/bike/ghost_recorder.h"
#include "game/race/bike/physics_helpers.h"
#include "game/race/track/riding_triggers.h"

namespace game {

COMPONENT(Bike);

namespace {

// The host of a bike until it gets its own.
class Nobody : public BikeHost {
  Vec3 StartPosition(const Object*) const override { return {}; }
};
// One instance serves each bike without a host, so it must keep no state of its own.
Nobody nobody;

}  // namespace

// The host is overwritten here, so SetHost has to come after creation. The offsets are differences
// in world space, which InitializeSimulation turns by the slope of the start; they fit only if the
// root stands unrotated now.
void Bike::OnCreated() {
  host_ = &nobody;
  frontWheel->Attach(*this);
  rearWheel->Attach(*this);
  SetKinematic(true);
  Vec3 root = object().Position();
  bodyDelta_ = bikeBody->object().Position() - root;
  frontWheelDelta_ = frontWheel->object().Position() - root;
  rearWheelDelta_ = rearWheel->object().Position() - root;
  wheelbase_ = Distance(frontWheelDelta_, rearWheelDelta_);
}

void Bike::InitializeSimulation(const Object* startpointTransform) {
  GhostRecorder::Initialize();
  SetSystemVelocity({});
  SetKinematic(true);
  Vec3 start = host_->StartPosition(startpointTransform);
  Vec3 road = PhysicsHelpers::ScanTerrainForward(start, 1);
  // A road direction of (1, 1) gives 45 degrees. Where the scan yields no forward direction, the
  // bike starts level.
  float pitch = road.x > 0 ? ArcTangent(road.y, road.x) * kDegrees : 0;
  Quat rotation = Quat::AngleAxis(pitch, Vec3::Forward());
  object().SetRotation(rotation);
  bikeBody->object().SetPose(start + rotation * bodyDelta_, rotation);
  frontWheel->object().SetPose(start + rotation * frontWheelDelta_, {});
  rearWheel->object().SetPose(start + rotation * rearWheelDelta_, {});
  state_ = State::ReadyToLaunch;
  inJump_ = false;
  jumpMaxAltitude_ = engineRevsTimer_ = controlAirTimer_ = 0;
  landedFeatures_.clear();
  // Otherwise the first cornering step would count the move to the start as distance travelled.
  cornerDriftLastPosition_ = BodyPosition();
  previousStep_ = CurrentUpdateData();
}

void Bike::SetPhysicsValues() {
  PhysicsMapper::MapValues(*this, host_->PhysicsInput());
  CopyStaticValues(PhysicsMapper::StaticPhysicsData());
}

void Bike::Launch() {
  SetKinematic(false);
  float bonus = host_->LaunchBonus();
  // Below this the bike starts from rest. Above it the bonus picks a speed in km/h, turned into
  // m/s: with limits of 20 and 60, a bonus of 0.5 gives 40 km/h, or 11.1 m/s along the road.
  if (bonus >= 0.01f) {
    float speed = Lerp(minLaunchSpeed, maxLaunchSpeed, bonus) / 3.6f;
    Vec3 road = PhysicsHelpers::ScanTerrainForward(BodyPosition(), MAP_FORWARD_SCAN_WIDTH);
    if (road.x > 0) mapForward_ = road;
    host_->KickFieldOfView(speed * 0.5f);
    SetSystemVelocity(mapForward_ * speed);
    launchThrottleTimer_ = 0.5f;
  }
  state_ = State::Running;
  host_->SetControlHint(ControlHint::Normal);
}

// The trick is copied, so the pointer need not outlive the call. Null only clears the selection;
// the old values stay in trick_.
void Bike::SelectTrick(const BikeTrick* trick) {
  trickSelected_ = trick != nullptr;
  if (trick) trick_ = *trick;
}

// More than the finger: a forced throttle and the half second after a boosted launch count as
// holding too. FingerDown gives the finger alone.
bool Bike::ControlDown() const {
  return host_->FingerDown() || forcedThrottle_ || launchThrottleTimer_ > 0.01f;
}
bool Bike::FingerDown() const { return host_->FingerDown(); }

Vec3 Bike::BodyPosition() const { return bikeBody->object().Position(); }
Vec3 Bike::Velocity() const { return state_ == State::Running ? bikeBody->Velocity() : Vec3{}; }
Vec3 Bike::RearAxleLinearVelocity() const { return rearWheel->Body().Velocity(); }
// The length of the whole velocity, so falling and rolling backwards count as well: a straight
// drop at 10 m/s reads 36 km/h.
float Bike::Speed() const { return bikeBody->Velocity().Length() * 3.6f; }
float Bike::RelativeSpeed() const { return Speed() / maxSpeed; }
Vec3 Bike::Nose() const { return bikeBody->object().Right(); }

float Bike::Pitch() const {
  Vec3 nose = Nose();
  return ArcTangent(nose.y, nose.x) * kDegrees;
}

// A wheel that has sunk below the terrain may touch nothing, yet that is no flight; hence the
// second pair of tests.
bool Bike::Airborne() const {
  return state_ == State::Running && frontWheel->airborne && rearWheel->airborne &&
         !frontWheel->IsBelowTerrain() && !rearWheel->IsBelowTerrain();
}

float Bike::AirTime() const {
  return state_ == State::Running ? std::max(airTime_, std::min(frontWheel->airTime, rearWheel->airTime)) : 0;
}

float Bike::Altitude() const {
  return state_ == State::Running ? std::min(frontWheel->altitude, rearWheel->altitude) : 0;
}

float Bike::MaxAltitude() const {
  return state_ == State::Running ? std::min(frontWheel->maxAltitude, rearWheel->maxAltitude) : 0;
}

void Bike::SetKinematic(bool kinematic) {
  for (RigidBody* body : {bikeBody.Get(), &frontWheel->Body(), &rearWheel->Body()})
    body->SetKinematic(kinematic);
}

void Bike::SetSystemVelocity(Vec3 velocity) {
  for (RigidBody* body : {bikeBody.Get(), &frontWheel->Body(), &rearWheel->Body()})
    body->SetVelocity(velocity);
  // A bike brought to rest, below 0.1 m/s, must not go on spinning, so frame and wheels lose their
  // rotation too.
  if (velocity.LengthSquared() < 0.01f) ResetTorque(true);
}

// Despite the name this scales angular velocity, at once and for good. Factors within 0.01 of zero
// stop the rotation entirely.
void Bike::MultiplyTorque(float factor, bool affectWheels) {
  if (std::abs(factor) <= 0.01f) factor = 0;
  auto multiply = [factor](RigidBody& body) { body.SetAngularVelocity(body.AngularVelocity() * factor); };
  multiply(*bikeBody);
  if (!affectWheels) return;
  multiply(frontWheel->Body());
  multiply(rearWheel->Body());
}

// Turns the frame and takes the wheels along; turned alone, it would jump back on its hinges.
void Bike::RotateRig(float degrees) {
  // Positive degrees lift the nose. The wheels circle the frame's centre of mass but keep their
  // own rotation, since only their positions are set.
  Quat turn = Quat::AngleAxis(degrees, Vec3::Forward());
  Vec3 center = bikeBody->WorldCenterOfMass();
  Object& frame = bikeBody->object();
  frame.SetPose(center + turn * (frame.Position() - center), turn * frame.Rotation());
  for (BikeWheel* wheel : {frontWheel.Get(), rearWheel.Get()})
    wheel->object().SetPosition(center + turn * (wheel->object().Position() - center));
}

void Bike::OnPhysicsStep() {
  // Must come before anything moves: DisplayData blends from this snapshot to the current state.
  // It is taken even when the step ends early, so a killed bike does not keep blending from an old
  // one.
  previousStep_ = CurrentUpdateData();
  if (state_ == State::Undefined || state_ == State::Killed) return;
  if (state_ != State::ReadyToLaunch) SoftenTouchdown();
  frontWheel->PhysicsUpdate();
  rearWheel->PhysicsUpdate();
  // After the goal the bike rolls out without the rider. The extra drag needs both wheels down and
  // forward motion above 1 m/s, or it would push the bike backwards.
  if (state_ == State::Finished) {
    Vec3 velocity = bikeBody->Velocity();
    if (!frontWheel->airborne && !rearWheel->airborne && velocity.x > 0 && velocity.LengthSquared() > 1)
      bikeBody->AddForce({-34, 0, 0});
    ApplyBrakeForce();
    Stabilize();
  }
  // From here on each cause of death ends the step, so at most one is handled per step, a fall
  // first. A finished bike is still checked.
  if (TrackRoot::IsBelowKillPlane(BodyPosition().y)) {
    Kill(true);
    return;
  }
  if (CheckWreck()) return;
  if (killTriggerPending_) {
    killTriggerPending_ = false;
    Kill(false);
    return;
  }
  if (state_ == State::Running) RunningStep();
}

void Bike::OnFrame() {
  // Without a visualization the riding feedback isn't updated either.
  if (!visualization) return;
  visualization->UpdateVisualization(DisplayData());
  UpdateControlFeedback(host_->Feedback());
}

void Bike::RunningStep() {
  HardLimitRotation();
  SoftTerrain();
  HillClimb();
  // Over a gap the last good direction goes on to count.
  Vec3 road = PhysicsHelpers::ScanTerrainForward(BodyPosition(), MAP_FORWARD_SCAN_WIDTH);
  if (road.x > 0) mapForward_ = road;

  // The revs climb while the throttle is held and fall at the same rate when it isn't, between 0
  // and accelerationTime.
  float change = ControlDown() ? Time::fixedStep : -Time::fixedStep;
  engineRevsTimer_ = std::clamp(engineRevsTimer_ + change, 0.0f, accelerationTime);

  if (Airborne()) {
    // inJump_ is set further down, so the hint is given only in the first step of a flight. A
    // forced throttle ends with the takeoff.
    if (!inJump_) host_->SetControlHint(ControlHint::Air);
    forcedThrottle_ = false;
    AirPhysics();
  } else if (ControlDown()) {
    Throttle();
  } else {
    ApplyBrakeForce();
  }
  if (!Airborne() && inJump_) {
    inJump_ = false;
    Land();
    // Landing can end the run; nothing below may then act on the bike.
    if (state_ != State::Running) return;
  }
  LandingEffects();
  Stabilize();
  if (Airborne()) {
    // Flights count double: here and in AirPhysics. All limits on jumps are set for that.
    inJump_ = true;
    jumpMaxAltitude_ = std::max(jumpMaxAltitude_, MaxAltitude());
    airTime_ += Time::fixedStep;
  }
  Cornering();
  Scrub();
  Trick();
  SetAngularDrag();
  CountTimers();
  UpdateTelemetry();
  // Recorded after all forces of the step are applied, starting with tick 0: at 5 ticks per frame,
  // ticks 0, 5, 10 and so on.
  if (physicsTick_ % GhostRecorder::TicksPerFrame() == 0) GhostRecorder::RecordFrame(CurrentUpdateData());
  ++physicsTick_;
}

// Runs after the effects, so a timer set in this step loses its first slice right away. The last
// slice may leave a timer slightly below zero or, through rounding, slightly above; several
// readers therefore compare with 0.01.
void Bike::CountTimers() {
  timer_ += Time::fixedStep;
  for (float* timer : {&cornerPenaltyTimer_, &cornerBoostTimer_, &landingBoostTimer_, &landingPenaltyTimer_,
                       &trickBoostTimer_, &launchThrottleTimer_})
    if (*timer > 0) *timer -= Time::fixedStep;
}

void Bike::OnEnterGoal() {
  if (state_ != State::Running) return;
  state_ = State::Finished;
  // The frame is measured at its middle, but the front wheel decides.
  float velocity = bikeBody->Velocity().x, time = RaceTime();
  // The front wheel is ahead, so this takes time off: 0.8 m at 20 m/s makes 0.04 s. At 1 m/s or
  // less the quotient would grow out of proportion, and the time stays as it is.
  if (velocity > 1) time += (BodyPosition().x - frontWheel->object().Position().x) / velocity;
  host_->OnFinishLineCrossed(time);
  host_->SetControlHint(ControlHint::Finish);
}

// Ends the ride like the goal does, but from states other than Running too, and reports no time.
void Bike::OnTutorialLessonFinished() {
  if (state_ == State::Finished) return;
  state_ = State::Finished;
  host_->SetControlHint(ControlHint::Finish);
}

int Bike::CurrentCornerDirection() const {
  if (!corner_.activeCornerTrigger) return 0;
  return corner_.activeCornerTrigger->direction == CornerLeaningTrigger::Direction::Rightwards ? 1 : -1;
}

BikeSnapshot Bike::CurrentUpdateData() const {
  BikeSnapshot data;
  data.idle = state_ == State::Undefined || state_ == State::ReadyToLaunch;
  data.throttleEngaged = ControlDown();
  data.physicsPosition = BodyPosition();
  data.physicsOrientation = bikeBody->object().Rotation();
  data.linearVelocity = bikeBody->Velocity();
  data.frontWheelAirborne = frontWheel->airborne;
  data.frontWheelAltitude = frontWheel->altitude;
  data.rearWheelAirborne = rearWheel->airborne;
  data.rearWheelAltitude = rearWheel->altitude;
  data.frontWheelMapForward = data.rearWheelMapForward = Vec3::Right();
  data.leanAmount = cornerAngle_;
  data.cornerBoostable = corner_.cornerBoostable;
  data.cornerBoostEngaged = corner_.cornerBoostEngaged;
  data.airControlEngaged = airControlEngaged_;
  data.land = landed_;
  data.isCrashed = state_ == State::Killed;
  data.gettingKilled = killTriggerPending_;
  data.finishLineCrossed = state_ == State::Finished;
  data.boosting = cornerBoostTimer_ > 0 || landingBoostTimer_ > 0 || trickBoostTimer_ > 0;
  data.trick = trickAnimationRequest_;
  // ScrubEngaged also demands a positive duration, which keeps the division from hitting zero.
  // With 0.15 s left of 0.6 s, the progress is 0.75.
  if (ScrubEngaged()) {
    data.scrubEngaged = true;
    data.scrubProgress = 1 - Clamp01(scrubTimer_ / scrubDuration_);
    data.scrubAmplitude = scrubAmplitude_;
  }
  if (InCorner()) data.cornerPenaltyThreshold = 0.5f * CurrentTrackWidth();
  data.horizontalOffset = cornerDriveline_;
  data.driftAmount = cornerDrift_;
  data.triggerOvershootPenalty = controlFeedback_.triggerCornerPenalty;
  data.trailEffectTriggered = TrailEffectTriggered();
  return data;
}

BikeSnapshot Bike::DisplayData() const {
  return CurrentUpdateData().SmoothedFrom(previousStep_, Time::stepFraction);
}

}  // namespace game
