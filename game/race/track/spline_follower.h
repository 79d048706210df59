#pragma once

#include <vector>

#include "engine/core/only.h"
#include "game/race/track/track_root_spline.h"

namespace game {

// Maps the flat space in which races are simulated onto the curved track that players see. There x is the
// distance along the track, measured from above, and y the height; the height passes through unchanged.
class SplineFollower : public Only<SplineFollower> {
 public:
  struct SplineReadout {
    Vec3 point;      // on the spline, in the world
    Vec3 direction;  // unit tangent
    Vec3 velocity;
    float curvature = 0;  // radius seen from above
    float tilt = 0;
    float t = 0;  // spline parameter
    bool Valid() const { return direction.LengthSquared() > 0.9f; }
  };

  static constexpr float RESOLUTION = 0.3f;  // metres between the entries of its table

  FIELDS(SplineFollower)
  static SplineFollower* Instance() { return instance_.Get(); }

  void OnCreated() override;

  // Only the position's x counts. Before the start it reads the start, beyond the end the end.
  void Read(Vec3 position, SplineReadout& result) const;
  float GetRelativePoint(Vec3 refPoint) const;
  float SplineParameter(float x) const { return GetSplinePosition(GetRelativePoint({x, 0, 0})); }
  // Spline parameter for a share of the track's length.
  float GetSplinePosition(float relative_t) const;
  // Measures the track anew. A spline must not change while anybody reads it.
  void CalculateKeyPoints();

  float Length() const { return splineLength_; }
  float RootX() const { return rootX_; }

 private:
  struct KeyPoint {
    float distance;  // from the start, seen from above, as a share of the spline's length
    float t;
  };

  const TrackRootSpline* spline_ = nullptr;  // on the same object, so it lives as long
  const QBSpline::MetadataChannel* tilt_ = nullptr;
  float splineLength_ = 0;
  float rootX_ = 0;
  std::vector<KeyPoint> keyPoints_;
  std::vector<uint32_t> slots_;
};

}  // namespace game
