#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/slider.h"
#include "game/garage/wardrobe/trail_effect_popup.h"
#include "game/race/feedback/feedback_particle_effect_provider.h"

namespace game {

// For whoever tunes trails: a bike rides on and on, a button for each trail puts it behind the bike, and two
// sliders set the speed and the camera's place.
class TrailEffectEditor : public Component, public ActionTarget {
 public:
  static constexpr std::string_view PREFS_KEY_SPEED = "EDITOR_TRAIL_SPEED";
  FIELDS(TrailEffectEditor, minSpeed, maxSpeed, effectProvider, effectParent, bikeRig, CameraStartPosition,
         CameraEndPosition, CameraLookAtTarget, speedSlider, cameraPositionSlider, effectSelectionParent,
         effectSelectionTemplate)
  ACTIONS(PlayParticleEffect)
  float minSpeed = 10, maxSpeed = 60;  // metres a second
  Ref<FeedbackParticleEffectProvider> effectProvider;
  Ref<Object> effectParent, bikeRig, CameraStartPosition, CameraEndPosition, CameraLookAtTarget;
  Ref<Slider> speedSlider, cameraPositionSlider;
  Ref<Object> effectSelectionParent;
  Ref<TrailEffectSelectionButton> effectSelectionTemplate;

  float Speed() const { return speed_; }
  game::ParticleTrailEffect* ParticleTrailEffect() const { return particleTrailEffect_.Get(); }
  void SelectParticleEffect(const std::string& effectName);
  void PlayParticleEffect();

  void OnStarted() override;
  void OnFrame() override;

 private:
  void HandleSpeedAdjusted(float value);
  void HandleCameraPositionAdjusted(float value);

  float speed_ = 10;
  Ref<game::ParticleTrailEffect> particleTrailEffect_;
  std::vector<Ref<TrailEffectSelectionButton>> trailSelectionButtons_;
  Ref<TrailEffectSelectionButton> currentSelectedButton_;
};

}  // namespace game
