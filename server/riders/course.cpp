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
  course.road_ = std::strtoll(engine::ReadFile(folder / "road").value_or("").c_str(), nullptr, 10);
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

  // Only better bikes that were also faster count, so that a ride with bad luck doesn't.
  for (const Ride& ride : course.rides_)
    if (ride.habits == "good" && (course.gains_.empty() || ride.power < course.gains_.front().first))
      course.gains_.insert(course.gains_.begin(), {ride.power, ride.time});
  if (course.gains_.empty()) return {};
  course.plainLags_ = course.Lags("plain");
  course.carelessLags_ = course.Lags("careless");
  if (course.plainLags_.empty() || course.carelessLags_.empty()) return {};
  return course;
}

float Course::At(const ByPower& values, float power) {
  if (values.size() == 1) return values.front().second;
  power = std::min(power, values.back().first);  // a bike has no use for more than full statistics
  size_t above = 1;
  while (values[above].first < power) ++above;
  const auto [lowPower, low] = values[above - 1];
  const auto [highPower, high] = values[above];
  return std::lerp(low, high, (power - lowPower) / (highPower - lowPower));
}

// How much a level asks of a rider depends on his bike, but a single ride also had its luck: only a part of
// what sets it apart from the others is believed. Worn-out bikes ride unlike any that a player owns.
Course::ByPower Course::Lags(std::string_view habits) const {
  constexpr float kBelieved = 0.7f;
  ByPower lags;
  float mean = 0;
  for (const Ride& ride : rides_) {
    if (ride.habits != habits || ride.power == 0) continue;
    lags.emplace_back(ride.power, static_cast<float>(ride.time) / GoodTime(ride.power));
    mean += lags.back().second;
  }
  mean /= static_cast<float>(std::max<size_t>(lags.size(), 1));
  for (auto& [power, lag] : lags) lag = std::lerp(mean, lag, kBelieved);
  std::ranges::sort(lags);
  return lags;
}

// On a level where skill is worth next to nothing, each kind of rider is still a little slower than the next.
constexpr float kLeastStep = 1.02f;
float Course::PlainLag(float power) const { return std::max(At(plainLags_, power), kLeastStep); }
float Course::CarelessLag(float power) const {
  return std::max(At(carelessLags_, power), PlainLag(power) * kLeastStep);
}

float Course::Time(float skill, float power) const {
  const float plain = PlainLag(power);
  return GoodTime(power) * (skill < kPlain ? std::lerp(CarelessLag(power), plain, skill - kCareless)
                                           : std::lerp(plain, 1.0f, skill - kPlain));
}

float Course::Skill(float time, float power) const {
  const float lag = time / GoodTime(power), plain = PlainLag(power), careless = CarelessLag(power);
  return lag > plain ? kCareless + (careless - lag) / (careless - plain)
                     : kPlain + (plain - lag) / (plain - 1);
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
