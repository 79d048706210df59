#pragma once

#include <string>

#include "engine/audio/audio_source.h"
#include "engine/core/routine.h"

namespace game {

// A view's own music, an intro and then a loop, for which the songs make way.
class Jingle : public engine::Component {
 public:
  static constexpr float FADEOUT_DURATION = 0.5f;  // seconds

  FIELDS(Jingle, clipIntro, clipLoop, mixerGroup)
  std::string clipIntro, clipLoop;
  std::string mixerGroup = "Jingle";

  void Play();
  void Skip();  // fades it out and brings the songs back
  bool IsPlaying() const { return isPlaying_; }

  void OnStarted() override { Source(); }
  void OnPhysicsStep() override;
  void OnDisabled() override;

 private:
  engine::AudioSource& Source();
  engine::Routine task_PauseMusic();
  engine::Routine task_FadeOut();
  void End();

  Ref<AudioSource> source_;
  bool isIntro_ = false, isPlaying_ = false, skipped_ = false, pausedMusic_ = false;
  std::string activeSnapshot_;  // to return to
};

}  // namespace game
