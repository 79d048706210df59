#include "server/riders/course.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "game/data/text.h"
#include "server/riders/recorded_ride.h"

namespace server {

float PowerOf(const game::BikeStats& stats) {
  return static_cast<float>(int64_t{stats.topSpeed} + stats.acceleration + stats.suspension +
                            stats.traction) /
         4;
}

std::optional<Course> Course::Read(const std::filesystem::path& folder) {
  Course course;
  std::error_code error;
  for (const auto& entry : std::filesystem::directory_iterator(folder, error)) {
    if (entry.path().extension() != ".ghost") continue;
    std::vector<std::string> name = game::Split(entry.path().stem().string(), '-');
    std::string recording = engine::ReadFile(entry.path()).value_or("");
    std::optional<RecordedRide> ride = RecordedRide::Read(recording);
    if (!ride || name.size() != 3) {
      engine::Log::Error("Ghosts", entry.path().string() + " is no sound recording");
      continue;
    }
    course.rides_.push_back(
        {name[1], std::strtof(name[2].c_str(), nullptr), ride->time, std::move(recording)});
    course.length_ = std::max(course.length_, ride->distance);
  }
  std::ranges::sort(course.rides_, {}, [](const Ride& ride) { return std::tie(ride.time, ride.recording); });

  // A ride in which the better bike was unlucky says nothing about bikes.
  for (const Ride& ride : course.rides_)
    if (ride.habits == "good" && (course.gains_.empty() || ride.power < course.gains_.front().first))
      course.gains_.insert(course.gains_.begin(), {ride.power, ride.time});
  if (course.gains_.empty()) return {};
  course.plainLag_ = course.Lag("plain");
  course.carelessLag_ = course.Lag("careless");
  if (course.plainLag_ == 0 || course.carelessLag_ == 0) return {};

  constexpr float kLeastStep = 1.02f;  // on a level where skill is worth next to nothing
  course.plainLag_ = std::max(course.plainLag_, kLeastStep);
  course.carelessLag_ = std::max(course.carelessLag_, course.plainLag_ * kLeastStep);
  return course;
}

float Course::GoodTime(float power) const {
  if (gains_.size() == 1) return gains_.front().second;
  power = std::min(power, gains_.back().first);  // a bike has no use for more than full statistics
  size_t above = 1;
  while (gains_[above].first < power) ++above;
  const auto [lowPower, slow] = gains_[above - 1];
  const auto [highPower, fast] = gains_[above];
  return std::lerp(slow, fast, (power - lowPower) / (highPower - lowPower));
}

float Course::Lag(std::string_view habits) const {
  float sum = 0, count = 0;
  for (const Ride& ride : rides_) {
    if (ride.habits != habits) continue;
    sum += static_cast<float>(ride.time) / GoodTime(ride.power);
    ++count;
  }
  return count > 0 ? sum / count : 0;
}

float Course::Time(float skill, float power) const {
  return GoodTime(power) * (skill < kPlain ? std::lerp(carelessLag_, plainLag_, skill - kCareless)
                                           : std::lerp(plainLag_, 1.0f, skill - kPlain));
}

float Course::Skill(float time, float power) const {
  float lag = time / GoodTime(power);
  return lag > plainLag_ ? kCareless + (carelessLag_ - lag) / (carelessLag_ - plainLag_)
                         : kPlain + (plainLag_ - lag) / (plainLag_ - 1);
}

int Course::Recordable(float time) const {
  auto stretched = [](const Ride& ride, float by) {
    return std::round(static_cast<float>(ride.time) * (1 + by));
  };
  return static_cast<int>(
      std::clamp(std::round(time), stretched(rides_.front(), -kStretch), stretched(rides_.back(), kStretch)));
}

std::string Course::Recording(int time, float power) const {
  auto misfit = [&](const Ride& ride) {
    float stretch = std::abs(static_cast<float>(time) / static_cast<float>(ride.time) - 1);
    return std::tuple(std::max(stretch, kStretch), std::abs(ride.power - power), stretch);
  };
  return Retimed(std::ranges::min_element(rides_, {}, misfit)->recording, time);
}

}  // namespace server
