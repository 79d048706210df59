/*
 * Switches the mixer to a listed snapshot and remembers its name, beginning with the default.
 */
#include "game/audio/mixer_snapshots.h"

#include <algorithm>

#include "engine/audio/mixer.h"

namespace game {

COMPONENT(MixerSnapshots);

// The default has to be a valid index, as at() throws otherwise.
void MixerSnapshots::OnCreated() { TransitionTo(mixSnapshots.at(static_cast<size_t>(defaultSnapshot)), 0); }

void MixerSnapshots::TransitionTo(std::string_view name, float duration) {
  auto found = std::ranges::find(mixSnapshots, name);
  if (found == mixSnapshots.end()) return;
  currentSnapshot_ = *found;
  engine::AudioMixer::TransitionTo(*found, duration);
}

}  // namespace game
