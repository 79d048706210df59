/*
 * Finds what a window pixel touches and, the other way round, the pixel at which an object can be
 * touched. The search goes from front to back: cameras drawn among the canvases as long as they
 * lie at or above the topmost flat hit, then that hit, then the remaining cameras, the last one
 * first. The first find wins, and no find gives null.
 */
#include "engine/ui/reach.h"

#include <algorithm>

#include "engine/core/object.h"
#include "engine/input/screen.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/ui.h"

namespace engine {
namespace {

Object* ColliderSeenBy(const Camera& camera, Vec2 pixel) {
  Ray ray = camera.ScreenRay(pixel);
  RaycastHit hit;
  bool found = Physics::Raycast(ray.origin, ray.direction, camera.farPlane, camera.Mask(), &hit, true);
  return found ? &hit.collider->object() : nullptr;
}

}  // namespace

// What was drawn last at that place.
Object* Reach::Under(Vec2 pixel) {
  if (!Ui::receivesTouches) return nullptr;
  Ui::Hit flat = Ui::Topmost(pixel);
  std::vector<Camera*> above = Camera::AmongCanvases();
  // Breaks off at the first camera below the flat hit, so the list has to run from low to high
  // depth.
  for (size_t i = above.size(); i-- > 0 && (!flat.object || *above[i]->aboveCanvases >= flat.depth);)
    if (Object* found = ColliderSeenBy(*above[i], pixel)) return found;
  if (flat.object) return flat.object;
  const std::vector<Camera*>& behind = Camera::All();
  for (size_t i = behind.size(); i-- > 0;) {
    // Left out are cameras that draw to a target and those that belong among the canvases.
    if (behind[i]->target || behind[i]->aboveCanvases) continue;
    if (Object* found = ColliderSeenBy(*behind[i], pixel)) return found;
  }
  return nullptr;
}

std::optional<Vec2> Reach::PlaceOf(Object& object) {
  Vec2 pixel;
  if (const auto* collider = object.Find<Collider>()) {
    const Camera* camera = CameraSeeing(object);
    if (!camera) return {};
    Vec3 seen = camera->WorldToScreen(collider->WorldBounds().Center());
    // Not in front of the camera, so x and y mean no place on the screen.
    if (seen.z <= 0) return {};
    pixel = {seen.x, seen.y};
  } else if (Canvas::Of(object)) {
    pixel = UiRect::Of(object).OnScreen().Center();
  } else {
    return {};
  }
  if (!Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(pixel)) return {};
  return pixel;
}

Camera* Reach::CameraSeeing(const Object& object) {
  auto sees = [&](const Camera* camera) {
    return camera && !camera->target && (camera->Mask() >> object.layer() & 1);
  };
  // The main camera is preferred to an earlier one in the list; for layer 3, bit 3 of the mask
  // must be set.
  if (sees(Camera::Main())) return Camera::Main();
  auto found = std::ranges::find_if(Camera::All(), sees);
  return found == Camera::All().end() ? nullptr : *found;
}

}  // namespace engine
