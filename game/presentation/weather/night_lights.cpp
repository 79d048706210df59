/*
 * Shows lamps and decals by night and hides them by day. Both components register with Weather
 * when created, deregister when destroyed, and ask Weather::NightTime() again at each change it
 * reports. A lamp not under manual control switches its whole object; its frame step hands the
 * projector's pose to the material and dims the flare by where the camera looks. The decals work
 * on a list of renderers gathered at creation.
 */
#include "game/presentation/weather/night_lights.h"

#include "engine/render/camera.h"
#include "engine/render/effects/lens_flare.h"

namespace game {
COMPONENT(ProjectorSpotlight);
COMPONENT(NightTimeDecals);

void ProjectorSpotlight::OnCreated() { Weather::AddChangeListener(this); }
void ProjectorSpotlight::OnDestroyed() { Weather::RemoveChangeListener(this); }
void ProjectorSpotlight::OnStarted() {
  InitParams();
  OnWeatherSettingsChanged();
}

void ProjectorSpotlight::InitParams() {
  // Taken once, while still negative: OnFrame overwrites the flare's brightness, so reading it
  // again after a pause would make a dimmed value the new maximum.
  if (lensFlare && lensFlareMaxBrightness_ < 0) lensFlareMaxBrightness_ = lensFlare->brightness;
  if (!projector) return;
  Material& material = projector->OwnMaterial();
  material.Set("_FalloffDistance", falloff);
  material.SetKeyword("GHOST_LIGHT", ghostly);
}

void ProjectorSpotlight::Aim(Decal& projector) {
  Vec3 origin = projector.object().Position(), direction = projector.object().Forward();
  Material& material = projector.OwnMaterial();
  material.Set("_LightOrigin", Vec4{origin.x, origin.y, origin.z, 0});
  material.Set("_LightDirection", Vec4{direction.x, direction.y, direction.z, 0});
}

void ProjectorSpotlight::OnFrame() {
  if (projector) Aim(*projector);
  const Camera* camera = Camera::Main();
  // A camera looking straight into the lamp (cosine -1) gets full glare, -0.5 gets a quarter, 0 or
  // more gets none.
  if (lensFlare && camera)
    lensFlare->brightness = Glare(Dot(lensFlare->object().Forward(), camera->object().Forward())) *
                            std::max(lensFlareMaxBrightness_, 0.0f);
}

void ProjectorSpotlight::OnWeatherSettingsChanged() {
  if (manualControl) return;
  object().SetActive(GraphicsDetailManager::CurrentDetailLevel() != DetailLevel::Low && Weather::NightTime());
}

void NightTimeDecals::OnCreated() {
  Weather::AddChangeListener(this);
  QueryRenderers();
}
void NightTimeDecals::OnDestroyed() { Weather::RemoveChangeListener(this); }

void NightTimeDecals::QueryRenderers() {
  // The first material decides; renderers added after creation are not switched.
  for (Renderer* renderer : object().FindAllInChildren<Renderer>(true))
    if (renderer->MaterialOf(0)->Has(OPACITY_KEY)) renderers_.push_back(renderer);
}

void NightTimeDecals::OnWeatherSettingsChanged() {
  for (const Ref<Renderer>& renderer : renderers_) {
    if (!renderer) continue;
    renderer->OwnMaterial().Set(OPACITY_KEY, Weather::NightTime() ? 1.0f : 0.0f);
    renderer->SetEnabled(Weather::NightTime());  // what nobody sees need not be drawn
  }
}

}  // namespace game
