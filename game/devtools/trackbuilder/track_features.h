#pragma once

#include <vector>

#include "game/devtools/trackbuilder/track_properties.h"
#include "game/race/track/track_root.h"

namespace game {

// A stretch of the track as spline parameters: x its start, y its end.
using TrackRange = Vec2;

// Finds the hills and curves of a track. The lists hold the last analysis.
class TrackAnalyzer {
 public:
  static void Analyze(TrackRoot* trackRoot, const TrackProperties* properties);
  static void Analyze(TrackRootSpline* spline, const TrackProperties* properties);
  static bool ValidateHillData(const std::vector<TrackRange>& hills);
  static void ValidateCurvatureData(const TrackRootSpline& spline);

  static inline std::vector<TrackRange> curves, uphillSections, downhillSections;
};

// Turns hills into the features that the race reads: ramps, and the landing zones that pay a boost.
class TrackFeatureGenerator {
 public:
  struct Hill {
    TrackFeature::Type slope;
    float startPosition, length;  // metres
    float start_t, end_t;
  };
  // Where a trigger's stretch cuts a feature; -1: that side is whole.
  struct OverlapResult {
    int index = -1;
    float overlapStart = -1, overlapEnd = -1;
    bool Overlaps() const { return index != -1; }
  };
  // How far landing zones keep away from a kind of trigger.
  struct LandingGapConfig {
    enum class Type { Corner, Scrub, Trick };
    Type type;
    float minGap;
  };

  static void GenerateFeatures(TrackRootSpline& spline, const TrackProperties& properties);
  static float MaxSlope(const QBSpline& spline, const Hill& hill);  // degrees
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
