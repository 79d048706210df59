/*
 * Passes the calls of the AudioCalls interface on to AudioSystem's static functions, so that
 * callers can reach the sound through the interface alone.
 */
#pragma once

#include "game/audio/audio_system.h"
#include "game/foundation/calls/audio_calls.h"

namespace game {

struct AudioAnswers : AudioCalls {
  void TransitionToMixerSnapshot(std::string_view snapshotName, float duration) override {
    AudioSystem::TransitionToMixerSnapshot(snapshotName, duration);
  }
  void BeginVideoAd() override { AudioSystem::BeginVideoAd(); }
  void EndVideoAd() override { AudioSystem::EndVideoAd(); }
};

}  // namespace game
