// trackview OUTPUT LEVEL METRES...: pictures of a level from behind a rider who isn't there, and what each
// costs.
#include <algorithm>
#include <cstdio>
#include <string>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/render/sun_light.h"
#include "game/presentation/weather/weather.h"
#include "game/race/track/spline_follower.h"

using namespace game;

namespace {

void CountVisible(const Camera& camera) {
  Frustum frustum = camera.ViewFrustum();
  int calls = 0, triangles = 0;
  for (const Renderer* renderer : Renderer::All()) {
    Bounds bounds = renderer->WorldBounds();
    const Renderer* measured = renderer->measuredBy ? renderer->measuredBy.Get() : renderer;
    float distance =
        Distance(measured->WorldBounds().Center(), camera.object().Position()) / RenderQuality::distanceScale;
    if (distance < renderer->minDistance || (renderer->maxDistance > 0 && distance >= renderer->maxDistance))
      continue;
    if (!frustum.Touches(bounds)) continue;
    calls += renderer->PartCount();
    triangles += renderer->SharedMesh()->TriangleCount();
  }
  std::printf("%d draw calls, %d triangles\n", calls, triangles);
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 4) return std::fprintf(stderr, "usage: trackview OUTPUT LEVEL METRES...\n"), 2;
  Engine engine({.width = 480, .height = 854, .content = CONTENT_DIR});
  if (const char* scale = std::getenv("DISTANCE_SCALE")) RenderQuality::distanceScale = std::stof(scale);
  for (const char* what : {"loaded", "loaded again"}) {
    double started = engine.RealTime();
    Scenes::Load(argv[2]);
    engine.Frame(0.02f);
    std::printf("%s in %.0f ms\n", what, 1000 * (engine.RealTime() - started));
  }
  if (const char* variant = std::getenv("WEATHER")) {
    for (Weather* weather : Scenes::FindComponents<Weather>()) weather->ActivateVariant(std::atoi(variant));
    Weather::PostWeatherChangedMessage();
  }
  Camera& camera = Object::Make("Camera").Add<Camera>();
  camera.fieldOfView = 50;
  camera.farPlane = 1500;
  const char *zoom = std::getenv("ZOOM"), *above = std::getenv("HEIGHT");
  float height = above ? std::stof(above) : 2.2f;
  int factor = zoom ? std::atoi(zoom) : 1;
  auto picture = RenderTexture::Make(480 * factor, 854 * factor);
  for (int i = 3; i < argc; ++i) {
    float x = std::stof(argv[i]);
    SplineFollower::SplineReadout behind, here, ahead;
    const SplineFollower& track = *SplineFollower::Instance();
    track.Read({std::max(0.0f, x - 5.5f), 0, 0}, behind);
    track.Read({x, 0, 0}, here);
    track.Read({x + 3.6f * height, 0, 0}, ahead);
    Vec3 eye = behind.point, target = ahead.point + Vec3{0, 0.4f, 0};
    eye.y = std::max(behind.point.y, here.point.y) + height;
    camera.object().SetPose(eye, Quat::Look(target - eye));
    camera.target = picture;
    engine.Frame(0.02f);
    engine.Frame(0.02f);
    picture->Read().SavePng(std::string(argv[1]) + std::to_string(i - 3) + ".png");
    std::printf("%s at %.0f m: ", argv[2], x);
    CountVisible(camera);
  }
}
