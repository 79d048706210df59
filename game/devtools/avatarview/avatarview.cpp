// avatarview OUTPUT PLACE METRES [ID...]: bikes and riders as the game draws them, from two sides each. The
// place is a level, or the template of a stage with the objects "Turntable" and "View"; clothes dress a rider
// who sits on all bikes:
//   avatarview /tmp/a- TRACK_DESERT_MED_2 30 BIKE_TIER_5_HALBREK_450_EMBER
//   avatarview /tmp/a- stages/garage 0 BIKE_TIER_5_HALBREK_450_EMBER CLOTHING_OUTFIT_SKARN
//   CLOTHING_HELMET_CORVO
#include <cstdio>
#include <string>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/avatar/part_template.h"
#include "game/presentation/rider/rider_animations.h"
#include "game/race/track/spline_follower.h"

using namespace game;

// Prepares the place, sorts the IDs into clothes and paint jobs, then dresses one and the same
// avatar in each paint job and takes its pictures. Returns 2 for too few arguments and 1 for an
// unknown ID.
int main(int argc, char** argv) {
  if (argc < 4) return std::fprintf(stderr, "usage: avatarview OUTPUT PLACE METRES [ID...]\n"), 2;
  Engine engine({.width = 720, .height = 540, .content = CONTENT_DIR});
  if (const char* detail = std::getenv("DETAIL_DISTANCE")) PartTemplate::detailDistance = std::stof(detail);
  ReadShippedTables();
  Vec3 ground, ahead = Vec3::Forward();
  Object* view = nullptr;
  // A slash marks the template of a stage; anything else is loaded as a level. METRES must be
  // given for both but is read only for a level.
  if (std::string place = argv[2]; place.find('/') != place.npos) {
    Object& stage = Object::Instantiate(place);
    view = stage.Descendant("View");
    if (Object* table = stage.Descendant("Turntable")) {
      ground = table->Position();
      ahead = table->Rotation() * ahead;
    }
  } else {
    Scenes::Load(place);
    // The level runs for a frame before its spline follower is asked for the place.
    engine.Frame(0.02f);
    SplineFollower::SplineReadout here;
    SplineFollower::Instance()->Read({std::stof(argv[3]), 0, 0}, here);
    ground = here.point;
    ahead = here.direction;
  }
  std::vector<std::string> clothes, skins;
  // Whatever is not known as clothes is taken for a paint job here; whether it is one shows only
  // when its turn comes, after the pictures of those before it.
  for (int i = 4; i < argc; ++i) (ClothingData::Find(argv[i]) ? clothes : skins).push_back(argv[i]);
  AvatarAssembly rider =
      CharacterCustomizationData::CreateAvatarAssemblyFromClothing(clothes, ClothingData::Gender::Male);
  Object& avatar = Object::Instantiate(clothes.empty() ? "avatars/avatar-set" : "avatars/ridden-bike");
  // The tyres stand on the ground: the origin is 0.66 above it with unloaded springs.
  avatar.SetPose(ground + Vec3{0, 0.66f, 0}, Quat::Look(ahead));
  auto& set = *avatar.Find<AvatarSet>();
  Camera& camera = Object::Make("Camera").Add<Camera>();
  camera.fieldOfView = view || !clothes.empty() ? 36 : 28;
  // A stage with a View is taken upright, all else across.
  auto picture = view ? RenderTexture::Make(540, 960) : RenderTexture::Make(720, 540);
  camera.target = picture;

  int number = 0;
  // Without IDs there is no bike to show, so the stage alone becomes 0.png.
  if (argc == 4 && view) {
    camera.object().SetPose(view->Position(), view->Rotation());
    engine.Frame(0.02f);
    engine.Frame(0.02f);
    picture->Read().SavePng(std::string(argv[1]) + "0.png");
  }
  for (const std::string& id : skins) {
    const BikeSkinData* skin = BikeSkinData::Find(id);
    if (!skin) return std::fprintf(stderr, "neither a bike's paint job nor clothes: '%s'\n", id.c_str()), 1;
    set.AssignAvatarAssembly(AvatarSubsetType::Bike, &skin->avatarAssembly, -1);
    set.gender = ClothingData::Gender::Male;
    // Without clothes the null leaves the bike riderless. `rider` is passed by address and
    // outlives the loop.
    set.AssignRiderAvatarAssembly(AvatarSubsetType::RiderMale, clothes.empty() ? nullptr : &rider, 3);
    set.StreamAll();
    while (set.IsStreaming()) engine.Frame(0.02f);
    // Only an avatar with a rider has animations; 50 frames of 0.02 give him one second to move
    // into his pose before the picture.
    if (auto* animations = avatar.FindInChildren<RiderAnimations>(true)) {
      animations->Initialize(set.gender, true);
      for (int frame = 0; frame < 50; ++frame) engine.Frame(0.02f);
    }
    // Index 0 counts the renderers that show from close by, index 1 those that start at some
    // distance, so the coarse models don't add to the fine ones.
    int calls[2] = {}, triangles[2] = {};
    for (const Renderer* renderer : set.Renderers()) {
      int coarse = renderer->minDistance > 0;
      calls[coarse] += renderer->PartCount();
      triangles[coarse] += renderer->SharedMesh()->TriangleCount();
    }
    std::printf("%s: %d triangles in %d calls, from afar %d in %d\n", id.c_str(), triangles[0], calls[0],
                triangles[1], calls[1]);
    // Offsets in the bike's own frame: one ahead of it on one side, one behind it on the other.
    // Its rotation turns them, so they hold for any direction of the track.
    for (Vec3 from : {Vec3{3.9f, 0.35f, 2.2f}, Vec3{-3.2f, 0.9f, -3.2f}}) {
      Vec3 eye = avatar.Position() + avatar.Rotation() * from;
      camera.object().SetPose(
          eye, Quat::Look(avatar.Position() + Vec3{0, clothes.empty() ? -0.05f : 0.3f, 0} - eye));
      // On a stage the View object decides the pose in place of the offsets.
      if (view) camera.object().SetPose(view->Position(), view->Rotation());
      engine.Frame(0.02f);
      engine.Frame(0.02f);
      // The number runs on through all bikes: the first gets 0.png and 1.png, the second 2.png and
      // 3.png.
      picture->Read().SavePng(argv[1] + std::to_string(number++) + ".png");
    }
  }
}
