#pragma once

#include <functional>
#include <map>
#include <string>

#include "tests/journeys/kit/player.h"

namespace journeys {

// A new player who does what the tutorial asks of him, by touch: he reads on, presses what is pointed at, and
// where nobody tells him anything he rides, opens his presents and closes what is open.
//
//   Newcomer newcomer(player);
//   newcomer.PlayUntil(FTUEProgress::RepTrackIntro);
class Newcomer {
 public:
  explicit Newcomer(Player& player) : player_(player) {}

  void PlayUntil(int step);  // is recorded
  void PlayUntil(const std::function<bool()>& condition, const std::string& what);
  // The next thing. False when nothing asks for anything: he waits.
  bool DoNext();

  // What he has been asked and has seen, in order: "says ...", "MENU_RACE", "results".
  std::function<void(const std::string& moment)> looks = [](const std::string&) {};

 private:
  bool DoAsAsked();   // by the tutorial
  bool DoAsUsual();   // with a race, its results and presents
  void FindAWayOn();  // from a place that nobody has led him to
  void See(const std::string& moment);

  Player& player_;
  int idle_ = 0;
  std::map<std::string, int> tries_;  // by place and what was done there
};

}  // namespace journeys
