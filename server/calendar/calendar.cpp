/*
 * Works out numbered periods from a time by arithmetic alone; Bookmark uses them to tell a
 * player's first request in a period from later ones.
 */
#include "server/calendar/calendar.h"

namespace server {

Period Period::Part(int index, int count) const {
  int64_t length = end - start;
  // Multiplied before dividing, so that uneven parts still meet: 10 seconds in three parts begin
  // at 0, 3 and 6.
  return {index, start + length * index / count, start + length * (index + 1) / count};
}

Period Period::PartAt(int64_t time, int count) const {
  int index = 0;
  while (index + 1 < count && time >= Part(index, count).end) ++index;
  return Part(index, count);
}

Period Cycle::At(int64_t time) const {
  int64_t since = time - first_;
  // One second before the first period, -1 / length_ is 0; taking 1 off leads to period 0.
  int64_t whole = since / length_ - (since % length_ < 0 ? 1 : 0);  // rounded down, also before the first
  return Numbered(whole + 1);
}

Period Cycle::Numbered(int64_t number) const {
  return {number, first_ + (number - 1) * length_, first_ + number * length_};
}

std::optional<Bookmark::Turn> Bookmark::TurnTo(const Cycle& cycle, int64_t now) {
  if (settledUntil && now < *settledUntil) return {};
  Turn turn{{}, cycle.At(now)};
  // The stored end belongs to the next period, hence the second less.
  if (settledUntil) turn.ended = cycle.At(*settledUntil - 1);
  settledUntil = turn.current.end;
  return turn;
}

}  // namespace server
