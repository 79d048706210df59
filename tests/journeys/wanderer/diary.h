#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/core/temporary_folder.h"

namespace journeys {

// What the wanderer has done and where. It is written before each step, into a file, so that it outlasts
// restarts and crashes.
class Diary {
 public:
  void Write(int step, const std::string& place, const std::string& deed) const;

  bool Mentions(std::string_view deed) const;
  std::string LastSteps(size_t count) const;
  std::set<std::string> Places() const;

 private:
  std::vector<std::string> Lines() const;
  engine::TemporaryFolder folder_;
};

}  // namespace journeys
