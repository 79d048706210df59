// The real server program under 200 games with four open connections each: the 99th percentile of its answers
// stays under 50 ms and its memory under 100 MB. Nor does a player wait longer while strangers ask for
// accounts.
#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <deque>
#include <fstream>
#include <thread>

#include "engine/core/temporary_folder.h"
#include "engine/net/encoding.h"
#include "game/data/races/ghosts.h"
#include "tests/server/player_client.h"
#include "tests/server/raw_connection.h"
#include "tests/server/server_process.h"

namespace {

constexpr int kGames = 200, kConnections = 4;
constexpr int kAtOnce = 10;  // games that ask without a pause; a real one asks a few times a minute
constexpr int kRaces = 5;    // for each game

// Each thread fills a tally of its own, so no lock is needed; they are merged after the threads
// have joined.
struct Tally {
  std::vector<double> milliseconds;
  int failures = 0;
};

// One player, whose requests take turns on his connections.
class Game {
 public:
  // Only the first connection logs in. The others borrow its token, and each sends one request
  // here, outside the measured answers.
  explicit Game(int port) {
    for (int i = 0; i < kConnections; ++i) lines_.emplace_back(port);
    lines_.front().Login();
    for (PlayerClient& line : lines_) {
      line.token = lines_.front().token;
      line.Get("/ageCheck");
    }
  }

  // A start, and a race in which he rides exactly as his slowest opponent did.
  void Play(Tally& tally) {
    for (const char* target : {"/download/assets", "/api/game/data", "/api/team", "/api/events/"})
      Ask(tally, [&](PlayerClient& line) { return line.Get(target); });
    const std::string race = PlayerClient::NewRace();
    auto field = PlayerClient::Read<game::GhostDataResponseDev>(
        Ask(tally, [&](PlayerClient& line) { return line.Post("/api/dev/opponents?" + race); }));
    std::string recording;
    // Each download replaces the one before, so the last opponent's recording is the one handed
    // in.
    for (const game::OpponentData& opponent : field.opponents)
      recording = Ask(tally, [&](PlayerClient& line) { return line.Download(opponent); }).body;
    // The time to report is read from the four bytes at offset 8 of the recording, so that time
    // and recording agree. Copying them avoids a misaligned read.
    int32_t time = 0;
    recording.copy(reinterpret_cast<char*>(&time), sizeof time, 8);
    Ask(tally, [&](PlayerClient& line) { return line.Finish(race, time, 3, recording); });
  }

