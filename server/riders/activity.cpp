/*
 * Invents what the other riders do, from their seeds and the clock, without storing any of it.
 * RacesOf rolls the finish times day by day; LastSeen, Contribution and Standings build on them,
 * and DeedsIn rolls what a single race brought. Each roll has dice seeded by rider and subject, so
 * the order and number of draws are part of the result: changing them rewrites the past.
 */
#include "server/riders/activity.h"

#include <algorithm>
#include <cmath>

#include "server/calendar/dice.h"
#include "server/riders/course.h"
#include "server/riders/population.h"

namespace server {

namespace {

// How much of that kind an invented rider achieves in an average race.
double PerRace(const Rider& rider, Deed::Kind kind) {
  using enum Deed::Kind;
  // Skill as a share of a good rider's, kept from 0.1 to 1. At 0.5 he wins 0.25 + 0.35 * 0.5 =
  // 0.425 of his races.
  const double flair = std::clamp(rider.skill / Course::kGood, 0.1f, 1.0f);
  switch (kind) {
    case RaceFinished:
      return 1;
    case RaceWon:
      return 0.25 + 0.35 * flair;
    case Stars:
      return 8 + 24 * flair;
    case Boosts:
      return 2 + 8 * flair;
    case FlawlessCorners:
    case DownhillLandings:
    case Scrubs:
      return 3 * flair;
    case Tricks:
    case PerfectScrubs:
      return 1.5 * flair * flair;
    case PerfectTricks:
      return 0.7 * flair * flair;
    case CashEarned:
      // Grows by 78% a tier: 90, then about 160, then about 285.
      return 90 * std::pow(1.78, rider.tier - 1);
    case TechPointsEarned:
      return 16 * rider.tier;
    case ReputationEarned:
      return 18 + 6 * flair;
    case PartUpgraded:
    case BoxOpened:
      return 0.2;
    case MentorUpgraded:
    case RankRaised:
      return 0.03;
    case BikeUnlocked:
    case BikeBought:
    case SkinBought:
      return 0;  // his garage stays as it is
  }
  return 0;
}

}  // namespace

std::vector<int64_t> RacesOf(const Rider& rider, int64_t from, int64_t to) {
  constexpr int kMostRaces = 10;                       // a tank of fuel
  constexpr int kLeastPause = 90, kMostPause = 240;    // seconds from finish to finish
  constexpr int kDrift = 2 * static_cast<int>(kHour);  // so a day's races may spill into the next
  std::vector<int64_t> races;
  // Starts a day early for races that run past midnight: with hour 23, a row may begin at 1:00 and
  // last up to 10 * 240 seconds, or 40 minutes, more.
  for (Period day = kDays.At(from - kDay); day.start < to; day = kDays.Numbered(day.number + 1)) {
    Dice dice(rider.seed, "day", day.number);
    if (!dice.Chance(rider.keenness)) continue;
    int64_t at = day.start + rider.hour * kHour + dice.Between(0, kDrift);
    for (int left = dice.Between(2, kMostRaces); left > 0; --left) {
      at += dice.Between(kLeastPause, kMostPause);
      // Tested only after the dice are thrown, so a race keeps its time whatever span is asked
      // for.
      if (from <= at && at < to) races.push_back(at);
    }
  }
  return races;
}

int64_t LastSeen(const Rider& rider, int64_t now) {
  // Goes back week by week; times ascend, so the last of the first week with races is the latest.
  // The 1 lets a race that finishes right now count.
  for (int64_t to = now + 1; to > rider.dateJoined; to -= kWeek) {
    std::vector<int64_t> races = RacesOf(rider, to - kWeek, to);
    if (!races.empty()) return races.back();
  }
  return std::min(rider.dateJoined, now);
}

int DeedsIn(const Rider& rider, Deed::Kind kind, int64_t race) {
  const double average = PerRace(rider, kind);
  Dice dice(rider.seed, "deeds", race);  // the same for all kinds, so no more perfect scrubs than scrubs
  // Luck runs from 0.5 to 1.5. Rounding turns a fraction into a chance: an average of 0.425 wins
  // becomes 1 in 42.5% of races, otherwise 0.
  const double luck = 0.5 + dice.Fraction(), rounding = dice.Fraction();
  const bool onceARace = kind == Deed::Kind::RaceFinished || kind == Deed::Kind::RaceWon;
  return static_cast<int>((onceARace ? average : average * luck) + rounding);
}

int Contribution(const Rider& rider, Deed::Kind kind, int64_t from, int64_t to) {
  int sum = 0;
  for (int64_t race : RacesOf(rider, from, to)) sum += DeedsIn(rider, kind, race);
  return sum;
}

std::vector<Standing> Standings(const Population& population, const Course& course, const Contest& contest,
                                int64_t now) {
  constexpr double kTurnout = 0.5;       // the share of riders who take part
  constexpr double kShareOfRaces = 0.4;  // that somebody who takes part spends on it
  constexpr double kBadLuck = 0.06;      // of his time, at the most
  std::vector<Standing> standings;
  for (const Rider& rider : population.All()) {
    if (contest.tier != 0 && rider.tier != contest.tier) continue;
    // Seeded without the clock, so as time passes new races only add draws at the end and earlier
    // attempts keep their times.
    Dice dice(rider.seed, "contest", contest.name);
    if (!dice.Chance(kTurnout)) continue;
    const float ideal = course.Time(rider.skill, contest.lentPower.value_or(rider.power));
    Standing standing{&rider};
    const size_t races = RacesOf(rider, contest.period.start, std::min(now + 1, contest.period.end)).size();
    for (size_t race = 0; race < races; ++race) {
      if (!dice.Chance(kShareOfRaces)) continue;
      const int time = course.Recordable(ideal * static_cast<float>(1 + kBadLuck * dice.Fraction()));
      // The first attempt sets the time, since the minimum with the initial 0 would stay 0.
      standing.time = standing.attempts++ == 0 ? time : std::min(standing.time, time);
    }
    if (standing.attempts > 0) standings.push_back(standing);
  }
  // Riders with equal times stay in the population's order, so places don't change between calls.
  std::ranges::stable_sort(standings, {}, &Standing::time);
  return standings;
}

}  // namespace server
