#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/core/type.h"

// The server lives only while somebody plays, so it has no timers. Which day, phase, round or season it is
// follows from the clock alone, and what has ended is settled when a player next asks for anything. Times are
// Unix seconds.
namespace server {

inline constexpr int64_t kHour = 3600, kDay = 24 * kHour, kWeek = 7 * kDay;

// One day, phase, round or season.
struct Period {
  int64_t number = 0;          // the next one has one more
  int64_t start = 0, end = 0;  // the end belongs to the next

  bool operator==(const Period&) const = default;
  bool Contains(int64_t time) const { return start <= time && time < end; }

  // Divided into `count` equal parts, numbered from 0: the phases of an event, the rounds of a season. A time
  // outside gets the first or the last.
  Period Part(int index, int count) const;
  Period PartAt(int64_t time, int count) const;

  // Templates take turns for ever. The list must not be empty.
  template <class Template>
  const Template& Pick(const std::vector<Template>& templates) const {
    auto count = static_cast<int64_t>(templates.size());
    return templates[(number % count + count) % count];
  }
};

// Periods of one length, one after another without end.
class Cycle {
 public:
  // Period 1 begins at midnight UTC of the first Monday of 2026, or `shift` later.
  constexpr explicit Cycle(int64_t length, int64_t shift = 0)
      : length_(length), first_(1'767'571'200 + shift) {}

  Period At(int64_t time) const;
  Period Numbered(int64_t number) const;

 private:
  int64_t length_, first_;
};

inline constexpr Cycle kDays(kDay), kWeeks(kWeek);

// How far a player has been settled in one cycle. Keep it in the state that it belongs to.
struct Bookmark {
  FIELDS(Bookmark, settledUntil)
  std::optional<int64_t> settledUntil;

  struct Turn {
    std::optional<Period> ended;  // the last that he has seen; none the first time
    Period current;
  };
  // Answers once for each period in which it is asked, however many have passed since, and never goes back.
  std::optional<Turn> TurnTo(const Cycle& cycle, int64_t now);
};

}  // namespace server
