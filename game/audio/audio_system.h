#pragma once

#include "engine/core/component.h"

namespace game {

// Keeps the mixer at what the player chose: sounds and music, on or off.
class AudioSystem : public engine::Component {
 public:
  FIELDS(AudioSystem, attenuation_Music, attenuation_Effects)
  float attenuation_Music = 0, attenuation_Effects = 0;  // decibels while switched on

  static void OnToggleMusic();
  static void OnToggleSfx();

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  static inline AudioSystem* instance_ = nullptr;
};

}  // namespace game
