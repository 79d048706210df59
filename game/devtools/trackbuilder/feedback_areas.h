#pragma once

#include <vector>

#include "game/devtools/trackbuilder/track_features.h"
#include "game/devtools/trackbuilder/track_plan.h"

namespace game {

// A stretch of road with a mark that says what to do there.
struct FeedbackArea {
  const char* mark;  // content/race/mark-NAME.xml
  float start, end;  // track x
};

// Landing zones, and the stretches where scrubs, tricks and slides begin.
std::vector<FeedbackArea> GenerateFeedbackAreas(const TrackPlan& plan, const TrackRootSpline& spline,
                                                const std::vector<TrackFeature>& features);

}  // namespace game
