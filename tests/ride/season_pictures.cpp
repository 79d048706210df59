// The riders of the seasons' pictures, in the air over their landscape. makers/pictures/seasons.py grades
// them.
//   season_pictures FOLDER [SEASON]
#include <cstdio>

#include "engine/math/numbers.h"
#include "engine/render/render_quality.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/presentation/weather/weather.h"
#include "game/race/camera/game_camera.h"
#include "tests/ride/quick_start.h"

using namespace engine;
using namespace game;

namespace {

constexpr float kFrame = 1.0f / 60;

struct Shot {
  const char *id, *level;
  // The weather is a place in the level's list of variants, the tier picks the bike, and the trick
  // is the index of its animation.
  int weather, tier, trick;
  float from;      // metres along the track: the first jump behind them
  // The third number runs ahead of the bike. An eye at {2.4, -0.6, 2.9} thus stands in front of
  // it, to one side and a little below, and looks back up at it.
  Vec3 eye, look;  // from the bike, along its way
  std::vector<std::string> clothes;
  const char* trail;
};

const Shot kShots[] = {
    {"dust",
     "TRACK_DESERT_MED_2",
     0,
     5,
     5,
     150,
     {2.4f, -0.6f, 2.9f},
     {1.0f, 0.2f, 0.2f},
     {"CLOTHING_OUTFIT_BENGAL", "CLOTHING_HELMET_VIXEN", "CLOTHING_GOGGLES_AVIATOR",
      "CLOTHING_ACCESSORY_CAPE"},
     "tornado-yellow"},
    {"storm",
     "TRACK_SWAMP_MED_1",
     9,
     4,
     3,
     150,
     {2.4f, -0.6f, 2.9f},
     {1.0f, 0.2f, 0.2f},
     {"CLOTHING_OUTFIT_MARROW", "CLOTHING_HELMET_RAM", "CLOTHING_GOGGLES_VIPER", "CLOTHING_ACCESSORY_WINGS"},
     "lightning"},
    {"stars",
     "TRACK_DESERT_LOW_1",
     9,
     5,
     2,
     150,
     {2.4f, -0.6f, 2.9f},
     {1.0f, 0.2f, 0.2f},
     {"CLOTHING_OUTFIT_ORBIT", "CLOTHING_HELMET_TALON", "CLOTHING_GOGGLES_VIOLET",
      "CLOTHING_ACCESSORY_ROCKET"},
     "cosmos-blue"},
};

// Null until the player's bike has a visual and that is initialized. Asked anew in each frame, as
// the race needs some frames to get there.
BikeVisualization* Rider() {
  auto* visual = dynamic_cast<BikeVisualization*>(PlayerSession::Visual());
  return visual && visual->Initialized() ? visual : nullptr;
}

void Take(const Shot& shot, const std::string& file) {
  // The window can be tiny because the picture is drawn into a target of its own below.
  Engine engine({.width = 64, .height = 64, .content = CONTENT_DIR});
  RenderQuality::distanceScale = 4;
  RenderQuality::shadowMapSize = 2048;
  Random::Seed(3);
  if (!StartRace(shot.level, shot.tier)) throw std::runtime_error("there is no such level");
  // The clothes are set before the first frame runs.
  DataContext::Current().player->characterCustomization.male.clothing = shot.clothes;
  engine.Frame(kFrame);
  Weather& weather = *Scenes::FindComponent<Weather>();
  while (!weather.Initialized()) engine.Frame(kFrame);
  // A number beyond the list means its last variant: 9 picks that in a level with fewer than ten.
  weather.ActivateVariant(std::min(shot.weather, int(weather.weatherVariants.size()) - 1));
  Weather::PostWeatherChangedMessage();
  Scenes::Persistent("Autopilot").Add<Autopilot>();

  bool tricked = false;
  // Seconds since the trick began. The loop stops at 0.45, half of the trick's 0.9, which is after
  // about 27 frames.
  float flown = 0;
  // Two phases in one loop: first it waits for a fitting jump, then it lets the trick run to the
  // middle. The 120 seconds bound both together.
  for (int frame = 0; frame < 60 * 120 && flown < 0.45f; ++frame) {
    engine.Frame(kFrame);
    if (GameCamera::Instance()) GameCamera::Instance()->sceneCamera->SetEnabled(false);  // drawing takes long
    if (!Rider()) continue;
    const BikeSnapshot ride = Rider()->LastUpdateData();
    Bike& bike = *PlayerSession::Bike();
    if (tricked) flown += kFrame;
    // The trick needs a jump beyond the shot's starting metre, with the rear wheel at least 1 up
    // and the bike still rising by 3 or more, so that there is air left for it. Once begun, it
    // isn't begun again.
    if (tricked || bike.BodyPosition().x < shot.from || ride.rearWheelAltitude < 1 ||
        ride.linearVelocity.y < 3 || ride.scrubEngaged)
      continue;
    BikeTrick trick{.animationIndex = shot.trick, .duration = 0.9f};
    bike.SelectTrick(&trick);
    bike.ForceBeginTrick();
    // Hung on the bike's rig, so the trail moves along with it.
    Object::Instantiate(std::string("trails/") + shot.trail, &Rider()->RigTransform());
    tricked = true;
  }
  BikeVisualization& visual = *Rider();
  Camera& camera = Object::Make("Picture").Add<Camera>();
  camera.object().tag = "MainCamera";
  camera.fieldOfView = 41;
  camera.farPlane = 1500;
  camera.target = RenderTexture::Make(1840, 744);
  // Only the level part of the direction counts, so the eye keeps its place beside the way however
  // steeply the bike points.
  const Quat heading = Quat::Look(Vec3{visual.Forward().x, 0, visual.Forward().z}.Normalized());
  const Vec3 eye = visual.Node().Position() + heading * shot.eye;
  // Look wants a direction, hence the point to look at minus the eye. In the bike's frame the dust
  // shot gives {-1.4, 0.8, -2.7}: back towards the rider and upwards.
  camera.object().SetPose(eye, Quat::Look(visual.Node().Position() + heading * shot.look - eye));
  // No time passes in these frames, so the rider stays in the pose in which the loop left him.
  for (int times = 0; times < 2; ++times) engine.Frame(0);
  SaveView(*camera.target, file);
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 2) return std::fprintf(stderr, "usage: season_pictures FOLDER SEASON\n"), 2;
  // The ids differ, so one run takes at most one picture, and the id names its file: "dust" gives
  // dust.png in the folder.
  for (const Shot& shot : kShots)
    if (argc > 2 && std::string_view(argv[2]) == shot.id)
      Take(shot, std::string(argv[1]) + "/" + shot.id + ".png");
}
