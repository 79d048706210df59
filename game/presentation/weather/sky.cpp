/*
 * Keeps the sky centred on a target and places a copy of the pattern flare where the sun stands.
 * The static Sky calls do nothing while there is no instance. The flare's copy is found again by
 * its name for removal, and by reference for switching.
 */
#include "game/presentation/weather/sky.h"

#include "engine/core/scene.h"
#include "engine/physics/physics.h"
#include "engine/render/effects/lens_flare.h"
#include "game/foundation/device/graphics_detail.h"
#include "game/presentation/weather/weather.h"

namespace game {
COMPONENT(SkyTexture);
COMPONENT(Sky);
COMPONENT(LensFlareHelper);

void Sky::OnEnabled() {
  // A renderer on this same object is passed over, since OnFrame sets that object's position and
  // the offset belongs to a child.
  if (Renderer* dome = object().FindInChildren<Renderer>(); dome && &dome->object() != &object())
    dome->object().SetLocalPosition(Vec3::Forward() * skyAltitude);
}

void Sky::OnFrame() {
  if (followTarget) object().SetPosition(followTarget->Position());
}

void Sky::FollowTarget(Object* target) {
  if (instance_) instance_->followTarget = target;
}

void Sky::AlignToTransform(const Object& place) {
  // Lasts until the next OnFrame, which moves the sky back to its target if it has one.
  if (instance_) instance_->object().SetPosition(place.Position());
}

void LensFlareHelper::ClearExistingFlareObject() {
  // UpdateSceneLensFlare doesn't remove an earlier copy, so this has to run before it, or two
  // would remain.
  if (Object* old = Scenes::FindObject(TEMP_OBJECT_NAME, true)) old->DestroyNow();
}

void LensFlareHelper::OnCreated() {
  if (LensFlare* pattern = object().Find<LensFlare>()) pattern->SetEnabled(false);
}

void LensFlareHelper::ShowFlare(bool shown) {
  if (lensFlare_) lensFlare_->SetEnabled(shown);
}

void LensFlareHelper::UpdateSceneLensFlare(const SkyTexture::LensFlareSettings& settings, float altitude,
                                           float azimuth) {
  LensFlare::isBlocked = [](Vec3 from, Vec3 to) {
    return Physics::Linecast(from, to, Weather::RaycastMask());
  };
  Object& copy = Object::Copy(object());
  copy.SetParent(nullptr);
  copy.name = TEMP_OBJECT_NAME;
  copy.tag = "Untagged";
  // An altitude of -5 becomes 0, so the flare never sinks below the horizon.
  copy.SetPose({0, 0, -1}, Quat::Euler(std::clamp(altitude, 0.0f, 90.0f), azimuth, 0));
  copy.SetLocalScale({1, 1, 1});
  lensFlare_ = copy.Find<LensFlare>();
  if (!lensFlare_) return;
  lensFlare_->color = settings.color;
  lensFlare_->brightness = settings.brightness;
  lensFlare_->fadeSpeed = settings.fadeSpeed * 50;
  ShowFlare(GraphicsDetailManager::CurrentDetailLevel() != DetailLevel::Low);
}

}  // namespace game
