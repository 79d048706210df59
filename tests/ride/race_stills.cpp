// Stills of the moments of a race that must look right: as the player sees them, from the side and from
// behind.
//   race_stills FOLDER [LEVEL] [bike's tier] [quality 0..4] [trick 1..7]
#include <cstdio>
#include <cstdlib>
#include <functional>

#include "engine/math/numbers.h"
#include "engine/render/pictures/screenshot.h"
#include "game/foundation/device/graphics_detail.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/race/camera/game_camera.h"
#include "game/race/game_session.h"
#include "tests/ride/quick_start.h"

using namespace engine;
using namespace game;

namespace {

constexpr float kFrame = 1.0f / 60;

// The first time that something has lasted so long.
struct Moment {
  // The name becomes part of the file names, and two of them are read by the program: "jump" opens
  // the way for "landing", and a name that starts with "crash" isn't waited for before the crash.
  std::string name;
  float seconds;
  std::function<bool(const BikeSnapshot&)> lasts;
  // Seconds without a break so far. One frame in which the condition fails sets it back to 0.
  float since = 0;
  bool taken = false;
};

bool Flies(const BikeSnapshot& ride) { return ride.frontWheelAirborne && ride.rearWheelAirborne; }

// Saves three pictures of one instant: two from a camera made for this call, and the screen as the
// chase camera shows it. The chase camera has to be switched on here because the main loop keeps
// it off, and the loop switches it off again after its next frame.
void TakePictures(Engine& engine, BikeVisualization& visual, const std::string& name) {
  Camera& chase = *GameCamera::Instance()->sceneCamera;
  Camera& close = Object::Make("CloseUp").Add<Camera>();
  close.fieldOfView = 36;
  close.target = RenderTexture::Make(640, 480);
  // In a crash the driver and the bike part, and the pictures follow the driver.
  Vec3 bike = visual.LastUpdateData().isCrashed ? GameCamera::Instance()->Driver()->PositionWorld()
                                                : visual.Node().Position();
  // Without its height the direction stays level, so a bike that climbs or dives doesn't tilt the
  // cameras with it.
  Quat heading = Quat::Look(Vec3{visual.Forward().x, 0, visual.Forward().z}.Normalized());
  chase.SetEnabled(true);
  // The offsets are turned by the heading: the third number runs along the way, so -3.6 lies
  // behind the bike. Both views aim at a point 0.4 above it.
  for (auto [side, from] : {std::pair("side", Vec3{4.2f, 0.7f, 0.6f}), {"behind", {-1.6f, 1.3f, -3.6f}}}) {
    close.object().SetPose(bike + heading * from, Quat::Look(Vec3{0, 0.4f, 0} - heading * from));
    // A frame of no length draws the new view without moving the race on, so the pictures of a
    // moment show the same instant.
    engine.Frame(0);
    SaveView(*close.target, name + "-" + side + ".png");
  }
  Screenshot::Save(name + ".png");
  close.object().DestroyNow();
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 2)
    return std::fprintf(stderr, "usage: race_stills FOLDER [LEVEL] [TIER] [QUALITY] [TRICK]\n"), 2;
  auto number = [&](int place, int otherwise) { return argc > place ? std::atoi(argv[place]) : otherwise; };
  Engine engine({.content = CONTENT_DIR});
  int quality = std::clamp(number(4, 2), 0, 4);
  auto level = static_cast<DetailLevel>(quality + 1);
  Scenes::Persistent("Detail").Add<GraphicsDetailManager>().details = {
      {.detailLevel = level, .qualityLevel_Base = quality}};
  GraphicsDetailManager::SetDetailLevel(level);
  Random::Seed(3);  // the same weather each time
  if (!StartRace(argc > 2 ? argv[2] : "TRACK_DESERT_MED_2", number(3, 3))) return 2;
  Autopilot& pilot = Scenes::Persistent("Autopilot").Add<Autopilot>();

  // Without jumped, the ride on the ground before the first jump would already count as a landing.
  bool jumped = false, tricked = false;
  auto crashed = [](const BikeSnapshot& ride) { return ride.isCrashed; };
  // The loop ends with the last entry, so the longest wait of the crash has to stay at the end.
  // Conditions may overlap: "start" and "title" come from the same idle stretch, after 0.5 and
  // after 2 seconds.
  std::vector<Moment> moments = {
      {"start", 0.5f, [](auto& ride) { return ride.idle; }},
      {"title", 2, [](auto& ride) { return ride.idle; }},
      {"countdown", 2.4f, [](auto&) { return StartMinigameController::Running(); }},
      {"go", 0.4f, [](auto& ride) { return !ride.idle; }},
      {"straight", 0.5f,
       [](auto& ride) { return !Flies(ride) && !ride.boosting && ride.linearVelocity.x > 15; }},
      {"berm", 0.1f, [](auto& ride) { return std::abs(ride.driftAmount) > 30; }},
      {"jump", 0.6f, [](auto& ride) { return Flies(ride) && !ride.scrubEngaged && !ride.trick; }},
      {"landing", 0.1f, [&](auto& ride) { return jumped && !Flies(ride); }},
      {"scrub", 0, [](auto& ride) { return ride.scrubProgress > 0.45f; }},
      {"trick", 0.5f, [&](auto&) { return tricked; }},
      {"crash-1", 0.25f, crashed},
      {"crash-2", 0.8f, crashed},
      {"crash-3", 1.5f, crashed},
      {"crash-4", 2.6f, crashed}};

  // Gives up after 7200 frames, which are 120 seconds of the game.
  for (int frame = 0; frame < 60 * 120 && !moments.back().taken; ++frame) {
    engine.Frame(kFrame);
    if (GameCamera::Instance()) GameCamera::Instance()->sceneCamera->SetEnabled(false);  // drawing takes long
    auto* visual = dynamic_cast<BikeVisualization*>(PlayerSession::Visual());
    if (!visual || !visual->Initialized()) continue;
    BikeSnapshot ride = visual->LastUpdateData();
    for (Moment& moment : moments) {
      moment.since = moment.lasts(ride) ? moment.since + kFrame : 0;
      // The time must be exceeded, not just reached. With 0 seconds, as for "scrub", the first
      // frame is enough, since it already counts 1/60.
      if (moment.taken || moment.since <= moment.seconds) continue;
      moment.taken = true;
      jumped |= moment.name == "jump";
      TakePictures(engine, *visual, argv[1] + ("/" + moment.name));
    }
    Bike& bike = *PlayerSession::Bike();
    // Begins the one trick while the bike still climbs, with the rear wheel more than 1 up. The
    // picture follows a little over 0.5 seconds later, within the trick's 0.7.
    if (!tricked && bike.RaceTime() > 12 && ride.rearWheelAltitude > 1 && ride.linearVelocity.y > 3 &&
        !ride.scrubEngaged) {
      BikeTrick trick{.animationIndex = number(5, 5), .duration = 0.7f};
      bike.SelectTrick(&trick);
      bike.ForceBeginTrick();
      tricked = true;
    }
    bool allSeen =
        std::ranges::all_of(moments, [](auto& each) { return each.taken || each.name.starts_with("crash"); });
    // The crash waits until the other moments are taken or 35 seconds have been raced, and until a
    // wheel is on the ground.
    if ((allSeen || bike.RaceTime() > 35) && !Flies(ride) && !ride.isCrashed) pilot.crashTime = 0;
  }
}
