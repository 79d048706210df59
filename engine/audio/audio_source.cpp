#define AL_ALEXT_PROTOTYPES
#include "engine/audio/audio_source.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/efx.h>

#include <algorithm>
#include <cmath>

#include "engine/audio/mixer.h"
#include "engine/audio/mixer_state.h"
#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/object.h"

namespace engine {

COMPONENT(AudioSource);

// Gives playing sources a voice of the device and keeps both in step. Without a device sounds pass silently
// in the time they would take.
class AudioSystem : public System {
 public:
  explicit AudioSystem(bool headless) {
    if (!headless) device_ = alcOpenDevice(nullptr);
    if (device_) context_ = alcCreateContext(device_, nullptr);
    if (!context_) {
      if (!headless) Log::Info("Audio", "no sound device; playing on in silence");
      return;
    }
    alcMakeContextCurrent(context_);
    alDistanceModel(AL_NONE);  // the sources' own roll-off is linear
    hasEffects_ = alcIsExtensionPresent(device_, "ALC_EXT_EFX");
    if (!hasEffects_) return;
    alGenAuxiliaryEffectSlots(1, &slot_);
    alGenEffects(1, &reverb_);
    alEffecti(reverb_, AL_EFFECT_TYPE, AL_EFFECT_REVERB);
    alGenFilters(1, &filter_);
    alFilteri(filter_, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
  }

  ~AudioSystem() override {
    sources.clear();
    if (!context_) {
      if (device_) alcCloseDevice(device_);
      return;
    }
    if (hasEffects_) {
      alDeleteAuxiliaryEffectSlots(1, &slot_);
      alDeleteEffects(1, &reverb_);
      alDeleteFilters(1, &filter_);
    }
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context_);
    alcCloseDevice(device_);
  }

  static inline std::vector<AudioSource*> sources;  // those that play

  void OnFrameEnd() override {
    MixerState& mixer = MixerState::Get();
    mixer.Advance(Time::unscaledDelta);
    if (context_ && hasEffects_ && mixer.reverbChanged) UpdateReverb(mixer);
    std::vector<AudioSource*> current = sources;
    for (AudioSource* source : current) Update(*source);
  }

  static void Release(AudioSource& source) {
    if (source.voice_ && alcGetCurrentContext()) {
      alSourceStop(source.voice_);
      alDeleteSources(1, &source.voice_);
    }
    source.voice_ = 0;
  }

 private:
  void Update(AudioSource& source) {
    if (source.paused_ || Time::unscaledNow < source.startTime_) return;
    if (!source.loaded_) return source.Stop();
    if (!context_) return Pretend(source);
    if (!source.voice_) Begin(source);
    if (!source.voice_) return Pretend(source);  // too many at once
    ALint state;
    alGetSourcei(source.voice_, AL_SOURCE_STATE, &state);
    if (state == AL_STOPPED) return source.Stop();
    Apply(source);
  }

  void Pretend(AudioSource& source) {
    source.position_ += Time::unscaledDelta * source.pitch;
    if (!source.loop && source.position_ >= source.loaded_->Length()) source.Stop();
  }

