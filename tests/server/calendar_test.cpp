/*
 * Tests how the server reckons time: cycles and bookmarks as plain values, seeded dice, and days
 * passing on a running server. For the last part DailyCoin acts as a subject whose CatchUp turns a
 * bookmark in the player's account and pays a coin when a new day has begun. It is registered
 * outside any test, so a static switch keeps it quiet unless a Calendar fixture is alive.
 */
#include "server/calendar/calendar.h"

#include <gmock/gmock.h>

#include <set>

#include "server/calendar/dice.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"
#include "tests/server/running_server.h"

using namespace server;

namespace {

// Counts the whole periods in between: from 1 to 401 it is 399, from one day to the next 0. The
// turn must have an ended period, so a first turn can't be passed.
int64_t Missed(const server::Bookmark::Turn& turn) { return turn.current.number - turn.ended->number - 1; }

// The first second of both day 1 and week 1, as the cases below show.
constexpr int64_t kMonday = 1'767'571'200;

// Kept in the player's account, so it has to outlast a restart of the server.
struct Diary {
  FIELDS(Diary, today, entries)
  Bookmark today;
  std::vector<std::string> entries;
};

// A subject as later ones are written: it gives a coin for each day on which the player comes.
class DailyCoin : public Subject {
 public:
  static inline bool on = false;

  std::vector<Route> Routes() const override {
    if (!on) return {};
    return {
        {"GET", "/api/team", [](Request& request) { return Json(request.account->State<Diary>().entries); }},
        {"GET", "/api/time", [](Request& request) { return Json(request.now); }},
        {"POST", "/api/fail", [](Request&) -> Answer { throw Refusal(409, "asked for"); }}};
  }
  void CatchUp(Request& request) override {
    if (!on) return;
    Diary& diary = request.account->State<Diary>();
    // Gives nothing while the day is the same, so further requests that day pay nothing. After a
    // long absence there is one turn and one coin, not one for each day missed.
    std::optional<Bookmark::Turn> turn = diary.today.TurnTo(kDays, request.now);
    if (!turn) return;
    diary.entries.push_back(turn->ended ? "missed " + std::to_string(Missed(*turn)) : "first");
    request.account->player.AdjustCurrency("COINS", 1);
  }
};
SUBJECT(DailyCoin);

class Calendar : public RunningServer {
 protected:
  Calendar() { DailyCoin::on = true; }
  ~Calendar() override { DailyCoin::on = false; }
  static int Coins(PlayerClient& client) { return client.Player().GetCurrency("COINS"); }
  // The server's own idea of the time, which differs from `now` once the clock has been set back.
  static int64_t Time(PlayerClient& client) { return std::stoll(client.Get("/api/time").body); }
};

}  // namespace

TEST(Cycles, EveryMomentLiesInOnePeriod) {
  struct Case {
    int64_t time, day, week;
  };
  // Numbers round down, also before day 1: one second earlier is day 0, not day 1 again, and a
  // week and a second earlier is day -7 in week -1.
  for (const Case& each : {Case{kMonday, 1, 1},
                           {kMonday + kDay - 1, 1, 1},
                           {kMonday + kDay, 2, 1},
                           {kMonday + kWeek, 8, 2},
                           {kMonday - 1, 0, 0},
                           {kMonday - kWeek, -6, 0},
                           {kMonday - kWeek - 1, -7, -1}}) {
    EXPECT_EQ(kDays.At(each.time).number, each.day) << each.time;
    EXPECT_EQ(kWeeks.At(each.time).number, each.week) << each.time;
    EXPECT_TRUE(kDays.At(each.time).Contains(each.time) && kWeeks.At(each.time).Contains(each.time));
  }
  // With days that begin at 6:00, midnight still belongs to the day that began the morning before.
  EXPECT_EQ(Cycle(kDay, 6 * kHour).At(kMonday + kDay).start, kMonday + 6 * kHour);

  const std::vector<char> templates = {'a', 'b', 'c'};
  std::string turns;
  // Negative numbers have to continue the same rotation: -3 and 0 both pick 'a'.
  for (int64_t number = -3; number < 3; ++number) turns += kWeeks.Numbered(number).Pick(templates);
  EXPECT_EQ(turns, "abcabc");

  // Ten seconds in three parts split at 103 and 106, and the last part takes the remainder. Times
  // outside the period count to the nearest part: 99 to part 0, 110 to part 2.
  const Period event{1, 100, 110};
  std::string phases;
  for (int64_t time = 99; time <= 110; ++time) phases += std::to_string(event.PartAt(time, 3).number);
  EXPECT_EQ(phases, "000011122222");
  EXPECT_EQ(event.Part(2, 3), (Period{2, 106, 110}));
}

