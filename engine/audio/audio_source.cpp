/*
 * Play only loads the clip and enters the source in the device's list; the voice begins in a later
 * Update, once the clip is decoded. From then on Update passes the current fields to the voice
 * through Heard, until the voice ends. Without a voice, position_ advances by the clock, so a
 * sound still ends on time. Stop undoes all of this and hands the voice over to the device.
 */
#include "engine/audio/audio_source.h"

#include <algorithm>

#include "engine/audio/audio_device.h"
#include "engine/audio/mixer.h"
#include "engine/core/object.h"
#include "engine/core/time.h"

namespace engine {

COMPONENT(AudioSource);

void AudioSource::Play(float delay) {
  Stop();
  if (clip.empty() || !object().IsActive()) return;
  playing_ = AudioClip::Load(clip);
  if (!playing_) return;
  delay_ = delay;
  position_ = startAt;
  AudioDevice::Get().Add(*this);
}

void AudioSource::Stop() {
  if (!playing_) return;
  playing_.reset();
  paused_ = false;
  AudioDevice::Get().Remove(*this, std::move(voice_));
}

void AudioSource::Pause() {
  if (!playing_ || paused_) return;
  paused_ = true;
  if (voice_) voice_->SetPaused(true);
}

void AudioSource::Resume() {
  if (!paused_) return;
  paused_ = false;
  if (!voice_) return;
  // Update skips paused sources, so the voice has to catch up with changed fields before it is
  // heard again.
  voice_->Set(Heard());
  voice_->SetPaused(false);
}

float AudioSource::Length() const {
  std::shared_ptr<AudioClip> loaded = clip.empty() ? nullptr : AudioClip::Load(clip);
  return loaded ? loaded->Length() : 0;
}

void AudioSource::OnStarted() {
  if (playOnStart) Play();
}

void AudioSource::Update() {
  if (paused_) return;
  if (delay_ > 0) {
    delay_ -= Time::unscaledDelta;
    return;
  }
  if (voice_) return voice_->Ended() ? Stop() : voice_->Set(Heard());
  if (AudioDevice::Get().IsOpen()) {
    // position_ stands still while the clip is being decoded, so nothing of its beginning is lost.
    if (!Voice::CanBegin(*playing_)) return;
    voice_ = Voice::Begin(*playing_, position_, !ignoreEffects, Heard());
    // If no voice was to be had, the sound moves on silently below, and the next Update tries
    // again from the place reached.
    if (voice_) return;
  }
  position_ += Time::unscaledDelta * pitch;
  if (!loop && position_ >= playing_->Length()) Stop();
}

Voice::Settings AudioSource::Heard() const {
  Voice::Settings heard{.gain = std::clamp(volume, 0.0f, 1.0f) * AudioMixer::GroupGain(group),
                        .pitch = pitch,
                        .pan = pan,
                        .clarity = AudioMixer::GroupClarity(group),
                        .loop = loop};
  if (!spatial) return heard;
  // Turned into the listener's own axes, where x says how far to the side the source is.
  Vec3 offset = AudioListener::rotation.Inverse() * (object().Position() - AudioListener::position);
  float distance = offset.Length();
  // With distances 1 and 150, a source 75.5 away plays at half its gain.
  heard.gain *= distance <= minDistance ? 1 : 1 - InverseLerp(minDistance, maxDistance, distance);
  // What is very near fills both ears, instead of leaping from one to the other.
  constexpr float kNear = 3;  // metres
  // Directly to the side, 3 metres give a pan of 3 / 6 = 0.5, and 27 metres give 27 / 30 = 0.9.
  heard.pan += offset.x / (distance + kNear);
  return heard;
}

}  // namespace engine
