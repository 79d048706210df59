#pragma once

#include "game/race/track/spline.h"

namespace game {

// The centre line of a level, with how wide, banked, soft and visible the road is at each key point.
class TrackRootSpline : public QBSpline {
 public:
  FIELDS_OF(TrackRootSpline, QBSpline)

  float GetWidth(float t) const { return GetMetadataValue("Width", t); }
  float GetTilt(float t) const { return GetMetadataValue("Tilt", t); }
  float GetOpacity(float t) const { return GetMetadataValue("Opacity", t); }
};

}  // namespace game
