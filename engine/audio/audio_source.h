#pragma once

#include <memory>
#include <string>

#include "engine/audio/audio_clip.h"
#include "engine/core/component.h"
#include "engine/math/vector.h"

namespace engine {

// Plays a sound, from everywhere or from its object's place. Change the fields while it plays as you like.
class AudioSource : public Component {
 public:
  FIELDS(AudioSource, clip, group, volume, pitch, pan, loop, playOnStart, spatial, minDistance, maxDistance,
         ignoreEffects)
  std::string clip;   // "audio/engine/idle"
  std::string group;  // of the mixer
  float volume = 1;
  float pitch = 1;
  float pan = 0;  // -1 left .. 1 right
  bool loop = false;
  bool playOnStart = false;
  bool spatial = false;
  float minDistance = 1, maxDistance = 50;  // full volume up to the first, silence from the second
  bool ignoreEffects = false;               // no reverb

  void Play(float delay = 0, float startAt = 0);  // counts as playing during the delay
  void Stop();
  void Pause();
  void Resume();
  bool IsPlaying() const { return playing_; }
  float Length() const;  // of the clip

  void OnStarted() override;
  void OnDisabled() override;

 private:
  friend class AudioSystem;
  std::shared_ptr<AudioClip> loaded_;
  std::string loadedPath_;
  double startTime_ = 0;  // real time at which it is heard
  float position_ = 0;    // seconds into the clip, where no device keeps it
  uint32_t voice_ = 0;
  bool playing_ = false, paused_ = false;
};

// Where the ears are. The last call of a frame counts.
struct AudioListener {
  static inline Vec3 position;
  static inline Quat rotation;
};

}  // namespace engine
