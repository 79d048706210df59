/*
 * Wraps one OpenAL source, which plays either a whole decoded buffer or a stream that the worker
 * keeps fed. Begin creates the source, applies the settings and starts it, or leaves the start to
 * the stream's first piece. After that Set compares new settings with told_, the last ones sent,
 * and passes on only the differences.
 */
#define AL_ALEXT_PROTOTYPES
#include "engine/audio/voice.h"

#include <AL/al.h>
#include <AL/alext.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_device.h"
#include "engine/audio/audio_stream.h"

namespace engine {

// A damaged clip passes too, and Begin answers it with null.
bool Voice::CanBegin(const AudioClip& clip) { return clip.state_ != AudioClip::State::Waiting; }

std::unique_ptr<Voice> Voice::Begin(const AudioClip& clip, float startAt, bool reverb,
                                    const Settings& settings) {
  if (clip.state_ == AudioClip::State::Damaged) return nullptr;
  ALuint id = 0;
  alGenSources(1, &id);
  if (!id) return nullptr;
  std::unique_ptr<Voice> voice(new Voice(id));
  AudioDevice& device = AudioDevice::Get();
  // Positions are relative to the listener, so a pan alone decides where the sound comes from.
  alSourcei(id, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcei(id, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);  // a stereo clip keeps its width
  if (reverb) device.SendToReverb(id);

  if (clip.state_ == AudioClip::State::Streamed) {
    voice->stream_ = std::make_shared<AudioStream>(clip.file_, startAt, id);
    voice->Set(settings);
    // The job shares ownership of the stream, which therefore outlives the voice until Feed has
    // noticed the closing.
    device.Worker().Add([stream = voice->stream_] { return stream->Feed(); });
    return voice;
  }
  alSourcei(id, AL_BUFFER, static_cast<ALint>(clip.buffer_));
  // A start at or past the end is ignored, and the clip plays from its beginning.
  if (startAt > 0 && startAt < clip.length_) alSourcef(id, AL_SEC_OFFSET, startAt);
  voice->Set(settings);
  alSourcePlay(id);
  return voice;
}

Voice::~Voice() {
  // The stream must let go of the source before it is deleted, since the worker may still be
  // feeding it.
  if (stream_) stream_->Close();
  alDeleteSources(1, &id_);
}

void Voice::Set(const Settings& settings) {
  // Each word to the device costs, so it isn't told what nobody could hear.
  auto changed = [](float& told, float now, float audible) {
    if (std::abs(now - told) <= audible) return false;
    told = now;
    return true;
  };
  // Louder or softer by up to 1 per cent isn't sent. The comparison is with the last value sent,
  // so slow changes still get through, and at gain 0 the margin is 0, so silence does too.
  if (changed(told_.gain, settings.gain, 0.01f * settings.gain))
    alSourcef(id_, AL_GAIN, std::clamp(settings.gain, 0.0f, 1.0f));
  if (changed(told_.pitch, settings.pitch, 0))
    alSourcef(id_, AL_PITCH, std::clamp(settings.pitch, 0.01f, 8.0f));
  if (settings.gain > 0 && changed(told_.pan, std::clamp(settings.pan, -1.0f, 1.0f), 0.02f)) {
    // On a circle before the ears, which keeps the loudness. At this angle only one speaker is left.
    constexpr float kWidest = 1.05f;  // radians
    // Pan 0 lies straight ahead at (0, 0, -1), and pan 1 at about (0.87, 0, -0.5), both at
    // distance 1.
    alSource3f(id_, AL_POSITION, std::sin(told_.pan * kWidest), 0, -std::cos(told_.pan * kWidest));
  }
  if (changed(told_.clarity, settings.clarity, 0)) AudioDevice::Get().Muffle(id_, settings.clarity);
  if (std::exchange(told_.loop, settings.loop) == settings.loop) return;
  if (stream_) {
    stream_->loop = settings.loop;
  } else {
    alSourcei(id_, AL_LOOPING, settings.loop);
  }
}

// told_ is updated as well, so that a later Set sees the difference and brings the gain back.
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
  // A stream's source also stops when pieces come too late, so only the stream knows whether it is
  // over.
  if (stream_) return stream_->Ended();
  ALint state = AL_STOPPED;
  alGetSourcei(id_, AL_SOURCE_STATE, &state);
  return state == AL_STOPPED;
}

}  // namespace engine
