/*
 * Applies the scene's reverb preset once the audio system has started.
 */
#include "game/audio/master_reverb.h"

#include "game/audio/audio_system.h"

namespace game {

COMPONENT(MasterReverb);

engine::Routine MasterReverb::task_Apply() {
  co_await engine::Until(AudioSystem::Initialized);
  AudioSystem::ApplyReverbPreset(reverb);
}

}  // namespace game
