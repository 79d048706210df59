#pragma once

#include "game/data/bikes/bike_data.h"

namespace server {

struct RecordedRide;

// What one bike can do on one course.
class Pace {
 public:
  Pace(float courseLength, const game::BikeStats& bike);  // metres; 0 when nobody knows

  int ShortestTime() const;  // ms
  int LongestTime() const;   // of a bike that keeps moving; a slower result counts too
  // A ride from the start to the finish without leaps, and not so slow that it would bore an opponent.
  bool IsWorthRacing(const RecordedRide& recording) const;

 private:
  int TimeAt(float shareOfTopSpeed) const;

  float length_;    // m
  float topSpeed_;  // m/s, without boosts
};

}  // namespace server
