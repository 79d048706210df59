// levelpictures [LEVEL [METRES]]: writes the picture of a level that menus show,
// content/pictures/levels/ID.png, or those of all. It is taken from above and behind a place on the track.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <string>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/render/camera.h"
#include "engine/render/pictures/picture.h"
#include "engine/render/sun_light.h"
#include "game/data/data_context.h"
#include "game/data/races/level_data.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/data/tables.h"
#include "game/devtools/avatarview/shrunk.h"
#include "game/presentation/weather/weather.h"
#include "game/race/track/spline_follower.h"

using namespace game;

namespace {

constexpr int kWidth = 320, kHeight = 192;

// Where a level looks most like itself.
struct Viewpoint {
  std::string_view level;
  float metres;
};
constexpr float kUsualPlace = 140;
constexpr Viewpoint kPlaces[] = {
    {"TRACK_DESERT_LOW_1", 330},
    {"TRACK_DESERT_HIGH_3", 330},
    {"TRACK_FOREST_MED_1", 330},
    {"TRACK_FOREST_HIGH_2", 230},
    {"TRACK_CITY_LOW_2", 230},
    {"TRACK_CITY_MED_3", 330},
    {"TRACK_SWAMP_LOW_2", 190},
    {"TRACK_SWAMP_HIGH_3", 230},
    {"TUTORIAL", 60},
    {"TUTORIAL2", 60},
    {"DESERT_LOW_04_FTUE1", 60},
    {"DESERT_LOW_04_FTUE2", 60},
};

float PlaceOf(std::string_view level) {
  auto place = std::ranges::find(kPlaces, level, &Viewpoint::level);
  return place == std::end(kPlaces) ? kUsualPlace : place->metres;
}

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

void Open(Engine& engine, const std::string& level) {
  Scenes::Load(level);
  engine.Frame(0.02f);
  engine.Frame(0.02f);
  // The three levels of a landscape differ by their light, but none is shown by night.
  Weather& weather = *Scenes::FindComponent<Weather>();
  int number = level.back() - '1', byDay = static_cast<int>(weather.weatherVariants.size()) - 1;
  weather.ActivateVariant(number >= 0 && number < byDay ? number : 0);
  Weather::PostWeatherChangedMessage();
}

}  // namespace

int main(int argc, char** argv) {
  Engine engine({.width = 320, .height = 240, .content = CONTENT_DIR});
  RenderQuality::distanceScale = 4;
  RenderQuality::shadowMapSize = 2048;
  Tables& tables = *DataContext::Current().tables;
  if (!ReadShippedTables()) return 1;
  std::filesystem::create_directories(CONTENT_DIR "/pictures/levels");
  int taken = 0;
  for (const LevelData& level : *tables.levels) {
    if (argc > 1 && level.id != argv[1]) continue;
    Open(engine, level.scene);
    Take(engine, argc > 2 ? std::stof(argv[2]) : PlaceOf(level.id))
        .SavePng(CONTENT_DIR "/pictures/levels/" + level.id + ".png");
    ++taken;
  }
  if (taken == 0) std::fprintf(stderr, "content/tables/levels.json has no level %s\n", argv[1]);
  return taken == 0;
}
