#pragma once

#include <vector>

#include "game/devtools/trackbuilder/control_feedback_generator.h"
#include "game/devtools/trackbuilder/track_properties.h"
#include "game/race/track/track_root.h"

namespace game {

// A stretch of the track as spline parameters: x its start, y its end.
using TrackRange = Vec2;

// Finds the hills and curves of a track. The lists hold the last analysis.
class TrackAnalyzer {
 public:
  static constexpr float STEP = 0.25f;                     // metres between samples
  static constexpr float MIN_CURVE_LENGTH = 10;            // metres; shorter ones are dropped
  static constexpr float MAX_CURVE_INTERLEAVE_LENGTH = 5;  // metres; curves nearer to each other are one

  static void Analyze(TrackRoot* trackRoot, const TrackProperties* properties);
  static void Analyze(TrackRootSpline* spline, const TrackProperties* properties);
  static bool ValidateHillData(const std::vector<TrackRange>& hills);
  static void ValidateCurvatureData(const TrackRootSpline& spline);

  static inline std::vector<TrackRange> curves, uphillSections, downhillSections;
};

// Turns hills into the features that the race reads: ramps, and the landing zones that pay a boost.
class TrackFeatureGenerator {
 public:
  static constexpr float MIN_LANDING_AREA_LENGTH = 2;  // metres

  struct IntermediateHillData {
    TrackFeature::Type slope;
    float startPosition, length;  // metres
    float start_t, end_t;
  };
  // Where a trigger's stretch cuts a feature; -1: that side is whole.
  struct OverlapResult {
    int index = -1;
    float overlapStart = -1, overlapEnd = -1;
    static OverlapResult NoOverlap() { return {}; }
    bool Overlaps() const { return index != -1; }
  };
  using LandingGapConfig = ControlFeedbackGenerator::LandingGapConfig;

  static void GenerateFeatures(TrackRootSpline& spline, const TrackProperties& properties);
  static float MaxSlope(const QBSpline& spline, const IntermediateHillData& hill);  // degrees
  static const TrackFeature* FindFeature(float t);
  static OverlapResult FindTriggerOverlap(const TrackFeature& feature, const std::vector<TrackRange>& areas);
  static void RecalculateArea(const QBSpline& spline, TrackFeature& feature, float minPadding,
                              OverlapResult result);
  static float FindMinPadding(LandingGapConfig::Type type, const std::vector<LandingGapConfig>& config,
                              float defaultGap);
  static void RemoveTriggerAreaOverlaps(const QBSpline& spline, const std::vector<LandingGapConfig>& config,
                                        float defaultGap, const std::vector<TrackRange>& corners,
                                        const std::vector<TrackRange>& scrubs,
                                        const std::vector<TrackRange>& tricks,
                                        const std::vector<TrackRange>& blockers);

  static inline std::vector<TrackFeature> generatedFeatures;
};

}  // namespace game
