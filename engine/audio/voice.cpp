#define AL_ALEXT_PROTOTYPES
#include "engine/audio/voice.h"

#include <AL/al.h>
#include <AL/alext.h>

#include <algorithm>
#include <cmath>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_device.h"
#include "engine/audio/audio_stream.h"

namespace engine {

bool Voice::CanBegin(const AudioClip& clip) { return clip.state_ != AudioClip::State::Waiting; }

std::unique_ptr<Voice> Voice::Begin(const AudioClip& clip, float startAt, bool reverb,
                                    const Settings& settings) {
  if (clip.state_ == AudioClip::State::Damaged) return nullptr;
  ALuint id = 0;
  alGenSources(1, &id);
  if (!id) return nullptr;
  std::unique_ptr<Voice> voice(new Voice(id));
  AudioDevice& device = AudioDevice::Get();
  alSourcei(id, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcei(id, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);  // a stereo clip keeps its width
  if (reverb) device.SendToReverb(id);

  if (clip.state_ == AudioClip::State::Streamed) {
    voice->stream_ = std::make_shared<AudioStream>(clip.file_, startAt, id);
    voice->Set(settings);
    device.Worker().Add([stream = voice->stream_] { return stream->Feed(); });
    return voice;
  }
  alSourcei(id, AL_BUFFER, static_cast<ALint>(clip.buffer_));
  if (startAt > 0 && startAt < clip.length_) alSourcef(id, AL_SEC_OFFSET, startAt);
  voice->Set(settings);
  alSourcePlay(id);
  return voice;
}

Voice::~Voice() {
  if (stream_) stream_->Close();
  alDeleteSources(1, &id_);
}

void Voice::Set(const Settings& settings) {
  if (settings.gain != told_.gain) alSourcef(id_, AL_GAIN, std::clamp(settings.gain, 0.0f, 1.0f));
  if (settings.pitch != told_.pitch) alSourcef(id_, AL_PITCH, std::clamp(settings.pitch, 0.01f, 8.0f));
  if (settings.pan != told_.pan) {
    // On a circle before the ears, which keeps the loudness. At this angle only one speaker is left.
    constexpr float kWidest = 1.05f;  // radians
    float angle = std::clamp(settings.pan, -1.0f, 1.0f) * kWidest;
    alSource3f(id_, AL_POSITION, std::sin(angle), 0, -std::cos(angle));
  }
  if (settings.clarity != told_.clarity) AudioDevice::Get().Muffle(id_, settings.clarity);
  if (stream_) {
    stream_->loop = settings.loop;
  } else if (settings.loop != told_.loop) {
    alSourcei(id_, AL_LOOPING, settings.loop);
  }
  told_ = settings;
}

void Voice::Mute() { alSourcef(id_, AL_GAIN, told_.gain = 0); }

void Voice::SetPaused(bool paused) {
  if (stream_) {
    stream_->SetPaused(paused);
  } else if (paused) {
    alSourcePause(id_);
  } else if (!Ended()) {
    alSourcePlay(id_);
  }
}

bool Voice::Ended() const {
  if (stream_) return stream_->Ended();
  ALint state = AL_STOPPED;
  alGetSourcei(id_, AL_SOURCE_STATE, &state);
  return state == AL_STOPPED;
}

}  // namespace engine
