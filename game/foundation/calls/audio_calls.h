#pragma once

#include <string_view>

#include "game/foundation/calls/upstairs.h"

namespace game {

// What loading, slow motion and videos need of the AudioSystem, which stands further up.
// AudioAnswers answers, in audio/audio_answers.h.
struct AudioCalls {
  virtual ~AudioCalls() = default;
  virtual void TransitionToMixerSnapshot(std::string_view /*snapshotName*/, float /*duration*/) {}
  virtual void BeginVideoAd() {}
  virtual void EndVideoAd() {}
};

}  // namespace game
