// Plays the career of a plain rider who never pays, twenty minutes a day, and prints what he has each
// evening.
//   career_report [DAYS] [SEED] [videos] [gold] [careless] [good]
// With "videos" he watches those that bring something, with "gold" he changes his gold for cash; the last two
// ride otherwise.
#include <cstdio>
#include <cstdlib>
#include <span>

#include "engine/core/engine.h"
#include "engine/core/temporary_folder.h"
#include "server/http/game_server.h"
#include "tests/career/plain_player.h"

namespace {

constexpr int kSession = 20 * 60, kDay = 24 * 3600;  // seconds

std::string Joined(const std::vector<std::string>& words) {
  std::string text;
  for (const std::string& word : words) text += (text.empty() ? "" : ", ") + word;
  return text;
}

std::string Ratio(int a, int b, const char* sign) { return std::to_string(a) + sign + std::to_string(b); }

// "3/5": won and ridden.
std::string WinsIn(const PlainPlayer::Day& day, std::string_view mode) {
  const auto ridden = std::ranges::count(day.rides, mode, &PlainPlayer::Ride::mode);
  // Places count from zero, so 0 is a win.
  const auto won = std::ranges::count_if(
      day.rides, [mode](const PlainPlayer::Ride& ride) { return ride.mode == mode && ride.place == 0; });
  return Ratio(static_cast<int>(won), static_cast<int>(ridden), "/");
}

// The widths have to match those in Print. There the places are written as "%d/%d/%d/%-4d", which
// with single digits fills the ten columns of this heading.
void PrintHeader() {
  std::printf("%3s %6s %-10s %5s %5s %6s %5s %6s %6s %5s %-15s %5s %5s %-7s %-11s %7s %4s  %s\n", "day",
              "ladder", "places", "story", "daily", "cash", "gold", "tokens", "tech", "rep", "league",
              "bikes", "parts", "power", "mission", "mentors", "dry", "new");
}

// "bikes 4:3" are four, the best of the third tier; "power 480/510" are the newest bike and the strongest;
// "mentors 2:5" are two, with five levels together; "dry" are minutes without fuel and without anything else
// to ride.
void Print(int number, const PlainPlayer& player, const PlainPlayer::Day& day) {
  const game::PlayerData& record = player.Record();
  int places[4] = {}, mentorLevels = 0;
  std::vector<std::string> news;
  for (const PlainPlayer::Ride& ride : day.rides) {
    // The place is used as an index, so a ladder race may have three opponents at most. The entry
    // that opens a day has no mode: it adds its news but no place.
    if (ride.mode == "PVP_LADDER") ++places[ride.place];
    news.insert(news.end(), ride.news.begin(), ride.news.end());
  }
  for (const auto& [id, track] : record.mentors) mentorLevels += track.level;
  std::printf(
      "%3d %6s %d/%d/%d/%-4d %5s %5s %6d %5d %6d %6d %5d %-15s %5s %5d %-7s %-11s %7s %4d  %s\n", number,
      WinsIn(day, "PVP_LADDER").c_str(), places[0], places[1], places[2], places[3],
      WinsIn(day, "PVE_STORY").c_str(), WinsIn(day, "CHALLENGE").c_str(), record.GetCurrency("SOFT_CURRENCY"),
      record.GetCurrency("HARD_CURRENCY"), record.GetCurrency("TOKEN_STORE_CURRENCY"), player.TechPoints(),
      record.GetPlayerReputation(), record.reputationTrack.league.c_str(),
      Ratio(static_cast<int>(record.bikes.size()), player.BestTier(), ":").c_str(), player.Parts(),
      Ratio(player.PowerOfNewest(), player.PowerOfStrongest(), "/").c_str(), player.StoryPlace().c_str(),
      Ratio(static_cast<int>(record.mentors.size()), mentorLevels, ":").c_str(), day.secondsWithoutFuel / 60,
      Joined(news).c_str());
  // Shows each evening as soon as it is played, even when the output goes into a pipe or a file.
  std::fflush(stdout);
}

// So many races in a row bring him nothing of the kind.
template <class Kind>
int LongestWait(const std::vector<PlainPlayer::Ride>& rides, Kind brings) {
  int waiting = 0, longest = 0;
  for (const PlainPlayer::Ride& ride : rides) {
    // An entry without a mode is no race and doesn't lengthen the wait, though its news can end
    // it. Two races without news, a new morning and a race with news give 1, 2, 2, 0, so the
    // longest wait is 2.
    waiting = brings(ride) ? 0 : waiting + !ride.mode.empty();
    longest = std::max(longest, waiting);
  }
  return longest;
}

// A thing is just an id, so the tables decide: Find gives null for what is no bike.
bool IsBike(const std::string& thing) { return game::BikeData::Find(thing); }

// What somebody comes back for: another bike, a track that he hasn't ridden, a duel won.
bool IsAdventure(const std::string& thing) {
  return IsBike(thing) || thing.starts_with("TRACK_") || thing.starts_with("beat ");
}

bool Brings(const PlainPlayer::Day& day, bool (*kind)(const std::string&)) {
  return std::ranges::any_of(
      day.rides, [kind](const PlainPlayer::Ride& ride) { return std::ranges::any_of(ride.news, kind); });
}

// Of days that bring none of the kind.
struct Wait {
  // The last day of the wait, counted from 1, or 0 if there was no wait.
  size_t days = 0, until = 0;
};

// Looks at the indices from begin up to, but not including, end. If five days bring nothing,
// something, nothing, nothing, nothing, waiting runs 1, 0, 1, 2, 3 and the result is 3 days until
// day 5. Of two equal waits the earlier one stays.
Wait LongestWait(const std::vector<PlainPlayer::Day>& days, size_t begin, size_t end,
                 bool (*kind)(const std::string&)) {
  Wait longest;
  for (size_t day = begin, waiting = 0; day < end; ++day) {
    waiting = Brings(days[day], kind) ? 0 : waiting + 1;
    if (waiting > longest.days) longest = {waiting, day + 1};
  }
  return longest;
}

void PrintLongestWaits(const std::vector<PlainPlayer::Day>& days, int endOfStory, int lastBike) {
  // A day number counts from 1 and the indices from 0, so the number works as the end of the first
  // span: with 12 it covers days 1 to 12, and the second begins with day 13. While the story isn't
  // finished, the first span takes all days and the second is empty.
  const size_t story = endOfStory ? static_cast<size_t>(endOfStory) : days.size();
  const Wait before = LongestWait(days, 0, story, IsAdventure);
  std::printf("At most %zu days in a row bring no bike, track or duel won (until day %zu).\n", before.days,
              before.until);
  const Wait after = LongestWait(days, story, lastBike ? static_cast<size_t>(lastBike) : days.size(), IsBike);
  std::printf("After the story at most %zu days in a row bring no bike (until day %zu).\n", after.days,
              after.until);
}

// Race by race, because a new player decides in it whether he comes back.
void PrintFirstHour(std::vector<PlainPlayer::Ride> rides) {
  using Ride = PlainPlayer::Ride;
  // Minutes count the time played and not the time of day, so at twenty minutes a day the hour
  // takes in about three days. The list is a copy, and the caller's stays whole.
  std::erase_if(rides, [](const Ride& ride) { return ride.minute >= 60; });
  int minuteOfBike = -1;
  std::printf("\nThe first hour\n");
  for (const Ride& ride : rides) {
    const std::string ridden =
        ride.mode.empty() ? "a new day" : ride.mode + ", place " + std::to_string(ride.place + 1);
    std::printf("%3d min  %-22s  %d parts  %d boxes  %s\n", ride.minute, ridden.c_str(), ride.parts,
                ride.boxes, Joined(ride.news).c_str());
    // The first bike is known before the first day begins, so the first one in the news is his
    // second. The minute stays -1 if none comes within the hour.
    if (minuteOfBike < 0 && std::ranges::any_of(ride.news, IsBike)) minuteOfBike = ride.minute;
  }
  std::printf(
      "At most %d races in a row bring nothing new, and %d not even a part or a box.\n"
      "The second bike comes in minute %d.\n",
      LongestWait(rides, [](const Ride& ride) { return !ride.news.empty(); }),
      LongestWait(rides, [](const Ride& ride) { return !ride.news.empty() || ride.parts + ride.boxes > 0; }),
      minuteOfBike);
}

}  // namespace

