// Opens one race in a window, without menus and server: for whoever works on levels, bikes and cameras.
//   quick_race [LEVEL] [bike's tier] [careless|plain|good|daring|crash|watch, or - to ride yourself] [FOLDER
//   [from] [until] [every]]
// "watch" gives you the free camera and the keys of FreeLook while somebody else rides.
// With a folder, pictures of those seconds of the race go there, one every so many frames. From -1: also of
// the start.
#include <cstdio>
#include <cstdlib>

#include "engine/render/pictures/screenshot.h"
#include "game/race/camera/game_camera.h"
#include "game/race/game_session.h"
#include "tests/ride/quick_start.h"

using namespace engine;
using namespace game;

namespace {

// Pictures of the ride, at an even pace however slow the machine is.
void Film(Engine& engine, const std::string& folder, double from, double until, int everyFrames) {
  constexpr float kFrame = 1.0f / 60;
  int frame = 0;
  bool started = false;
  for (double time = 0; time < until && !engine.quitting(); time += kFrame) {
    engine.Frame(kFrame);
    started |= PlayerSession::Bike() && PlayerSession::Bike()->RaceTime() > 0;
    started |= from < 0 && GameSession::SessionState() == GameSession::State::WaitToStart;
    if (!started) time = 0;
    bool shown = started && time >= from;
    int untilPicture = shown ? everyFrames - 1 - frame++ % everyFrames : -1;
    if (GameCamera::Instance())  // drawing takes long
      GameCamera::Instance()->sceneCamera->SetEnabled(shown && untilPicture <= 2);
    if (untilPicture == 0) {
      char name[32];
      std::snprintf(name, sizeof name, "/%05.2f.png", time);
      Screenshot::Save(folder + name);
    }
  }
}

}  // namespace

int main(int argc, char** argv) {
  Engine engine({.content = CONTENT_DIR});
  std::string level = argc > 1 ? argv[1] : "TRACK_DESERT_LOW_1";
  if (!StartRace(level, argc > 2 ? std::atoi(argv[2]) : 1)) {
    std::fprintf(stderr, "There is no level %s; content/levels has them all\n", level.c_str());
    return 2;
  }
  if (argc > 3 && *argv[3] != '-') {
    Autopilot& pilot = Scenes::Persistent("Autopilot").Add<Autopilot>();
    for (const auto* habits : {&SimulatedRider::kCareless, &SimulatedRider::kPlain, &SimulatedRider::kDaring})
      if (std::string_view(argv[3]) == habits->name) pilot.habits = habits;
    if (std::string_view(argv[3]) == "crash") pilot.crashTime = 6;
    if (std::string_view(argv[3]) == "watch") Flags::SetFlag(Flags::FreeCamera, 1);
  }
  if (argc > 4) {
    Film(engine, argv[4], argc > 5 ? std::atof(argv[5]) : 0, argc > 6 ? std::atof(argv[6]) : 60,
         argc > 7 ? std::atoi(argv[7]) : 12);
  } else {
    engine.Run();
  }
  return engine.exitCode();
}
