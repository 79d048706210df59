#pragma once

#include <memory>
#include <string>

#include "engine/audio/audio_clip.h"
#include "engine/audio/voice.h"
#include "engine/core/component.h"
#include "engine/math/vector.h"

namespace engine {

// Plays a sound, from everywhere or from its object's place. Change the fields while it plays as you like;
// only a new clip waits for the next Play.
class AudioSource : public Component {
 public:
  FIELDS(AudioSource, clip, group, volume, pitch, pan, loop, startAt, playOnStart, spatial, minDistance,
         maxDistance, ignoreEffects)
  std::string clip;   // "audio/engine/idle"
  std::string group;  // of the mixer
  float volume = 1;
  float pitch = 1;
  float pan = 0;  // -1 left .. 1 right
  bool loop = false;
  float startAt = 0;  // seconds into the clip
  bool playOnStart = false;
  bool spatial = false;
  float minDistance = 1, maxDistance = 150;  // full volume up to the first, then straight down to silence
  bool ignoreEffects = false;                // no reverb

  ~AudioSource() override { Stop(); }

  void Play(float delay = 0);  // real seconds; counts as playing during the delay
  void Stop();
  void Pause();  // it still counts as playing
  void Resume();
  bool IsPlaying() const { return playing_ != nullptr; }
  bool IsPaused() const { return paused_; }
  float Length() const;  // of the clip

  void OnStarted() override;
  void OnDisabled() override { Stop(); }

 private:
  friend class AudioDevice;
  void Update();
  Voice::Settings Heard() const;

  std::shared_ptr<AudioClip> playing_;
  std::unique_ptr<Voice> voice_;
  float delay_ = 0;     // seconds left
  float position_ = 0;  // seconds into the clip, while no voice keeps it
  bool paused_ = false;
};

// Where the ears are. The last call of a frame counts.
struct AudioListener {
  static inline Vec3 position;
  static inline Quat rotation;
};

}  // namespace engine
