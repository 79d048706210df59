// rewardpictures: writes the pictures of boxes and of what they hold, without a background, into
// content/pictures/rewards: NAME.png for each model of models/Props/Rewards, and crate_KIND.png.
#include <cstdio>
#include <filesystem>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/render/camera.h"
#include "engine/render/meshes/model.h"
#include "engine/render/render_quality.h"
#include "engine/render/renderer.h"
#include "game/devtools/avatarview/shrunk.h"

using namespace engine;

namespace {

// Drawn at 1024 by 1024 and shrunk by 4.
constexpr int kSize = 256, kFiner = 4;
const std::filesystem::path kFolder = CONTENT_DIR "/pictures/rewards";

// From a little above, as large as it fits.
bool Take(Engine& engine, Camera& camera, Object& thing, const std::string& name) {
  // The thing has just been made; these frames pass before its bounds are measured.
  for (int i = 0; i < 3; ++i) engine.Frame(0.02f);
  Bounds bounds;
  for (const Renderer* part : thing.FindAllInChildren<Renderer>()) bounds.Join(part->WorldBounds());
  Vec3 middle = bounds.Center(), eye = middle + Vec3{0, 2.6f, 6.4f};
  camera.object().SetPose(eye, Quat::Look(middle - eye));
  Vec3 size = bounds.Size();
  // The height as the tilted camera sees it: 0.93 and 0.38 are the cosine and sine of its slope,
  // 6.4 / 6.91 and 2.6 / 6.91, and must change with the offset of the eye. The factor 1.04 leaves
  // a small margin.
  float widest = std::max(size.x, size.y * 0.93f + size.z * 0.38f) * 1.04f;
  // A thing 2 wide, 1 high and 1 deep looks 1.31 high, so its width decides: 2.08 with the margin,
  // which gives about 17 degrees.
  camera.fieldOfView = 2 * std::atan(widest / 2 / (eye - middle).Length()) * kDegrees;
  for (int i = 0; i < 3; ++i) engine.Frame(0.02f);
  // Hidden so that it isn't in the next picture. The target still holds this one, as no frame is
  // drawn before it is read.
  thing.SetActive(false);
  std::filesystem::create_directories(kFolder);
  bool saved = game::Shrunk(camera.target->Read(), kFiner).SavePng(kFolder / (name + ".png"));
  if (!saved) std::fprintf(stderr, "can't write %s\n", name.c_str());
  return saved;
}

}  // namespace

int main() {
  Engine engine({.width = 320, .height = 240, .content = CONTENT_DIR});
  RenderQuality::shadowMapSize = 2048;
  Object::Instantiate("stages/picture");
  Camera& camera = Object::Make("Camera").Add<Camera>();
  camera.background = {0, 0, 0, 0};
  camera.target = RenderTexture::Make(kSize * kFiner, kSize * kFiner);

  // A failure is remembered but doesn't stop the rest: `&=` still calls Take for each thing, and
  // the exit code tells at the end.
  bool all = true;
  for (const auto& file : std::filesystem::directory_iterator(CONTENT_DIR "/models/Props/Rewards")) {
    // Other files in the folder are passed over. The stem names both the model to load and the
    // picture.
    if (file.path().extension() != ".glb") continue;
    std::string name = file.path().stem();
    Object& thing = Object::Make(name);
    Model::Load("models/Props/Rewards/" + name)->Instantiate(thing);
    all &= Take(engine, camera, thing, name);
  }
  for (const char* kind : {"small", "medium", "large", "gold"}) {
    Object& crate = Object::Make("Crate");
    Model::Load("models/Props/crate")->Instantiate(crate);
    // Turned a little, so that the camera doesn't face one side squarely.
    crate.SetLocalRotation(Quat::Euler(0, -24, 0));
    // The four kinds share one model and differ only by the texture set here.
    for (Renderer* part : crate.FindAllInChildren<Renderer>())
      part->OwnMaterial().Set("_Diffuse", Texture::LoadForModels("models/Props/crate_" + std::string(kind)));
    all &= Take(engine, camera, crate, "crate_" + std::string(kind));
  }
  return all ? 0 : 1;
}
