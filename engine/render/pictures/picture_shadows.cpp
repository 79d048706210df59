#include <OgreHardwarePixelBuffer.h>
#include <OgreRenderTexture.h>

#include <bit>

#include "engine/core/object.h"
#include "engine/render/camera.h"
#include "engine/render/device.h"
#include "engine/render/gpu_material.h"
#include "engine/render/pictures/picture_maker.h"
#include "engine/render/pictures/texture_store.h"
#include "engine/render/rehearsal.h"
#include "engine/render/renderer.h"
#include "engine/render/shader_globals.h"
#include "engine/render/sun_light.h"

namespace engine {
namespace {

// From this many metres towards the sun things still throw shadows into the picture.
constexpr float kBehind = 60;
// This many metres below the eye lies the lowest ground on which anybody sees a shadow.
constexpr float kBelow = 15;

}  // namespace

std::vector<uint64_t> PictureMaker::StateOfCasters() const {
  std::vector<uint64_t> state;
  for (const Seen& caster : casters_) {
    const Renderer& renderer = *caster.renderer;
    const std::shared_ptr<Mesh>& mesh = renderer.SharedMesh();
    if (!mesh || !mesh->bones.empty()) return {};
    state.push_back(reinterpret_cast<uintptr_t>(&renderer));
    state.push_back(reinterpret_cast<uintptr_t>(mesh.get()));
    state.push_back(uint64_t{renderer.object().PoseVersion()} << 32 | mesh->Version());
  }
  return state;
}

// The map has two halves: on the left everything up to the shadow distance, on the right only what lies close
// to the camera, several times finer. Both look along the same light, so that one place leads to the other.
Frustum PictureMaker::DrawShadows(Camera& camera, const View& seenFrom, Vec3 forward) {
  const SunLight& sun = *SunLight::Active();
  int size = RenderQuality::shadowMapSize;
  if (!shadowMap_ || shadowMap_->Height() != size) {
    shadowMap_ = MakeShadowMap(size);
    farShadows_.clear();
  }
  Ogre::RenderTarget& target = *TextureStore::At(shadowMap_->Id()).gpu->getBuffer()->getRenderTarget();

  Vec3 eye = seenFrom.eye;
  Quat light = sun.object().Rotation();
  float reach = sun.shadowDistance * RenderQuality::shadowDistanceScale;
  float farRadius = reach * 0.6f, nearRadius = std::min(sun.closeDistance * 0.6f, farRadius);
  float depth = 2 * farRadius + kBehind;
  // Moved in whole pixels of the map, so that the edges of shadows stand still.
  auto middle = [&](float distance, float radius) {
    float pixel = 2 * radius / static_cast<float>(size);
    Vec3 place = light.Inverse() * (eye + forward * distance);
    return Vec3{std::floor(place.x / pixel) * pixel, std::floor(place.y / pixel) * pixel, place.z};
  };
  Vec3 farMiddle = middle(reach * 0.5f, farRadius), nearMiddle = middle(sun.closeDistance * 0.5f, nearRadius);
  nearMiddle.z = farMiddle.z;

  auto draw = [&](Vec3 center, float radius, Rect half, std::optional<Frustum> covered) {
    Mat4 view = Camera::ViewFrom(light * (center - Vec3{0, 0, farRadius + kBehind}), light);
    Mat4 projection;
    projection.m[0][0] = projection.m[1][1] = 1 / radius;
    projection.m[2][2] = -2 / depth;
    projection.m[2][3] = -1;
    Mat4 clip = projection * view;
    View lit{Frustum(clip), eye, seenFrom.seen, sun.object().Forward(), covered, {0, 1, 0, kBelow - eye.y}};
    Collect(camera, lit, casters_);
    if (covered) {
      // In the menus camera and landscape stand still, and so does this half.
      std::vector<uint64_t> state = StateOfCasters();
      for (float number : {clip.m[0][0], clip.m[0][1], clip.m[0][2], clip.m[0][3], clip.m[1][3], clip.m[2][3],
                           eye.x, eye.y, eye.z, forward.x, forward.y, forward.z, camera.fieldOfView})
        if (!state.empty()) state.push_back(std::bit_cast<uint32_t>(number));
      if (Rehearsal::IsRunning()) state.clear();  // its map lacks most of them
      if (!state.empty() && state == farShadows_) return clip;
      farShadows_ = std::move(state);
    }
    Device::Collect collect = [this, &lit](Ogre::RenderQueue& queue) { Queue(casters_, lit, queue); };
    Device::Get()->Draw(target, view, projection, Ogre::FBT_DEPTH, Color{}, collect, half);
    return clip;
  };
  Mat4 close = draw(nearMiddle, nearRadius, {0.5f, 0, 0.5f, 1}, std::nullopt);
  // The shader stops a little before the fine half's edge.
  for (int axis = 0; axis < 2; ++axis)
    for (float& value : close.m[axis]) value *= 1.04f;
  Mat4 clip = draw(farMiddle, farRadius, {0, 0, 0.5f, 1}, Frustum(close));

  // From the world to the coarse half: u, v from the top, depth, each 0..1.
  auto row = [&clip](int index, float sign) {
    const float* m = clip.m[index];
    return Vec4{m[0] * 0.5f * sign, m[1] * 0.5f * sign, m[2] * 0.5f * sign, m[3] * 0.5f * sign + 0.5f};
  };
  ShaderGlobals::Set("_ShadowU", row(0, 1));
  ShaderGlobals::Set("_ShadowV", row(1, -1));
  ShaderGlobals::Set("_ShadowDepth", row(2, 1));
  // From there to the fine half.
  float scale = farRadius / nearRadius;
  Vec3 shift = (farMiddle - nearMiddle) / (2 * nearRadius);
  ShaderGlobals::Set("_ShadowClose",
                     Vec4{scale, 0.5f - 0.5f * scale + shift.x, 0.5f - 0.5f * scale - shift.y, 0});
  ShaderGlobals::Set("_ShadowMap", shadowMap_);
  float pixel = 2 * farRadius / static_cast<float>(size);
  ShaderGlobals::Set("_ShadowSettings", Vec4{sun.shadowStrength, sun.normalBias, sun.bias / depth,
                                             (sun.bias + pixel * 1.5f) / depth});
  return Frustum(clip);
}

}  // namespace engine
