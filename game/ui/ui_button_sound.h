#pragma once

#include "game/audio/ui_sounds.h"

namespace game {

// Gives a button its sound.
class UIButtonSound : public engine::Component {
 public:
  FIELDS(UIButtonSound, audioId)
  AudioEnum audioId = AudioEnum::MenuClick;
  void OnCreated() override;
  void OnStarted() override;
};

}  // namespace game
