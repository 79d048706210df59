/*
 * Keeps the slices of land that cross the track and ties them to the key points of its spline. A
 * new slice copies the profiles of the one before it, and then SynchronizePointIds hands out point
 * ids by comparing places. Aligning, deleting and finding by id rest on those ids, so they must be
 * renewed when control points are renumbered. The list sorted along the track is cached, and
 * renewing the ids clears it.
 */
#include "game/devtools/trackbuilder/land/track_terrain.h"

#include <algorithm>

#include "engine/core/log.h"

namespace game {
COMPONENT(TerrainSpline);
COMPONENT(TrackTerrainSplineHelper);
COMPONENT(TrackTerrainSlice);
COMPONENT(TrackTerrainContour);

namespace {

constexpr const char* kTag = "TrackTerrainContour";

Object& MakeChild(const char* name, Object& parent, Vec3 position) {
  Object& child = Object::Make(name, &parent);
  child.SetLocalPose(position, {});
  return child;
}

TerrainSpline* SplineOn(const Ref<Object>& holder) {
  return holder ? holder->Find<TerrainSpline>() : nullptr;
}

}  // namespace

TrackTerrainContour* TrackTerrainSplineHelper::TerrainContour() const {
  return object().FindInParents<TrackTerrainContour>();
}

TrackRootSpline* TrackTerrainSplineHelper::MainTrackSpline() const {
  TrackTerrainContour* contour = TerrainContour();
  return contour ? contour->object().Find<TrackRootSpline>() : nullptr;
}

TrackTerrainSlice* TrackTerrainSplineHelper::Slice() const {
  return object().Parent() ? object().Parent()->Find<TrackTerrainSlice>() : nullptr;
}

TerrainSpline* TrackTerrainSlice::ForegroundSpline() const { return SplineOn(foregroundSpline); }
TerrainSpline* TrackTerrainSlice::BackgroundSpline() const { return SplineOn(backgroundSpline); }

// Needs both profiles, and point 0 of each must be its road edge, since the middle of the road is
// taken from them.
Vec3 TrackTerrainSlice::Center() const {
  return (ForegroundSpline()->GetTransformedControlPoint(0) +
          BackgroundSpline()->GetTransformedControlPoint(0)) /
         2;
}

void TrackTerrainSlice::RecalculateRelativeDistance() {
  const TrackRootSpline* spline = MainTrackSpline();
  // Without a track the answer is 0, which counts as measured, so it isn't looked for again until
  // someone recalculates.
  relativeDistanceFromOrigin = spline ? spline->GetNearestPointOnSpline(object().Position(), 40) : 0;
}

float TrackTerrainSlice::RelativeDistanceFromTrackOrigin() {
  if (relativeDistanceFromOrigin < 0) RecalculateRelativeDistance();
  return relativeDistanceFromOrigin;
}

TrackTerrainSlice* TrackTerrainSlice::FindPreviousSlice() {
  TrackTerrainSlice* previous = nullptr;
  for (Object* sibling : object().Parent()->Children()) {
    auto* slice = sibling->Find<TrackTerrainSlice>();
    // Only slices with a smaller x qualify, and of those the furthest along the track wins: with
    // slices at x 10, 20 and 40, one at 30 gets 20 if distance grows with x.
    if (!slice || slice == this || slice->object().Position().x >= object().Position().x) continue;
    if (!previous || TerrainSliceComparer::Compare(*slice, *previous) > 0) previous = slice;
  }
  return previous;
}

void TrackTerrainSlice::CreateTerrainBeziers(float width, Vec3 direction) {
  Vec3 heading{direction.x, 0, direction.z};
  // A flat part no longer than 0.1 gives no usable heading, so a near-vertical or zero direction
  // falls back to the x axis instead of being normalized.
  heading = heading.LengthSquared() <= 0.01f ? Vec3::Right() : heading.Normalized();
  Vec3 right = Quat::Look(heading) * Vec3::Right();
  const TrackTerrainSlice* previous = FindPreviousSlice();

  auto make = [&](const char* name, float side, const TerrainSpline* model) -> Object& {
    Object& holder = MakeChild(name, object(), {0, 0, -side * width / 2});
    auto& spline = holder.Add<TerrainSpline>();
    if (model) {
      spline.CopyFrom(*model);
    } else {
      spline.CreateInitial(right * side, DEFAULT_SPLINE_LENGTH);
    }
    return holder;
  };
  foregroundSpline = make("Foreground Spline", 1, previous ? previous->ForegroundSpline() : nullptr);
  backgroundSpline = make("Background Spline", -1, previous ? previous->BackgroundSpline() : nullptr);
  AddSplineHelpersIfMissing();
}

void TrackTerrainSlice::AddSplineHelpersIfMissing() {
  for (const Ref<Object>& holder : {foregroundSpline, backgroundSpline})
    if (holder && !holder->Find<TrackTerrainSplineHelper>()) holder->Add<TrackTerrainSplineHelper>();
}

void TrackTerrainSlice::AlignToTrack() {
  TerrainSpline* foreground = ForegroundSpline();
  TerrainSpline* background = BackgroundSpline();
  const TrackRootSpline* spline = MainTrackSpline();
  if (!spline || !foreground || !background) return;
  float t = spline->GetRelativePoint(pointId);
  Vec3 center = spline->GetPoint(t);
  // The slice moves first, because the starts below are read in the world and its profiles hang
  // from it.
  object().SetPosition(center);

  Quat banked = Quat::Look(spline->GetDirection(t)) * Quat::AngleAxis(-spline->GetTilt(t), Vec3::Forward());
  Vec3 toEdge = banked * Vec3{spline->GetWidth(t) / 2, 0, 0};
  for (auto [side, edge] : {std::pair{foreground, toEdge}, std::pair{background, -toEdge}}) {
    Vec3 start = side->GetTransformedControlPoint(0);
    // Going back to the centre first makes the call repeatable: on a road 8 wide, a start already
    // 4 out returns and goes out 4 again, not to 8. A start within 0.1 of the centre skips this
    // and keeps its small offset.
    if ((start - center).LengthSquared() > 0.01f) side->Translate(center - start);
    side->Translate(edge);
  }
}

int TerrainSliceComparer::Compare(TrackTerrainSlice& a, TrackTerrainSlice& b) {
  float first = a.RelativeDistanceFromTrackOrigin(), second = b.RelativeDistanceFromTrackOrigin();
  return (first > second) - (first < second);
}

Object& TrackTerrainContour::TerrainRoot() {
  Object* root = object().Child("Terrain");
  return root ? *root : MakeChild("Terrain", object(), {});
}

std::vector<TrackTerrainSlice*> TrackTerrainContour::AllSlices() {
  return TerrainRoot().FindAllInChildren<TrackTerrainSlice>(true);
}

const std::vector<TrackTerrainSlice*>& TrackTerrainContour::Slices() {
  std::vector<TrackTerrainSlice*> slices = AllSlices();
  // Only the count is compared, so whoever swaps or moves slices without changing their number
  // must clear the cache first.
  if (cachedSlices_.size() == slices.size()) return cachedSlices_;
  for (TrackTerrainSlice* slice : slices) slice->RecalculateRelativeDistance();
  std::stable_sort(slices.begin(), slices.end(), TerrainSliceComparer());
  return cachedSlices_ = std::move(slices);
}

TrackTerrainSlice* TrackTerrainContour::FindSlice(Vec3 point, QBSpline::Axis lockAxis, float threshold) {
  using Axis = QBSpline::Axis;
  // The locked axis is multiplied by 0 and so ignored: locking Y leaves (1, 0, 1), a comparison
  // seen from above. The first slice within the threshold is returned, not the nearest.
  Vec3 mask{lockAxis == Axis::X ? 0.0f : 1.0f, lockAxis == Axis::Y ? 0.0f : 1.0f,
            lockAxis == Axis::Z ? 0.0f : 1.0f};
  for (TrackTerrainSlice* slice : AllSlices())
    if (((object().ToLocal(slice->Center()) - point) * mask).LengthSquared() <= threshold * threshold)
      return slice;
  Log::Info(kTag, "Can't find Terrain Slice assigned to a point " + PrintText(point));
  return nullptr;
}

TrackTerrainSlice* TrackTerrainContour::FindSlice(int pointId) {
  for (TrackTerrainSlice* slice : AllSlices())
    if (slice->pointId == pointId) return slice;
  return nullptr;
}

TrackTerrainSlice& TrackTerrainContour::AddNewSlice(Vec3 position, Vec3 forward,
                                                    const TrackRootSpline& rootSpline, float width) {
  Object& holder = Object::Make("TerrainSlice", &TerrainRoot());
  holder.SetPose(position, {});
  auto& slice = holder.Add<TrackTerrainSlice>();
  // The slice must already be in place among its siblings, as its profiles come from the slice
  // found before it.
  slice.CreateTerrainBeziers(width, forward);
  // All ids are matched anew, since an added key shifts the indices behind it; a slice with no key
  // within 0.1 is left at -1.
  SynchronizePointIds(rootSpline, 0.1f);
  return slice;
}

void TrackTerrainContour::SynchronizePointIds(const TrackRootSpline& rootSpline, float threshold) {
  cachedSlices_.clear();
  std::vector<TrackTerrainSlice*> slices = AllSlices();
  std::vector<Vec3> centers;
  for (TrackTerrainSlice* slice : slices) {
    slice->pointId = -1;
    centers.push_back(slice->Center());
  }
  size_t assigned = 0;
  // Keys are every third control point, 0, 3, 6 and so on; those between are handles.
  for (int i = 0; i < rootSpline.ControlPointCount(); i += 3) {
    Vec3 key = rootSpline.GetTransformedControlPoint(i);
    for (size_t s = 0; s < slices.size(); ++s)
      if (slices[s]->pointId == -1 && (centers[s] - key).LengthSquared() <= threshold * threshold) {
        // The id is no longer -1, so a later key can't take this slice too, and the break keeps
        // one key from taking two slices.
        slices[s]->pointId = i;
        ++assigned;
        break;
      }
  }
  if (assigned != slices.size())
    Log::Warning(kTag, "Assigned point count (" + std::to_string(assigned) +
                           ") does not match with slice count (" + std::to_string(slices.size()) + ")");
}

void TrackTerrainContour::SynchronizePositions(const TrackRootSpline& rootSpline) {
  // Slices without an id, or whose id names a handle or a point past the end, stay where they are.
  for (TrackTerrainSlice* slice : AllSlices())
    if (slice->pointId >= 0 && slice->pointId < rootSpline.ControlPointCount() && slice->pointId % 3 == 0)
      slice->AlignToTrack();
}

void TrackTerrainContour::DeleteSlice(int pointId, const TrackRootSpline& rootSpline) {
  if (TrackTerrainSlice* slice = FindSlice(pointId)) {
    // Gone at once, so that the matching below doesn't find it again.
    slice->object().DestroyNow();
  } else {
    Log::Info(kTag, "Can't delete slice assigned to point id (" + std::to_string(pointId) + ")");
  }
  SynchronizePointIds(rootSpline, 0.1f);
}

void TrackTerrainContour::DeleteAllSlices() {
  // Cleared first, since the cached pointers would outlive their slices.
  cachedSlices_.clear();
  TerrainRoot().DestroyChildren();
}

void TrackTerrainContour::MoveSlice(int pointId, Vec3 position) {
  if (TrackTerrainSlice* slice = FindSlice(pointId)) slice->object().SetPosition(position);
}

}  // namespace game
