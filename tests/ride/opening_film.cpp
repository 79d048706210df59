// Films one shot of the opening film: pictures as raw RGBA, 30 a second. makers/film/opening.py cuts them
// together.
//   opening_film FOLDER SHOT [PICTURES]
#include <cstdio>
#include <fstream>

#include "engine/math/numbers.h"
#include "engine/render/pictures/screenshot.h"
#include "engine/render/render_quality.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "game/devtools/avatarview/shrunk.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/presentation/scenery/camera_effects.h"
#include "game/presentation/weather/weather.h"
#include "game/race/camera/game_camera.h"
#include "game/race/ghosts/ghost_player.h"
#include "game/race/track/spline_follower.h"
#include "tests/ride/quick_start.h"

using namespace engine;
using namespace game;

namespace {

constexpr float kPicture = 1.0f / 30;
// The race is drawn at 1080 by 1920 and shrunk by `kFiner` in both directions before it is
// written.
constexpr int kWidth = 540, kHeight = 960, kFiner = 2;  // each pixel is the middle of several

// Who rides beside the hero: a recorded ride of this level, begun where he is.
struct Companion {
  Vec3 place;  // to the right and ahead of him, in metres
  const char *bike, *skin, *outfit, *helmet;
};
// A shot takes its companions from the front of this list, so its count must not exceed the
// entries here.
const Companion kPack[] = {
    {{-1.2f, 0, 0.5f},
     "BIKE_TIER_5_UNBRANDED_450",
     "BIKE_TIER_5_UNBRANDED_450_GLACIER",
     "CLOTHING_OUTFIT_SKARN",
     "CLOTHING_HELMET_TALON"},
    {{1.2f, 0, -0.5f},
     "BIKE_TIER_4_HALBREK_350",
     "BIKE_TIER_4_HALBREK_350_NIGHTFALL",
     "CLOTHING_OUTFIT_TORVEK",
     "CLOTHING_HELMET_CORVO"},
    {{2.4f, 0, 0.2f},
     "BIKE_TIER_4_UNBRANDED_VOLT",
     "BIKE_TIER_4_UNBRANDED_VOLT_PINE",
     "CLOTHING_OUTFIT_ORBIT",
     "CLOTHING_HELMET_REX"},
};

enum class Place { Rides, Stands };  // beside the rider, or at the track, looking at him

struct Shot {
  const char *name, *level;
  // `weather` is an index into the level's variants; one that is too high, such as the city's 9,
  // picks the last variant.
  int weather, tier;
  float from;     // metres along the track where it begins
  // Fixes the number of pictures, whatever `speed` is. A shot of 5/3 s has 50 pictures, and at
  // speed 0.8 the ride advances only 1.33 s in them.
  float seconds;  // on the screen
  float speed;    // below 1 in slow motion
  size_t companions;
  // `Stands` fixes only the origin of `eye`; the camera still turns after the rider, because
  // `look` is added to his position in both cases.
  Place place;
  // Right, up and forward, in metres: from the rider along his way, or from the middle of the road at `from`.
  Vec3 eye, eyeAtEnd, look;
  float fieldOfView;
  float blur = 0;  // 0..1, towards the edges
  // Animation index of a trick begun just before the first picture; 0 means none.
  int trick = 0;
  bool logo = false;
};

// Makes 50 pictures, and half a bar makes 25, so cuts fall on whole pictures.
constexpr float kBar = 5.0f / 3;  // of the music, in seconds
using enum Place;
// clang-format off
const Shot kShots[] = {
    {"pack", "TRACK_DESERT_MED_2", 2, 5, 136, kBar, 0.8f, 3, Rides,
     {0.6f, 0.1f, 9.6f}, {0.6f, 0, 8.4f}, {0.6f, 0.7f, 0}, 50, 0.3f},
    {"wheel", "TRACK_DESERT_MED_2", 2, 5, 150, kBar / 2, 1, 1, Rides,
     {0.9f, -0.25f, -2.6f}, {0.9f, -0.25f, -2.2f}, {0, 0, 0}, 50, 0.3f},
    {"face", "TRACK_DESERT_MED_2", 2, 5, 165, kBar / 2, 1, 1, Rides,
     {-1.2f, 0.9f, 2}, {-1, 0.9f, 1.8f}, {0, 0.85f, 0}, 36},
    {"over", "TRACK_DESERT_MED_2", 0, 5, 200, kBar, 0.7f, 2, Stands,
     {1.5f, 0.6f, 22}, {1.5f, 0.6f, 22}, {0, 0.3f, 0}, 55},
    {"forest", "TRACK_FOREST_MED_1", 2, 5, 311, kBar, 0.65f, 2, Rides,
     {2.6f, -0.5f, 4.6f}, {3.4f, -0.5f, 3.4f}, {0.3f, 0.3f, 0}, 50},
    {"swamp", "TRACK_SWAMP_MED_1", 1, 5, 231, kBar / 2, 0.8f, 0, Rides,
     {3.8f, -0.8f, 2}, {3.4f, -0.8f, 2.6f}, {0, 0.3f, 0}, 48},
    {"city", "TRACK_CITY_HIGH_1", 9, 5, 211, kBar / 2, 0.8f, 0, Rides,
     {-1.5f, 0.8f, -4.2f}, {-1.5f, 0.8f, -3.4f}, {0, 0.2f, 0}, 60, 0.4f},
    {"flight", "TRACK_DESERT_LOW_1", 2, 5, 206, kBar, 0.5f, 3, Rides,
     {0.6f, -1.4f, 9.4f}, {0.6f, -1.4f, 8.4f}, {0.6f, 0, 0}, 52},
    {"trick", "TRACK_DESERT_HIGH_3", 0, 5, 112, kBar, 0.6f, 0, Rides,
     {3.8f, -1, 1.5f}, {4, -0.8f, 2.5f}, {0, 0.3f, 0}, 47, 0, 5},
    {"logo", "TRACK_DESERT_MED_2", 2, 5, 692, 2.6f, 0.35f, 3, Stands,
     {0.6f, 1.4f, -6}, {0.6f, 2.6f, -7}, {0.6f, 3, 0}, 50, 0, 0, true},
};
// clang-format on

class Director : public Component {
 public:
  FIELDS(Director)
  static constexpr int kOrder = 200;  // after the race's own camera
  // Must be set before the next frame runs, since it is read without a check as soon as camera and
  // rider exist.
  const Shot* shot = nullptr;
  // Stays below 1: the last of 50 pictures has 0.98. It must begin at 0, because that is what sets
  // the first heading.
  float progress = 0;  // 0..1 through the shot

