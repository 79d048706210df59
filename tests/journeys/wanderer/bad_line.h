#pragma once

#include <string>

#include "tests/journeys/kit/server.h"

namespace journeys {

// Lies between the phones and their server, in a process of its own. While it is bad, chance loses, cuts,
// doubles and delays what passes; now and then a request fails however often the game repeats it.
class BadLine {
 public:
  BadLine(const Server& server, int seed);
  ~BadLine();
  BadLine(const BadLine&) = delete;

  std::string Address() const { return "http://127.0.0.1:" + std::to_string(*port_); }
  void SetBad(bool bad) const { *bad_ = bad; }  // it begins as a good one

 private:
  Shared<int> port_;
  Shared<bool> bad_;
  int process_ = 0;
};

}  // namespace journeys
