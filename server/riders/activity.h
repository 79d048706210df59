#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "server/calendar/calendar.h"
#include "server/subjects/deed.h"

// What the other riders have been doing. It follows from their seeds and the clock, so asking twice gives the
// same, and what has happened by now stays so. Times are Unix seconds; `from` is included and `to` is not.
// The work grows with the days between them: ask for a phase, a round or a season, not for years.
namespace server {

class Course;
class Population;
struct Rider;

// When he finished his races: a few in a row, on some days, at about his hour.
std::vector<int64_t> RacesOf(const Rider& rider, int64_t from, int64_t to);
int64_t LastSeen(const Rider& rider, int64_t now);

// How much of a deed he did, in the race that he finished at that time or in all of a span. The amounts of
// two spans add up to that of both.
int DeedsIn(const Rider& rider, Deed::Kind kind, int64_t race);
int Contribution(const Rider& rider, Deed::Kind kind, int64_t from, int64_t to);

// Riding for the best time on one course: an event's phase, for example.
struct Contest {
  std::string name;  // different for each; it decides who takes part
  Period period;
  int tier = 0;                    // only those with such a bike; 0: all
  std::optional<float> lentPower;  // all ride this bike; none: each his own
};

struct Standing {
  const Rider* rider = nullptr;
  int time = 0;  // ms, his best; Ghosts::Ride has a recording of it
  int attempts = 0;
};

// Of those who have ridden so far, the fastest first. It fills and gets faster until the period ends.
std::vector<Standing> Standings(const Population& population, const Course& course, const Contest& contest,
                                int64_t now);

}  // namespace server
