#pragma once

#include <cmath>

// In radians. The C library's own versions for floats round the last digit differently from release to
// release, and a ride soon makes metres of it. Worked out in double and rounded once, rides and levels are
// the same everywhere.
namespace engine {

inline float Tangent(double angle) { return static_cast<float>(std::tan(angle)); }
inline float ArcSine(double sine) { return static_cast<float>(std::asin(sine)); }
inline float ArcCosine(double cosine) { return static_cast<float>(std::acos(cosine)); }
inline float ArcTangent(double y, double x = 1) { return static_cast<float>(std::atan2(y, x)); }

}  // namespace engine
