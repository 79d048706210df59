/*
 * Copies a bike's physics state into one record per call of UpdateTelemetry, and condenses the
 * records of a race into an average speed or evenly spaced samples. The bike writes through the
 * summary it holds, while other code can read the latest one through the static pointer that
 * CreateInstance sets. The vector starts out full of blank records, so only its first
 * currentFrame_ entries count, and both readers stop there.
 */
#include "game/race/bike/race_telemetry.h"

#include <algorithm>
#include <cmath>

#include "engine/math/vector.h"
#include "game/race/bike/bike.h"

namespace game {

using WheelState = DebugTelemetryData::WheelState;

WheelState WheelState::Lerp(const WheelState& a, const WheelState& b, float t) {
  // A flag has no middle, so it switches from a to b at t = 0.5, while the altitude slides evenly.
  return {(t < 0.5f ? a : b).air, engine::Lerp(a.altitude, b.altitude, engine::Clamp01(t))};
}

DebugTelemetryData DebugTelemetryData::Lerp(const DebugTelemetryData& a, const DebugTelemetryData& b,
                                            float t) {
  DebugTelemetryData blend = t < 0.5f ? a : b;  // what can't be halved
  blend.frontWheelState = WheelState::Lerp(a.frontWheelState, b.frontWheelState, t);
  blend.rearWheelState = WheelState::Lerp(a.rearWheelState, b.rearWheelState, t);
  // Pointers to members let one loop blend the plain float fields. A new float field must be added
  // here, or it will jump at the half like the flags.
  for (auto value :
       {&DebugTelemetryData::revs, &DebugTelemetryData::speed, &DebugTelemetryData::cornerDriveline,
        &DebugTelemetryData::cornerDrift, &DebugTelemetryData::cornerProgress,
        &DebugTelemetryData::cornerPenaltyTimer, &DebugTelemetryData::cornerBoostTimer,
        &DebugTelemetryData::landingPenaltyTimer, &DebugTelemetryData::landingBoostTimer})
    blend.*value = engine::Lerp(a.*value, b.*value, engine::Clamp01(t));
  return blend;
}

std::shared_ptr<DebugRaceSummary> DebugRaceSummary::CreateInstance() {
  // The static pointer shares ownership, so the latest summary outlives its bike. An older one
  // lives on only while someone else still holds it.
  return instance_ = std::make_shared<DebugRaceSummary>();
}

void DebugRaceSummary::RecordFrame(const DebugTelemetryData& telemetry) {
  // currentFrame_ is both the count and the next index to write. The first 7200 steps fill
  // existing entries; from step 7201 on, each call appends one.
  if (currentFrame_ == std::ssize(recordedTelemetry_)) recordedTelemetry_.emplace_back();
  recordedTelemetry_[static_cast<size_t>(currentFrame_++)] = telemetry;
}

float DebugRaceSummary::GetAverageSpeed() const {
  // Summed in double, since a float would lose small parts of the speeds after thousands of steps.
  double sum = 0;
  for (int i = 0; i < currentFrame_; ++i) sum += recordedTelemetry_[static_cast<size_t>(i)].speed;
  return currentFrame_ ? static_cast<float>(sum / currentFrame_) : 0;
}

std::vector<DebugRaceSummary::Frame> DebugRaceSummary::GetFrameData(int sampleCount) const {
  using enum State;
  constexpr float kOver = 0.01f;  // seconds
  std::vector<Frame> frames;
  // With no steps, currentFrame_ - 1 below would be -1 and index outside the vector.
  if (!currentFrame_) return frames;
  for (int i = 0; i < sampleCount; ++i) {
    // Sample i sits at a fractional step. With 100 steps and 8 samples, i = 3 gives 37.5: halfway
    // between records 37 and 38. With more samples than steps, the last ones have no later record,
    // so after stops at the final step.
    float at = static_cast<float>(currentFrame_) / static_cast<float>(sampleCount) * static_cast<float>(i);
    int before = std::min(static_cast<int>(at), currentFrame_ - 1),
        after = std::min(before + 1, currentFrame_ - 1);
    DebugTelemetryData record = DebugTelemetryData::Lerp(recordedTelemetry_[static_cast<size_t>(before)],
                                                         recordedTelemetry_[static_cast<size_t>(after)],
                                                         at - static_cast<float>(before));
    // The order decides when several apply: a scrub hides the flight it happens in, and a running
    // boost hides a hill. Air needs both wheels off the ground, so a lifted front wheel alone
    // doesn't count.
    State state = record.inScrub ? Scrub
                  : record.frontWheelState.air && record.rearWheelState.air
                      ? (record.airControlApplied ? AirControl : Air)
                  : record.cornerBoostTimer > kOver    ? CornerBoost
                  : record.cornerPenaltyTimer > kOver  ? CornerPenalty
                  : record.landingBoostTimer > kOver   ? LandingBoost
                  : record.landingPenaltyTimer > kOver ? LandingPenalty
                  : record.inUphill                    ? Uphill
                  : record.inSoftTerrain               ? SoftTerrain
                                                       : Undefined;
    frames.push_back({state, record.speed});
  }
  return frames;
}

DebugTelemetryData Bike::Telemetry() const {
  constexpr float kOver = 0.01f;
  DebugTelemetryData data;
  data.revs = EngineOutput();
  data.speed = Speed();
  data.frontWheelState = {frontWheel->airborne, frontWheel->altitude};
  data.rearWheelState = {rearWheel->airborne, rearWheel->altitude};
  data.airControlApplied = Airborne() && controlAirTimer_ > kOver;
  data.inUphill = currentHillClimbEnginePowerLoss_ > kOver;
  data.inScrub = scrubTimer_ >= kOver;
  data.inSoftTerrain = inSoftTerrain_;
  data.cornerDriveline = cornerDriveline_;
  data.cornerDrift = cornerDrift_;
  data.cornerProgress = corner_.cornerProgress;
  data.cornerPenaltyTimer = cornerPenaltyTimer_;
  data.cornerBoostTimer = cornerBoostTimer_;
  data.landingPenaltyTimer = landingPenaltyTimer_;
  data.landingBoostTimer = landingBoostTimer_;
  return data;
}

void Bike::UpdateTelemetry() {
  if (raceSummary) raceSummary->RecordFrame(Telemetry());
}

}  // namespace game
