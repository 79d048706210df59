#include "game/devtools/trackbuilder/track_editor.h"

#include <algorithm>

#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/math/numbers.h"

namespace game {
COMPONENT(EditableTrackSpline);
COMPONENT(TrackEditor);

void EditableTrackSpline::Synchronize() {
  if (TrackTerrainContour* contour = Contour()) contour->SynchronizePositions(*this);
}

void EditableTrackSpline::AddSliceAt(Vec3 position, float t) {
  if (TrackTerrainContour* contour = Contour())
    contour->AddNewSlice(position, GetDirection(t), *this, GetWidth(t));
}

void EditableTrackSpline::CreateInitial(Vec3 direction, float length) {
  using Blend = MetadataChannel::BlendMode;
  metadataChannels = {{"Tilt", Blend::Cubic, {0, 0}, -90, 90},
                      {"Width", Blend::Cubic, {1, 1}, 0.3f, 4},
                      {"SoftTerrain", Blend::Linear, {0, 0}, 0, 1},
                      {"BermTexture", Blend::Linear, {0, 0}, 0, 1},
                      {"Opacity", Blend::Linear, {1, 1}, 0, 1}};
  TrackRootSpline::CreateInitial(direction, length);
}

void EditableTrackSpline::InsertMissingMetadata() {
  if (GetMetadataChannel("Opacity")) return;
  std::vector<float> values(static_cast<size_t>(CurveCount()) + 1, 1.0f);
  metadataChannels.push_back({"Opacity", MetadataChannel::BlendMode::Linear, std::move(values), 0, 1});
}

void EditableTrackSpline::CreateInitialTerrainSlices() {
  AddSliceAt(GetPoint(0), 0);
  AddSliceAt(GetPoint(1), 1);
}

void EditableTrackSpline::SetControlPoint(int index, Vec3 point) {
  SetControlPoint_Impl(index, point);
  if (index % 3 == 0) Synchronize();
}

void EditableTrackSpline::TranslatePoints(const std::vector<int>& indexList, Vec3 delta) {
  TrackRootSpline::TranslatePoints(indexList, delta);
  Synchronize();
}

void EditableTrackSpline::StraightenPoints(std::vector<int> selectedPoints) {
  TrackRootSpline::StraightenPoints(std::move(selectedPoints));
  Synchronize();
}

void EditableTrackSpline::AddCurve() {
  Synchronize();
  int before = ControlPointCount();
  TrackRootSpline::AddCurve();
  if (ControlPointCount() > before) AddSliceAt(GetPoint(1), 1);
}

void EditableTrackSpline::AddCurve(int selectedPoint) {
  Synchronize();
  Vec3 middle = GetPoint((static_cast<float>(selectedPoint / 3) + 0.5f) / static_cast<float>(CurveCount()));
  TrackRootSpline::AddCurve(selectedPoint);
  AddSliceAt(middle, GetRelativePoint(selectedPoint + 3));
}

void EditableTrackSpline::DeleteCurve(int selectedPoint) {
  Synchronize();
  TrackRootSpline::DeleteCurve(selectedPoint);
  if (TrackTerrainContour* contour = Contour()) contour->DeleteSlice(selectedPoint, *this);
}

void EditableTrackSpline::FlattenToXAxis() {
  for (Vec3& point : points) point.z = 0;
}

bool EditableTrackSpline::CutTool(float t) {
  auto reject = [](const char* why) {
    Log::Info("TrackRootSpline", std::string("Spline Cut Rejected. ") + why);
    return false;
  };
  if (t <= 0 || t >= 1 || Approximately(t, 0) || Approximately(t, 1))
    return reject("Can't cut from end or beginning");
  constexpr float kNearestKey = 0.5f;  // metres
  RecalculateSplineDistance();
  Vec3 cut = object().ToLocal(GetPoint(t));
  int next = 0;
  for (; next < ControlPointCount(); next += 3) {
    if ((points[next] - cut).LengthSquared() < kNearestKey * kNearestKey)
      return reject("Cut is too near to existing key point");
    if (GetRelativePoint(next) > t) break;
  }
  int previous = next - 3;
  if (t < GetNearestPointOnSpline(GetTransformedControlPoint(previous + 1), 10))
    return reject("Cut point is between previous key and its right tangent.");
  if (t > GetNearestPointOnSpline(GetTransformedControlPoint(next - 1), 10))
    return reject("Cut point is between next key and its left tangent");

  Synchronize();
  Vec3 direction = GetDirection(t), place = GetPoint(t);
  points.insert(points.begin() + next - 1, {cut - direction / 2, cut, cut + direction / 2});
  modes.insert(modes.begin() + next / 3, modes[static_cast<size_t>(previous / 3)]);
  EnforceMode(next - 1);
  AddMetadata(previous);
  AddSliceAt(place, GetRelativePoint(next));
  Synchronize();
  return true;
}

void EditableTrackSpline::InsertPrefab(int key, std::vector<Vec3> nodePoints, Quat exit,
                                       const std::vector<std::pair<std::string, std::vector<float>>>& values,
                                       const std::vector<BezierControlPointMode>& nodeModes) {
  Vec3 place = points[key], offset = nodePoints[nodePoints.size() - 2];
  // `exit` counts from a track that runs along x, as pieces are stored.
  exit = exit * (Quat::Look(GetDirection(GetRelativePoint(key))) * Quat::Euler(0, -90, 0)).Inverse();
  bool first = key == 0, last = key == ControlPointCount() - 1;
  for (int i = std::max(0, key - 1); !last && i < ControlPointCount(); ++i)
    points[i] = place + exit * (points[i] - place) + offset;

  // The key with its handles goes, the nodes come; the ends of a spline have one handle only.
  auto from = points.begin() + std::max(0, key - 1);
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
    for (const auto& [name, list] : values)
      if (name == channel.name && list.size() == inserted.size()) inserted = list;
    channel.dataPoints.erase(channel.dataPoints.begin() + at);
    channel.dataPoints.insert(channel.dataPoints.begin() + at, inserted.begin(), inserted.end());
  }

