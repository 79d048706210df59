#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"

namespace server {

class Course;

// The bike that a player brings to a race.
struct Mount {
  int tier = 0;
  float power = 0;
  float upgrades = 0;  // the part of the power that he has added to it
  bool lent = false;
};

// How a player has been riding of late, and whom he has met. It stands in his account.
struct Form {
  FIELDS(Form, skills, power, met, fields)
  std::vector<float> skills;     // shown in his last races, the latest last; see Course
  float power = 0;               // that his opponents are used to; it trails behind a better bike
  std::vector<std::string> met;  // public ids, the latest last
  int fields = 0;                // drawn for him so far

  void NoteResult(const Course& course, const Mount& mount, int time);
  void NoteOpponent(const std::string& publicId);

  // The time about which his opponents ride. It follows his usual ride and not his best, and it follows
  // neither skill nor upgrades all the way: what is left over is his to win with.
  float FieldTime(const Course& course, const Mount& mount) const;  // ms

  // The times between which his next ride may lie, while there are too few results to tell his usual one.
  struct Doubt {
    float fastest = 0, slowest = 0;  // ms; the same once he is known
  };
  Doubt DoubtOn(const Course& course, const Mount& mount) const;
};

}  // namespace server
