// Pictures from behind a rider in a race against three ghosts, without the interface.
//   race_looks FOLDER LEVEL WEATHER QUALITY PLACE...
// A place is metres along the track, or before the goal when it is negative; "start" before the first touch,
// "podium" after the race, "trails" for one picture of each trail effect, "grounds" for one of each kind of
// ground that the level has, "fall" for a fall into the next gap. The last weather of every landscape is its
// night.
#include <cstdio>
#include <cstdlib>
#include <set>

#include "engine/math/numbers.h"
#include "game/foundation/device/graphics_detail.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/presentation/weather/weather.h"
#include "game/race/camera/game_camera.h"
#include "game/race/track/track_root.h"
#include "tests/ride/quick_start.h"

namespace game {
namespace {

constexpr float kFrame = 1.0f / 60;

// Rides one race forward and takes pictures on the way. Each method continues from where the last
// one left the rider, so places must be asked for in the order in which he meets them.
class Photographer {
 public:
  explicit Photographer(Engine& engine) : engine_(engine) {}

  // Only the frames just before a picture are drawn, because drawing takes long.
  template <class Condition>
  void RideUntil(Condition condition) {
    // Gives up after 7200 frames, 120 s of the game, without an error; the caller then goes on
    // from wherever the rider is. The camera is set up in each frame because it may appear only
    // during loading.
    for (int frame = 0; frame < 60 * 120 && !condition(); ++frame) {
      if (GameCamera* camera = GameCamera::Instance()) {
        camera->sceneCamera->target = target_;
        camera->sceneCamera->SetEnabled(false);
      }
      engine_.Frame(kFrame);
    }
  }
  // Needs an earlier `RideUntil` that has pointed the camera at `target_`. The camera stays on
  // afterwards, until the next ride switches it off.
  void Take(const std::string& file) {
    GameCamera::Instance()->sceneCamera->SetEnabled(true);
    for (int frame = 0; frame < 2; ++frame) engine_.Frame(kFrame);
    SaveView(*target_, file + ".png");
  }
  void WaitForStart() {
    RideUntil([] { return GameSession::SessionState() == GameSession::State::WaitToStart; });
    // The end of the wait is worked out when the lambda is made, so after the first ride is over.
    RideUntil([until = Time::now + 0.5] { return Time::now > until; });
  }
  void WaitForPodium() {
    RideUntil(StudioLights::AlreadyEnabled);
    RideUntil([until = Time::now + 3] { return Time::now > until; });
  }
  void RideTo(float metres) {
    if (metres < 0) {
      // The goal's position is known only once its trigger exists. With the goal at 800, -30
      // becomes 770.
      RideUntil(TrackRoot::GoalTrigger);
      metres += TrackRoot::GoalTrigger()->object().Position().x;
    }
    // True at once for a place already behind the rider, so the picture is then taken where he is.
    RideUntil([=] { return PlayerSession::Bike() && PlayerSession::Bike()->BodyPosition().x >= metres; });
  }
  void ShowTrails(const std::string& folder) {
    RideTo(50);
    for (const std::string& file : Resources::List("trails", ".xml")) {
      std::string name = std::filesystem::path(file).stem();
      Object& rig = dynamic_cast<BikeVisualization&>(*PlayerSession::Visual()).RigTransform();
      // Hung on the rider's rig so that it moves with him. It gets 1.3 s to grow before the
      // picture and is removed before the next one.
      Object& trail = Object::Instantiate("trails/" + name, &rig);
      RideUntil([until = Time::now + 1.3] { return Time::now > until; });
      Take(folder + "/" + name);
      trail.Destroy();
    }
  }
  void ShowGrounds(const std::string& file) {
    std::set<SurfaceMaterialType> seen;
    float since = 0;
    RideTo(40);
    // The condition does the work here: it runs before each frame and takes pictures itself. It
    // ends when the session leaves the race, so places along the track cannot follow "grounds".
    RideUntil([&] {
      auto& visual = dynamic_cast<BikeVisualization&>(*PlayerSession::Visual());
      SurfaceMaterialType ground = visual.CurrentSurfaceMaterial();
      bool rolls = !visual.LastUpdateData().rearWheelAirborne;
      // Time with the rear wheel on the same ground without a break. A jump or another ground sets
      // it back to 0, so half a second of steady rolling is needed before a picture.
      since = rolls && ground == ground_ ? since + kFrame : 0;
      ground_ = ground;
      // `insert` succeeds only for a ground not seen before, which leaves one picture for each.
      if (since > 0.5f && seen.insert(ground).second)
        Take(file + "-" + std::string(EnumNamesOf(ground)[static_cast<size_t>(ground)].name));
      return GameSession::SessionState() != GameSession::State::Race;
    });
  }
  void ShowFall(const std::string& file) {
    RideTo(50);
    RideUntil([] {
      Bike& bike = *PlayerSession::Bike();
      // Looks 5 m behind the bike, so that it is already well past the edge when the track there
      // turns out to be invisible. From then on each frame forces it down at 8 m/s, until it
      // counts as crashed and cannot reach the far side.
      float behind = SplineFollower::Instance()->SplineParameter(bike.BodyPosition().x - 5);
      if (TrackRoot::TrackSpline()->GetOpacity(behind) < 0.01f) bike.SetSystemVelocity({2, -8, 0});
      return dynamic_cast<BikeVisualization&>(*PlayerSession::Visual()).LastUpdateData().isCrashed;
    });
    for (int picture = 1; picture <= 4; ++picture) {
      // With the two frames of `Take`, the four pictures are about 0.21 s apart.
      RideUntil([until = Time::now + 0.18] { return Time::now > until; });
      Take(file + std::to_string(picture));
    }
  }