  // Every key gets a fresh land profile: the old ones were made for other directions.
  if (TrackTerrainContour* contour = Contour()) {
    contour->TerrainRoot().DestroyChildren();
    for (int i = 0; i < ControlPointCount(); i += 3)
      AddSliceAt(GetTransformedControlPoint(i), GetRelativePoint(i));
  }
  RecalculateSplineDistance();
}

void TrackEditor::Reset() {
  object().SetPose({}, {});
  object().SetLocalScale({1, 1, 1});
  object().name = object().tag = "TrackEditor";
  auto& spline = object().Add<EditableTrackSpline>();
  object().Add<TrackTerrainContour>();
  spline.CreateInitial({1, 0, 0}, 10);
  spline.CreateInitialTerrainSlices();
  if (!Scenes::FindTagged("Triggers").empty()) return;
  Object& triggers = Object::Make("Triggers");
  triggers.tag = "Triggers";
  triggers.SetLayer(Layers::Add("Triggers"));
}

Object* TrackEditor::FindTrackRootObject() {
  std::vector<Object*> roots;
  for (Object* found : Scenes::FindTagged(GAMEOBJECT_LEVEL_TAG)) {
    while (found->Parent()) found = found->Parent();
    if (std::find(roots.begin(), roots.end(), found) == roots.end()) roots.push_back(found);
  }
  if (roots.empty()) Log::Info("TrackEditor", "No existing level root object found.");
  if (roots.size() > 1)
    Log::Warning(
        "TrackEditor",
        "More than one track root object found in scene. Ensure that there is only one unique track root "
        "object.");
  return roots.empty() ? nullptr : roots.front();
}

}  // namespace game
