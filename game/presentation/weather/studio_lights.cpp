/*
 * Puts studio lights in place of the weather's, and turns the sun for dioramas. Open studios form
 * a shared stack whose last entry shines; SwitchOn and SwitchOff keep it, while Enable and Disable
 * pass a preset or null straight to the scene's Weather, and do nothing without one.
 */
#include "game/presentation/weather/studio_lights.h"

#include "engine/core/scene.h"
#include "game/presentation/weather/weather.h"

namespace game {
COMPONENT(StudioLights);
COMPONENT(StudioLightsPreview);
COMPONENT(CustomSunAngle);

void StudioLights::SwitchOn() const {
  // Drops dead references and its own older entry, so switching on twice moves it to the top
  // without a duplicate.
  std::erase_if(shown_, [this](const auto& lights) { return !lights || lights == this; });
  shown_.emplace_back(this);
  Enable();
}

// Another studio may have been switched on already; its lights stay.
void StudioLights::SwitchOff() const {
  // Must be read before the erasing. With A then B open, closing A changes nothing, while closing
  // B brings A back.
  const bool shone = !shown_.empty() && shown_.back() == this;
  std::erase_if(shown_, [this](const auto& lights) { return !lights || lights == this; });
  if (!shone) return;
  shown_.empty() ? Disable() : shown_.back()->Enable();
}

void StudioLights::Enable() const {
  if (Weather* weather = Scenes::FindComponent<Weather>()) weather->ActivateStudioLights(this);
}

void StudioLights::Disable() const {
  if (Weather* weather = Scenes::FindComponent<Weather>()) weather->ActivateStudioLights(nullptr);
}

void StudioLightsPreview::OnStarted() {
  if (studioLights && studioLightsOn) studioLights->Enable();
}

bool StudioLights::AlreadyEnabled() {
  Weather* weather = Scenes::FindComponent<Weather>();
  return weather && weather->ActiveStudioLights();
}

void CustomSunAngle::Enable() {
  if (turned_) return;
  turned_ = true;
  Weather* weather = Scenes::FindComponent<Weather>();
  if (!weather) return;
  Vec3 right = object().Right();
  right.y = 0;
  right = right.LengthSquared() > 0.001f ? right / right.Length() : Vec3::Right();
  // A right axis with x = 0 gives 90, which the -90 cancels, leaving sunAzimuth; x = -1 gives
  // sunAzimuth - 90. The clamp keeps rounding errors from making acos return NaN.
  float angle = std::acos(std::clamp(-right.x, -1.0f, 1.0f)) * kDegrees;
  weather->SetSunPosition(weather->SunAltitude(), sunAzimuth + angle - 90);
}

void CustomSunAngle::Disable() {
  if (!turned_) return;
  turned_ = false;
  if (Weather* weather = Scenes::FindComponent<Weather>())
    weather->SetSunPosition(weather->SunAltitude(), weather->SunAzimuth());
}

}  // namespace game
