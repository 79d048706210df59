#include "game/audio/global_audio_listener.h"

#include "engine/audio/audio_source.h"

namespace game {

COMPONENT(GlobalAudioListener);

void GlobalAudioListener::OnLateFrame() {
  if (!followTarget) return;
  engine::AudioListener::position = followTarget->Position();
  engine::AudioListener::rotation = followTarget->Rotation();
}

}  // namespace game