int main(int argc, char** argv) {
  // The numbers go by position and have to stand before the habits, because atoi reads a word as
  // 0.
  const int days = argc > 1 ? std::atoi(argv[1]) : 40, seed = argc > 2 ? std::atoi(argv[2]) : 1;
  PlainPlayer::Habits habits;
  for (std::string_view habit : std::span(argv, static_cast<size_t>(argc))) {
    habits.watchesVideos |= habit == "videos";
    habits.sellsGold |= habit == "gold";
    for (const auto& kind : {game::SimulatedRider::kCareless, game::SimulatedRider::kGood})
      if (habit == kind.name) habits.rides = kind;
  }
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  ReadTables();
  engine::TemporaryFolder folder;
  SeedWorld(folder.path(), seed);
  // Server and player share this clock, the one reading it through a callback while the other
  // moves it on, so it is atomic. It is declared before both because they keep references to it.
  std::atomic<int64_t> clock = 1'800'000'000;
  server::GameServer server(
      {.data = folder.path(), .content = CONTENT_DIR, .clock = [&clock] { return clock.load(); }});
  PlainPlayer player(server.port(), clock, seed, habits);

  int endOfStory = 0, topTier = 0, lastBike = 0;
  std::vector<PlainPlayer::Day> all;
  std::vector<PlainPlayer::Ride> rides;
  PrintHeader();
  for (int number = 1; number <= days; ++number) {
    const int64_t begin = clock;
    const PlainPlayer::Day day = player.Play(kSession);
    Print(number, player, day);
    rides.insert(rides.end(), day.rides.begin(), day.rides.end());
    all.push_back(day);
    // The zero doubles as "not yet", so the first day on which it is true stays.
    if (!endOfStory && player.HasFinishedTheStory()) endOfStory = number;
    if (!topTier && player.BestTier() == 5) topTier = number;
    if (!lastBike && player.Record().LockedBikes().empty()) lastBike = number;
    // Counted from the morning and not from the evening; otherwise the length of each session
    // would push the next day back.
    clock = begin + kDay;
  }
  PrintFirstHour(rides);
  PrintLongestWaits(all, endOfStory, lastBike);
  std::printf(
      "The story ends on day %d, the first bike of the top tier comes on day %d, and the last of all on day "
      "%d (0: not yet).\n",
      endOfStory, topTier, lastBike);
  for (const auto& [request, times] : player.refusals)
    std::printf("! refused %d times: %s\n", times, request.c_str());
  // A refused request makes the exit code 1, so a script notices that player and server disagree
  // on a rule.
  return !player.refusals.empty();
}
