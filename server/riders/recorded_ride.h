#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace server {

// What the server reads out of a recorded ride.
struct RecordedRide {
  int time = 0;         // ms
  float distance = 0;   // m along the track, from its first snapshot to its last
  float peakSpeed = 0;  // m/s between two snapshots, forwards or backwards

  // None unless the game can show it and its parts fit together: version, length, and as many snapshots as
  // its time takes.
  static std::optional<RecordedRide> Read(std::string_view bytes);
  static int TimeIn(std::string_view recording);  // of one that has been read before; 0 when there is none
};

// The same ride, played evenly faster or slower so that it takes `time` ms. RecordedRide must be able to read
// it.
std::string Retimed(std::string_view recording, int time);

}  // namespace server
