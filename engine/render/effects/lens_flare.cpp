/*
 * Draws a light's glare as a row of spots in front of the main camera. OnLateFrame fades strength_
 * up or down, depending on whether the light is ahead and unblocked; BuildMesh then finds the
 * light's place in the picture and sets the spots along the line through the middle. Without a
 * main camera nothing fades and nothing is drawn.
 */
#include "engine/render/effects/lens_flare.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/render/camera.h"

namespace engine {

COMPONENT(LensFlare);

namespace {

// Along the line from the light through the middle of the picture: 1 is the light, -1 opposite it.
struct Spot {
  float place, size, strength;
  Color tint;
};
constexpr Spot kSpots[] = {
    {1, 0.8f, 0.14f, {1, 0.92f, 0.8f, 1}},      {1, 0.22f, 0.3f, {1, 1, 1, 1}},
    {0.45f, 0.09f, 0.2f, {1, 0.75f, 0.45f, 1}}, {-0.25f, 0.14f, 0.13f, {0.6f, 0.85f, 1, 1}},
    {-0.6f, 0.06f, 0.22f, {1, 0.6f, 0.4f, 1}},  {-1, 0.25f, 0.1f, {0.7f, 0.8f, 1, 1}},
};

}  // namespace

void LensFlare::OnCreated() {
  EffectRenderer::OnCreated();
  if (materials.empty()) materials = {Material::Load("Flare")};
}

Bounds LensFlare::WorldBounds() const {
  const Camera* camera = Camera::Main();
  // The spots hang 2 units ahead of the camera, so the bounds go there and not to the light.
  Vec3 eye = camera ? camera->object().Position() + camera->object().Forward() * 2 : object().Position();
  return {eye - Vec3{1, 1, 1}, eye + Vec3{1, 1, 1}};
}

void LensFlare::OnLateFrame() {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  Vec3 eye = camera->object().Position();
  // A directional light has no place, so a point 1000 units against its direction stands in for
  // it.
  Vec3 light = directional ? eye - object().Forward() * 1000 : object().Position();
  // isBlocked comes last, so it is asked only for a light ahead of the camera.
  bool seen = shown && Dot((light - eye).Normalized(), camera->object().Forward()) > 0 &&
              !(isBlocked && isBlocked(eye, light));
  strength_ = MoveTowards(strength_, seen ? 1.0f : 0.0f, fadeSpeed * Time::unscaledDelta);
}

bool LensFlare::BuildMesh() {
  const Camera* camera = Camera::Main();
  float power = strength_ * brightness;
  if (!camera || power < 0.01f) return false;
  const Object& eye = camera->object();
  Vec3 toLight = directional ? -object().Forward() : object().Position() - eye.Position();
  Vec3 inView = eye.Rotation().Inverse() * toLight.Normalized();
  // Keeps the division below away from zero and from lights behind the camera.
  if (inView.z < 0.05f) return false;
  Vec2 place{inView.x / inView.z, inView.y / inView.z};  // in the picture, at distance 1
  ClearMesh();
  Mesh& mesh = *mesh_;
  for (const Spot& spot : kSpots) {
    // A light at (0.4, 0.2) puts the spot with place -0.25 at (-0.1, -0.05), which becomes (-0.2,
    // -0.1, 2) in the camera's space.
    Vec3 at = eye.ToWorld(Vec3{place.x * spot.place, place.y * spot.place, 1} * 2);
    auto first = static_cast<uint32_t>(mesh.positions.size());
    for (Vec2 corner : {Vec2{0, 1}, {0, 0}, {1, 0}, {1, 1}}) {
      mesh.positions.push_back(at);
      mesh.uv.push_back(corner);
      // Doubled like the distance, so that a spot's size in the picture doesn't depend on how far
      // ahead it hangs.
      mesh.uv2.push_back({spot.size * size * 2, 0});
      mesh.colors.push_back((color * spot.tint).WithAlpha(std::min(1.0f, spot.strength * power)));
    }
    mesh.AddTriangle(first, first + 1, first + 2);
    mesh.AddTriangle(first, first + 2, first + 3);
  }
  mesh.Changed();
  return true;
}

}  // namespace engine
