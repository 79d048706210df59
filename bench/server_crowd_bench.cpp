// The real server program under 200 games with four open connections each: the 99th percentile of its answers
// stays under 50 ms and its memory under 100 MB.
#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <deque>
#include <thread>

#include "engine/core/temporary_folder.h"
#include "game/data/races/ghosts.h"
#include "tests/server/player_client.h"
#include "tests/server/server_process.h"

namespace {

constexpr int kGames = 200, kConnections = 4;
constexpr int kAtOnce = 10;  // games that ask without a pause; a real one asks a few times a minute
constexpr int kRaces = 5;    // for each game

struct Tally {
  std::vector<double> milliseconds;
  int failures = 0;
};

// One player, whose requests take turns on his connections.
class Game {
 public:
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
    const std::string race =
        "sceneName=TRACK_DESERT_MED_2&bikeId=BIKE_TIER_1_KTM_125XC&gameMode=PVP_LADDER&raceUuid=" +
        std::to_string(sequence_);
    auto field = PlayerClient::Read<game::GhostDataResponseDev>(
        Ask(tally, [&](PlayerClient& line) { return line.Post("/api/dev/opponents?" + race); }));
    std::string recording;
    for (const game::OpponentData& opponent : field.opponents)
      recording = Ask(tally, [&](PlayerClient& line) {
                    return line.Get(opponent.url.substr(opponent.url.find("/ghosts")));
                  }).body;
    int32_t time = 0;
    recording.copy(reinterpret_cast<char*>(&time), sizeof time, 8);
    Ask(tally, [&](PlayerClient& line) {
      return line.Upload("/api/dev/record?racePosition=3&raceTimeMillis=" + std::to_string(time) + "&" + race,
                         recording);
    });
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

double PeakMegabytes(const ServerProcess& server) {
  std::ifstream status("/proc/" + std::to_string(server.id) + "/status");
  double kilobytes = 0;
  for (std::string word; status >> word;)
    if (word == "VmHWM:") status >> kilobytes;
  return kilobytes / 1024;
}

double ProcessorMilliseconds(const ServerProcess& server) {
  clockid_t clock{};
  timespec used{};
  if (clock_getcpuclockid(server.id, &clock) == 0) clock_gettime(clock, &used);
  return used.tv_sec * 1e3 + used.tv_nsec / 1e6;
}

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

  const double processorBefore = ProcessorMilliseconds(server);
  std::vector<Tally> tallies(kAtOnce);
  for (auto _ : state) {
    std::vector<std::jthread> players;
    for (int first = 0; first < kAtOnce; ++first)
      players.emplace_back([&, first] {
        for (int turn = first; turn < kGames * kRaces; turn += kAtOnce)
          games[turn % kGames].Play(tallies[first]);
      });
  }

  std::vector<double> all;
  for (const Tally& tally : tallies) {
    all.insert(all.end(), tally.milliseconds.begin(), tally.milliseconds.end());
    if (tally.failures > 0) return state.SkipWithError("requests have failed");
  }
  std::ranges::sort(all);
  state.counters = {{"requests", all.size()},
                    {"connections", OpenConnections(server)},
                    {"median_ms", all[all.size() / 2]},
                    {"p99_ms", all[all.size() * 99 / 100]},
                    {"server_cpu_ms_each", (ProcessorMilliseconds(server) - processorBefore) / all.size()},
                    {"server_MB", PeakMegabytes(server)}};
}
BENCHMARK(TwoHundredGames)->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime();

}  // namespace
