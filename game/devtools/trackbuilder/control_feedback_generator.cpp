/*
 * Works out which stretches of a level's road get a mark and hangs them, sorted by their start,
 * below one new "ControlFeedback" object. The level's triggers give the scrub, trick and corner
 * stretches, and the downhills that are left after making way for those become landing marks. The
 * downhills come from the static list TrackFeatureGenerator::generatedFeatures, which must be
 * filled beforehand. That list is trimmed twice: the cut for blocked ranges stays, the cut for the
 * marks is put back after reading.
 */
#include "game/devtools/trackbuilder/control_feedback_generator.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/core/scene.h"
#include "game/devtools/trackbuilder/road/track_features.h"
#include "game/devtools/trackbuilder/track_editor.h"
#include "game/devtools/trackbuilder/trigger_replacer.h"
#include "game/foundation/exceptions.h"
#include "game/race/track/riding_triggers.h"

namespace game {
COMPONENT(FeedbackArea);
COMPONENT(ControlFeedbackGenerator);

namespace {

constexpr float kBeyondLip = 3;  // metres that a move's zone reaches farther than its mark

struct Area {
  ControlFeedbackGenerator::MarkType type;
  Vec2 range;  // track x
  bool mirrored = false;
};

// Scrub and trick marks stop short of their trigger's stretch: one from 40 to 60 is marked from 40
// to 57. Corners are measured from the trigger object's own x and length instead.
std::vector<Area> AreasOfMoves(const Object& level) {
  using Type = ControlFeedbackGenerator::MarkType;
  std::vector<Area> areas;
  for (const auto* trigger : level.FindAllInChildren<TriggerBase>(true)) {
    Vec2 stretch = TriggerReplacer::Stretch(*trigger), toLip{stretch.x, stretch.y - kBeyondLip};
    if (dynamic_cast<const ScrubTrigger*>(trigger)) areas.push_back({Type::Scrub, toLip});
    if (dynamic_cast<const TrickTrigger*>(trigger)) areas.push_back({Type::Trick, toLip});
    if (const auto* corner = dynamic_cast<const CornerLeaningTrigger*>(trigger)) {
      float start = corner->object().Position().x;
      bool left = corner->direction == CornerLeaningTrigger::Direction::Leftwards;
      areas.push_back({Type::Corner, {start, start + corner->GetLength()}, left});
    }
  }
  return areas;
}

// They stay where they were authored, in the world.
std::vector<TrackRange> BlockedRanges(const QBSpline& spline) {
  // Projects the middle of each box's two ends along its local x onto the spline, so the ranges
  // are spline parameters and not track x. A blocker without a BoxCollider blocks nothing.
  std::vector<TrackRange> ranges;
  for (const auto* blocker : Scenes::FindComponents<BlockLandingArea>()) {
    const auto* box = blocker->object().Find<BoxCollider>();
    if (!box) continue;
    auto parameter = [&](float side) {
      return spline.GetNearestPointOnSpline2D(
          blocker->object().ToWorld(box->center + Vec3{side * box->size.x / 2, 0, 0}), 100);
    };
    ranges.push_back({parameter(-1), parameter(1)});
  }
  return ranges;
}

}  // namespace

// The first entry of the type wins. The reference points into materials, so it holds only until
// that vector changes.
const ControlFeedbackGenerator::Mark& ControlFeedbackGenerator::FindMaterial(MarkType type) const {
  if (materials.empty()) throw std::invalid_argument("Materials array is empty");
  auto found = std::ranges::find(materials, type, &Mark::type);
  if (found == materials.end())
    throw NotFoundException("Can't find material for feedback type (" + TextOf(TypeOf<MarkType>(), &type) +
                            ")");
  return *found;
}

void ControlFeedbackGenerator::GenerateFeedbackAreas(Object& outputRoot, TrackRootSpline& trackSpline) const {
  using Features = TrackFeatureGenerator;
  // This cut is meant to last, so it has to come before the list is copied into ridden below.
  Features::RemoveTriggerAreaOverlaps(trackSpline, {}, 0, {}, {}, {}, BlockedRanges(trackSpline));

  SplineFollower& track = *outputRoot.FindInChildren<SplineFollower>(true);
  track.CalculateKeyPoints();
  std::vector<Area> areas = AreasOfMoves(outputRoot);
  // Areas hold track x, while the overlap removal takes spline parameters.
  auto rangesOf = [&](MarkType type) {
    std::vector<TrackRange> ranges;
    for (const Area& area : areas)
      if (area.type == type)
        ranges.push_back({track.SplineParameter(area.range.x), track.SplineParameter(area.range.y)});
    return ranges;
  };
  // Only the marks give way to each other: bikes need to know of the ramp under a scrub zone.
  std::vector<TrackFeature> ridden = Features::generatedFeatures;
  Features::RemoveTriggerAreaOverlaps(trackSpline, landingAreaMinGaps, defaultMinLandingAreaGap,
                                      rangesOf(MarkType::Corner), rangesOf(MarkType::Scrub),
                                      rangesOf(MarkType::Trick), {});
  // The exchange hands the loop the trimmed list and at once restores the one the bikes use. It
  // runs a single time, before the first pass.
  for (const TrackFeature& feature : std::exchange(Features::generatedFeatures, ridden))
    if (feature.type == TrackFeature::Type::Downhill)
      areas.push_back({MarkType::Landing,
                       {TriggerReplacer::GetTrack_x(trackSpline, feature.startPoint),
                        TriggerReplacer::GetTrack_x(trackSpline, feature.endPoint)}});

  std::ranges::sort(areas, {}, [](const Area& area) { return area.range.x; });
  Object& marks = Object::Make("ControlFeedback", &outputRoot);
  marks.tag = TrackEditor::GAMEOBJECT_LEVEL_TAG;
  for (const Area& area : areas) {
    auto& made = Object::Make("Area", &marks).Add<FeedbackArea>();
    made.mark = FindMaterial(area.type).look;
    made.range = area.range;
    made.mirrored = area.mirrored;
  }
}

}  // namespace game
