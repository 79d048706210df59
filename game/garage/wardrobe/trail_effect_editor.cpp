/*
 * Drives a tuning scene in which a bike rig moves forward each frame while the main camera turns
 * towards a target. OnStarted restores the stored speed, subscribes to the sliders and builds a
 * button for each effect of the provider. A click on a button reaches SelectParticleEffect, which
 * swaps the effect under effectParent.
 */
#include "game/garage/wardrobe/trail_effect_editor.h"

#include "engine/core/preferences.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/render/camera.h"
#include "game/foundation/scenes/add_row.h"

namespace game {

COMPONENT(TrailEffectEditor);

void TrailEffectEditor::OnStarted() {
  // An effect that already sits under the parent is adopted, so its button starts out selected and
  // the first choice removes it.
  if (effectParent) particleTrailEffect_ = effectParent->FindInChildren<game::ParticleTrailEffect>();
  float stored = Preferences::GetFloat(PREFS_KEY_SPEED, 0);
  // What is stored is the slider's value, not a speed: with the default range of 10 to 60, 0 gives
  // 10 and 0.5 gives 35.
  speed_ = Lerp(minSpeed, maxSpeed, stored);
  if (speedSlider) {
    // Set before the handler is added, so restoring the value does not save it again.
    speedSlider->Set(stored, false);
    speedSlider->changed.Add(*this, [this](float value) { HandleSpeedAdjusted(value); });
  }
  if (cameraPositionSlider)
    cameraPositionSlider->changed.Add(*this, [this](float value) { HandleCameraPositionAdjusted(value); });
  // The sliders work without the list, so they are connected before this exit.
  if (!effectProvider || !effectSelectionTemplate) return;

  effectSelectionTemplate->object().SetActive(false);
  for (const Ref<Object>& effect : effectProvider->GetAllEffects()) {
    TrailEffectSelectionButton& button =
        AddRow(effectSelectionTemplate, *effectSelectionParent, effect->name);
    button.Initialize(effect->name, [this](const std::string& name) { SelectParticleEffect(name); });
    bool shown = particleTrailEffect_ && particleTrailEffect_->object().name == effect->name;
    button.SetSelected(shown);
    if (shown) currentSelectedButton_ = button;
    trailSelectionButtons_.emplace_back(button);
  }
}

void TrailEffectEditor::OnFrame() {
  // Scaled by the frame's time, so the pace does not depend on the frame rate: 35 for 0.02 seconds
  // moves the rig 0.7.
  if (bikeRig) bikeRig->SetPosition(bikeRig->Position() + object().Forward() * (speed_ * Time::delta));
  Camera* camera = Camera::Main();
  if (camera && CameraLookAtTarget)
    camera->object().SetRotation(Quat::Look(CameraLookAtTarget->Position() - camera->object().Position()));
}

void TrailEffectEditor::HandleSpeedAdjusted(float value) {
  speed_ = Lerp(minSpeed, maxSpeed, value);
  Preferences::SetFloat(PREFS_KEY_SPEED, value);
  Preferences::Save();
}

void TrailEffectEditor::HandleCameraPositionAdjusted(float value) {
  if (Camera* camera = Camera::Main(); camera && CameraStartPosition && CameraEndPosition)
    camera->object().SetLocalPosition(
        Lerp(CameraStartPosition->LocalPosition(), CameraEndPosition->LocalPosition(), value));
}

void TrailEffectEditor::SelectParticleEffect(const std::string& effectName) {
  if (particleTrailEffect_) particleTrailEffect_->object().Destroy();
  particleTrailEffect_ = nullptr;
  if (currentSelectedButton_) currentSelectedButton_->SetSelected(false);
  currentSelectedButton_ = nullptr;
  // If two effects share a name, the first button wins.
  for (const Ref<TrailEffectSelectionButton>& button : trailSelectionButtons_)
    if (!currentSelectedButton_ && button->EffectID == effectName) currentSelectedButton_ = button;
  if (currentSelectedButton_) currentSelectedButton_->SetSelected(true);
  const Object* effect = effectProvider ? effectProvider->GetEffect(effectName) : nullptr;
  // For an unknown name the old effect is gone by now, and nothing replaces it.
  if (!effect) return;
  Object& made = Object::Copy(*effect, effectParent.Get());
  made.SetActive(true);
  particleTrailEffect_ = made.Find<game::ParticleTrailEffect>();
}

void TrailEffectEditor::PlayParticleEffect() {
  if (particleTrailEffect_) particleTrailEffect_->Play();
}

}  // namespace game