TEST(Cycles, ABookmarkTurnsOnceAndNeverBack) {
  Bookmark mark;
  EXPECT_FALSE(mark.TurnTo(kDays, kMonday)->ended);
  EXPECT_FALSE(mark.TurnTo(kDays, kMonday + kDay - 1));
  std::optional<Bookmark::Turn> turn = mark.TurnTo(kDays, kMonday + 400 * kDay);
  EXPECT_EQ(turn->ended, kDays.Numbered(1));
  EXPECT_EQ(turn->current.number, 401);
  EXPECT_EQ(Missed(*turn), 399);
  // An earlier time neither turns the bookmark nor moves it: the last check still counts from day
  // 401, so day 402 has missed nothing.
  EXPECT_FALSE(mark.TurnTo(kDays, kMonday + kDay));
  EXPECT_FALSE(mark.TurnTo(kDays, kMonday + 400 * kDay));
  EXPECT_EQ(Missed(*mark.TurnTo(kDays, kMonday + 401 * kDay)), 0);
}

TEST(SeededDice, RollTheSameForTheSameKeysAndEvenly) {
  auto roll = [](Dice dice) { return dice.Between(0, 1'000'000'000); };
  EXPECT_EQ(roll(Dice(7, "shop", 1, 2)), roll(Dice(7, std::string("shop"), 1, 2)));
  // Each differs from the first in one respect: the seed, a letter, the order of the keys, where
  // the text is split, or the last key.
  std::set<int> rolls = {roll(Dice(7, "shop", 1, 2)),     roll(Dice(8, "shop", 1, 2)),
                         roll(Dice(7, "shot", 1, 2)),     roll(Dice(7, "shop", 2, 1)),
                         roll(Dice(7, "sh", "op", 1, 2)), roll(Dice(7, "shop", 1, 3))};
  EXPECT_EQ(rolls.size(), 6u);

  // The first roll of each day, as subjects use them.
  int faces[3] = {}, weighted[4] = {}, lucky = 0;
  std::set<std::vector<int>> orders;
  // New dice for each day test the spread over neighbouring keys, not within one sequence. The
  // seeds are fixed, so the counts are the same in each run; the tolerances are about four
  // standard deviations.
  for (int day = 0; day < 6000; ++day) {
    ++faces[Dice(1, day).Between(-1, 1) + 1];
    ++weighted[Dice(2, day).Weighted({1, 0, 5, 0})];
    lucky += Dice(3, day).Chance(0.25);
    std::vector<int> list = {1, 2, 3};
    Dice(4, day).Shuffle(list);
    orders.insert(list);
  }
  for (int count : faces) EXPECT_NEAR(count, 2000, 150);
  EXPECT_NEAR(weighted[0], 1000, 120);
  EXPECT_EQ(weighted[1] + weighted[3], 0);
  EXPECT_NEAR(lucky, 1500, 140);
  EXPECT_EQ(orders.size(), 6u);
}

TEST_F(Calendar, ADayIsSettledOnceAtAnyRequestAlsoAfterMonthsAway) {
  PlayerClient client = NewPlayer();
  client.Get("/ageCheck");
  now += kDay;
  EXPECT_EQ(client.Post("/api/fail").status, 409)
      << "taken back with the request, and done again by the next";
  client.Get("/ageCheck");
  client.Get("/ageCheck");
  now += 400 * kDay;
  Start();
  PlayerClient back = Returning(client.refreshToken);
  // One coin each for the first day, the next day and the return 400 days later; the refused
  // request left none behind.
  EXPECT_EQ(Coins(back), 3);
  EXPECT_EQ(back.Get("/api/team").body, R"(["first","missed 0","missed 399"])")
      << "a subject wins over an empty answer";
}

TEST_F(Calendar, TimeGoesOnWhenTheClockIsSetBack) {
  PlayerClient client = NewPlayer();
  const int64_t began = now;
  EXPECT_EQ(Coins(client), 1);
  now -= 30;
  EXPECT_EQ(Time(client), began) << "a small correction is waited out";

  now = began - 9000 * kDay;  // a flat battery
  Start();
  PlayerClient back = Returning(client.refreshToken);
  EXPECT_EQ(Time(back), began);
  // After the restart the server goes on from the last time it knew and adds what passes on the
  // wrong clock.
  now += 100;
  EXPECT_EQ(Time(back), began + 100);
  EXPECT_EQ(Coins(back), 1);

  now += kDay;
  Start();
  PlayerClient next = Returning(client.refreshToken);
  EXPECT_EQ(Time(next), began + 100 + kDay);
  EXPECT_EQ(Coins(next), 2);

  // The true clock is now 100 s ahead of the server's reckoning, so the server follows it again.
  // It is still the same day, hence no new coin.
  now = began + kDay + 200;  // put right again
  EXPECT_EQ(Time(next), now);
  EXPECT_EQ(Coins(next), 2);
}