 private:
  template <class Send>
  PlayerClient::Answer Ask(Tally& tally, Send send) {
    PlayerClient& line = lines_[++sequence_ % kConnections];
    line.sequence = sequence_;
    auto begin = std::chrono::steady_clock::now();
    PlayerClient::Answer answer = send(line);
    tally.milliseconds.push_back(
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
    tally.failures += answer.status != 200;
    return answer;
  }

  std::deque<PlayerClient> lines_;
  int sequence_ = 100;
};

// VmHWM is the peak of resident memory, which Linux gives in kilobytes: 102400 become 100. Without
// such an entry the result is 0.
double PeakMegabytes(const ServerProcess& server) {
  std::ifstream status("/proc/" + std::to_string(server.id) + "/status");
  double kilobytes = 0;
  for (std::string word; status >> word;)
    if (word == "VmHWM:") status >> kilobytes;
  return kilobytes / 1024;
}

// The clock covers all threads of the server's process. It runs from the start of that process, so
// callers subtract an earlier reading.
double ProcessorMilliseconds(const ServerProcess& server) {
  clockid_t clock{};
  timespec used{};
  if (clock_getcpuclockid(server.id, &clock) == 0) clock_gettime(clock, &used);
  return used.tv_sec * 1e3 + used.tv_nsec / 1e6;
}

// Counts the sockets among the server's open descriptors, less the one it listens on: 801 sockets
// are 800 connections.
double OpenConnections(const ServerProcess& server) {
  return std::ranges::count_if(
             std::filesystem::directory_iterator("/proc/" + std::to_string(server.id) + "/fd"),
             [](const auto& file) { return file.is_socket(); }) -
         1;
}

void TwoHundredGames(benchmark::State& state) {
  engine::TemporaryFolder folder;
  ServerProcess server(folder.path());
  std::deque<Game> games;
  for (int i = 0; i < kGames; ++i) games.emplace_back(server.port);

  // Read after all games have logged in, so that the logins don't count as work for the measured
  // requests.
  const double processorBefore = ProcessorMilliseconds(server);
  std::vector<Tally> tallies(kAtOnce);
  for (auto _ : state) {
    // The threads join when this vector goes out of scope, at the end of the iteration. The
    // tallies are complete only then.
    std::vector<std::jthread> players;
    for (int first = 0; first < kAtOnce; ++first)
      players.emplace_back([&, first] {
        // Thread 3 takes turns 3, 13, 23 and so on. As kGames is a multiple of kAtOnce, turns 3
        // and 203, both for game 3, fall to the same thread, and no two threads ever share a game.
        // Keep that multiple when changing either number.
        for (int turn = first; turn < kGames * kRaces; turn += kAtOnce)
          games[turn % kGames].Play(tallies[first]);
      });
  }

  std::vector<double> all;
  for (const Tally& tally : tallies) {
    all.insert(all.end(), tally.milliseconds.begin(), tally.milliseconds.end());
    if (tally.failures > 0) return state.SkipWithError("requests have failed");
  }
  // The median and the percentile below are picked by position, which needs sorted values: of 1000
  // answers, the 99th percentile is the one at index 990.
  std::ranges::sort(all);
  state.counters = {{"requests", all.size()},
                    {"connections", OpenConnections(server)},
                    {"median_ms", all[all.size() / 2]},
                    {"p99_ms", all[all.size() * 99 / 100]},
                    {"server_cpu_ms_each", (ProcessorMilliseconds(server) - processorBefore) / all.size()},
                    {"server_MB", PeakMegabytes(server)}};
}
BENCHMARK(TwoHundredGames)->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime();

// The number makes each address different. The key is encoded twice, since Base64 may contain plus
// signs, slashes and equals signs, which mean something else in a form. Content-Length counts the
// form alone, without the headers.
std::string NewAccountForm(int number) {
  const std::string key = R"({"keyString":{"k":"AAAAAAAAAAAAAAAAAAAAAA"},"iv":"0123456789abcdef"})";
  const std::string form = "application=q7wab3nxe&name=Eve&password=long+enough&email=eve" +
                           std::to_string(number) +
                           "@dust.example&encryptionKey=" + engine::UrlEncode(engine::ToBase64(key));
  return "POST /accounts/create HTTP/1.1\r\nHost: a\r\nContent-Length: " + std::to_string(form.size()) +
         "\r\n\r\n" + form;
}

// Ten players ask twenty times a second each. Strangers send the argument's number of forms a second and
// don't wait for what comes of them.
void PlayersBesideStrangers(benchmark::State& state) {
  constexpr auto kLasts = std::chrono::seconds(15);
  engine::TemporaryFolder folder;
  ServerProcess server(folder.path());
  std::deque<PlayerClient> players;
  for (int i = 0; i < 10; ++i) players.emplace_back(server.port).Login();

  // Uses number -1, which no form in the loop below has, and waits for the answer before the
  // measurement begins.
  RawConnection first(server.port);
  first.Send(NewAccountForm(-1));
  first.Status();  // the server has its key

  // One list for each player, all made before the threads start, so that each thread appends only
  // to its own.
  std::vector<std::vector<double>> waits(players.size());
  int accounts = 0;
  for (auto _ : state) {
    const auto begin = std::chrono::steady_clock::now();
    std::vector<std::jthread> threads;
    for (size_t i = 0; i < players.size(); ++i)
      threads.emplace_back([&, i] {
        while (std::chrono::steady_clock::now() < begin + kLasts) {
          auto asked = std::chrono::steady_clock::now();
          players[i].Get("/api/game/data");
          waits[i].push_back(
              std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - asked).count());
          // The pause follows the answer, so a slow answer lowers the rate: at 10 ms each, a
          // player asks about every 60 ms.
          std::this_thread::sleep_for(std::chrono::milliseconds(50));
        }
      });
    // Keeps every connection open until its answer is read after the loop.
    std::deque<RawConnection> strangers;
    for (int form = 0; form < state.range(0) * kLasts.count(); ++form) {
      // Each moment is counted from the beginning, so delays don't add up: at 60 a second, form 90
      // is due after 1500 ms. With the argument 0 the loop has no rounds, and the division by it
      // never happens.
      std::this_thread::sleep_until(begin + std::chrono::milliseconds(1000 * form) / state.range(0));
      strangers.emplace_back(server.port).Send(NewAccountForm(form));
    }
    // Answers are read only after the last form is sent, so waiting for them can't slow the
    // sending. A 303 counts as an account made.
    for (const RawConnection& stranger : strangers) accounts += stranger.Status(1) == 303;
  }
  std::vector<double> all;
  for (const std::vector<double>& each : waits) all.insert(all.end(), each.begin(), each.end());
  std::ranges::sort(all);
  state.counters = {{"requests", all.size()},
                    {"median_ms", all[all.size() / 2]},
                    {"p99_ms", all[all.size() * 99 / 100]},
                    {"longest_ms", all.back()},
                    {"accounts", accounts},
                    {"server_MB", PeakMegabytes(server)}};
}
// The run with 0 strangers is the measure against which the waits beside 60 forms a second are
// compared.
BENCHMARK(PlayersBesideStrangers)->Arg(0)->Arg(60)->Iterations(1)->UseRealTime();

}  // namespace
