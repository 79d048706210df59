/*
 * Turns a distance along the flat track into a place on the curved spline. CalculateKeyPoints
 * measures the spline into a table of length shares and spline parameters, with slots that shorten
 * the search in it. Read then goes from a position to its share, through the table to a parameter,
 * and asks the spline there. When the spline changes, CalculateKeyPoints must run again.
 */
#include "game/race/track/spline_follower.h"

#include <algorithm>

namespace game {
COMPONENT(SplineFollower);

namespace {
constexpr float kShortestTrack = 0.1f;
}  // namespace

void SplineFollower::OnCreated() {
  Only::OnCreated();
  spline_ = object().Find<TrackRootSpline>();
  rootX_ = object().Position().x;
  if (spline_) CalculateKeyPoints();
}

// Needs a spline on the object, which OnCreated checks first. If the track is too short the table
// stays empty, and look-ups return 0.
void SplineFollower::CalculateKeyPoints() {
  keyPoints_.clear();
  auto* spline = object().Find<TrackRootSpline>();
  spline_ = spline;
  spline->RecalculateSplineDistance();
  splineLength_ = spline->splineDistance;
  tilt_ = spline->GetMetadataChannel(EditorConstants::CHANNEL_NAME_TILT);
  if (splineLength_ < kShortestTrack) return;

  int count = static_cast<int>(std::max(2.0f, splineLength_ / RESOLUTION));
  double distance = 0;
  Vec3 last = spline->GetPoint(0);
  // The parameter changes its pace at the spline's own key points, so those belong into the table too.
  std::vector<float> parameters = spline->GetEvenlySpacedPoints(count, 0, 1, 100);
  for (int i = 3; i < spline->ControlPointCount(); i += 3) parameters.push_back(spline->GetRelativePoint(i));
  // Distances are summed in table order, so the parameters must ascend.
  std::sort(parameters.begin(), parameters.end());
  parameters.erase(std::unique(parameters.begin(), parameters.end()), parameters.end());
  for (float t : parameters) {
    Vec3 point = spline->GetPoint(t);
    distance += Distance(Vec2{last.x, last.z}, Vec2{point.x, point.z});
    last = point;
    keyPoints_.push_back({static_cast<float>(distance / splineLength_), t});
  }
  // For each short piece of the track, the last key point before it: a look-up begins there.
  slots_.resize(keyPoints_.size());
  // The starts only rise, so k never goes back. Distances 0, 0.1, 0.6 and 1 give slots 0, 1, 1 and
  // 2.
  size_t k = 0;
  for (size_t slot = 0; slot < slots_.size(); ++slot) {
    float start = static_cast<float>(slot) / static_cast<float>(slots_.size());
    while (k + 1 < keyPoints_.size() && keyPoints_[k + 1].distance <= start) ++k;
    slots_[slot] = static_cast<uint32_t>(k);
  }
}

float SplineFollower::GetSplinePosition(float relative_t) const {
  if (relative_t < 0 || keyPoints_.empty()) return 0;
  size_t last = keyPoints_.size() - 1;
  // With that table 0.7 falls in slot 2, which holds 1; the loop steps on to 2, and the result
  // lies a quarter of the way to entry 3. A share of 1 gives a slot past the end, hence the min.
  auto slot = static_cast<size_t>(relative_t * static_cast<float>(slots_.size()));
  size_t k = slots_[std::min(slot, slots_.size() - 1)];
  while (k < last && keyPoints_[k + 1].distance <= relative_t) ++k;
  KeyPoint from = keyPoints_[k];
  KeyPoint to = k < last ? keyPoints_[k + 1] : KeyPoint{1, 1};
  return Lerp(from.t, to.t,
              to.distance > from.distance ? (relative_t - from.distance) / (to.distance - from.distance) : 1);
}

float SplineFollower::GetRelativePoint(Vec3 refPoint) const {
  return splineLength_ < kShortestTrack ? 0 : Clamp01((refPoint.x - rootX_) / splineLength_);
}

void SplineFollower::Read(Vec3 position, SplineReadout& result) const {
  result = {};
  // Without a spline the length stays 0, so this also keeps a null spline_ from being used. The
  // emptied result isn't Valid().
  if (splineLength_ < kShortestTrack) return;
  float t = GetSplinePosition(GetRelativePoint(position));
  spline_->Evaluate(t, result.point, result.velocity, result.curvature);
  result.direction = result.velocity.LengthSquared() > 0.001f ? result.velocity.Normalized() : Vec3{};
  result.tilt = spline_->GetMetadataValue(tilt_, t);
  result.t = t;
}

}  // namespace game
