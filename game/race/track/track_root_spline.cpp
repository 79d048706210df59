/*
 * Edits the centre line of a track and keeps the land's profiles in step with it. QBSpline does
 * the ordinary changes to the curve, while Synchronize and AddSliceAt pass them on to the Land on
 * the same object and do nothing without one. Points come in threes: a key stands at each index
 * divisible by 3, with its handles beside it. Modes and channel values are kept one for each key,
 * so an edit that adds or removes keys has to change them along with the points.
 */
#include "game/race/track/track_root_spline.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/math/numbers.h"

namespace game {
COMPONENT(TrackRootSpline);

// A negative id is only logged; the unit is made all the same.
TrackRootSpline::TerrainUnit::TerrainUnit(Component& slice, int id) : terrainSlice(slice), pointId(id) {
  if (id < 0) Log::Warning("TrackRootSpline", "Point id is -1");
}

void TrackRootSpline::Synchronize() {
  if (Land* land = object().Find<Land>()) land->SynchronizePositions(*this);
}

void TrackRootSpline::AddSliceAt(Vec3 position, float t) {
  if (Land* land = object().Find<Land>())
    terrainUnits.push_back(land->AddSlice(position, GetDirection(t), *this, GetWidth(t)));
}

void TrackRootSpline::CreateInitial(Vec3 direction, float length) {
  using Blend = MetadataChannel::BlendMode;
  // Two values in each channel, one for either end of the first curve.
  metadataChannels = {{EditorConstants::CHANNEL_NAME_TILT, Blend::Cubic, {0, 0}, -90, 90},
                      {EditorConstants::CHANNEL_NAME_WIDTH, Blend::Cubic, {1, 1}, 0.3f, 4},
                      {EditorConstants::CHANNEL_NAME_SOFT_TERRAIN, Blend::Linear, {0, 0}, 0, 1},
                      {EditorConstants::CHANNEL_NAME_BERM_TEXTURE, Blend::Linear, {0, 0}, 0, 1},
                      {EditorConstants::CHANNEL_NAME_TRACK_OPACITY, Blend::Linear, {1, 1}, 0, 1}};
  QBSpline::CreateInitial(direction, length);
}

void TrackRootSpline::InsertMissingMetadata() {
  if (GetMetadataChannel(EditorConstants::CHANNEL_NAME_TRACK_OPACITY)) return;
  // There is one key more than there are curves, so 4 curves take 5 values. They are 1, as in a
  // new spline.
  std::vector<float> values(static_cast<size_t>(CurveCount()) + 1, 1.0f);
  metadataChannels.push_back({EditorConstants::CHANNEL_NAME_TRACK_OPACITY, MetadataChannel::BlendMode::Linear,
                              std::move(values), 0, 1});
}

void TrackRootSpline::CreateInitialTerrainSlices() {
  terrainUnits.clear();
  AddSliceAt(GetPoint(0), 0);
  AddSliceAt(GetPoint(1), 1);
}

void TrackRootSpline::SetControlPoint(int index, Vec3 point) {
  SetControlPoint_Impl(index, point);
  // Profiles belong to keys, so moving a handle alone doesn't synchronize them.
  if (index % 3 == 0) Synchronize();
}

void TrackRootSpline::TranslatePoints(const std::vector<int>& indexList, Vec3 delta) {
  QBSpline::TranslatePoints(indexList, delta);
  Synchronize();
}

void TrackRootSpline::StraightenPoints(std::vector<int> selectedPoints) {
  QBSpline::StraightenPoints(std::move(selectedPoints));
  Synchronize();
}

void TrackRootSpline::AddCurve() {
  Synchronize();
  int before = ControlPointCount();
  QBSpline::AddCurve();
  // Without a new curve there is no new key to make a profile for. Parameter 1 now means the new
  // end.
  if (ControlPointCount() > before) AddSliceAt(GetPoint(1), 1);
}

void TrackRootSpline::AddCurve(int selectedPoint) {
  Synchronize();
  // Taken before the insertion, which shifts the parameters. With 3 curves, point 4 lies in curve
  // 1, whose middle is (1 + 0.5) / 3 = 0.5.
  Vec3 middle = GetPoint((static_cast<float>(selectedPoint / 3) + 0.5f) / static_cast<float>(CurveCount()));
  QBSpline::AddCurve(selectedPoint);
  AddSliceAt(middle, GetRelativePoint(selectedPoint));
}

void TrackRootSpline::DeleteCurve(int selectedPoint) {
  // Synchronized while the keys still have their old numbers. The land hears of the deletion only
  // after the spline has changed.
  Synchronize();
  QBSpline::DeleteCurve(selectedPoint);
  if (Land* land = object().Find<Land>()) land->DeleteSlice(selectedPoint, *this);
}

void TrackRootSpline::FlattenToXAxis() {
  for (Vec3& point : points) point.z = 0;
}

bool TrackRootSpline::CutTool(float t) {
  auto reject = [](const char* why) {
    Log::Info("TrackRootSpline", std::string("Spline Cut Rejected. ") + why);
    return false;
  };
  if (t <= 0 || t >= 1 || Approximately(t, 0) || Approximately(t, 1))
    return reject("Can't cut from end or beginning");
  constexpr float kNearestKey = 0.5f;  // metres
  RecalculateSplineDistance();
  // The points are stored in the object's own space, while GetPoint answers in the world's.
  Vec3 cut = object().ToLocal(GetPoint(t));
  int next = 0;
  // Looks for the first key beyond t. The distance is tested before the break, so that the key
  // after the cut is checked as well as those before it.
  for (; next < ControlPointCount(); next += 3) {
    if ((points[next] - cut).LengthSquared() < kNearestKey * kNearestKey)
      return reject("Cut is too near to existing key point");
    if (GetRelativePoint(next) > t) break;
  }
  // A cut in the second curve gives next 6 and previous 3. One in the first curve gives previous 0
  // and is refused.
  int previous = next - 3;
  if (previous < 2 || next >= ControlPointCount())
    return reject("Wasn't able to resolve best key point indices");
  if (t < GetNearestPointOnSpline(GetTransformedControlPoint(previous + 1), 10))
    return reject("Cut point is between previous key and its right tangent.");
  if (t > GetNearestPointOnSpline(GetTransformedControlPoint(next - 1), 10))
    return reject("Cut point is between next key and its left tangent");

  Synchronize();
  // Read before the points go in, since afterwards t means another place on the curve.
  Vec3 direction = GetDirection(t), place = GetPoint(t);
  // The new key and its handles go between the two handles of the cut curve. With next at 6 they
  // fill 5 to 7 and the old key 6 becomes 9, so from here on `next` is the new key's index.
  points.insert(points.begin() + next - 1, {cut - direction / 2, cut, cut + direction / 2});
  modes.insert(modes.begin() + next / 3, modes[static_cast<size_t>(previous / 3)]);
  EnforceMode(next - 1);
  AddMetadata(previous);
  AddSliceAt(place, GetRelativePoint(next));
  Synchronize();
  return true;
}

void TrackRootSpline::InsertPrefab(int key, std::vector<Vec3> nodePoints, Quat exit,
                                   const std::vector<std::pair<std::string, std::vector<float>>>& values,
                                   const std::vector<BezierControlPointMode>& nodeModes) {
  // A node is handle, key, handle, so the last point but one is the last node's key. Everything
  // behind the replaced key moves along by that much.
  Vec3 place = points[key], offset = nodePoints[nodePoints.size() - 2];
  // `exit` counts from a track that runs along x, as pieces are stored.
  exit = exit * (Quat::Look(GetDirection(GetRelativePoint(key))) * Quat::Euler(0, -90, 0)).Inverse();
  bool first = key == 0, last = key == ControlPointCount() - 1;
  for (int i = std::max(0, key - 1); !last && i < ControlPointCount(); ++i)
    points[i] = place + exit * (points[i] - place) + offset;

  // The key with its handles goes, the nodes come; the ends of a spline have one handle only.
  auto from = points.begin() + std::max(0, key - 1);
  // With keys 0, 3 and 6, replacing key 3 by two nodes takes out points 2 to 4 and puts six in at
  // 2. That leaves 10 points with 4 keys, to match 4 modes.
  points.erase(from, from + (first || last ? 2 : 3));
  for (Vec3& point : nodePoints) point += place;
  if (first) nodePoints.erase(nodePoints.begin());
  if (last) nodePoints.pop_back();
  points.insert(points.begin() + std::max(0, key - 1), nodePoints.begin(), nodePoints.end());
  int at = key / 3;
  modes.erase(modes.begin() + at);
  modes.insert(modes.begin() + at, nodeModes.begin(), nodeModes.end());

  // Channels that the piece doesn't know keep the replaced key's value all along it.
  for (MetadataChannel& channel : metadataChannels) {
    float old = channel.dataPoints[static_cast<size_t>(at)];
    std::vector<float> inserted(nodeModes.size(), old);
    // A list whose length differs from the number of nodes is passed over, since each key needs
    // exactly one value.
    for (const auto& [name, list] : values)
      if (name == channel.name && list.size() == inserted.size()) inserted = list;
    channel.dataPoints.erase(channel.dataPoints.begin() + at);
    channel.dataPoints.insert(channel.dataPoints.begin() + at, inserted.begin(), inserted.end());
  }

  // Every key gets a fresh land profile: the old ones were made for other directions.
  if (Land* land = object().Find<Land>()) {
    // Both are emptied together, or terrainUnits would keep units for slices that are gone.
    land->DeleteAllSlices();
    terrainUnits.clear();
    for (int i = 0; i < ControlPointCount(); i += 3)
      AddSliceAt(GetTransformedControlPoint(i), GetRelativePoint(i));
  }
  RecalculateSplineDistance();
}

}  // namespace game
