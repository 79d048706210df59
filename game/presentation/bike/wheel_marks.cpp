/*
 * Draws what ties the wheels to the ground: a ribbon behind a wheel, a decal spot below it, and
 * one dark strip from wheel to wheel. All three read contact points and altitudes from the chassis
 * and weaken as a wheel rises. The ribbon stores a slice for each update and builds its mesh from
 * them, while the strip keeps eight fixed vertices and rewrites only their positions and colors.
 * The spot moves and dims its decal every late frame.
 */
#include "game/presentation/bike/wheel_marks.h"

#include <algorithm>

#include "engine/core/time.h"

namespace game {
COMPONENT(TireTrail);
COMPONENT(WheelBlobShadow);
COMPONENT(ContactShadow);

float TireTrail::Strength(SurfaceMaterialType ground, float altitude, float drift, float scrub) {
  using Ground = SurfaceMaterialType;
  bool loose =
      ground == Ground::Gravel || ground == Ground::Dirt || ground == Ground::Sand || ground == Ground::Mud;
  // Any scrub, or a wheel 7 cm or more up, leaves no track, even on loose ground.
  if (!loose || scrub > 0 || altitude >= ALTITUDE_THRESHOLD) return 0;
  constexpr float kDriftFrom = 20, kDriftOver = 10;  // degrees
  // Full up to 20 degrees of drift, half at 25, nothing from 30 on.
  return 1 - Clamp01((std::abs(drift) - kDriftFrom) / kDriftOver);
}

void TireTrail::UpdateTrail(float bikeSpeed, float drift, float scrub, float bikeOpacity,
                            const Chassis& chassis, SurfaceMaterialType surfaceMaterial) {
  bool front = wheel == WheelPlace::FrontWheel;
  float altitude = front ? chassis.FrontWheelAltitude() : chassis.RearWheelAltitude();
  auto listed = std::ranges::find(imprints, surfaceMaterial, &Imprint::material);
  Imprint imprint = listed != imprints.end() ? *listed : Imprint{};
  // Only the alpha carries the strength. A slice with alpha 0 is still added, and that is how gaps
  // come into the ribbon.
  imprint.color.a *= Clamp01(bikeOpacity) * Strength(surfaceMaterial, altitude, drift, scrub);
  Extend(bikeSpeed, imprint.color,
         front ? chassis.FrontWheelGroundContactPoint() : chassis.RearWheelGroundContactPoint(),
         front ? chassis.FrontWheelGroundNormal() : chassis.RearWheelGroundNormal(),
         bodyTransform->Right() * imprint.width);
}

void TireTrail::Extend(float bikeSpeed, Color color, Vec3 contact, Vec3 normal, Vec3 across) {
  Vec3 center = contact + Vec3{0, 0.05f, 0};
  // Without slices lastCenter_ may be stale, so the first one measures its distance from itself.
  Vec3 previous = slices_.empty() ? center : lastCenter_;
  lastCenter_ = center;
  constexpr float kLeap = 10;  // metres between two frames: the bike was put there
  // Starts a new track, or a band would stretch from the old place to the new one.
  if (Distance(previous, center) > kLeap) slices_.clear();
  constexpr float kStandstill = 0.5f, kPattern = 11;  // m/s; knobs a metre
  // Slices fade by their place in the queue, not by time. If a standing bike added more, its whole
  // track would be pushed out within 128 updates.
  if (bikeSpeed <= kStandstill) return;
  if (slices_.size() == kSlices) slices_.pop_back();
  slices_.push_front({center, normal, across, color, along_ * kPattern, Time::unscaledNow});
  along_ += Distance(previous, center);
}

Bounds TireTrail::WorldBounds() const {
  Bounds bounds;
  for (const Slice& slice : slices_) bounds.Add(slice.position);
  return bounds.Empty() ? Bounds{lastCenter_, lastCenter_} : bounds;
}

bool TireTrail::BuildMesh() {
  if (slices_.size() < 3) return false;
  Mesh& mesh = *mesh_;
  size_t count = slices_.size();
  mesh.positions.resize(count * 2);
  mesh.normals.resize(count * 2);
  mesh.uv.resize(count * 2);
  mesh.colors.resize(count * 2);
  mesh.parts[0].indices.clear();
  for (size_t i = 0; i < count; ++i) {
    const Slice& slice = slices_[i];
    float age = static_cast<float>(Time::unscaledNow - slice.born);
    // A new slice fades in by age, and an old one fades out by index over kSlices, not over the
    // current count. With the default curve slice 64 keeps 0.8, and a track of only 20 slices is
    // still strong at its end.
    float opacity = Clamp01(age / FADE_IN_TIME) * slice.color.a *
                    Clamp01(fadeOutCurve.Evaluate(static_cast<float>(i) / kSlices));
    for (size_t side = 0; side < 2; ++side) {
      size_t at = i * 2 + side;
      // The vector across already holds the imprint's width: 0.2 m at width 1.5 puts the edges
      // 0.15 m to either side.
      mesh.positions[at] = slice.position + slice.across * (trailWidth * (side == 0 ? -0.5f : 0.5f));
      mesh.normals[at] = slice.normal;
      mesh.uv[at] = {static_cast<float>(side), slice.along};
      mesh.colors[at] = slice.color.WithAlpha(opacity);
    }
    // A quad is skipped only if both its ends are invisible. With one visible end it stays, and
    // the track fades into the gap.
    if (i + 2 >= count || (slice.color.a == 0 && slices_[i + 1].color.a == 0)) continue;
    auto first = static_cast<uint32_t>(i * 2);
    // Slice i owns the vertices 2i and 2i + 1, so the quad from slice 1 to slice 2 uses 2 to 5.
    mesh.AddTriangle(first, first + 3, first + 2);
    mesh.AddTriangle(first, first + 1, first + 3);
  }
  mesh.Changed();
  return true;
}

void WheelBlobShadow::OnStarted() {
  projector_ = object().Find<Decal>();
  // Read once, because OnLateFrame overwrites the decal's opacity with the faded value.
  if (projector_) defaultOpacity_ = projector_->opacity;
}

float WheelBlobShadow::Opacity(float altitude, float frontAltitude, float drift) const {
  // Turns the spot off for tiny ranges and keeps zero out of the division below.
  if (maxAltitude <= 0.1f) return 0;
  auto near = [this](float height) { return 1 - Clamp01(std::max(height, 0.0f) / maxAltitude); };
  float opacity = near(altitude);
  if (wheel == WheelPlace::FrontWheel) return opacity;
  constexpr float kDriftFadeAt = 30, kDriftFadeMax = 45;  // degrees
  // The rear spot also fades with the front wheel's height and with drift. With the rear wheel
  // down, the front 0.15 m up and 37.5 degrees of drift, it is 1 * 0.5 * 0.5 = 0.25.
  return opacity * near(frontAltitude) *
         (1 - Clamp01((std::abs(drift) - kDriftFadeAt) / (kDriftFadeMax - kDriftFadeAt)));
}

void WheelBlobShadow::OnLateFrame() {
  if (!chassis_ || !projector_ || !bodyTransform) return;
  bool front = wheel == WheelPlace::FrontWheel;
  float altitude = front ? chassis_->FrontWheelAltitude() : chassis_->RearWheelAltitude();
  Vec3 contact = front ? chassis_->FrontWheelGroundContactPoint() : chassis_->RearWheelGroundContactPoint();
  // The decal looks straight down from 10 cm above the contact, turned along the bike.
  object().SetPose(contact + Vec3{0, 0.1f, 0}, Quat::Look({0, -1, 0}, bodyTransform->Forward()));
  float opacity = defaultOpacity_ * Opacity(altitude, chassis_->FrontWheelAltitude(), driftAmount_);
  projector_->opacity = opacity;
  bool wanted = opacity > 0.001f;
  if (projector_->enabled() != wanted) projector_->SetEnabled(wanted);
}

void ContactShadow::OnCreated() {
  EffectRenderer::OnCreated();
  mesh_->positions.resize(8);
  mesh_->normals.assign(8, Vec3::Up());
  mesh_->colors.resize(8);
  // Darkest on the line between the wheels, and round at both ends.
  for (float along : {0.0f, 0.5f, 0.5f, 1.0f})
    for (float side : {0.0f, 1.0f}) mesh_->uv.push_back({side, along});
  // Neighbouring rows share vertices: the three quads use 0 to 3, 2 to 5 and 4 to 7.
  for (uint32_t row = 0; row < 6; row += 2) {
    mesh_->AddTriangle(row, row + 2, row + 3);
    mesh_->AddTriangle(row, row + 3, row + 1);
  }
}

Bounds ContactShadow::WorldBounds() const {
  Bounds bounds;
  if (!chassis) return {object().Position(), object().Position()};
  // Padding for the strip's ends and half width, whichever way the bike points.
  Vec3 room{reach + width, 0.2f, reach + width};
  for (Vec3 contact : {chassis->RearWheelGroundContactPoint(), chassis->FrontWheelGroundContactPoint()}) {
    bounds.Add(contact - room);
    bounds.Add(contact + room);
  }
  return bounds;
}

float ContactShadow::Strength(float altitude) const {
  // Squared, so it drops fast at first: at half of maxAltitude a quarter is left.
  float near = 1 - Clamp01(std::max(altitude, 0.0f) / maxAltitude);
  return opacity_ * near * near;
}

bool ContactShadow::BuildMesh() {
  if (!chassis || opacity_ <= 0) return false;
  Vec3 rear = chassis->RearWheelGroundContactPoint(), front = chassis->FrontWheelGroundContactPoint();
  Vec3 way = (front - rear).Normalized(), across = Cross(Vec3::Up(), way).Normalized() * (width / 2);
  float behind = Strength(chassis->RearWheelAltitude()), ahead = Strength(chassis->FrontWheelAltitude());
  // One wheel near the ground is enough to draw; the strip then fades towards the raised one.
  if (behind <= 0 && ahead <= 0) return false;
  auto put = [&](size_t row, Vec3 middle, float opacity) {
    for (size_t side : {0, 1}) {
      mesh_->positions[2 * row + side] = middle + across * (side == 0 ? -1.0f : 1.0f) + Vec3{0, 0.04f, 0};
      mesh_->colors[2 * row + side] = Color{}.WithAlpha(opacity);
    }
  };
  // The outer rows take their wheel's strength. The fade towards the ends comes from the uv set in
  // OnCreated.
  put(0, rear - way * reach, behind);
  put(1, rear, behind);
  put(2, front, ahead);
  put(3, front + way * reach, ahead);
  mesh_->Changed();
  return true;
}

}  // namespace game
