/*
 * Runs a lamp made of a projected decal and a lens flare. OnCombineFinished settles by detail
 * level and time of day whether the object is active; InitializeIngame can switch it off but never
 * on again. While it runs, each frame aims the projector and sets the flare's brightness by the
 * angle between lamp and camera.
 */
#include "game/presentation/bike/headlight.h"

#include "engine/render/camera.h"
#include "game/foundation/device/graphics_detail.h"
#include "game/presentation/weather/night_lights.h"

namespace game {

COMPONENT(Headlight);

void Headlight::OnCombineFinished() {
  object().SetActive(GraphicsDetailManager::CurrentDetailLevel() != DetailLevel::Low && Weather::NightTime());
}

void Headlight::InitializeIngame(bool reducedVisuals) {
  DetailLevel detail = GraphicsDetailManager::CurrentDetailLevel();
  if (reducedVisuals || detail == DetailLevel::Low || detail == DetailLevel::MediumLow)
    return object().SetActive(false);
  ShowFlare(true);
  if (projector) projector->SetEnabled(true);
}

void Headlight::ShowFlare(bool shown) {
  if (lensFlare && object().IsActive()) lensFlare->SetEnabled(shown);
}

void Headlight::OnStarted() {
  // OnFrame overwrites the brightness, so the configured value is kept here as the full one to
  // scale from.
  if (lensFlare) lensFlareMaxBrightness_ = lensFlare->brightness;
  if (projector) projector->OwnMaterial().Set("_FalloffDistance", falloff);
}

void Headlight::OnFrame() {
  if (projector && projector->enabled()) ProjectorSpotlight::Aim(*projector);
  const Camera* camera = Camera::Main();
  if (!lensFlare || !camera) return;
  constexpr float kSideways = 0.03f;  // no glare until the lamp is turned this much towards the camera
  float towards = Dot(lensFlare->object().Forward(), camera->object().Forward());
  lensFlare->brightness =
      ProjectorSpotlight::Glare((towards + kSideways) / (1 - kSideways)) * lensFlareMaxBrightness_;
}

}  // namespace game
