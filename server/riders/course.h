#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "game/data/bikes/bike_data.h"

namespace server {

// One number for a bike: the mean of its statistics, in points.
float PowerOf(const game::BikeStats& stats);

// A level as the rides that ship with the game tell of it: what time a rider of some skill needs on a bike of
// some power, and a recording for any such time.
class Course {
 public:
  // Skill is the same scale on every level and bike. It goes on below and above these.
  static constexpr float kCareless = 0, kPlain = 1, kGood = 2;
  // A ride that is played up to this much faster or slower looks no different.
  static constexpr float kStretch = 0.06f;

  // From files named BIKE-HABITS-POWER.ghost. None without a careless, a plain and a good ride.
  static std::optional<Course> Read(const std::filesystem::path& folder);

  int64_t road() const { return road_; }       // another one when the road has changed; 0: nobody knows
  float Length() const { return length_; }     // m
  float Time(float skill, float power) const;  // ms
  float Skill(float time, float power) const;

  int Recordable(float time) const;  // the nearest time that there is a recording for
  // Takes exactly that time, and was ridden on a bike as like this one as possible.
  std::string Recording(int time, float power) const;

 private:
  struct Ride {
    std::string habits;
    float power;
    int time;
    std::string recording;
  };

  using ByPower = std::vector<std::pair<float, float>>;

  static float At(const ByPower& values, float power);
  ByPower Lags(std::string_view habits) const;
  float GoodTime(float power) const { return At(gains_, power); }
  float PlainLag(float power) const;
  float CarelessLag(float power) const;

  std::vector<Ride> rides_;           // fastest first
  ByPower gains_;                     // the good rider's time, falling
  ByPower carelessLags_, plainLags_;  // their times as multiples of his
  float length_ = 0;
  int64_t road_ = 0;
};

}  // namespace server
