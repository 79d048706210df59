/*
 * Turns a plan's zones and the downhill features into marked stretches, sorted by their start.
 * Corners, scrubs and tricks come straight from the zones. Landing zones come from the downhills
 * and give way to those moves: they are cut back or, when too little is left, dropped.
 */
#include "game/devtools/trackbuilder/feedback_areas.h"

#include <algorithm>

#include "game/devtools/trackbuilder/trigger_replacer.h"

namespace game {

std::vector<FeedbackArea> GenerateFeedbackAreas(const TrackPlan& plan, const TrackRootSpline& spline,
                                                const std::vector<TrackFeature>& features) {
  constexpr float kLandingGap = 5;  // metres between a landing zone and the next move
  constexpr float kShortest = 4;
  std::vector<FeedbackArea> areas;
  for (const PlanZone& zone : plan.zones) {
    if (zone.kind == PlanZone::Kind::Corner) areas.push_back({"corner", zone.start, zone.end});
    // Up to the lip; the zone itself reaches a little beyond it.
    if (zone.kind == PlanZone::Kind::Scrub) areas.push_back({"scrub", zone.start, zone.end - 3});
    if (zone.kind == PlanZone::Kind::Trick) areas.push_back({"trick", zone.start, zone.end - 3});
  }
  std::vector<FeedbackArea> moves = areas;
  for (const TrackFeature& feature : features) {
    if (feature.type != TrackFeature::Type::Downhill) continue;
    // A downhill from 100 to 130 with a move from 120 to 150 ends at 115. Had the move begun at
    // 98, the end would fall to 93, before the start, and no mark is made.
    float start = TriggerReplacer::GetTrack_x(spline, feature.startPoint);
    float end = TriggerReplacer::GetTrack_x(spline, feature.endPoint);
    for (const FeedbackArea& move : moves)
      if (move.start < end + kLandingGap && move.end > start) end = std::min(end, move.start - kLandingGap);
    if (end - start >= kShortest) areas.push_back({"landing", start, end});
  }
  std::sort(areas.begin(), areas.end(),
            [](const FeedbackArea& a, const FeedbackArea& b) { return a.start < b.start; });
  return areas;
}

}  // namespace game
