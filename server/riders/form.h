#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"

namespace server {

class Course;
class Dice;

// The bike that a player brings to a race.
struct Mount {
  int tier = 0;
  float power = 0;
  float upgrades = 0;  // the part of the power that he has added to it
  bool lent = false;
};

// How a player has been riding of late, and whom he has met. It stands in his account.
struct Form {
  FIELDS(Form, skills, learnt, power, met, fields)
  std::vector<float> skills;     // shown in his last races, the latest last; see Course
  float learnt = 1;              // the skill of his last duel in the tutorial; he may skip all the others
  float power = 0;               // that his opponents are used to; it trails behind a better bike
  std::vector<std::string> met;  // public ids, the latest last
  int fields = 0;                // drawn for him so far

  void NoteResult(const Course& course, const Mount& mount, int time);
  void NoteLesson(const Course& course, int time);
  void NoteOpponent(const std::string& publicId);

  // The time about which his opponents ride. It follows his usual ride and not his best, and it follows
  // neither skill nor upgrades all the way: what is left over is his to win with.
  float FieldTime(const Course& course, const Mount& mount) const;  // ms

  // What the opponents of his next race take, in ms: all about his usual time once he is known, and spread
  // over what he may ride while he isn't.
  std::vector<float> FieldTimes(Dice& dice, const Course& course, const Mount& mount, int count) const;
};

// Opponents within sight of each other, for somebody who usually takes that time.
std::vector<float> CloseField(Dice& dice, const Course& course, float usual, int count);

}  // namespace server
