#pragma once

#include <gtest/gtest.h>

#include "engine/audio/audio_source.h"
#include "engine/audio/mixer.h"
#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "game/audio/audio_system.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/settings.h"

namespace game {

// The audio root of a game that has booted. It starts with the first frame.
class SoundFixture : public testing::Test {
 protected:
  static constexpr float kFrame = 0.02f;

  SoundFixture() {
    Settings::SetDefaults();
    BootState::allLoaded = true;
  }

  void Run(float seconds = kFrame) {
    for (long frames = std::lround(seconds / kFrame); frames > 0; --frames) engine.Frame(kFrame);
  }
  // The first playing source with these letters in its clip's path.
  static AudioSource* Playing(std::string_view clip) {
    for (AudioSource* source : Scenes::FindComponents<AudioSource>())
      if (source->IsPlaying() && source->clip.find(clip) != std::string::npos) return source;
    return nullptr;
  }

  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  Ref<Object> root = &Object::Instantiate("audio/root");
};

}  // namespace game
