#pragma once

#include <memory>
#include <vector>

#include "engine/core/type.h"

namespace game {

// What the force model of a bike did in one physics step.
struct DebugTelemetryData {
  struct WheelState {
    bool air = false;
    float altitude = 0;  // metres
    static WheelState Lerp(const WheelState& a, const WheelState& b, float t);
  };

  float revs = 0;
  float speed = 0;  // km/h
  WheelState frontWheelState, rearWheelState;
  bool airControlApplied = false, inUphill = false, inCorner = false, inScrub = false, inSoftTerrain = false;
  float cornerDriveline = 0, cornerDrift = 0, cornerProgress = 0;
  float cornerPenaltyTimer = 0, cornerBoostTimer = 0;  // seconds left
  float landingPenaltyTimer = 0, landingBoostTimer = 0;

  static DebugTelemetryData Lerp(const DebugTelemetryData& a, const DebugTelemetryData& b, float t);
};

// All steps of one race. A bike records into it while it holds one.
class DebugRaceSummary {
 public:
  static constexpr int ARRAY_CAPACITY = 7200;  // steps that take no more memory during the race

  // What tells most of a moment, the first that applies.
  enum class State {
    Undefined,
    Air,
    AirControl,
    Uphill,
    LandingBoost,
    LandingPenalty,
    CornerBoost,
    CornerPenalty,
    Scrub,
    SoftTerrain,
  };
  struct Frame {
    State state = State::Undefined;
    float speed = 0;
  };

  static std::shared_ptr<DebugRaceSummary> CreateInstance();
  static const DebugRaceSummary* Instance() { return instance_.get(); }  // of the latest race, or null

  void RecordFrame(const DebugTelemetryData& telemetry);
  int FrameCount() const { return currentFrame_; }
  float GetAverageSpeed() const;                           // km/h
  std::vector<Frame> GetFrameData(int sampleCount) const;  // the race divided into so many moments

 private:
  static inline std::shared_ptr<DebugRaceSummary> instance_;
  int currentFrame_ = 0;
  std::vector<DebugTelemetryData> recordedTelemetry_ = std::vector<DebugTelemetryData>(ARRAY_CAPACITY);
};
ENUM_NAMES(DebugRaceSummary::State, Undefined, Air, AirControl, Uphill, LandingBoost, LandingPenalty,
           CornerBoost, CornerPenalty, Scrub, SoftTerrain)

}  // namespace game
