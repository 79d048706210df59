#pragma once

#include <optional>

#include "server/riders/population.h"
#include "server/subjects/subject.h"

namespace server {

// The other riders of this world, and everybody's cards and recordings.
class Riders : public Subject {
 public:
  explicit Riders(const std::filesystem::path& content);
  std::vector<Route> Routes() const override;

  static const Population& Of(const Request& request);

 private:
  RiderTable table_;
  std::optional<Population> population_;  // made when it is first needed
};

}  // namespace server
