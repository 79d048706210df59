/*
 * Answers questions about the loaded level through static methods that work on its one instance.
 * Those that take a position go through Read, which lets the SplineFollower turn it into a spline
 * parameter; features, width and soft ground are then looked up by that parameter. OnCreated has
 * to find the follower, the spline and its channels before these can answer.
 */
#include "game/race/track/track_root.h"

#include "engine/core/log.h"
#include "engine/render/shader_globals.h"
#include "game/race/track/riding_triggers.h"

namespace game {
COMPONENT(TrackRoot);

namespace {
// Soft ground slows a bike up to this height above the road, and not at all half a metre higher.
constexpr float kSoftGroundReach = 0.8f;
}  // namespace

void TrackRoot::OnCreated() {
  Only::OnCreated();
  splineFollower_ = object().FindInChildren<SplineFollower>(true);
  trackSpline_ = object().FindInChildren<TrackRootSpline>(true);
  if (!trackSpline_) return;
  auto channel = [&](const char* name) {
    const QBSpline::MetadataChannel* found = trackSpline_->GetMetadataChannel(name);
    // A missing channel is reported here, at creation, and its pointer stays null for the later
    // look-ups.
    if (!found)
      Log::Warning("TrackRoot", std::string("The track has no channel ") + name + "; it reads as 0");
    return found;
  };
  trackMetadata_width_ = channel(EditorConstants::CHANNEL_NAME_WIDTH);
  trackMetadata_softTerrain_ = channel(EditorConstants::CHANNEL_NAME_SOFT_TERRAIN);
}

TrackRootSpline* TrackRoot::TrackSpline() {
  return instance_ ? instance_->object().FindInChildren<TrackRootSpline>(true) : nullptr;
}

Object* TrackRoot::TriggersRoot() {
  return instance_ ? instance_->object().Child("GameplayTriggers") : nullptr;
}

TriggerBase* TrackRoot::GoalTrigger() { return instance_ ? instance_->goalTrigger_.Get() : nullptr; }

void TrackRoot::SetGoalTrigger(TriggerBase& trigger) {
  if (instance_ && !instance_->goalTrigger_) instance_->goalTrigger_ = trigger;
}

bool TrackRoot::HasCameraCollision() { return instance_ && instance_->collideCameraToTerrain; }

bool TrackRoot::IsBelowKillPlane(float y) {
  return instance_ && instance_->hasKillPlane && y < instance_->killPlane_y;
}

// True means that the instance and its spline exist, so callers use both without another check. If
// one of them is missing, the readout is left as it was.
bool TrackRoot::Read(Vec3 physicsPos, SplineFollower::SplineReadout& readout) {
  if (!instance_ || !instance_->splineFollower_ || !instance_->trackSpline_) return false;
  instance_->splineFollower_->Read(physicsPos, readout);
  return readout.Valid();
}

const TrackFeature* TrackRoot::FindTrackFeature(Vec3 physicsPos) {
  SplineFollower::SplineReadout readout;
  if (!Read(physicsPos, readout)) return nullptr;
  // Both ends belong to a feature. Where 0.2 to 0.4 meets 0.4 to 0.5, a parameter of 0.4 gives
  // whichever is listed first.
  for (const TrackFeature& feature : instance_->features)
    if (feature.startPoint <= readout.t && readout.t <= feature.endPoint) return &feature;
  return nullptr;
}

float TrackRoot::RelativePositionOnFeature(Vec3 physicsPos, const TrackFeature& feature) {
  SplineFollower::SplineReadout readout;
  // Outside the feature the answer is 0, the same as at its very start.
  if (!Read(physicsPos, readout) || readout.t < feature.startPoint || readout.t > feature.endPoint) return 0;
  return InverseLerp(feature.startPoint, feature.endPoint, readout.t);
}

float TrackRoot::GetTrackWidth(Vec3 physicsPos) {
  SplineFollower::SplineReadout readout;
  if (!Read(physicsPos, readout)) return -1;
  return instance_->trackSpline_->GetMetadataValue(instance_->trackMetadata_width_, readout.t);
}

float TrackRoot::GetSoftTerrain(Vec3 physicsPos) {
  SplineFollower::SplineReadout readout;
  if (!Read(physicsPos, readout)) return 0;
  float soft =
      Clamp01(instance_->trackSpline_->GetMetadataValue(instance_->trackMetadata_softTerrain_, readout.t));
  // At 1.05 above the road this is 0.25, which halves the effect: a softness of 0.6 gives 0.3.
  // Anything lower than 0.8 counts as 0 and gets the full softness.
  float height = physicsPos.y - kSoftGroundReach - readout.point.y;
  return Clamp01(soft * (1 - Clamp01(2 * std::max(height, 0.0f))));
}

void TrackRoot::SetLODColors() {
  if (!instance_) return;
  ShaderGlobals::Set("_LodColorGround", instance_->lodColor_Ground);
  ShaderGlobals::Set("_LodColorVertical", instance_->lodColor_Vertical);
}

}  // namespace game
