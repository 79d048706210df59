#pragma once

#include "game/audio/one_shot_sound_player.h"

namespace game {

// What is heard when a bike hits the ground.
class ImpactSounds : public engine::Component {
 public:
  static constexpr float PREDELAY_BIKE_TRIP = 0.05f;  // seconds
  struct ImpactSetting {
    FIELDS(ImpactSetting, minVelocity, sound)
    float minVelocity = 0;  // m/s
    OneShotSound sound;
  };

  FIELDS(ImpactSounds, impactLight, impactMedium, impactHigh, crash)
  ImpactSetting impactLight, impactMedium, impactHigh;
  OneShotSound crash;

  ImpactSetting* GetSetting(float hitVelocity);  // null for a touch too soft to hear
  void PlayLandingSound(float hitVelocity);
  void PlayCrashSound() { OneShotSoundPlayer::Play(&crash, PREDELAY_BIKE_TRIP, 0); }
  void Prepare() const;
};

}  // namespace game
