/*
 * Samples a track at quarter-metre steps, finds its climbs, descents and bermed curves, and turns
 * the long, steep hills into features. Analyze fills three static lists; GenerateFeatures calls it
 * first, then filters the hills by length and slope into the static generatedFeatures.
 * RemoveTriggerAreaOverlaps comes after that and shortens or drops features that share road with
 * trigger areas. Positions are spline parameters from 0 to 1 while lengths and gaps are metres, so
 * the spline converts between the two. The lists are static, so there is room for one track at a
 * time.
 */
#include "game/devtools/trackbuilder/road/track_features.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/log.h"
#include "engine/math/angles.h"
#include "engine/math/numbers.h"

namespace game {
namespace {

constexpr const char* kAnalyzer = "TrackAnalyzer";
constexpr const char* kGenerator = "TrackFeatureGenerator";

std::string Number(float value) { return TextOf(TypeOf<float>(), &value); }

// Slope of a direction in degrees; 0 for one that points straight up or down.
float SlopeAngle(Vec3 direction) {
  float level = std::sqrt(direction.x * direction.x + direction.z * direction.z);
  // The sign of y is ignored, so a descent measures like a climb: (0, -0.6, 0.8) has a level part
  // of 0.8 and gives about 36.9 degrees. Below a level part of 0.1 the result is 0, which keeps
  // near-vertical directions from winning in MaxSlope.
  return level * level < 0.01f ? 0 : ArcTangent(std::abs(direction.y), level) * kDegrees;
}

void KeepIfValid(std::vector<TrackRange>& hills, const char* kind) {
  std::string name = kind;
  if (TrackAnalyzer::ValidateHillData(hills)) {
    Log::Info(kAnalyzer, name + " data validation passed");
  } else {
    Log::Warning(kAnalyzer, name + " data validation failed. Erasing generated hill data");
    // One bad range empties the whole list, so later code gets either ordered hills or none.
    hills.clear();
  }
}

}  // namespace

void TrackAnalyzer::Analyze(TrackRoot* trackRoot, const TrackProperties* properties) {
  if (!trackRoot) {
    Log::Warning(kAnalyzer, "TrackRoot is null. Aborting Analysis.");
    return;
  }
  Analyze(trackRoot->object().FindInChildren<TrackRootSpline>(true), properties);
}

void TrackAnalyzer::Analyze(TrackRootSpline* spline, const TrackProperties* properties) {
  curves.clear();
  uphillSections.clear();
  downhillSections.clear();
  if (!spline || !properties) {
    Log::Warning(kAnalyzer, spline ? "TrackProperties is null. Aborting Analysis."
                                   : "Track Spline is null. Aborting Analysis.");
    return;
  }
  // The next line reads splineDistance, so it must be up to date by then. A 100 m track gives 400
  // samples.
  spline->RecalculateSplineDistance();
  int count = RoundToInt(spline->splineDistance / STEP);
  std::vector<float> samples = spline->GetEvenlySpacedPoints(count, 0, 1, 200);
  if (samples.size() < 2) Log::Warning(kAnalyzer, "Can't subdivide track.");

  using Slope = TrackProperties::SlopeType;
  Slope current = Slope::Flat;
  // The list whose last range still waits for its end, or null on flat road. It points to the
  // vector and not to the range, so a push_back that moves the elements does no harm.
  std::vector<TrackRange>* open = nullptr;
  bool inCurve = false;
  for (float t : samples) {
    // A nearly vertical direction says nothing reliable about the slope, so the current hill
    // simply goes on. The berm below is still tested for that sample.
    if (Vec3 direction = spline->GetDirection(t);
        direction.x * direction.x + direction.z * direction.z >= 0.001f) {
      Slope slope = properties->GetSlopeType(direction);
      if (slope != current) {
        if (open) open->back().y = t;
        open = slope == Slope::Uphill     ? &uphillSections
               : slope == Slope::Downhill ? &downhillSections
                                          : nullptr;
        // The 0 is a placeholder until the slope changes or the track ends. A climb that turns
        // straight into a descent at 0.3 ends at 0.3, and the descent starts at 0.3.
        if (open) open->push_back({t, 0});
        current = slope;
      }
    }
    bool berm = spline->GetMetadataValue(EditorConstants::CHANNEL_NAME_BERM_TEXTURE, t) > 0.01f;
    // The end is preset to 1, so a berm that lasts to the finish needs no closing step after the
    // loop, unlike the hills.
    if (berm && !inCurve) curves.push_back({t, 1});
    if (!berm && inCurve) curves.back().y = t;
    inCurve = berm;
  }
  if (open) open->back().y = 1;

  KeepIfValid(uphillSections, "Uphill");
  KeepIfValid(downhillSections, "Downhill");
  ValidateCurvatureData(*spline);
  Log::Info(kAnalyzer, "Analyzed terrain profile: Found (" + std::to_string(uphillSections.size()) +
                           ") uphill and (" + std::to_string(downhillSections.size()) +
                           ") downhill sections as well as (" + std::to_string(curves.size()) + ") curves");
}

// Ranges must come in track order, each with its end after its start. Touching is allowed: {0.1,
// 0.2} and {0.2, 0.3} pass, while {0.2, 0.2} fails. An empty list passes.
bool TrackAnalyzer::ValidateHillData(const std::vector<TrackRange>& hills) {
  float last = -std::numeric_limits<float>::infinity();
  for (TrackRange hill : hills) {
    if (hill.x < last) {
      Log::Warning(kAnalyzer, "Hill validation failed: Value x (" + Number(hill.x) +
                                  ") is less than previous value (" + Number(last) + ")");
      return false;
    }
    last = hill.x;
    if (hill.y <= last) {
      Log::Warning(kAnalyzer, "Hill validation failed: Value y (" + Number(hill.y) +
                                  ") is less than previous value (" + Number(last) + ")");
      return false;
    }
    last = hill.y;
  }
  return true;
}

void TrackAnalyzer::ValidateCurvatureData(const TrackRootSpline& spline) {
  // Short curves go before the merging, so a short one can't serve as a bridge between two longer
  // ones, and short neighbours don't add up to a curve that is long enough.
  size_t removed = std::erase_if(curves, [&](TrackRange curve) {
    return spline.CalculateSegmentDistance(curve.x, curve.y, 20) < MIN_CURVE_LENGTH;
  });
  int merged = 0;
  // Going backwards lets a chain collapse in one run. With A, B and C each 3 m apart, B first
  // takes C's end, then A takes B's, and one curve from A's start to C's end remains.
  for (int i = static_cast<int>(curves.size()) - 2; i >= 0; --i) {
    if (spline.CalculateSegmentDistance(curves[i].y, curves[i + 1].x, 20) >= MAX_CURVE_INTERLEAVE_LENGTH)
      continue;
    curves[i].y = curves[i + 1].y;
    curves.erase(curves.begin() + i + 1);
    ++merged;
  }
  if (removed + merged > 0)
    Log::Info(kAnalyzer, "Filtered out (" + std::to_string(removed) + ") short curves and combined (" +
                             std::to_string(merged) + ") curves that are near each other");
}

void TrackFeatureGenerator::GenerateFeatures(TrackRootSpline& spline, const TrackProperties& properties) {
  TrackAnalyzer::Analyze(&spline, &properties);
  // Both kinds of hill are needed; a track that only climbs gets no features.
  if (TrackAnalyzer::uphillSections.empty() || TrackAnalyzer::downhillSections.empty()) {
    Log::Warning(kGenerator, "No hill data to generate features");
    generatedFeatures.clear();
    return;
  }

  std::vector<IntermediateHillData> hills;
  auto collect = [&](const std::vector<TrackRange>& sections, TrackFeature::Type slope, const char* name) {
    for (TrackRange section : sections) {
      IntermediateHillData hill{slope, spline.LengthAt(section.x, 100),
                                spline.CalculateSegmentDistance(section.x, section.y, 100), section.x,
                                section.y};
      if (hill.length > 0.01f) {
        hills.push_back(hill);
      } else {
        Log::Warning(kGenerator, std::string("Discarded malformed ") + name + " section");
      }
    }
  };
  collect(TrackAnalyzer::uphillSections, TrackFeature::Type::Uphill, "uphill");
  collect(TrackAnalyzer::downhillSections, TrackFeature::Type::Downhill, "downhill");
  if (hills.empty()) {
    Log::Warning(kGenerator, "Didn't generate proper intermediate hill data. Bailing out.");
    return;
  }
  // The uphill sections were collected before the downhill ones, so they have to be interleaved
  // into track order here. FindFeature relies on that order when two features touch.
  std::stable_sort(hills.begin(), hills.end(),
                   [](const IntermediateHillData& a, const IntermediateHillData& b) {
                     return a.startPosition < b.startPosition;
                   });

  generatedFeatures.clear();
  // A hill exactly as long as the rhythm bump limit is dropped, while one whose steepest sample
  // just equals the slope threshold stays.
  for (const IntermediateHillData& hill : hills)
    if (hill.length > static_cast<float>(properties.maxRhythmBumpLength) &&
        MaxSlope(spline, hill) >= static_cast<float>(properties.steepSlopeThreshold))
      generatedFeatures.push_back({hill.slope, hill.start_t, hill.end_t});
  if (!generatedFeatures.empty())
    Log::Info(kGenerator, "Created (" + std::to_string(generatedFeatures.size()) + ") Track Features");
}

float TrackFeatureGenerator::MaxSlope(const QBSpline& spline, const IntermediateHillData& hill) {
  // Ten samples a metre and at least ten in all: 0.5 m gives 10, 3 m gives 30.
  int count = static_cast<int>(std::max(10.0f, 10 * hill.length));
  std::vector<float> samples = spline.GetEvenlySpacedPoints(count, hill.start_t, hill.end_t, 100);
  float steepest = 0;
  if (samples.size() < 2) return 0;
  for (float t : samples)
    if (t <= hill.end_t) steepest = std::max(steepest, SlopeAngle(spline.GetDirection(t)));
  return steepest;
}

// Both ends belong to a feature, so where two touch the earlier one is returned. The pointer leads
// into generatedFeatures and is good only until that list changes; null means no feature there.
const TrackFeature* TrackFeatureGenerator::FindFeature(float t) {
  for (const TrackFeature& feature : generatedFeatures)
    if (feature.startPoint <= t && t <= feature.endPoint) return &feature;
  return nullptr;
}

// Reports the first overlapping area in list order; merely touching is no overlap. For a feature
// from 0.4 to 0.6, an area 0.3 to 0.5 gives overlapStart 0.5, an area 0.5 to 0.7 gives overlapEnd
// 0.5, and 0.3 to 0.7 gives 0 for both, which tells RecalculateArea to erase the feature.
TrackFeatureGenerator::OverlapResult TrackFeatureGenerator::FindTriggerOverlap(
    const TrackFeature& feature, const std::vector<TrackRange>& areas) {
  for (size_t i = 0; i < areas.size(); ++i) {
    auto [start, end] = areas[i];
    if (feature.endPoint <= start || feature.startPoint >= end) continue;
    int index = static_cast<int>(i);
    bool coversStart = start < feature.startPoint;
    bool coversEnd = end > feature.endPoint;
    if (coversStart && coversEnd) return {index, 0, 0};
    // An area inside the feature leaves the part before it.
    return {index, coversStart ? end : -1, coversStart ? -1 : start};
  }
  return OverlapResult::NoOverlap();
}

void TrackFeatureGenerator::RecalculateArea(const QBSpline& spline, TrackFeature& feature, float minPadding,
                                            OverlapResult result) {
  auto erase = [&] { feature.startPoint = feature.endPoint = 0; };
  // NoOverlap has equal values too, -1 and -1, and would erase the feature, so callers must check
  // Overlaps() first.
  if (Approximately(result.overlapStart, result.overlapEnd)) return erase();
  float start = result.overlapStart != -1 ? result.overlapStart : feature.startPoint;
  float end = result.overlapEnd != -1 ? result.overlapEnd : feature.endPoint;
  feature.startPoint = std::min(start, end);
  feature.endPoint = std::max(start, end);

  // The samples are the candidates for the new edges. At five a metre the padding is kept to about
  // 0.2 m.
  int count = std::max(
      10, RoundToInt(5 * spline.CalculateSegmentDistance(feature.startPoint, feature.endPoint, 100)));
  std::vector<float> samples = spline.GetEvenlySpacedPoints(count, feature.startPoint, feature.endPoint, 100);
  if (samples.empty()) {
    Log::Warning(kGenerator, "Wasn't able to landing area.");
    return;
  }
  // The gap is measured from the cut, so the cut edges are kept here before the feature's own
  // points move. Only the side that was cut gets padding.
  start = feature.startPoint;
  end = feature.endPoint;
  if (result.overlapStart != -1)
    for (size_t i = 1; i < samples.size(); ++i)
      if (spline.CalculateSegmentDistance(start, samples[i], 100) >= minPadding) {
        feature.startPoint = samples[i];
        break;
      }
  if (result.overlapEnd != -1)
    for (size_t i = samples.size() - 1; i-- > 0;)
      if (spline.CalculateSegmentDistance(samples[i], end, 100) >= minPadding) {
        feature.endPoint = samples[i];
        break;
      }
  // What is left between the cuts may be too short to land on; it is then marked as erased by
  // setting both ends to 0.
  if (spline.CalculateSegmentDistance(feature.startPoint, feature.endPoint, 50) < MIN_LANDING_AREA_LENGTH)
    erase();
}

// The first entry of the type wins, the default serves types without one, and a negative gap
// counts as 0.
float TrackFeatureGenerator::FindMinPadding(LandingGapConfig::Type type,
                                            const std::vector<LandingGapConfig>& config, float defaultGap) {
  for (const LandingGapConfig& entry : config)
    if (entry.type == type) return std::max(0.0f, entry.minGap);
  return std::max(0.0f, defaultGap);
}

void TrackFeatureGenerator::RemoveTriggerAreaOverlaps(
    const QBSpline& spline, const std::vector<LandingGapConfig>& config, float defaultGap,
    const std::vector<TrackRange>& corners, const std::vector<TrackRange>& scrubs,
    const std::vector<TrackRange>& tricks, const std::vector<TrackRange>& blockers) {
  using Type = LandingGapConfig::Type;
  const std::pair<const std::vector<TrackRange>*, float> kinds[] = {
      {&corners, FindMinPadding(Type::Corner, config, defaultGap)},
      {&scrubs, FindMinPadding(Type::Scrub, config, defaultGap)},
      {&tricks, FindMinPadding(Type::Trick, config, defaultGap)},
      {&blockers, 0.0f}};
  // Backwards, so that erasing a feature doesn't shift those still to be visited.
  for (size_t i = generatedFeatures.size(); i-- > 0;) {
    TrackFeature& feature = generatedFeatures[i];
    auto erased = [&] { return Approximately(feature.startPoint, feature.endPoint); };
    // Each kind gets up to two passes because one pass cuts one side. A feature from 0.4 to 0.6
    // with areas 0.3 to 0.45 and 0.55 to 0.7 loses its start first and its end second.
    for (const auto& [areas, gap] : kinds)
      for (int pass = 0; pass < 2 && !erased(); ++pass) {
        OverlapResult overlap = FindTriggerOverlap(feature, *areas);
        if (!overlap.Overlaps()) break;
        RecalculateArea(spline, feature, gap, overlap);
      }
    if (erased()) generatedFeatures.erase(generatedFeatures.begin() + static_cast<std::ptrdiff_t>(i));
  }
}

}  // namespace game
