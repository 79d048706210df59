#include "game/audio/audio_system.h"

#include "engine/audio/mixer.h"
#include "game/foundation/settings.h"

namespace game {

COMPONENT(AudioSystem);

namespace {
constexpr float kSilence = -80;  // decibels
}

void AudioSystem::OnCreated() {
  if (!instance_) instance_ = this;
}

void AudioSystem::OnStarted() {
  OnToggleMusic();
  OnToggleSfx();
}

void AudioSystem::OnDestroyed() {
  if (instance_ == this) instance_ = nullptr;
}

void AudioSystem::OnToggleMusic() {
  if (instance_)
    engine::AudioMixer::SetParameter("MusicVolume",
                                     Settings::MusicOn() ? instance_->attenuation_Music : kSilence);
}

void AudioSystem::OnToggleSfx() {
  if (instance_)
    engine::AudioMixer::SetParameter("EffectsVolume",
                                     Settings::SoundsOn() ? instance_->attenuation_Effects : kSilence);
}

}  // namespace game
