#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/object.h"

namespace game {

// How the two handles of a key point follow each other.
enum class BezierControlPointMode { Free, Aligned, Mirrored };
ENUM_NAMES(BezierControlPointMode, Free, Aligned, Mirrored)

// A smooth curve through key points: cubic Bezier pieces with named values ("Tilt", "Width" ...) along them.
// Tracks are laid out on one, and so are traffic routes. The parameter t runs from 0 to 1, the same share for
// each piece.
class QBSpline : public Component {
 public:
  enum class Axis { Undefined, X, Y, Z };
  enum class KeyAlignment { PreviousKey, NextKey };

  // One value per key point.
  struct MetadataChannel {
    enum class BlendMode { Step, Linear, Cubic };

    FIELDS(MetadataChannel, name, blendMode, dataPoints, minValue, maxValue)
    std::string name;
    BlendMode blendMode = BlendMode::Step;
    std::vector<float> dataPoints;
    float minValue = 0, maxValue = 0;  // for editors
  };

  static constexpr float DEFAULT_SPACING = 3;  // metres from an added key to its handle

  FIELDS(QBSpline, points, modes, metadataChannels)
  std::vector<Vec3> points;  // key, outgoing handle, incoming handle, key ...: 3 x curves + 1, in local space
  std::vector<BezierControlPointMode> modes;  // one per key point
  std::vector<MetadataChannel> metadataChannels;
  std::vector<float> curvesDistance;  // local lengths, set by RecalculateSplineDistance
  float splineDistance = 0;

  int ControlPointCount() const { return static_cast<int>(points.size()); }
  int CurveCount() const { return points.empty() ? 0 : (ControlPointCount() - 1) / 3; }

  // --- at a parameter; these do constant work
  Vec3 GetPoint(float t) const;       // world space
  Vec3 GetVelocity(float t) const;    // per unit of the curve's own parameter, not of t
  Vec3 GetDirection(float t) const;   // unit, or zero where the curve stands still
  float GetCurvature(float t) const;  // radius seen from above, infinite on a straight piece

  // All of these at once.
  void Evaluate(float t, Vec3& point, Vec3& velocity, float& curvature) const;

  // --- control points
  Vec3 GetControlPoint(int index) const { return points.empty() ? Vec3{} : points[index]; }
  Vec3 GetTransformedControlPoint(int index) const;
  BezierControlPointMode GetControlPointMode(int index) const { return modes[(index + 1) / 3]; }
  Vec3 GetControlPointDirection(int index) const;  // nothing calls it
  float GetRelativePoint(int pointIndex) const;    // t of a key point; 0 for handles
  int GetIndex(float t) const;                     // first control point of the curve that holds t
  std::vector<Vec3> ExtremePoints() const;         // the key points

  // --- lengths
  float LengthAlongAxis(Axis axis) const;  // nothing calls it
  float CalculateSplineDistance() const;
  std::vector<float> CalculateCurvesDistance() const;
  void RecalculateSplineDistance();
  float CalculateSegmentDistance(float start_t, float end_t, int steps) const;
  float LengthAt(float t, int accuracy) const;
  // Parameters at equal distances along the curve; empty when there is nothing to divide.
  std::vector<float> GetEvenlySpacedPoints(int numSteps, float start_t, float end_t, int accuracy) const;

  // --- nearest parameter to a world point
  float GetNearestPointOnSpline(Vec3 point, int precision) const {
    return GetNearestPointOnSpline_Internal(point, precision, {1, 1, 1});
  }
  float GetNearestPointOnSpline2D(Vec3 point, int precision) const {
    return GetNearestPointOnSpline_Internal(point, precision, {1, 0, 1});
  }

  // --- values along the curve
  const MetadataChannel* GetMetadataChannel(std::string_view channelName) const;
  float GetMetadataValue(std::string_view channelName, float t) const {
    return GetMetadataValue(GetMetadataChannel(channelName), t);
  }
  float GetMetadataValue(const MetadataChannel* channel, float t) const;  // 0 without a channel

  // --- editing, for the track builder (spline_editing.cpp). Indices count control points.
  virtual void CreateInitial(Vec3 direction, float length);
  virtual void SetControlPoint(int index, Vec3 point) { SetControlPoint_Impl(index, point); }
  virtual void AddCurve();                   // at the end
  virtual void AddCurve(int selectedPoint);  // splits the curve that starts there
  virtual void DeleteCurve(int selectedPoint);
  virtual void TranslatePoints(const std::vector<int>& indexList, Vec3 delta);
  virtual void StraightenPoints(std::vector<int> selectedPoints);
  void EnforceMode(int index);
  void SetControlPointMode(int index, BezierControlPointMode mode);             // only tests call it
  int IndexOfExtremePoint(Vec3 point, float threshold, Axis ignoreAxis) const;  // -1 when there is none
  void AddMetadata(int pointIndex);
  void DeleteMetadata(int pointIndex);
  void CopyFrom(const QBSpline& other);
  void Translate(Vec3 delta);
  void AlignTo(int index, KeyAlignment alignment);
  void ResetTangents(int index);

 protected:
  void SetControlPoint_Impl(int index, Vec3 point);

 private:
  struct Place {
    const Vec3* curve;
    float u;
  };
  Place At(float t) const;
  float GetNearestPointOnSpline_Internal(Vec3 point, int precision, Vec3 mask) const;
};
ENUM_NAMES(QBSpline::MetadataChannel::BlendMode, Step, Linear, Cubic)

}  // namespace game