  void Begin(AudioSource& source) {
    AudioClip& clip = *source.loaded_;
    if (!clip.buffer) {
      alGenBuffers(1, &clip.buffer);
      alBufferData(clip.buffer, clip.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16,
                   clip.samples.data(), static_cast<ALsizei>(clip.samples.size() * 2), clip.rate);
    }
    alGetError();
    alGenSources(1, &source.voice_);
    if (alGetError() != AL_NO_ERROR) {
      source.voice_ = 0;
      return;
    }
    alSourcei(source.voice_, AL_BUFFER, static_cast<ALint>(clip.buffer));
    alSourcei(source.voice_, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(source.voice_, AL_SEC_OFFSET, source.position_);
    if (hasEffects_ && !source.ignoreEffects)
      alSource3i(source.voice_, AL_AUXILIARY_SEND_FILTER, static_cast<ALint>(slot_), 0, AL_FILTER_NULL);
    Apply(source);
    alSourcePlay(source.voice_);
  }

  void Apply(AudioSource& source) {
    float gain = std::max(source.volume, 0.0f) * AudioMixer::GroupGain(source.group);
    // Sideways of the ears; a circle keeps the loudness.
    float pan = std::clamp(source.pan, -1.0f, 1.0f);
    Vec3 place{pan, 0, std::sqrt(1 - pan * pan)};
    if (source.spatial) {
      Vec3 offset =
          AudioListener::rotation.Inverse() * (source.object().Position() - AudioListener::position);
      float distance = offset.Length();
      gain *= 1 - InverseLerp(source.minDistance, source.maxDistance, distance);
      place = distance > 0.01f ? (offset.Normalized() + Vec3{pan, 0, 0}).Normalized() : place;
    }
    alSource3f(source.voice_, AL_POSITION, place.x, place.y, -place.z);
    alSourcef(source.voice_, AL_GAIN, std::min(gain, 1.0f));
    alSourcef(source.voice_, AL_PITCH, std::clamp(source.pitch, 0.05f, 8.0f));
    alSourcei(source.voice_, AL_LOOPING, source.loop);
    if (!hasEffects_) return;
    alFilterf(filter_, AL_LOWPASS_GAINHF, std::clamp(AudioMixer::GroupClarity(source.group), 0.0f, 1.0f));
    alSourcei(source.voice_, AL_DIRECT_FILTER, static_cast<ALint>(filter_));
  }

  void UpdateReverb(MixerState& mixer) {
    mixer.reverbChanged = false;
    auto linear = [](float millibels) { return std::clamp(std::pow(10.0f, millibels / 2000), 0.0f, 1.0f); };
    auto get = [](const char* name) { return AudioMixer::GetParameter(name); };
    alEffectf(reverb_, AL_REVERB_GAIN, linear(get("ReverbRoom")));
    alEffectf(reverb_, AL_REVERB_GAINHF, linear(get("ReverbRoomHF")));
    alEffectf(reverb_, AL_REVERB_DECAY_TIME, std::clamp(get("ReverbDecayTime"), 0.1f, 20.0f));
    alEffectf(reverb_, AL_REVERB_DECAY_HFRATIO, std::clamp(get("ReverbDecayHFRatio"), 0.1f, 2.0f));
    alEffectf(reverb_, AL_REVERB_REFLECTIONS_GAIN, std::clamp(linear(get("ReverbReflections")), 0.0f, 3.16f));
    alEffectf(reverb_, AL_REVERB_REFLECTIONS_DELAY, std::clamp(get("ReverbReflectDelay"), 0.0f, 0.3f));
    alEffectf(reverb_, AL_REVERB_LATE_REVERB_GAIN, std::clamp(linear(get("ReverbAmount")), 0.0f, 10.0f));
    alEffectf(reverb_, AL_REVERB_LATE_REVERB_DELAY, std::clamp(get("ReverbDelay"), 0.0f, 0.1f));
    alEffectf(reverb_, AL_REVERB_DIFFUSION, std::clamp(get("ReverbDiffusion") / 100, 0.0f, 1.0f));
    alEffectf(reverb_, AL_REVERB_DENSITY, std::clamp(get("ReverbDensity") / 100, 0.0f, 1.0f));
    alAuxiliaryEffectSloti(slot_, AL_EFFECTSLOT_EFFECT, static_cast<ALint>(reverb_));
  }

  ALCdevice* device_ = nullptr;
  ALCcontext* context_ = nullptr;
  bool hasEffects_ = false;
  ALuint slot_ = 0, reverb_ = 0, filter_ = 0;
};

[[maybe_unused]] static const bool registeredAudioSystem =
    RegisterSystem(50, [](const EngineOptions& options) -> std::unique_ptr<System> {
      MixerState::Get() = {};
      return std::make_unique<AudioSystem>(options.headless);
    });

void AudioSource::Play(float delay, float startAt) {
  Stop();
  if (loadedPath_ != clip) {
    loaded_ = clip.empty() ? nullptr : AudioClip::Load(clip);
    loadedPath_ = clip;
  }
  if (!loaded_) return;
  startTime_ = Time::unscaledNow + delay;
  position_ = startAt;
  playing_ = true;
  paused_ = false;
  AudioSystem::sources.push_back(this);
}

void AudioSource::Stop() {
  if (!playing_) return;
  playing_ = false;
  std::erase(AudioSystem::sources, this);
  AudioSystem::Release(*this);
}

void AudioSource::Pause() {
  if (!playing_ || paused_) return;
  paused_ = true;
  if (voice_) alSourcePause(voice_);
}

void AudioSource::Resume() {
  if (!paused_) return;
  paused_ = false;
  if (voice_) alSourcePlay(voice_);
}

float AudioSource::Length() const { return loaded_ ? loaded_->Length() : 0; }

void AudioSource::OnStarted() {
  if (playOnStart) Play();
}

void AudioSource::OnDisabled() { Stop(); }

}  // namespace engine
