// levelpictures: writes the pictures of all levels that menus show, content/pictures/levels/ID.png.
// levelpictures OUTPUT LEVEL METRES...: tries places for one level's picture, each seen from above and
// behind.
#include <cstdio>
#include <filesystem>
#include <string>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/render/camera.h"
#include "engine/render/pictures/picture.h"
#include "engine/render/sun_light.h"
#include "game/devtools/avatarview/shrunk.h"
#include "game/presentation/weather/weather.h"
#include "game/race/track/spline_follower.h"

using namespace game;

namespace {

constexpr int kWidth = 320, kHeight = 192;

// Where each level looks most like itself.
struct Viewpoint {
  const char* level;
  const char* scene;
  float metres;
};
constexpr Viewpoint kPlaces[] = {
    {"TRACK_DESERT_LOW_1", "TRACK_DESERT_LOW_1", 330},
    {"TRACK_DESERT_MED_2", "TRACK_DESERT_MED_2", 140},
    {"TRACK_DESERT_HIGH_3", "TRACK_DESERT_HIGH_3", 330},
    {"TRACK_FOREST_LOW_3", "TRACK_FOREST_LOW_3", 140},
    {"TRACK_FOREST_MED_1", "TRACK_FOREST_MED_1", 330},
    {"TRACK_FOREST_HIGH_2", "TRACK_FOREST_HIGH_2", 230},
    {"TRACK_CITY_LOW_2", "TRACK_CITY_LOW_2", 230},
    {"TRACK_CITY_MED_3", "TRACK_CITY_MED_3", 330},
    {"TRACK_CITY_HIGH_1", "TRACK_CITY_HIGH_1", 140},
    {"TRACK_SWAMP_LOW_2", "TRACK_SWAMP_LOW_2", 190},
    {"TRACK_SWAMP_MED_1", "TRACK_SWAMP_MED_1", 140},
    {"TRACK_SWAMP_HIGH_3", "TRACK_SWAMP_HIGH_3", 230},
    {"TUTORIAL", "Tutorial", 60},
    {"TUTORIAL2", "Tutorial2", 60},
    {"DESERT_LOW_04_FTUE1", "Desert_low_04_FTUE1", 60},
    {"DESERT_LOW_04_FTUE2", "Desert_low_04_FTUE2", 60},
};

Picture Take(Engine& engine, float metres) {
  static std::shared_ptr<RenderTexture> target = RenderTexture::Make(2 * kWidth, 2 * kHeight);
  SplineFollower::SplineReadout here, ahead;
  SplineFollower::Instance()->Read({metres - 6, 0, 0}, here);
  SplineFollower::Instance()->Read({metres + 34, 0, 0}, ahead);
  Vec3 eye = here.point + Vec3{0, 5.5f, 0};  // above the road nothing is in the way
  Camera& camera = Object::Make("Camera").Add<Camera>();
  camera.object().tag = "MainCamera";  // grass and water wait for one
  camera.fieldOfView = 42;
  camera.farPlane = 1500;
  camera.target = target;
  camera.object().SetPose(eye, Quat::Look(ahead.point + Vec3{0, 2.5f, 0} - eye));
  for (int frame = 0; frame < 4; ++frame) engine.Frame(0.02f);
  Picture picture = Shrunk(target->Read(), 2);
  camera.object().Destroy();
  return picture;
}

void Open(Engine& engine, const char* level) {
  Scenes::Load(level);
  engine.Frame(0.02f);
  engine.Frame(0.02f);
  // The three levels of a landscape differ by their light, but none is shown by night.
  Weather& weather = *Scenes::FindComponent<Weather>();
  int number = std::string_view(level).back() - '1',
      byDay = static_cast<int>(weather.weatherVariants.size()) - 1;
  weather.ActivateVariant(number >= 0 && number < byDay ? number : 0);
  Weather::PostWeatherChangedMessage();
}

}  // namespace

int main(int argc, char** argv) {
  if (argc > 1 && argc < 4) return std::fprintf(stderr, "usage: levelpictures [OUTPUT LEVEL METRES...]\n"), 2;
  Engine engine({.width = 320, .height = 240, .content = CONTENT_DIR});
  RenderQuality::distanceScale = 4;
  RenderQuality::shadowMapSize = 2048;
  if (argc > 1) {
    Open(engine, argv[2]);
    for (int i = 3; i < argc; ++i)
      Take(engine, std::stof(argv[i])).SavePng(argv[1] + std::string(argv[2]) + "-" + argv[i] + ".png");
    return 0;
  }
  std::filesystem::create_directories(CONTENT_DIR "/pictures/levels");
  for (const Viewpoint& place : kPlaces) {
    Open(engine, place.scene);
    Take(engine, place.metres).SavePng(std::string(CONTENT_DIR "/pictures/levels/") + place.level + ".png");
  }
}