 private:
  Engine& engine_;
  SurfaceMaterialType ground_ = SurfaceMaterialType::Undefined;
  std::shared_ptr<RenderTexture> target_ = RenderTexture::Make(540, 960);
};

int Run(int argc, char** argv) {
  // The window can be tiny because the pictures come from the photographer's own target.
  Engine engine({.width = 54, .height = 96, .content = CONTENT_DIR});
  // Kept within 0 to 4; text that is no number counts as 0. The detail level is one higher, so
  // quality 2 becomes level 3 with medium shaders.
  int quality = std::clamp(std::atoi(argv[4]), 0, 4);
  auto level = static_cast<DetailLevel>(quality + 1);
  ShaderLODLevel shaders = quality < 2   ? ShaderLODLevel::Minimal
                           : quality < 4 ? ShaderLODLevel::Medium
                                         : ShaderLODLevel::Full;
  // The table gets just this one entry, and the level is set before the race loads.
  Scenes::Persistent("Detail").Add<GraphicsDetailManager>().details = {
      {level, shaders, quality, quality, quality}};
  GraphicsDetailManager::SetDetailLevel(level);
  Random::Seed(3);
  if (!StartRace(argv[2], 1)) return std::fprintf(stderr, "there is no level %s\n", argv[2]), 1;
  engine.Frame(kFrame);
  Weather& weather = *Scenes::FindComponent<Weather>();
  Photographer photographer(engine);
  while (!weather.Initialized()) engine.Frame(kFrame);
  // A number that is too high picks the last variant, so a large one always gives the night.
  weather.ActivateVariant(std::min(std::atoi(argv[3]), static_cast<int>(weather.weatherVariants.size()) - 1));
  Weather::PostWeatherChangedMessage();
  Scenes::Persistent("Autopilot").Add<Autopilot>().habits = &SimulatedRider::kPlain;
  for (int i = 5; i < argc; ++i) {
    if (std::string_view(argv[i]) == "trails") {
      photographer.ShowTrails(argv[1]);
      continue;
    }
    std::string file = std::string(argv[1]) + "/" + argv[2] + "-" + argv[3] + "-" + argv[i];
    if (std::string_view(argv[i]) == "grounds") {
      // Cuts off the place, and `ShowGrounds` adds the ground's name instead: "LEVEL-2-grounds"
      // becomes "LEVEL-2".
      photographer.ShowGrounds(file.substr(0, file.rfind('-')));
      continue;
    }
    if (std::string_view(argv[i]) == "fall") {
      photographer.ShowFall(file);
      continue;
    }
    if (std::string_view(argv[i]) == "start")
      photographer.WaitForStart();
    else if (std::string_view(argv[i]) == "podium")
      photographer.WaitForPodium();
    else
      photographer.RideTo(std::strtof(argv[i], nullptr));
    photographer.Take(file);
  }
  return 0;
}

}  // namespace
}  // namespace game

int main(int argc, char** argv) {
  if (argc < 6) return std::fprintf(stderr, "usage: race_looks FOLDER LEVEL WEATHER QUALITY PLACE...\n"), 2;
  return game::Run(argc, argv);
}