  // Null while the rider's visual is missing or still loading; the race's own camera then keeps
  // its pose.
  static BikeVisualization* Rider() {
    auto* visual = dynamic_cast<BikeVisualization*>(PlayerSession::Visual());
    return visual && visual->Initialized() ? visual : nullptr;
  }

  void OnLateFrame() override {
    if (!GameCamera::Instance() || !Rider()) return;
    Camera& camera = *GameCamera::Instance()->sceneCamera;
    const Vec3 eye = Lerp(shot->eye, shot->eyeAtEnd, progress);
    const Vec3 bike = Rider()->Node().Position();
    Vec3 origin = bike, ahead = Rider()->Forward();
    if (shot->place == Place::Stands) {
      SplineFollower::SplineReadout here;
      // The standing camera's origin is the track's point at `from`, and its axes follow the road
      // there instead of the bike.
      SplineFollower::Instance()->Read({shot->from, 0, 0}, here);
      origin = here.point;
      ahead = here.direction;
    }
    // Without the height, slopes and jumps do not tilt the frame in which `eye` and `look` are
    // measured.
    ahead = Vec3{ahead.x, 0, ahead.z}.Normalized();
    // The first picture takes the direction as it is. After that each frame goes 15% of the way to
    // the new one, so that the camera does not jerk with the bike. With two frames to a picture,
    // about 0.72 of a difference is left after each picture.
    heading_ = progress > 0 ? Lerp(heading_, ahead, 0.15f).Normalized() : ahead;
    const Quat way = Quat::Look(heading_);
    const Vec3 from = origin + way * eye;
    camera.object().SetPose(from, Quat::Look(bike + way * shot->look - from));
    camera.fieldOfView = shot->fieldOfView;
    // The blur is centred on the rider, given as shares of the picture's width and height, so he
    // stays sharp while the edges smear.
    const Vec3 seen = camera.WorldToScreen(bike);
    const Vec2 size = camera.PixelSize();
    MotionBlur::FeedValues({seen.x / size.x, seen.y / size.y}, 0, shot->blur, 0);
  }

