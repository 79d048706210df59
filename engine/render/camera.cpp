/*
 * Works out what a camera sees: how world points become pixels and back, and which boxes lie in
 * view. A point goes through View and then Projection; ScreenRay goes the opposite way with the
 * same aspect and HalfHeight, so these must change together. Enabling and disabling maintain one
 * shared list, on which Main, All and AmongCanvases draw. The drawing itself is left to
 * PictureMaker.
 */
#include "engine/render/camera.h"

#include <algorithm>

#include "engine/core/layers.h"
#include "engine/core/object.h"
#include "engine/input/screen.h"
#include "engine/render/pictures/picture_maker.h"

namespace engine {

COMPONENT(Camera);

namespace {
std::vector<Camera*>& Active() {
  static std::vector<Camera*> active;
  return active;
}
}  // namespace

Frustum::Frustum(const Mat4& clip) {
  // A point is inside when -w <= x, y, z <= w in clip space; each bound is a plane in the world.
  for (int i = 0; i < 6; ++i) {
    // Even i gives the lower bound, odd i the upper: 0 is w + x >= 0, 1 is w - x >= 0.
    float sign = i % 2 == 0 ? 1.0f : -1.0f;
    const float *row = clip.m[i / 2], *w = clip.m[3];
    planes_[i] = {w[0] + sign * row[0], w[1] + sign * row[1], w[2] + sign * row[2], w[3] + sign * row[3]};
  }
}

// Each plane is tested alone, so a box outside near an edge of the frustum can still pass.
bool Frustum::Touches(const Bounds& bounds) const {
  for (const Vec4& plane : planes_) {
    // The corner that lies furthest inside.
    Vec3 corner{plane.x > 0 ? bounds.max.x : bounds.min.x, plane.y > 0 ? bounds.max.y : bounds.min.y,
                plane.z > 0 ? bounds.max.z : bounds.min.z};
    if (plane.x * corner.x + plane.y * corner.y + plane.z * corner.z + plane.w < 0) return false;
  }
  return true;
}

// With its ends exchanged, the corner that lies furthest outside decides.
bool Frustum::Contains(const Bounds& bounds) const { return Touches({bounds.max, bounds.min}); }

Frustum Frustum::Within(const Mat4& pose) const {
  Frustum within = *this;
  for (Vec4& plane : within.planes_) {
    Vec4 from = plane;
    auto along = [&](int column) {
      return from.x * pose.m[0][column] + from.y * pose.m[1][column] + from.z * pose.m[2][column];
    };
    // Plane times pose gives the plane in local space; the translation column changes its
    // distance, to which the old w is added.
    plane = {along(0), along(1), along(2), along(3) + from.w};
  }
  return within;
}

Frustum Frustum::ReachedBy(Vec3 way) const {
  Frustum reached = *this;
  // Moves a plane outwards, never inwards: x >= 0 with a way of (5, 0, 0) becomes x >= -5, while
  // (-5, 0, 0) leaves it alone.
  for (Vec4& plane : reached.planes_)
    plane.w += std::max(0.0f, plane.x * way.x + plane.y * way.y + plane.z * way.z);
  return reached;
}

Camera* Camera::Main() {
  // Both loops follow the list's current order, which All() may have rearranged.
  for (Camera* camera : Active())
    if (camera->object().tag == "MainCamera") return camera;
  for (Camera* camera : Active())
    if (!camera->target && !camera->aboveCanvases) return camera;
  return nullptr;
}

const std::vector<Camera*>& Camera::All() {
  // Sorts the shared list in place, ties keeping their order. The caller gets that list itself, so
  // enabling or disabling a camera while looping over it breaks the loop.
  std::stable_sort(Active().begin(), Active().end(),
                   [](Camera* a, Camera* b) { return a->order < b->order; });
  return Active();
}

std::vector<Camera*> Camera::AmongCanvases() {
  std::vector<Camera*> cameras;
  for (Camera* camera : All())
    if (camera->aboveCanvases && !camera->target) cameras.push_back(camera);
  std::ranges::stable_sort(cameras, {}, &Camera::aboveCanvases);
  return cameras;
}

void Camera::OnCreated() {
  // With no layers named, the mask keeps its earlier value.
  if (!layers.empty()) mask_ = Layers::Mask(layers);
}
void Camera::OnEnabled() { Active().push_back(this); }
void Camera::OnDisabled() { std::erase(Active(), this); }

Vec2 Camera::PixelSize() const {
  if (!target) return Screen::Size();
  return {static_cast<float>(target->Width()), static_cast<float>(target->Height())};
}

float Camera::Aspect() const {
  Vec2 size = PixelSize();
  return size.y > 0 ? size.x / size.y : 1;
}

Mat4 Camera::View() const { return ViewFrom(object().Position(), object().Rotation()); }

Mat4 Camera::ViewFrom(Vec3 position, Quat rotation) {
  // The one place where the game's left-handed world meets a right-handed renderer: z is mirrored here.
  Mat4 mirror;
  mirror.m[2][2] = -1;
  // The mirror comes after the inverse pose, so a point 5 m ahead has z = -5 here.
  return mirror * Mat4::Pose(position, rotation).Inverse();
}

float Camera::HalfHeight() const {
  constexpr float narrowest = 9.0f / 16;
  float half = std::tan(fieldOfView * kRadians * 0.5f);
  // Long phones see more above and below instead of less to the sides.
  // So does a texture that stands in for the whole window.
  bool ownShape = target && PixelSize() != Screen::Size();
  // At an aspect of 0.45 the half height grows by 0.5625 / 0.45 = 1.25, which keeps the width that
  // 9:16 would show.
  return ownShape || Aspect() >= narrowest ? half : half * narrowest / Aspect();
}

Mat4 Camera::Projection() const {
  if (orthographicSize <= 0) return Perspective(HalfHeight(), Aspect());
  Mat4 projection;
  float depth = farPlane - nearPlane;
  projection.m[0][0] = 1 / (orthographicSize * Aspect());
  projection.m[1][1] = 1 / orthographicSize;
  // Depth runs from -1 at the near plane to 1 at the far plane, and w stays 1.
  projection.m[2][2] = -2 / depth;
  projection.m[2][3] = -(farPlane + nearPlane) / depth;
  return projection;
}

Mat4 Camera::Perspective(float halfHeight, float aspect) const {
  Mat4 projection;
  float depth = farPlane - nearPlane, scale = 1 / halfHeight;
  projection.m[0][0] = scale / aspect;
  projection.m[1][1] = scale;
  projection.m[2][2] = -(farPlane + nearPlane) / depth;
  projection.m[2][3] = -2 * farPlane * nearPlane / depth;
  // Makes w the distance ahead, so that dividing by it shrinks what is far away.
  projection.m[3][2] = -1;
  projection.m[3][3] = 0;
  return projection;
}

Vec3 Camera::WorldToScreen(Vec3 point) const {
  Vec4 eye = View() * Vec4{point.x, point.y, point.z, 1};
  Vec4 clip = Projection() * eye;
  // Avoids dividing by zero in the camera's own plane. Behind a perspective camera w is negative
  // and x and y come out mirrored, so check the returned z first.
  float w = std::abs(clip.w) > 1e-6f ? clip.w : 1e-6f;
  Vec2 size = PixelSize();
  return {(clip.x / w * 0.5f + 0.5f) * size.x, (clip.y / w * 0.5f + 0.5f) * size.y, -eye.z};
}

Ray Camera::ScreenRay(Vec2 pixels) const {
  Vec2 size = PixelSize();
  // Pixels become -1 to 1, with x widened by the aspect: in 1920 x 1080 the right edge gives about
  // 1.78, the centre 0.
  float x = (pixels.x / size.x * 2 - 1) * Aspect(), y = pixels.y / size.y * 2 - 1;
  const Object& eye = object();
  if (orthographicSize > 0)
    return {eye.Position() + eye.Rotation() * (Vec3{x, y, 0} * orthographicSize), eye.Forward()};
  float scale = HalfHeight();
  // Uses z = +1 because the object's own space is not mirrored as View is.
  return {eye.Position(), (eye.Rotation() * Vec3{x * scale, y * scale, 1}).Normalized()};
}

void Camera::Render() { PictureMaker::Get().Draw(*this); }

}  // namespace engine
