#pragma once

#include <string>
#include <vector>

#include "engine/audio/audio_source.h"
#include "engine/core/only.h"
#include "engine/core/routine.h"

namespace game {

// Plays the songs: the first one first, then all of them shuffled, and never one twice in a row.
class MusicPlayer : public Only<MusicPlayer> {
 public:
  FIELDS(MusicPlayer, mixerGroup, audioClips, delayBetweenSongs)
  std::string mixerGroup;
  std::vector<std::string> audioClips;
  float delayBetweenSongs = 0;  // seconds

  static bool Initialized() { return instance_ && instance_->source_; }  // Play does nothing before
  static bool IsPlaying() {
    return instance_ && instance_->isPlaying_;
  }  // also between songs and when paused
  static void Play();
  static void Stop();
  // Each pause is ended by a resume of its own: a video may end while a jingle still plays.
  static void Pause();
  static void Resume();
  void SetPaused(bool paused);

  void OnStarted() override { task_Initialize(); }
  void OnLateFrame() override;

 private:
  engine::Routine task_Initialize();
  void PlayNextSong();

  Ref<AudioSource> source_;
  std::vector<size_t> shuffledList_;
  size_t songIndex_ = 0;  // of the next song in that list
  float waitTimer_ = 0;
  bool isPlaying_ = false;
  int pauses_ = 0;  // that haven't ended
};

}  // namespace game
