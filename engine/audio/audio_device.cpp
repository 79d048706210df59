/*
 * Runs the sound output as an engine system: it opens an OpenAL device for the speakers or a
 * loopback device for recording, holds the loaded clips and the reverb, and updates mixer, voices
 * and sources at the end of a frame unless suspended. A worker decodes the clips, on its own
 * thread for the speakers but within the frame while recording. The define has to precede the
 * includes, since it makes the OpenAL headers declare the extension functions called here.
 */
#define AL_ALEXT_PROTOTYPES
#include "engine/audio/audio_device.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>

#include <algorithm>
#include <cmath>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_recorder.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/mixer.h"
#include "engine/audio/mixer_state.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"

namespace engine {

namespace {
ALCdevice* Native(void* device) { return static_cast<ALCdevice*>(device); }
}  // namespace

[[maybe_unused]] static const bool registeredAudioDevice =
    RegisterSystem(50, [](const EngineOptions& options) -> std::unique_ptr<System> {
      return std::make_unique<AudioDevice>(options.headless);
    });

AudioDevice::AudioDevice(bool headless) {
  instance_ = this;
  MixerState::Reset();
  AudioListener::position = {};
  AudioListener::rotation = {};
  if (!headless) OpenSpeakers();
}

void AudioDevice::OpenSpeakers() {
  Close();
  Open(alcOpenDevice(nullptr), {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE});
  if (IsOpen()) {
    worker_->StartThread();
  } else {
    Log::Info("Audio", "no sound device; playing on in silence");
  }
}

AudioDevice::~AudioDevice() {
  Close();
  instance_ = nullptr;
}

// Takes over the device and closes it if no context can be made; a null device leaves everything
// closed. The attributes are pairs of key and value, so the 0 that ends the list has to be added
// last.
void AudioDevice::Open(void* device, std::vector<int> attributes) {
  if (!device) return;
  attributes.insert(attributes.end(), {ALC_HRTF_SOFT, ALC_FALSE, 0});
  ALCcontext* context = alcCreateContext(Native(device), attributes.data());
  if (!context) {
    alcCloseDevice(Native(device));
    return;
  }
  device_ = device;
  context_ = context;
  worker_ = std::make_unique<AudioWorker>();
  alcMakeContextCurrent(context);
  alDistanceModel(AL_NONE);  // the sources' own roll-off is linear
  // Without the effects extension the reverb and filter ids stay 0, which SendToReverb, Muffle and
  // OnFrameEnd check before using them.
  if (!alcIsExtensionPresent(Native(device), "ALC_EXT_EFX")) return;
  alGenAuxiliaryEffectSlots(1, &reverbSlot_);
  alGenEffects(1, &reverb_);
  alEffecti(reverb_, AL_EFFECT_TYPE, AL_EFFECT_EAXREVERB);
  alGenFilters(1, &lowPass_);
  alFilteri(lowPass_, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
  MixerState::Get().reverbChanged = true;
}

// The order matters. Stop() must take the source out of sources_, or the loop never ends. The
// worker goes before the clips that its jobs fill, and the fading voices go before the buffers,
// because OpenAL refuses to delete a buffer that a source still uses.
void AudioDevice::Close() {
  while (!sources_.empty()) sources_.back()->Stop();
  worker_.reset();
  fading_.clear();
  for (const auto& [path, clip] : clips_)
    if (clip && clip->buffer_) alDeleteBuffers(1, &clip->buffer_);
  clips_.clear();
  if (!IsOpen()) return;
  if (reverbSlot_) {
    alDeleteAuxiliaryEffectSlots(1, &reverbSlot_);
    alDeleteEffects(1, &reverb_);
    alDeleteFilters(1, &lowPass_);
  }
  alcMakeContextCurrent(nullptr);
  alcDestroyContext(static_cast<ALCcontext*>(context_));
  alcCloseDevice(Native(device_));
  device_ = context_ = nullptr;
  reverbSlot_ = reverb_ = lowPass_ = 0;
}

// The vector stays the caller's and must live until a later call replaces it; null ends the
// recording. No worker thread is started here, since OnFrameEnd does that work.
void AudioDevice::RecordInto(std::vector<float>* samples) {
  Close();
  recording_ = samples;
  if (!samples) return;
  // Without the limiter, so that a recording shows what is too loud.
  Open(alcLoopbackOpenDeviceSOFT(nullptr),
       {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY,
        AudioRecorder::kRate, ALC_OUTPUT_LIMITER_SOFT, ALC_FALSE});
  if (!IsOpen()) Log::Error("Audio", "sound can't be recorded here; the recording stays silent");
}

void AudioDevice::Suspend(bool suspended) {
  suspended_ = suspended;
  if (!IsOpen() || recording_) return;
  if (suspended) {
    alcDevicePauseSOFT(Native(device_));
  } else {
    alcDeviceResumeSOFT(Native(device_));
  }
}

std::shared_ptr<AudioClip> AudioDevice::Clip(std::string_view path) {
  if (auto known = clips_.find(path); known != clips_.end()) return known->second;
  // The entry is made before the search, so a missing sound stays known as null and is warned of
  // once.
  std::shared_ptr<AudioClip>& clip = clips_[std::string(path)];
  std::optional<std::filesystem::path> file = Resources::Find(path);
  if (!file) {
    Log::Warning("Audio", "there is no sound '" + std::string(path) + "'");
    return nullptr;
  }
  clip = std::make_shared<AudioClip>(*file);
  if (IsOpen()) worker_->Add([clip] { return clip->Decode(), true; });
  return clip;
}

void AudioDevice::SendToReverb(uint32_t voice) const {
  if (reverbSlot_)
    alSource3i(voice, AL_AUXILIARY_SEND_FILTER, static_cast<ALint>(reverbSlot_), 0, AL_FILTER_NULL);
}

void AudioDevice::Muffle(uint32_t voice, float clarity) const {
  if (!lowPass_) return;
  // One filter serves all voices: OpenAL copies its settings when it is attached, so a new clarity
  // needs another call for that voice.
  alFilterf(lowPass_, AL_LOWPASS_GAINHF, std::clamp(clarity, 0.0f, 1.0f));
  alSourcei(voice, AL_DIRECT_FILTER, static_cast<ALint>(lowPass_));
}

// A wave that is cut off clicks, so its voice gets a moment to fall silent.
void AudioDevice::Remove(AudioSource& source, std::unique_ptr<Voice> voice) {
  constexpr double kFade = 0.06;  // seconds
  std::erase(sources_, &source);
  if (!voice) return;
  voice->Mute();
  // Muted at 2.00, a voice is freed at the first unsuspended frame end whose time is past 2.06.
  fading_.push_back({std::move(voice), Time::unscaledNow + kFade});
}

void AudioDevice::OnFrameEnd() {
  if (!suspended_) {
    MixerState& mixer = MixerState::Get();
    mixer.Advance(Time::unscaledDelta);
    if (reverbSlot_ && std::exchange(mixer.reverbChanged, false)) UpdateReverb();
    std::erase_if(fading_, [](const FadingVoice& fading) { return fading.until < Time::unscaledNow; });
    if (recording_ && IsOpen()) worker_->Work();  // a recording must not depend on how fast a thread is
    // Going backwards, a source that drops out shifts only those already updated.
    for (size_t i = sources_.size(); i-- > 0;) sources_[i]->Update();  // one that has ended leaves the list
  }
  // Runs even while suspended, so that the recording keeps pace with time.
  if (recording_) Record();
}

void AudioDevice::Record() {
  // The fraction of a sample is carried over: at 735.5 per frame, the first gets 735 and leaves
  // 0.5, the next gets 736.
  unrecorded_ += static_cast<double>(Time::unscaledDelta) * AudioRecorder::kRate;
  auto frames = static_cast<size_t>(unrecorded_);
  unrecorded_ -= static_cast<double>(frames);
  size_t before = recording_->size();
  // Two floats per sample frame, for stereo. The new ones start at 0, which is the silence that
  // remains if nothing is rendered.
  recording_->resize(before + 2 * frames);
  if (suspended_ || !IsOpen() || frames == 0) return;
  alcRenderSamplesSOFT(Native(device_), recording_->data() + before, static_cast<ALCsizei>(frames));
}

void AudioDevice::UpdateReverb() {
  auto set = [this](ALenum what, float value, float lowest, float highest) {
    alEffectf(reverb_, what, std::clamp(value, lowest, highest));
  };
  auto value = AudioMixer::GetParameter;
  // Hundredths of a decibel become a linear factor: 0 gives 1, -2000 gives 0.1.
  auto gain = [&](const char* millibels) { return std::pow(10.0f, value(millibels) / 2000); };
  set(AL_EAXREVERB_GAIN, gain("ReverbRoom"), 0, 1);
  set(AL_EAXREVERB_GAINHF, gain("ReverbRoomHF"), 0, 1);
  set(AL_EAXREVERB_GAINLF, gain("ReverbRoomLF"), 0, 1);
  set(AL_EAXREVERB_DECAY_TIME, value("ReverbDecayTime"), 0.1f, 20);
  set(AL_EAXREVERB_DECAY_HFRATIO, value("ReverbDecayHFRatio"), 0.1f, 2);
  set(AL_EAXREVERB_REFLECTIONS_GAIN, gain("ReverbReflections"), 0, 3.16f);
  set(AL_EAXREVERB_REFLECTIONS_DELAY, value("ReverbReflectDelay"), 0, 0.3f);
  set(AL_EAXREVERB_LATE_REVERB_GAIN, gain("ReverbAmount"), 0, 10);
  set(AL_EAXREVERB_LATE_REVERB_DELAY, value("ReverbDelay"), 0, 0.1f);
  set(AL_EAXREVERB_DIFFUSION, value("ReverbDiffusion") / 100, 0, 1);
  set(AL_EAXREVERB_DENSITY, value("ReverbDensity") / 100, 0, 1);
  // The slot holds a copy of the effect, so changes are heard only after attaching it again.
  alAuxiliaryEffectSloti(reverbSlot_, AL_EFFECTSLOT_EFFECT, static_cast<ALint>(reverb_));
}

}  // namespace engine