 private:
  Vec3 heading_;
};
COMPONENT(Director);

// The picture with the game's name, which comes out of it with the music's last beat.
Picture Titled(Engine& engine, const Picture& seen, float seconds) {
  // Built anew for each picture: the finished race picture becomes the background of a canvas, the
  // logo lies over it, and the window is photographed.
  Object& screen = Object::Make("Title");
  screen.Add<Canvas>().sortingOrder = 10000;  // above everything that a race writes on the window
  Object::Make("Picture", &screen).Add<RawImage>().Show(Texture::Make(seen));
  Object& logo = Object::Instantiate("ui/logo", &screen);
  // The logo fades in and shrinks from 1.6 to its full size within 0.16 s, then grows by 2% a
  // second. At 0.1 s `part` is 0.625, which gives a scale of about 1.227.
  const float part = Clamp01(seconds / 0.16f);
  logo.Add<CanvasGroup>().alpha = part;
  const float size = Lerp(1.6f, 1.0f, part) * (1 + 0.02f * seconds);
  logo.SetLocalScale({size, size, 1});
  GameCamera::Instance()->sceneCamera->SetEnabled(false);
  // A frame of no length draws the canvas without moving the ride on. The race camera is off
  // because its picture is already in `seen`; the next call of `draw` in `Film` decides about it
  // again.
  engine.Frame(0);
  Picture titled = Screenshot::Take();
  // Gone at once, so that the next picture's logo is not laid over this one.
  screen.DestroyNow();
  return titled;
}

// Places a companion relative to where the hero is at the moment of the call, so he must already
// have reached the run-up. The caller waits for the visual and then launches the ghost.
GhostPlayer& Invite(const Companion& companion) {
  auto opponent = std::make_shared<OpponentData>();
  opponent->bikeId = companion.bike;
  opponent->skinId = companion.skin;
  CharacterCustomizationData& look = opponent->characterCustomization;
  look.selectedGender = "male";
  look.male.clothing = {companion.outfit, companion.helmet, "CLOTHING_GOGGLES_AMBER"};
  // Each level that is filmed with companions needs this recording, since both results are
  // dereferenced directly.
  GhostData ghost = *GhostData::Read(*Resources::ReadBytes(
      "generated/ghosts/" + RaceEvent::Current()->Level->id + "/BIKE_TIER_5_HALBREK_450-good-525.ghost"));
  const float hero = PlayerSession::Bike()->BodyPosition().x;
  auto behind = [&](const BikeSnapshot& ride) { return ride.physicsPosition.x < hero; };
  // Drops the part of the ride that lies behind the hero. The recording must reach beyond him,
  // because the first remaining keyframe is read next.
  ghost.keyframes.erase(ghost.keyframes.begin(), std::ranges::find_if_not(ghost.keyframes, behind));
  // One shift for the whole ride puts its first keyframe at the wanted distance. With the hero at
  // 121, `place.z` 0.5 and a first keyframe at 121.3, it is 0.2, and the companion begins at
  // 121.5.
  const float ahead = hero + companion.place.z - ghost.keyframes.front().physicsPosition.x;
  for (BikeSnapshot& ride : ghost.keyframes) {
    ride.physicsPosition.x += ahead;
    // Added to the recorded offset, so the recorded swerves remain; a `place.x` of -1.2 shifts the
    // ride by -2.4.
    ride.horizontalOffset += 2 * companion.place.x;
  }
  GhostPlayer& player = Object::Make("Companion").Add<GhostPlayer>();
  player.visualTemplate = "race/bike-visual";  // not as translucent as in a race
  player.Initialize(std::move(ghost), std::move(opponent));
  return player;
}

// With `pictures` 0 the whole shot goes into one raw file; otherwise stills are saved as PNG,
// spread over the shot.
void Film(const Shot& shot, const std::string& file, int pictures) {
  Engine engine({.width = kWidth * kFiner, .height = kHeight * kFiner, .content = CONTENT_DIR});
  RenderQuality::distanceScale = 4;
  RenderQuality::shadowMapSize = 2048;
  Random::Seed(3);
  // Set before the first frame, in which `Opponents` may read it; otherwise the usual ghosts would
  // ride along with the pack.
  Opponents::count = 0;
  if (!StartRace(shot.level, shot.tier)) throw std::runtime_error("there is no such level");
  engine.Frame(kPicture);
  Weather& weather = *Scenes::FindComponent<Weather>();
  while (!weather.Initialized()) engine.Frame(kPicture);
  weather.ActivateVariant(std::min(shot.weather, static_cast<int>(weather.weatherVariants.size()) - 1));
  Weather::PostWeatherChangedMessage();
  Scenes::Persistent("Autopilot").Add<Autopilot>();

  std::shared_ptr<RenderTexture> target = RenderTexture::Make(kWidth * kFiner, kHeight * kFiner);
  // Called before every frame of the ride, since the camera appears only after some loading. It
  // draws into `target` instead of the window, and is off for frames that nobody reads.
  auto draw = [&](bool drawn) {
    Screenshot::hurrying = !drawn;
    if (!GameCamera::Instance()) return;
    GameCamera::Instance()->sceneCamera->target = target;
    GameCamera::Instance()->sceneCamera->SetEnabled(drawn);
  };
  // Lets the autopilot ride on in steps of 1/60 s, for at most 7200 frames or 120 s. It returns at
  // once when he is already past the place.
  auto rideTo = [&](float metres) {
    auto there = [&] { return PlayerSession::Bike() && PlayerSession::Bike()->BodyPosition().x >= metres; };
    for (int frame = 0; frame < 60 * 120 && !there(); ++frame) {
      draw(false);
      engine.Frame(kPicture / 2);
    }
    if (!there()) throw std::runtime_error("the rider never got there");
  };
  constexpr float kRunUp = 15;  // metres in which everybody begins to raise dust
  if (shot.companions > 0) {
    rideTo(shot.from - kRunUp);
    std::vector<GhostPlayer*> pack;
    for (size_t i = 0; i < shot.companions; ++i) pack.push_back(&Invite(kPack[i]));
    // Time stands still while the companions load. Otherwise the hero would ride away from the
    // places that `Invite` has worked out for them.
    Time::scale = 0;
    auto dressed = [](const GhostPlayer* player) { return player->Initialized(); };
    while (!std::ranges::all_of(pack, dressed)) engine.Frame(kPicture);
    Time::scale = 1;
    for (GhostPlayer* player : pack) player->Launch();
  }
  rideTo(shot.from);
  if (shot.trick) {
    BikeTrick trick{.animationIndex = shot.trick, .duration = 0.9f};
    PlayerSession::Bike()->SelectTrick(&trick);
    PlayerSession::Bike()->ForceBeginTrick();
  }

  Director& director = Scenes::Persistent("Director").Add<Director>();
  director.shot = &shot;
  // Frames keep their length and only the game's time slows: at speed 0.5 a picture of 1/30 s
  // moves the ride by 1/60 s.
  Time::scale = shot.speed;
  std::ofstream film(file + ".rgba", std::ios::binary);
  // Rounded, because the division of floats may end just below a whole number and would then lose
  // a picture.
  const int count = static_cast<int>(std::lround(shot.seconds / kPicture));
  for (int picture = 0; picture < count; ++picture) {
    director.progress = static_cast<float>(picture) / static_cast<float>(count);
    draw(false);
    // Each picture covers two frames of 1/60 s, as in the run-up, and only the second is drawn.
    engine.Frame(kPicture / 2);
    // For stills, every so many pictures: 4 out of 50 gives a stride of 12 and saves pictures 0,
    // 12, 24, 36 and 48, one more than asked for. The stride is at least 1, so asking for more
    // than there are saves them all.
    const bool wanted = pictures == 0 || picture % std::max(count / pictures, 1) == 0;
    draw(wanted);
    engine.Frame(kPicture / 2);
    if (!wanted) continue;
    Picture seen = target->Read();
    // Dust and clouds leave their alpha in it.
    for (size_t alpha = 3; alpha < seen.pixels.size(); alpha += 4) seen.pixels[alpha] = 255;
    // Before the shrinking, so that the logo's edges are smoothed too. Its time is that of the
    // film, not the slowed one of the race.
    if (shot.logo) seen = Titled(engine, seen, static_cast<float>(picture) * kPicture);
    seen = Shrunk(seen, kFiner);
    if (pictures > 0) {
      // Counting from 100 keeps three digits, so that names sort in order: picture 12 of "pack" is
      // pack-112.png.
      seen.SavePng(file + "-" + std::to_string(picture + 100) + ".png");
    } else {
      // Pictures follow each other without any header, 540 x 960 x 4 = 2,073,600 bytes each; a
      // reader must know size and rate.
      film.write(reinterpret_cast<const char*>(seen.pixels.data()),
                 static_cast<std::streamsize>(seen.pixels.size()));
    }
  }
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 3) return std::fprintf(stderr, "usage: opening_film FOLDER SHOT [PICTURES]\n"), 2;
  // The name must match exactly. Without a third argument `pictures` is 0, which films the whole
  // shot.
  for (const Shot& shot : kShots)
    if (std::string_view(argv[2]) == shot.name)
      Film(shot, std::string(argv[1]) + "/" + shot.name, argc > 3 ? std::atoi(argv[3]) : 0);
}
