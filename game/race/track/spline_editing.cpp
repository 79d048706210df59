/*
 * Edits a spline's control points in place while keeping three lists in step: three more points
 * for each curve, and one mode and one metadata value for each key. Moving a point through
 * SetControlPoint_Impl carries a key's handles along and then lets EnforceMode correct the
 * opposite handle. Only CreateInitial and StraightenPoints refresh the stored lengths; after other
 * edits RecalculateSplineDistance must be called before lengths are read.
 */
#include <algorithm>

#include "engine/core/log.h"
#include "engine/math/numbers.h"
#include "game/race/track/spline.h"

// What the track builder does to splines while it lays out a level. The race never changes one.
namespace game {
namespace {

constexpr const char* kTag = "QBSpline";

template <class T>
void InsertAt(std::vector<T>& list, int index, std::initializer_list<T> values) {
  list.insert(list.begin() + index, values);
}

// Compares the squared length, so the limit is about 0.03 units.
bool IsTiny(Vec3 delta) { return delta.LengthSquared() < 0.001f; }

}  // namespace

void QBSpline::EnforceMode(int index) {
  // A key and its two handles share one number: 5, 6 and 7 all give key 2.
  int key = (index + 1) / 3;
  if (index <= 1 || key >= static_cast<int>(modes.size()) - 1) return;  // the ends have one handle each
  if (modes[key] == BezierControlPointMode::Free) return;

  int middle = 3 * key;
  // The handle at index stays and the opposite one follows: 7 holds still while 5 moves. When
  // index is the key itself, the incoming handle is the one that stays.
  int fixed = index <= middle ? middle - 1 : middle + 1;
  int enforced = index <= middle ? middle + 1 : middle - 1;
  Vec3 tangent = points[middle] - points[fixed];
  // Aligned takes over only the direction and keeps the other handle's length; Mirrored copies
  // both.
  if (modes[key] == BezierControlPointMode::Aligned)
    tangent = tangent.Normalized() * Distance(points[middle], points[enforced]);
  points[enforced] = points[middle] + tangent;
}

void QBSpline::SetControlPoint_Impl(int index, Vec3 point) {
  // A key takes its handles with it, so the curve keeps its shape around the key. This must come
  // before the key is overwritten, because delta needs the old position.
  if (index % 3 == 0) {
    Vec3 delta = point - points[index];
    if (index > 0) points[index - 1] += delta;
    if (index + 1 < ControlPointCount()) points[index + 1] += delta;
  }
  points[index] = point;
  EnforceMode(index);
}

void QBSpline::SetControlPointMode(int index, BezierControlPointMode mode) {
  modes[(index + 1) / 3] = mode;
  EnforceMode(index);
}

int QBSpline::IndexOfExtremePoint(Vec3 point, float threshold, Axis ignoreAxis) const {
  Vec3 mask{ignoreAxis == Axis::X ? 0.0f : 1.0f, ignoreAxis == Axis::Y ? 0.0f : 1.0f,
            ignoreAxis == Axis::Z ? 0.0f : 1.0f};
  // Only keys are tested, and the first one within the threshold wins even if a later one is
  // closer.
  for (int i = 0; i < ControlPointCount(); i += 3)
    if (((point - points[i]) * mask).LengthSquared() < threshold * threshold) return i;
  Log::Warning(kTag, "Point " + PrintText(point) + " is not extreme point in spline.");
  return -1;
}

void QBSpline::AddMetadata(int pointIndex) {
  if (metadataChannels.empty()) return;
  if (pointIndex % 3 != 0) {
    Log::Warning(kTag,
                 "Can't insert metadata to point (" + std::to_string(pointIndex) + "). It is not key point.");
    return;
  }
  for (MetadataChannel& channel : metadataChannels) {
    std::vector<float>& data = channel.dataPoints;
    if (data.empty()) {
      data.push_back(0);
    } else {
      // The new key starts with a copy of an existing value. A key added at the end lies past the
      // data and copies the last value: {1, 2, 3} with point 9 becomes {1, 2, 3, 3}.
      int key = std::min(pointIndex / 3, static_cast<int>(data.size()) - 1);
      InsertAt(data, key, {data[key]});
    }
  }
}

void QBSpline::DeleteMetadata(int pointIndex) {
  if (metadataChannels.empty()) return;
  if (pointIndex % 3 != 0) {
    Log::Warning(kTag,
                 "Can't delete metadata of point (" + std::to_string(pointIndex) + "). It is not key point.");
    return;
  }
  for (MetadataChannel& channel : metadataChannels)
    if (pointIndex / 3 < static_cast<int>(channel.dataPoints.size()))
      channel.dataPoints.erase(channel.dataPoints.begin() + pointIndex / 3);
}

void QBSpline::CreateInitial(Vec3 direction, float length) {
  if (!Approximately(direction.LengthSquared(), 1)) direction = direction.Normalized();
  // Handles at the thirds make t proportional to distance: a length of 30 puts the points at 0,
  // 10, 20 and 30.
  points = {{}, direction * (length / 3), direction * (length - length / 3), direction * length};
  modes = {BezierControlPointMode::Mirrored, BezierControlPointMode::Mirrored};
  RecalculateSplineDistance();
}

// The stored lengths are not copied, so they still describe the old points.
void QBSpline::CopyFrom(const QBSpline& other) {
  points = other.points;
  modes = other.modes;
  metadataChannels = other.metadataChannels;
}

void QBSpline::AddCurve() {
  if (points.size() < 2) return;
  Vec3 last = points.back();
  Vec3 direction = (last - points[points.size() - 2]).Normalized();
  if (IsTiny(direction)) return;
  // The new points lie 1, 3 and 6 units beyond the old end, straight on from its handle.
  points.insert(points.end(), {last + direction, last + direction * DEFAULT_SPACING,
                               last + direction * (2 * DEFAULT_SPACING)});
  modes.push_back(modes.back());
  // The old end has just become an inner key with two handles, so its mode applies from now on.
  EnforceMode(ControlPointCount() - 4);
  AddMetadata(ControlPointCount() - 1);
}

void QBSpline::AddCurve(int selectedPoint) {
  // Taken before anything is inserted, since t depends on the number of curves. selectedPoint must
  // be a key with a curve after it.
  float middle_t = (static_cast<float>(selectedPoint / 3) + 0.5f) / static_cast<float>(CurveCount());
  Vec3 middle = object().ToLocal(GetPoint(middle_t));
  // The nearest-point search reads splineDistance, so the stored lengths must be up to date.
  Vec3 direction = GetDirection(GetNearestPointOnSpline(GetPoint(middle_t), 10));
  // The new key and its handles go between the two handles of the old curve: for selectedPoint 3
  // they become points 5, 6 and 7, and the old point 5 becomes 8.
  InsertAt(points, selectedPoint + 2, {middle - direction / 2, middle, middle + direction / 2});
  InsertAt(modes, selectedPoint / 3, {modes[selectedPoint / 3]});
  EnforceMode(selectedPoint + 2);
  AddMetadata(selectedPoint);
}

void QBSpline::DeleteCurve(int selectedPoint) {
  // Three points go, so that the list still starts and ends with a key. Of seven points, selecting
  // 0 removes 0 to 2, selecting 3 removes 2 to 4, and selecting 6 removes 4 to 6. selectedPoint
  // must be a key.
  int first = selectedPoint == 0                         ? 0
              : selectedPoint == ControlPointCount() - 1 ? selectedPoint - 2
                                                         : selectedPoint - 1;
  points.erase(points.begin() + first, points.begin() + first + 3);
  modes.erase(modes.begin() + selectedPoint / 3);
  DeleteMetadata(selectedPoint);
}

void QBSpline::Translate(Vec3 delta) {
  if (IsTiny(delta)) return;
  for (Vec3& point : points) point += delta;
}

void QBSpline::TranslatePoints(const std::vector<int>& indexList, Vec3 delta) {
  if (IsTiny(delta)) return;
  // Moves just the listed points: handles don't follow their key, modes aren't enforced, and an
  // index listed twice moves twice.
  for (int index : indexList) points[index] += delta;
}

void QBSpline::AlignTo(int index, KeyAlignment alignment) {
  bool toPrevious = alignment == KeyAlignment::PreviousKey;
  // The first key has no previous neighbour and the last has no next one.
  if (toPrevious ? index < 3 : index + 3 >= ControlPointCount()) return;
  Vec3 chord = toPrevious ? points[index] - points[index - 3] : points[index + 3] - points[index];
  if (chord.Length() < 0.01f) return;
  chord = chord.Normalized();

  bool hasRight = index + 1 < ControlPointCount();
  float rightLength = hasRight ? Distance(points[index], points[index + 1]) : 0;
  if (index >= 2) {
    // Towards the previous key each handle starts from its own length; towards the next key the
    // incoming handle takes the outgoing one's.
    float length = toPrevious ? Distance(points[index], points[index - 1]) : rightLength;
    points[index - 1] = points[index] - chord * length;
    EnforceMode(index - 1);
  }
  if (hasRight) {
    // The length is measured again because EnforceMode may have just moved this handle.
    points[index + 1] = points[index] + chord * Distance(points[index], points[index + 1]);
    EnforceMode(index + 1);
  }
}

void QBSpline::ResetTangents(int index) {
  float t = GetRelativePoint(index);
  if (index == ControlPointCount() - 1) {
    // The end's own direction may have collapsed with its handle, so the key before it decides.
    int previous = index >= 3 ? IndexOfExtremePoint(points[index - 3], 0.1f, Axis::Undefined) : -1;
    if (previous < 0) {
      Log::Warning(kTag, "Can't decide last extreme point");
      return;
    }
    t = GetRelativePoint(previous);
  }
  Vec3 direction = GetDirection(t);
  // Both handles end up one unit from the key on opposite sides, which suits every mode.
  if (index > 0) SetControlPoint(index - 1, points[index] - direction);
  if (index + 1 < ControlPointCount()) SetControlPoint(index + 1, points[index] + direction);
}

void QBSpline::StraightenPoints(std::vector<int> selectedPoints) {
  if (selectedPoints.size() < 2) {
    Log::Warning(kTag, "Points list has less than 2 entries");
    return;
  }
  // Distances add up from key to key, so the order matters; the first key is the one that stays in
  // place.
  std::sort(selectedPoints.begin(), selectedPoints.end());
  for (int index : selectedPoints) {
    if (index >= 0 && index % 3 == 0) continue;
    Log::Warning(kTag, index < 0 ? "Negative point index found" : "Non-extreme point found in points list");
    return;
  }

  // Heights and horizontal lengths as they are now, before anything moves.
  struct KeyPointData {
    float y;
    float distance2dFromPrevious;
    Vec2 leftTangent, rightTangent;
  };
  auto flatLength = [](Vec3 v) { return std::sqrt(v.x * v.x + v.z * v.z); };
  // Folds a handle into horizontal length and height, so that it can be laid along any heading:
  // (3, 2, 4) becomes (5, 2).
  auto profile = [&](Vec3 v) { return Vec2{flatLength(v), v.y}; };
  std::vector<KeyPointData> keys;
  for (size_t i = 0; i < selectedPoints.size(); ++i) {
    int index = selectedPoints[i];
    Vec3 key = points[index];
    keys.push_back({key.y, i == 0 ? 0 : flatLength(key - points[selectedPoints[i - 1]]),
                    index == 0 ? Vec2{} : profile(key - points[index - 1]),
                    index + 1 == ControlPointCount() ? Vec2{} : profile(points[index + 1] - key)});
  }

  int last = selectedPoints.back();
  Vec3 lastBefore = points[last];
  Vec3 tail = last + 3 < ControlPointCount() ? points[last + 3] - lastBefore : Vec3{};
  Vec3 origin = points[selectedPoints.front()];
  // Read before the first key's handles move, then levelled so that only the plan view is
  // straightened and slopes remain.
  Vec3 heading = GetDirection(GetRelativePoint(selectedPoints.front()));
  heading = Vec3{heading.x, 0, heading.z}.Normalized();

  float along = 0;
  for (size_t i = 0; i < selectedPoints.size(); ++i) {
    int index = selectedPoints[i];
    const KeyPointData& data = keys[i];
    along += data.distance2dFromPrevious;
    // Keys 30 and then 20 apart on the ground land 30 and 50 along the heading, each at its old
    // height.
    Vec3 key = Vec3{origin.x, data.y, origin.z} + heading * along;
    // The key goes first because it drags its handles along; they are then put at their recorded
    // offsets.
    SetControlPoint_Impl(index, key);
    if (index > 0)
      SetControlPoint_Impl(index - 1, key - heading * data.leftTangent.x - Vec3{0, data.leftTangent.y, 0});
    if (index + 1 < ControlPointCount())
      SetControlPoint_Impl(index + 1, key + heading * data.rightTangent.x + Vec3{0, data.rightTangent.y, 0});
  }

  // The rest of the track follows the last straightened key as one stiff piece.
  if (tail.LengthSquared() > 0.01f) {
    Vec3 moved = points[last] - lastBefore;
    // Starts at the next key's incoming handle, since the loop has already placed the last key's
    // outgoing one.
    for (int i = last + 2; i < ControlPointCount(); ++i) points[i] += moved;
  }
  RecalculateSplineDistance();
}

}  // namespace game
