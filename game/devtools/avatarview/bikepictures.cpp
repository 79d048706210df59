// bikepictures: writes the pictures of all bikes in all paint jobs that menus show, without a background, as
// content/pictures/bikes/PAINT.png; of the paint that a bike comes with also rewards/PAINT.png and
// specials/PAINT.png.
#include <cstdio>
#include <filesystem>
#include <span>
#include <string>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/render/camera.h"
#include "engine/render/sun_light.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "game/devtools/avatarview/shrunk.h"
#include "game/presentation/avatar/avatar_set.h"

using namespace game;

namespace {

// The camera stands at `eye` in the world and looks at a fixed point near the origin; `turn` moves
// only the bike under it.
struct View {
  const char* folder;
  Vec3 eye;
  float fieldOfView;
  Vec3 turn;  // of the bike, in degrees
};
// The plain menu picture must stay first, since paint jobs that aren't a bike's default get this
// row alone. Its empty folder name means pictures/bikes itself.
constexpr View kViews[] = {{"", {4.65f, 0.45f, 2.75f}, 15.5f, {}},
                           {"rewards", {7, 0.25f, 0}, 12.8f, {}},
                           {"specials", {2.9f, -0.1f, 1.9f}, 28.5f, {-17, 0, -8}}};

}  // namespace

int main() {
  // Drawn at 1280 by 864 and shrunk by 4, which averages 16 pixels into one and so smooths the
  // edges.
  constexpr int kWidth = 320, kHeight = 216, kFiner = 4;
  Engine engine({.width = 320, .height = 240, .content = CONTENT_DIR});
  RenderQuality::shadowMapSize = 2048;
  Tables& tables = *DataContext::Current().tables;
  tables.Parse("bike_skins", Resources::ReadText("tables/bike_skins.json").value_or(""));
  Object::Instantiate("stages/picture");
  Object& avatar = Object::Instantiate("avatars/avatar-set");
  auto& set = *avatar.Find<AvatarSet>();
  Camera& camera = Object::Make("Camera").Add<Camera>();
  // Zero alpha leaves the surroundings clear; Shrunk weighs colours by alpha, so this black
  // doesn't darken the edges.
  camera.background = {0, 0, 0, 0};
  camera.target = RenderTexture::Make(kWidth * kFiner, kHeight * kFiner);

  for (const BikeSkinData& skin : *tables.bikeSkins) {
    // One avatar serves all paint jobs and is dressed anew each time; the null below keeps it
    // without a rider.
    set.AssignAvatarAssembly(AvatarSubsetType::Bike, &skin.avatarAssembly, -1);
    set.AssignRiderAvatarAssembly(AvatarSubsetType::RiderMale, nullptr, -1);
    set.StreamAll();
    while (set.IsStreaming()) engine.Frame(0.02f);
    // "hx450/body.hx450_glacier"
    const std::string& part = skin.avatarAssembly.assemblyPoints.front().prefabsList.front();
    // Here "hx450_glacier". A name without a dot stays whole, as npos + 1 is 0. The first assembly
    // point must hold a part.
    std::string paint = part.substr(part.rfind('.') + 1);
    for (const View& view : std::span(kViews, skin.defaultSkin ? std::size(kViews) : 1)) {
      avatar.SetLocalRotation(Quat::Euler(view.turn));
      camera.fieldOfView = view.fieldOfView;
      camera.object().SetPose(view.eye, Quat::Look(Vec3{0, -0.03f, 0} - view.eye));
      // Lets the new turn and camera reach the target before it is read.
      for (int i = 0; i < 3; ++i) engine.Frame(0.02f);
      std::filesystem::path folder = std::filesystem::path(CONTENT_DIR "/pictures/bikes") / view.folder;
      std::filesystem::create_directories(folder);
      // The first picture that can't be written ends the program with 1; those before it stay.
      if (!Shrunk(camera.target->Read(), kFiner).SavePng(folder / (paint + ".png")))
        return std::fprintf(stderr, "can't write %s\n", paint.c_str()), 1;
    }
  }
}
