// Megabytes that the whole game holds at the results of each of eight races in a row, on five levels, in a
// window of 540 x 960 that the processor draws. To reach: under 300 after the fifth, and no more on a level's
// second visit than on its first. Where the driver has yet to compile the shaders, as on a new computer, it
// holds three more. "libraries" is the part of the last figure that is code in shared files, and "renderer"
// the part of that which only draws without a graphics card. What that code allocates isn't in it.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <fstream>

#include "engine/core/temporary_folder.h"
#include "game/backend/requests/network_client.h"
#include "game/boot/local_server.h"
#include "game/garage/selection/bike_selection_menu.h"
#include "game/race/camera/game_camera.h"
#include "game/race/game_session.h"
#include "tests/past_the_tutorial.h"
#include "tests/render/virtual_display.h"
#include "tests/ride/quick_start.h"

namespace game {
namespace {

struct Megabytes {
  double resident = 0, shared = 0;
};

Megabytes Held() {
  double size = 0, resident = 0, shared = 0;
  std::ifstream("/proc/self/statm") >> size >> resident >> shared;
  double page = static_cast<double>(sysconf(_SC_PAGESIZE)) / (1024 * 1024);
  return {resident * page, shared * page};
}

double HeldByRendererCode() {
  std::ifstream maps("/proc/self/smaps");
  double kilobytes = 0;
  bool counts = false;
  for (std::string line; std::getline(maps, line);) {
    if (line.find('/') != line.npos)
      counts = line.find("libLLVM") != line.npos || line.find("/dri/") != line.npos;
    else if (line.find('-') < line.find(' '))
      counts = false;
    else if (counts && line.starts_with("Rss:"))
      kilobytes += std::stod(line.substr(4));
  }
  return kilobytes / 1024;
}

// Every stretch of a track is drawn, but not in every frame.
template <class Condition>
bool RunUntil(Engine& engine, Condition condition) {
  constexpr int kPatience = 6000, kDrawnEvery = 30;  // frames
  for (int frame = 0; frame < kPatience && !condition(); ++frame) {
    if (GameCamera* camera = GameCamera::Instance())
      camera->sceneCamera->SetEnabled(GameSession::SessionState() != GameSession::State::Race ||
                                      frame % kDrawnEvery == 0);
    engine.Frame(0.06f);
    usleep(1000);  // the server answers in real time
  }
  return condition();
}

void RacesInARow(benchmark::State& state) {
  constexpr const char* kTracks[] = {"TRACK_DESERT_LOW_1", "TRACK_FOREST_LOW_3", "TRACK_CITY_LOW_2",
                                     "TRACK_SWAMP_LOW_2", "TRACK_FOREST_MED_1"};
  using State = GameSession::State;
  VirtualDisplay display;
  if (!display.IsOpen()) return state.SkipWithError("Xvfb is missing");
  TemporaryFolder data;
  LocalServer server(LocalServer::ProgramBesideGame(), data / "server", CONTENT_DIR, {.developer = true});
  Engine engine({.width = 540, .height = 960, .content = CONTENT_DIR, .data = data.path()});
  NetworkClient::SERVER_ADDRESS = server.Address();
  BootPastTheTutorial();
  if (!RunUntil(engine, SceneLoader::IsMainMenuLoaded)) return state.SkipWithError("the menu never came");
  state.counters["menu"] = Held().resident;
  Scenes::Persistent("Autopilot").Add<Autopilot>().habits = &SimulatedRider::kPlain;
  size_t race = 0;
  for (auto _ : state) {
    const char* track = kTracks[race % std::size(kTracks)];
    RaceEvent::CreateNewRaceEvent(track, GameMode::PvpLadder, 3, true, "");
    SceneLoader::LoadGameplay(track);
    if (!RunUntil(engine, [] { return GameSession::SessionState() == State::BikeSelection; }))
      return state.SkipWithError("the choice of bikes never came");
    BikeSelectionMenu::Instance()->StartMatchmaking();
    for (State awaited : {State::Race, State::RaceFinished})
      if (!RunUntil(engine, [=] { return GameSession::SessionState() == awaited; }))
        return state.SkipWithError("a race never ended");
    RunUntil(engine, [shown = Time::now + 6] { return Time::now > shown; });
    state.counters["race" + std::to_string(++race)] = Held().resident;
  }
  state.counters["libraries"] = Held().shared;
  state.counters["renderer"] = HeldByRendererCode();
}
BENCHMARK(RacesInARow)->Iterations(8)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace game
