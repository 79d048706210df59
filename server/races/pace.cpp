#include "server/races/pace.h"

#include <algorithm>
#include <cmath>

#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "server/riders/recorded_ride.h"

namespace server {

namespace {

// Speeds as multiples of the bike's top speed. With boosts, the best simulated riders average 1.3 and
// reach 1.65 for a moment; the most careless average 0.6.
constexpr float kFastestAverage = 1.6f, kFastestMoment = 3, kSlowestAverage = 0.4f;

constexpr float kShortestCourse = 250;  // m, for a level without recordings

}  // namespace

Pace::Pace(float courseLength, const game::BikeStats& bike) : length_(courseLength) {
  const game::Range& kmh = game::DataContext::Current().tables->physicsMapper->maxSpeed;
  topSpeed_ = std::max(kmh.OutValue(game::BikeData::NormalizeBikePower(bike.topSpeed)) / 3.6f, 1.0f);
}

int Pace::TimeAt(float shareOfTopSpeed) const {
  return static_cast<int>(1000 * (length_ > 0 ? length_ : kShortestCourse) / (shareOfTopSpeed * topSpeed_));
}

int Pace::ShortestTime() const { return TimeAt(kFastestAverage); }
int Pace::LongestTime() const { return TimeAt(kSlowestAverage); }

bool Pace::IsWorthRacing(const RecordedRide& recording) const {
  constexpr float kLengthTolerance = 0.05f;
  if (length_ > 0 && std::abs(recording.distance - length_) > kLengthTolerance * length_) return false;
  float average = 1000 * recording.distance / static_cast<float>(recording.time);
  return recording.time >= ShortestTime() && average >= kSlowestAverage * topSpeed_ &&
         recording.peakSpeed <= kFastestMoment * topSpeed_;
}

}  // namespace server
