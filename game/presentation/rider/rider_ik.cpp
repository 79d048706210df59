#include "game/presentation/rider/rider_ik.h"

#include <algorithm>

#include "engine/core/time.h"
#include "engine/math/numbers.h"

namespace game {

COMPONENT(RiderIk);

namespace {

constexpr std::string_view kSides[] = {"R", "L", "R", "L"};
constexpr float kNear = 0.12f, kFar = 0.28f;  // metres between a limb and its place: held, let go
constexpr float kLagSeconds = 0.10f, kLargestLag = 0.14f;

// Turns a bone so that a point that moves with it comes from one place to another.
void TurnTowards(Object& bone, Vec3 from, Vec3 to) {
  Vec3 start = bone.Position();
  bone.SetRotation(Quat::FromTo(from - start, to - start) * bone.Rotation());
}

}  // namespace

void RiderIk::OnCreated() {
  Object& root = object();
  hips_ = root.Descendant("Hips");
  chest_ = root.Descendant("Chest");
  neck_ = root.Descendant("Neck");
  head_ = root.Descendant("Head");
  constexpr std::string_view names[] = {"Arm", "Forearm", "Hand", "Thigh", "Shin", "Foot"};
  for (size_t i = 0; i < LimbCount; ++i) {
    const std::string_view* bones = names + (i < FootRight ? 0 : 3);
    auto find = [&](std::string_view name, std::string_view more = "") {
      return root.Descendant(std::string(name) + std::string(kSides[i]) + std::string(more));
    };
    Chain& limb = limbs_[i];
    limb = {find(bones[0]), find(bones[1]), find(bones[2]), find(bones[2], "Effector"), 0};
    if (limb.lower && limb.end)
      limb.length = limb.lower->LocalPosition().Length() + limb.end->LocalPosition().Length();
  }
}

void RiderIk::HoldOnTo(Object& bike) {
  constexpr const char* places[] = {"GripRight", "GripLeft", "PegRight", "PegLeft"};
  for (size_t i = 0; i < LimbCount; ++i) {
    Object* place = bike.Descendant(places[i]);
    if (place && limbs_[i].effector) limbs_[i].effector->SetParent(place, false);
  }
}

float RiderIk::Weight(Limb limb) const {
  const Chain& chain = limbs_[limb];
  if (!chain.upper || !chain.lower || !chain.end || !chain.effector) return 0;
  float weight = ikWeight * positionWeight[limb];
  if (letGo)
    weight *= 1 - InverseLerp(kNear, kFar, Distance(chain.end->Position(), chain.effector->Position()));
  return weight;
}

void RiderIk::OnLateFrame() {
  if (!hips_) return;
  if (iterations > 0) {
    FollowHipEffector();
    LagBehind();
    LookAtTarget();
    LeanIntoReach();
  }
  for (int limb = 0; limb < LimbCount; ++limb) Solve(static_cast<Limb>(limb));
}

void RiderIk::FollowHipEffector() {
  if (!hipEffector) return;
  Vec3 way = hipEffector->Position() - object().Position();
  hips_->SetPosition(hips_->Position() + way.Normalized() * std::min(way.Length(), kLargestLag) * ikWeight);
}

// The bike drops or kicks, the body follows a moment later.
void RiderIk::LagBehind() {
  Vec3 hips = hips_->Position();
  if (!following_ || Distance(hips, follower_) > 3) {
    follower_ = hips;
    followerVelocity_ = {};
    following_ = true;
  }
  // Only up and down: along the track the lag would grow with the speed.
  follower_.x = hips.x;
  follower_.z = hips.z;
  if (Time::delta > 0)
    follower_.y = SmoothDamp(follower_.y, hips.y, followerVelocity_.y, kLagSeconds, Time::delta);
  float lag = std::clamp(follower_.y - hips.y, -kLargestLag, kLargestLag);
  hips_->SetPosition(hips + Vec3{0, lag * inertiaWeight, 0});
}

void RiderIk::LookAtTarget() {
  if (aimWeight <= 0 || !lookTarget || !head_) return;
  Vec3 ahead = head_->Forward(), wanted = (lookTarget->Position() - head_->Position()).Normalized();
  // Nobody looks over the shoulder for this: beyond the side the head turns ahead again.
  float turn = Angle(ahead, wanted);
  if (turn < 0.1f) return;
  float share = std::min(1.0f, 55 / turn) * 0.8f * aimWeight * (1 - InverseLerp(90, 150, turn));
  Quat whole = Quat::FromTo(ahead, wanted);
  for (auto [bone, part] :
       {std::pair(chest_.Get(), 0.12f), std::pair(neck_.Get(), 0.33f), std::pair(head_.Get(), 0.55f)})
    if (bone) bone->SetRotation(Slerp({}, whole, share * part) * bone->Rotation());
}

// How far the limb's root would have to come for it to reach its place.
Vec3 RiderIk::Missing(Limb which) const {
  float weight = Weight(which);
  if (weight <= 0) return {};
  const Chain& limb = limbs_[which];
  Vec3 way = limb.effector->Position() - limb.upper->Position();
  return way.Normalized() * (std::max(way.Length() - limb.length * 0.985f, 0.0f) * weight);
}

// When a hand or foot can't get to its place, the hips move along.
void RiderIk::LeanIntoReach() {
  constexpr int kRounds = 6;  // the limbs pull different ways, and it takes some to agree
  for (int round = 0; round < iterations * kRounds; ++round) {
    Vec3 missing;
    for (int i = 0; i < LimbCount; ++i) missing += Missing(static_cast<Limb>(i));
    if (missing.LengthSquared() < 1e-8f) return;
    hips_->SetPosition(hips_->Position() + missing);
  }
}

void RiderIk::Solve(Limb which) {
  float weight = Weight(which);
  if (weight <= 0) return;
  Chain& limb = limbs_[which];
  bool arm = which == HandRight || which == HandLeft;
  // With the bars turned far, the outer shoulder goes after its hand.
  if (Vec3 missing = Missing(which); arm && missing != Vec3{})
    TurnTowards(*limb.upper->Parent(), limb.upper->Position(), limb.upper->Position() + missing * 1.5f);
  Quat endRotation =
      Slerp(limb.end->Rotation(), limb.effector->Rotation(), rotationWeight[which] * std::min(weight, 1.0f));
  Vec3 start = limb.upper->Position(), middle = limb.lower->Position(), end = limb.end->Position();
  Vec3 target = Lerp(end, limb.effector->Position(), weight);
  float upper = Distance(start, middle), lower = Distance(middle, end);
  Vec3 way = target - start;
  float distance = std::clamp(way.Length(), std::abs(upper - lower) + 0.01f, (upper + lower) * 0.9995f);
  way = way.Normalized();
  // The joint keeps to the side where the movement has it.
  Vec3 side = (middle - start) - way * Dot(middle - start, way);
  if (side.LengthSquared() < 1e-8f) side = Cross(way, limb.upper->Right());
  float along = (upper * upper - lower * lower + distance * distance) / (2 * distance);
  float out = std::sqrt(std::max(upper * upper - along * along, 0.0f));
  TurnTowards(*limb.upper, middle, start + way * along + side.Normalized() * out);
  TurnTowards(*limb.lower, limb.end->Position(), start + way * distance);
  if (arm) {
    // The forearm takes a part of the hand's turn about its own axis.
    Vec3 axis = (limb.end->Position() - limb.lower->Position()).Normalized();
    Quat rest = endRotation * limb.end->Rotation().Inverse();
    float angle = 2 * std::atan2(Dot(Vec3{rest.x, rest.y, rest.z}, axis), rest.w) * kDegrees;
    angle -= 360 * std::round(angle / 360);
    limb.lower->SetRotation(Quat::AngleAxis(angle * 0.5f * twistWeight * weight, axis) *
                            limb.lower->Rotation());
  }
  limb.end->SetRotation(endRotation);
}

}  // namespace game
