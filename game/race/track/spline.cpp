/*
 * Evaluates the spline, measures it and searches along it. At turns t into a Bezier piece and a
 * parameter u within it; the cubic is worked out in local space and its points and velocities are
 * then taken to world space. Lengths are stored in curvesDistance and splineDistance, so
 * RecalculateSplineDistance has to run after points change and before LengthAt, the nearest-point
 * search or a measurement of the whole range. Metadata uses the same split of t, with one value
 * per key.
 */
#include "game/race/track/spline.h"

#include <cfloat>
#include <limits>

#include "engine/core/log.h"
#include "engine/math/numbers.h"

namespace game {
COMPONENT(QBSpline);

namespace {

Vec3 Point(const Vec3* p, float u) {
  float v = 1 - u;
  return p[0] * (v * v * v) + p[1] * (3 * v * v * u) + p[2] * (3 * v * u * u) + p[3] * (u * u * u);
}

Vec3 FirstDerivative(const Vec3* p, float u) {
  float v = 1 - u;
  return (p[1] - p[0]) * (3 * v * v) + (p[2] - p[1]) * (6 * v * u) + (p[3] - p[2]) * (3 * u * u);
}

Vec3 SecondDerivative(const Vec3* p, float u) {
  return (p[2] - p[1] * 2 + p[0]) * (6 * (1 - u)) + (p[3] - p[2] * 2 + p[1]) * (6 * u);
}

// Of the circle that the curve follows, seen from above.
float Radius(Vec3 first, Vec3 second) {
  // Speed cubed over the cross product of the two derivatives, in x and z only. For first (10, 0,
  // 0) and second (0, 0, 5) that is 100 * 10 / 50 = 20.
  float square = first.x * first.x + first.z * first.z;
  float bend = std::abs(first.x * second.z - first.z * second.x);
  return bend > 0 ? square * std::sqrt(square) / bend : std::numeric_limits<float>::infinity();
}

// Sum of chords, five for each unit that the control polygon is long.
float CurveLength(const Vec3* p) {
  float polygon = Distance(p[0], p[1]) + Distance(p[1], p[2]) + Distance(p[2], p[3]);
  // A polygon shorter than half a unit rounds to no steps and so has length 0; one of 12.3 units
  // gets 60 chords.
  int steps = 5 * RoundToInt(polygon);
  float length = 0;
  Vec3 last = p[0];
  for (int i = 1; i <= steps; ++i) {
    Vec3 next = Point(p, static_cast<float>(i) / static_cast<float>(steps));
    length += Distance(last, next);
    last = next;
  }
  return length;
}

// Through w1 at t = 0 and w2 at t = 1, with w0 and w3 as their neighbours.
float CatmullRom(float w0, float w1, float w2, float w3, float t) {
  // The slope at w1 is (w2 - w0) / 2 and at w2 (w3 - w1) / 2, so neighbouring pieces join without
  // a kink.
  return w1 + 0.5f * t * ((w2 - w0) + t * ((2 * w0 - 5 * w1 + 4 * w2 - w3) + t * (3 * (w1 - w2) + w3 - w0)));
}

}  // namespace

// Needs at least one curve. With four curves, t = 0.6 lies 2.4 curves along: the piece starts at
// points[6] and u is 0.4. The end belongs to the last piece at u = 1, since no piece starts at the
// last key.
QBSpline::Place QBSpline::At(float t) const {
  int curves = CurveCount();
  if (t >= 1) return {&points[3 * (curves - 1)], 1};
  float along = Clamp01(t) * static_cast<float>(curves);
  int curve = std::min(static_cast<int>(along), curves - 1);
  return {&points[3 * curve], along - static_cast<float>(curve)};
}

Vec3 QBSpline::GetPoint(float t) const {
  Place place = At(t);
  return object().ToWorld(Point(place.curve, place.u));
}

Vec3 QBSpline::GetVelocity(float t) const {
  Place place = At(t);
  return object().LocalToWorld().Direction(FirstDerivative(place.curve, place.u));
}

Vec3 QBSpline::GetDirection(float t) const {
  Vec3 velocity = GetVelocity(t);
  // Below a speed of about 0.03 the direction would be mostly noise, so callers must be ready for
  // a zero vector.
  return velocity.LengthSquared() < 0.001f ? Vec3{} : velocity.Normalized();
}

float QBSpline::GetCurvature(float t) const {
  Place place = At(t);
  // Both derivatives stay in local space, so the object's scale doesn't change the radius.
  return Radius(FirstDerivative(place.curve, place.u), SecondDerivative(place.curve, place.u));
}

void QBSpline::Evaluate(float t, Vec3& point, Vec3& velocity, float& curvature) const {
  Place place = At(t);
  const Vec3* p = place.curve;
  float u = place.u;
  // The cubic's coefficients give all derivatives cheaply.
  Vec3 a = (p[1] - p[0]) * 3, b = (p[2] - p[1] * 2 + p[0]) * 3, c = p[3] - p[0] + (p[1] - p[2]) * 3;
  // The point is ((c * u + b) * u + a) * u + p[0]; these are its derivatives, 3cu² + 2bu + a and
  // 6cu + 2b.
  Vec3 first = (c * (3 * u) + b * 2) * u + a, second = c * (6 * u) + b * 2;
  const Mat4& world = object().LocalToWorld();
  point = world.Point(((c * u + b) * u + a) * u + p[0]);
  velocity = world.Direction(first);
  curvature = Radius(first, second);
}

Vec3 QBSpline::GetTransformedControlPoint(int index) const {
  return object().ToWorld(GetControlPoint(index));
}

Vec3 QBSpline::GetControlPointDirection(int index) const {
  // The last point has no successor and takes the direction of the step that leads to it.
  int from = std::min(index, ControlPointCount() - 2);
  return from < 0 ? Vec3{} : (points[from + 1] - points[from]).Normalized();
}

float QBSpline::GetRelativePoint(int pointIndex) const {
  if (pointIndex % 3 != 0 || CurveCount() == 0) return 0;
  return static_cast<float>(pointIndex / 3) / static_cast<float>(CurveCount());
}

int QBSpline::GetIndex(float t) const {
  // The end maps to the start of the last curve, not to the last key: 9 for 13 points.
  if (t >= 1) return ControlPointCount() - 4;
  return 3 * static_cast<int>(Clamp01(t) * static_cast<float>(CurveCount()));
}

std::vector<Vec3> QBSpline::ExtremePoints() const {
  std::vector<Vec3> keys;
  for (size_t i = 0; i < points.size(); i += 3) keys.push_back(points[i]);
  return keys;
}

float QBSpline::LengthAlongAxis(Axis axis) const {
  if (axis == Axis::Undefined) {
    Log::Warning("QBSpline", "Can't define length if axis is not defined");
    return 0;
  }
  // The farthest key from the first one counts, which need not be the last; handles and the bulge
  // of the curve don't.
  float longest = 0;
  for (size_t i = 3; i < points.size(); i += 3) {
    Vec3 way = points[i] - points[0];
    longest = std::max(longest, std::abs(axis == Axis::X ? way.x : axis == Axis::Y ? way.y : way.z));
  }
  return longest;
}

float QBSpline::CalculateSplineDistance() const {
  float sum = 0;
  for (float length : CalculateCurvesDistance()) sum += length;
  return sum;
}

std::vector<float> QBSpline::CalculateCurvesDistance() const {
  std::vector<float> lengths;
  for (int curve = 0; curve < CurveCount(); ++curve) lengths.push_back(CurveLength(&points[3 * curve]));
  return lengths;
}

// Edits to the points leave the stored lengths as they were until this runs.
void QBSpline::RecalculateSplineDistance() {
  curvesDistance = CalculateCurvesDistance();
  splineDistance = CalculateSplineDistance();
}

float QBSpline::CalculateSegmentDistance(float start_t, float end_t, int steps) const {
  if (steps < 2 || start_t >= end_t || Approximately(start_t, end_t)) return 0;
  // The whole range is answered from the stored length, in local units and whatever steps says;
  // other ranges are measured afresh in world space.
  if (Approximately(start_t, 0) && Approximately(end_t, 1)) return splineDistance;
  float sum = 0;
  Vec3 last = GetPoint(start_t);
  for (int i = 1; i <= steps; ++i) {
    Vec3 next = GetPoint(LerpUnclamped(start_t, end_t, static_cast<float>(i) / static_cast<float>(steps)));
    sum += Distance(last, next);
    last = next;
  }
  return sum;
}

float QBSpline::LengthAt(float t, int accuracy) const {
  if (t < 0) return 0;
  if (t >= 1) return splineDistance;
  // Whole curves come from the store and only the rest is measured: with four curves and t = 0.6,
  // curves 0 and 1 are added, then the stretch from 0.5 to 0.6. An accuracy below 2 makes that
  // stretch count as 0.
  int index = GetIndex(t);
  float length = 0;
  for (int curve = 0; curve < index / 3; ++curve) length += curvesDistance[curve];
  return length + CalculateSegmentDistance(std::min(t, GetRelativePoint(index)), t, accuracy);
}

std::vector<float> QBSpline::GetEvenlySpacedPoints(int numSteps, float start_t, float end_t,
                                                   int accuracy) const {
  if (numSteps <= 0 || accuracy <= 0 || CurveCount() == 0) return {};
  start_t = Clamp01(start_t);
  end_t = Clamp01(end_t);
  if (end_t < start_t) return {};
  float distance = CalculateSegmentDistance(start_t, end_t, std::max(100, numSteps * 50));
  if (distance <= FLT_MIN) return {};

  // Walk in small steps and note a parameter whenever the last noted point is one spacing away. Steps are
  // counted, not added up, so that rounding doesn't drift on long tracks.
  float spacing = distance / static_cast<float>(numSteps);
  // For 10 spacings over the whole spline with accuracy 20, t moves by 1 / 200 at a time.
  double step = (static_cast<double>(end_t) - start_t) / (static_cast<double>(numSteps) * accuracy);
  std::vector<float> parameters{start_t};
  Vec3 reference = GetPoint(start_t);
  // The walk ends at t = 1 or with numSteps + 1 parameters, start included; end_t sets only the
  // spacing and the step size.
  for (int64_t i = 1;; ++i) {
    float t = static_cast<float>(start_t + step * static_cast<double>(i));
    Vec3 point = GetPoint(t);
    // The spacing is compared with the straight line from the last noted point, not the way along
    // the curve. Reaching t = 1 is noted even when the final gap is short.
    if (t < 1 && (point - reference).LengthSquared() < spacing * spacing) continue;
    parameters.push_back(std::min(t, 1.0f));
    if (t >= 1 || parameters.size() > static_cast<size_t>(numSteps)) break;
    reference = point;
  }
  // Goes backwards so that erasing an entry doesn't shift those still to be checked.
  for (size_t i = parameters.size() - 1; i > 0; --i)
    if (Approximately(parameters[i], parameters[i - 1]))
      parameters.erase(parameters.begin() + static_cast<std::ptrdiff_t>(i));
  return parameters;
}

float QBSpline::GetNearestPointOnSpline_Internal(Vec3 point, int precision, Vec3 mask) const {
  auto distanceAt = [&](float t) { return ((point - GetPoint(t)) * mask).LengthSquared(); };
  // The first pass samples about once per unit of stored length. Without a stored length it
  // samples nothing and the result is 0.
  float step = splineDistance > 0 ? 1 / splineDistance : 0;
  float best = 0, bestDistance = FLT_MAX;
  for (int k = 0; static_cast<float>(k) < splineDistance; ++k) {
    float t = static_cast<float>(k) * step;
    float distance = distanceAt(t);
    if (distance < bestDistance) {
      best = t;
      bestDistance = distance;
    }
  }
  // The nearest point is now taken to lie within half a step of the best sample. Each round keeps
  // the half beside the closer end, so for a length of 200 ten rounds shrink a window of 0.005 to
  // about 0.000005.
  float low = Clamp01(best - step / 2), high = Clamp01(best + step / 2);
  for (int i = 0; i < precision; ++i) {
    if (distanceAt(low) > distanceAt(high)) {
      low = (low + high) / 2;
    } else {
      high = (low + high) / 2;
    }
  }
  return (low + high) / 2;
}

const QBSpline::MetadataChannel* QBSpline::GetMetadataChannel(std::string_view channelName) const {
  if (channelName.empty()) return nullptr;
  for (const MetadataChannel& channel : metadataChannels)
    if (channel.name == channelName) return &channel;
  return nullptr;
}

float QBSpline::GetMetadataValue(const MetadataChannel* channel, float t) const {
  if (!channel || channel->dataPoints.empty()) return 0;
  const std::vector<float>& data = channel->dataPoints;
  int count = static_cast<int>(data.size());
  float along = Clamp01(t) * static_cast<float>(CurveCount());
  int index = t >= 1 ? count - 1 : static_cast<int>(along);
  // A channel with fewer values than the spline has keys gives 0 beyond its last one.
  if (index >= count) return 0;
  if (index == count - 1) return data.back();

  // At 2.4 curves along, values 2 and 3 are blended with u = 0.4: 10 and 20 give 14 when linear.
  float u = Clamp01(along - static_cast<float>(index));
  float current = data[index], next = data[index + 1];
  switch (channel->blendMode) {
    case MetadataChannel::BlendMode::Linear:
      return Lerp(current, next, u);
    case MetadataChannel::BlendMode::Cubic:
      return CatmullRom(data[std::max(0, index - 1)], current, next,
                        index + 2 < count ? data[index + 2] : current, u);
    default:
      // A step changes halfway between two keys, not at the key itself.
      return u >= 0.5f ? next : current;
  }
}

}  // namespace game
