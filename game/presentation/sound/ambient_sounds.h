#pragma once

#include <string>
#include <vector>

#include "engine/audio/audio_source.h"
#include "engine/core/routine.h"

// What a place sounds like. All of it waits until the loading screen has gone.
namespace game {

// The bed under everything: wind, leaves, far traffic. Two at once both stay silent.
class AmbientSound : public engine::Component {
 public:
  static constexpr float DEFAULT_ATTENUATION = -12, FADE_IN_DURATION = 2;  // decibels, seconds

  FIELDS(AmbientSound, clip, attenuation)
  std::string clip;
  float attenuation = DEFAULT_ATTENUATION;

  void OnCreated() override { ++ambientSoundRefCount; }
  void OnStarted() override;
  void OnDestroyed() override { --ambientSoundRefCount; }

 private:
  engine::Routine task_Play();

  static inline int ambientSoundRefCount = 0;
};

// A loop at a place beside the track: a crowd, a brook, a generator. Silent outside races.
class EnvironmentSound : public engine::Component {
 public:
  static constexpr float FADE_IN_DURATION = 2;  // seconds

  FIELDS(EnvironmentSound, clip, attenuation, minDistance, maxDistance, autoPlay, looping,
         randomizeClipStartPoint)
  std::string clip;
  float attenuation = 0;                     // decibels
  float minDistance = 10, maxDistance = 80;  // metres
  bool autoPlay = true, looping = true, randomizeClipStartPoint = false;

  static bool EnvironmentSoundsReady();

  void OnStarted() override { task_Play(); }

 private:
  engine::Routine task_Play();
};

// One of its clips now and then, from a place: a bird, a dog, a horn. Silent outside races.
class PlayEnvironmentalSoundsRandomly : public engine::Component {
 public:
  FIELDS(PlayEnvironmentalSoundsRandomly, clips, minPredelay, maxPredelay, attenuation, minDistance,
         maxDistance)
  std::vector<std::string> clips;
  float minPredelay = 0, maxPredelay = 0;    // seconds of silence before each
  float attenuation = 0;                     // decibels
  float minDistance = 10, maxDistance = 80;  // metres

  void OnStarted() override { task_Initialize(); }
  void OnLateFrame() override;

 private:
  engine::Routine task_Initialize();

  Ref<AudioSource> audioSource_;
};

}  // namespace game
