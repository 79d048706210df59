// eventpictures FOLDER: a rider in the air for each timed event, and the level behind him. Of these,
// content/makers/pictures/events.py makes what players see.
#include <cstdio>
#include <string>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/render/camera.h"
#include "engine/render/pictures/picture.h"
#include "engine/render/sun_light.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/devtools/avatarview/shrunk.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/rider/rider_animations.h"
#include "game/presentation/weather/weather.h"
#include "game/race/track/spline_follower.h"

using namespace game;

namespace {

using Gender = ClothingData::Gender;

// What the two pictures of an event need. TakeLevel uses the level, metres and weather, TakeRider
// the bike, clothes, gender and turn; the name picks the event on the command line and begins both
// file names.
struct Show {
  const char* name;
  const char* level;
  float metres;
  int weather;
  const char* bike;
  std::vector<std::string> clothes;
  Gender gender;
  Vec3 turn;  // of the bike, in degrees: nose down, to the left, over to the left
};
const Show kEvents[] = {{"dust-cup",
                         "TRACK_DESERT_MED_2",
                         140,
                         1,
                         "BIKE_TIER_1_KTM_125XC_EMBER",
                         {"CLOTHING_OUTFIT_SKARN", "CLOTHING_HELMET_TALON", "CLOTHING_GOGGLES_AMBER"},
                         Gender::Male,
                         {-24, 0, 16}},
                        {"star-jam",
                         "TRACK_FOREST_HIGH_2",
                         230,
                         1,
                         "BIKE_TIER_3_UNBRANDED_250_PINE",
                         {"CLOTHING_OUTFIT_BRAKK", "CLOTHING_HELMET_DUSK", "CLOTHING_GOGGLES_VIOLET"},
                         Gender::Female,
                         {-14, 8, 38}},
                        {"kelvora-open",
                         "TRACK_CITY_HIGH_1",
                         340,
                         0,
                         "BIKE_TIER_2_HALBREK_150_EMBER",
                         {"CLOTHING_OUTFIT_TORVEK", "CLOTHING_HELMET_CORVO", "CLOTHING_GOGGLES_GLACIER"},
                         Gender::Male,
                         {-30, -6, 12}},
                        {"one-bike-dash",
                         "TRACK_FOREST_LOW_3",
                         140,
                         0,
                         "BIKE_TIER_1_KTM_85SX_EMBER",
                         {"CLOTHING_OUTFIT_NIGHTCREW", "CLOTHING_HELMET_REX", "CLOTHING_GOGGLES_VIPER"},
                         Gender::Male,
                         {-18, 0, 22}},
                        {"puddle-derby",
                         "TRACK_SWAMP_LOW_2",
                         190,
                         1,
                         "BIKE_TIER_1_UNBRANDED_BALLOON_PINE",
                         {"CLOTHING_OUTFIT_BENGAL", "CLOTHING_HELMET_VIXEN", "CLOTHING_GOGGLES_LAGOON"},
                         Gender::Female,
                         {-20, 4, 10}},
                        {"sunset-scramble",
                         "TRACK_CITY_LOW_2",
                         230,
                         1,
                         "BIKE_TIER_2_UNBRANDED_SCRAMBLER_PINE",
                         {"CLOTHING_OUTFIT_ORBIT", "CLOTHING_HELMET_HERITAGE", "CLOTHING_GOGGLES_AVIATOR"},
                         Gender::Male,
                         {-16, 0, 26}}};

// Size of the finished pictures. They are drawn twice as wide and high, 1920 by 1440, so that
// shrinking softens the edges.
constexpr int kWidth = 960, kHeight = 720, kFiner = 2;

// Takes the level as seen from above its track, with nobody on it. The event's weather must be
// active before the camera's frames are drawn.
void TakeLevel(Engine& engine, const Show& event, const std::string& file) {
  Scenes::Load(event.level);
  // The loaded level runs for two frames before its weather and its spline follower are looked up.
  engine.Frame(0.02f);
  engine.Frame(0.02f);
  Weather& weather = *Scenes::FindComponent<Weather>();
  weather.ActivateVariant(event.weather);
  // Sent after the variant is active, so that whoever listens finds the new weather and not the
  // old.
  Weather::PostWeatherChangedMessage();
  SplineFollower::SplineReadout here, ahead;
  // The camera stands 6 metres before the event's place and looks at a point 34 beyond it: for 140
  // these are 134 and 174. Both are read from the track, so the view follows its bends and slopes.
  SplineFollower::Instance()->Read({event.metres - 6, 0, 0}, here);
  SplineFollower::Instance()->Read({event.metres + 34, 0, 0}, ahead);
  Vec3 eye = here.point + Vec3{0, 4, 0};
  Camera& camera = Object::Make("Camera").Add<Camera>();
  camera.object().tag = "MainCamera";  // grass and water wait for one
  camera.fieldOfView = 46;
  camera.farPlane = 1500;
  camera.target = RenderTexture::Make(kFiner * kWidth, kFiner * kHeight);
  // The eye is 4 above the track and its aim 3.5, so on even ground the view sinks by only half a
  // metre over the 40 between them.
  camera.object().SetPose(eye, Quat::Look(ahead.point + Vec3{0, 3.5f, 0} - eye));
  for (int frame = 0; frame < 4; ++frame) engine.Frame(0.02f);
  Shrunk(camera.target->Read(), kFiner).SavePng(file);
}

// Takes the rider alone around the origin, before a clear background. No level is needed: the
// flight is made up from a snapshot and two points of an imagined track.
void TakeRider(Engine& engine, const Show& event, const std::string& file) {
  Object& light = Object::Instantiate("stages/picture");
  Object& avatar = Object::Instantiate("avatars/ridden-bike");
  auto& set = *avatar.Find<AvatarSet>();
  // The bike must be in the shipped tables, which main reads before the first rider is taken.
  set.AssignAvatarAssembly(AvatarSubsetType::Bike, &BikeSkinData::Find(event.bike)->avatarAssembly, -1);
  set.DressRider(event.gender,
                 CharacterCustomizationData::CreateAvatarAssemblyFromClothing(event.clothes, event.gender),
                 3);
  set.StreamAll();
  while (set.IsStreaming()) engine.Frame(0.02f);

  auto& animations = *avatar.FindInChildren<RiderAnimations>(true);
  animations.Initialize(event.gender, true);
  // Tells the animations that both wheels are 3 above the ground while the bike travels at 18 and
  // rises at 4, so the rider takes the pose of a jump.
  BikeSnapshot flight;
  flight.frontWheelAirborne = flight.rearWheelAirborne = true;
  flight.frontWheelAltitude = flight.rearWheelAltitude = 3;
  flight.linearVelocity = {18, 4, 0};
  // A straight, level track 3 below the bike, which agrees with the altitude of the wheels; the
  // second point lies 10 further on.
  const SplineFollower::SplineReadout straight{{0, -3, 0}, Vec3::Forward()},
      ahead{{0, -3, 10}, Vec3::Forward()};
  // One second of flight, 50 frames of 0.02, brings the rider into his pose. The same data is
  // handed over before each frame, so the flight neither ends nor changes.
  for (int frame = 0; frame < 50; ++frame) {
    animations.SetUpdateData(flight, straight, ahead);
    engine.Frame(0.02f);
  }
  // The bike is tilted only now, after the rider has found his pose on a level one.
  avatar.SetLocalRotation(Quat::Euler(event.turn));
  Camera& camera = Object::Make("Camera").Add<Camera>();
  camera.background = {0, 0, 0, 0};
  camera.fieldOfView = 28;
  camera.target = RenderTexture::Make(kFiner * kWidth, kFiner * kHeight);
  const Vec3 eye{3.0f, -0.35f, 3.2f};  // from below, so that he flies
  // The aim is 0.55 higher than the eye at a distance of about 4.4, so the camera looks up by some
  // 7 degrees.
  camera.object().SetPose(eye, Quat::Look(Vec3{0, 0.2f, 0} - eye));
  // The flight data goes on while the tilt and the camera take effect, or the rider would be
  // without it in the frames that count.
  for (int frame = 0; frame < 3; ++frame) {
    animations.SetUpdateData(flight, straight, ahead);
    engine.Frame(0.02f);
  }
  Shrunk(camera.target->Read(), kFiner).SavePng(file);
  // All riders are taken at the same spot, so avatar, light and camera must go before the next one
  // comes.
  camera.object().Destroy();
  avatar.Destroy();
  light.Destroy();
}

}  // namespace

int main(int argc, char** argv) {
  // FOLDER is required; a second argument limits both loops below to the event of that name.
  if (argc < 2) return std::fprintf(stderr, "usage: eventpictures FOLDER [EVENT]\n"), 2;
  Engine engine({.width = 320, .height = 240, .content = CONTENT_DIR});
  // Set before anything is loaded or drawn, and kept for riders and levels alike.
  RenderQuality::distanceScale = 4;
  RenderQuality::shadowMapSize = 2048;
  ReadShippedTables();
  const std::string folder = std::string(argv[1]) + "/";
  for (const Show& event : kEvents)  // before any level has brought its own light
    if (argc < 3 || std::string(argv[2]) == event.name)
      TakeRider(engine, event, folder + event.name + "-rider.png");
  // A second loop over the same events, so that the first level loads only after the last rider is
  // done.
  for (const Show& event : kEvents)
    if (argc < 3 || std::string(argv[2]) == event.name)
      TakeLevel(engine, event, folder + event.name + "-level.png");
}
