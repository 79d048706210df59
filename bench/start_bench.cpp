// From the start of the game, with its local server, to a menu that answers: under 2 s on an empty data
// folder, under 1 s the next time. Without a window (window:0) and, where there is a display, in one.
#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/core/temporary_folder.h"
#include "game/backend/requests/network_client.h"
#include "game/boot/local_server.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/scenes/scene_loader.h"
#include "tests/past_the_tutorial.h"

namespace {

using Clock = std::chrono::steady_clock;

double Seconds(Clock::time_point since) {
  return std::chrono::duration<double>(Clock::now() - since).count();
}

// Runs in a process of its own, like each start does. Tells how long it took, or nothing when the menu never
// came.
void Start(const std::filesystem::path& data, bool window, int output) {
  auto begin = Clock::now();
  double taken = 0;
  {
    game::LocalServer server(game::LocalServer::ProgramBesideGame(), data / "server", CONTENT_DIR);
    engine::Engine engine({.headless = !window, .content = CONTENT_DIR, .data = data});
    game::NetworkClient::SERVER_ADDRESS = server.Address();
    game::BootPastTheTutorial();
    auto frame = Clock::now();
    while (taken == 0 && Seconds(begin) < 20) {
      float passed = static_cast<float>(Seconds(frame));
      frame = Clock::now();
      engine.Frame(std::max(passed, 0.001f));
      bool covered = game::Upstairs<game::UiCalls>().LoadingScreenBlocksInput();
      if (game::SceneLoader::IsMainMenuLoaded() && !covered) taken = Seconds(begin);
      usleep(4000);
    }
  }
  if (write(output, &taken, sizeof taken) < 0) _exit(1);
}

// In seconds; 0 when the menu never came.
double MeasureStart(const std::filesystem::path& data, bool window) {
  std::filesystem::create_directories(data);
  int ends[2];
  if (pipe(ends) != 0) return 0;
  pid_t child = fork();
  if (child == 0) {
    Start(data, window, ends[1]);
    _exit(0);
  }
  close(ends[1]);
  double taken = 0;
  if (read(ends[0], &taken, sizeof taken) <= 0) taken = 0;
  close(ends[0]);
  waitpid(child, nullptr, 0);
  return taken;
}

void FirstStart(benchmark::State& state) {
  for (auto _ : state) {
    engine::TemporaryFolder data;
    state.SetIterationTime(MeasureStart(data.path(), state.range(0)));
  }
}

void LaterStart(benchmark::State& state) {
  engine::TemporaryFolder data;
  MeasureStart(data.path(), state.range(0));
  for (auto _ : state) state.SetIterationTime(MeasureStart(data.path(), state.range(0)));
}

void Starts(benchmark::internal::Benchmark* starts) {
  starts->ArgName("window")->Arg(0)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);
  if (std::getenv("DISPLAY")) starts->Arg(1);
}

BENCHMARK(FirstStart)->Apply(Starts);
BENCHMARK(LaterStart)->Apply(Starts);

}  // namespace
