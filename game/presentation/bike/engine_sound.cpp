/*
 * Mixes seven looping recordings into one continuous engine note. SetEngineClass has to come
 * before Initialize, which builds the clip names from the folder chosen there. After Play, each
 * physics step turns the revolutions and load last set by the owner into a volume and pitch for
 * every loop. Stop merely arms a countdown, and the steps that follow do the fading and finally
 * silence the loops.
 */
#include "game/presentation/bike/engine_sound.h"

#include "engine/audio/audio_source.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "game/presentation/bike/race_sounds.h"

namespace game {

COMPONENT(EngineSound);

namespace {

// A loop was recorded at `recorded` revolutions and is heard between `from` and `to`. Closed throttle and
// load have recordings of their own.
struct Recording {
  const char* name;
  float recorded, from, to;
  int load;  // 0: always, 1: under load, -1: with the throttle closed
};
// Matched to loops_ by index, so a new entry needs a larger array in the class as well.
// Neighbouring windows overlap to let one loop fade into the next.
constexpr Recording kRecordings[] = {{"idle", 1800, 900, 2600, 0},     {"off_low", 3200, 1800, 5200, -1},
                                     {"on_low", 3200, 1800, 5200, 1},  {"off_mid", 6000, 4200, 8200, -1},
                                     {"on_mid", 6000, 4200, 8200, 1},  {"off_high", 9000, 7200, 11200, -1},
                                     {"on_high", 9000, 7200, 11200, 1}};

const char* FolderOf(BikeData::EngineClass engine) {
  using Class = BikeData::EngineClass;
  switch (engine) {
    case Class::TwoStrokeSmall:
      return "two_stroke_small";
    case Class::TwoStrokeLarge:
      return "two_stroke_large";
    case Class::FourStrokeSmall:
      return "four_stroke_small";
    case Class::FourStrokeMedium:
      return "four_stroke_medium";
    case Class::FourStrokeLarge:
      return "four_stroke_large";
    case Class::Electric:
      return "electric";
    default:
      return "two_stroke_medium";
  }
}

// Full in the middle of the window, silent at its ends.
float Level(const Recording& recording, float rpm) {
  // The factor 4 makes the loop full from a quarter to three quarters of its window. At 4700
  // revolutions a low loop is at 0.85 of its window and gets 0.59, while a mid loop is at 0.125
  // and gets 0.5.
  float place = (rpm - recording.from) / (recording.to - recording.from);
  return Clamp01(std::min(place, 1 - place) * 4);
}

}  // namespace

void EngineSound::SetEngineClass(BikeData::EngineClass engine) {
  folder_ = std::string("engine/") + FolderOf(engine) + "/";
  if (engine == BikeData::EngineClass::Electric) simulateHint_Exhaust = simulateHint_Gears = false;
}

void EngineSound::Initialize() {
  for (size_t i = 0; i < loops_.size(); ++i) {
    if (!loops_[i]) loops_[i] = &object().Add<AudioSource>();
    loops_[i]->clip = "audio/" + folder_ + kRecordings[i].name;
    loops_[i]->group = "Engine";
    loops_[i]->loop = true;
  }
}

void EngineSound::Play() {
  isPlaying_ = true;
  fade_ = 1;
  fadeDelay_ = -1;
}

void EngineSound::Stop(float predelay) {
  // A stop that is already pending keeps its first delay; Play clears it by setting -1.
  if (fadeDelay_ < 0) fadeDelay_ = predelay;
}

void EngineSound::OnPhysicsStep() {
  if (!isPlaying_ || !loops_[0]) return;
  // Negative means that no stop was asked for. The delay runs down to 0 and stays there, and from
  // then on the volume drops from 1 to 0 within a second.
  if (fadeDelay_ >= 0) {
    fadeDelay_ = std::max(fadeDelay_ - Time::fixedStep, 0.0f);
    if (fadeDelay_ == 0) fade_ -= Time::fixedStep;
  }
  // Updated before the loop, so that the step in which the fade ends still stops every source; the
  // next one returns early.
  isPlaying_ = fade_ > 0;
  for (size_t i = 0; i < loops_.size(); ++i) {
    const Recording& recording = kRecordings[i];
    AudioSource& source = *loops_[i];
    // A pair of on and off loops shares a total weight of 1: load 0.3 gives 0.3 to the one and 0.7
    // to the other.
    float weight = recording.load == 0 ? 1 : recording.load > 0 ? load_ : 1 - load_;
    source.volume = volume * weight * Level(recording, rpm_) * std::max(fade_, 0.0f);
    source.pitch = rpm_ / recording.recorded;
    bool audible = isPlaying_ && rpm_ > recording.from && rpm_ < recording.to;
    if (audible && !source.IsPlaying()) source.Play();
    if (!audible && source.IsPlaying()) source.Stop();
  }
}

void EngineSound::PlayOneShot(std::string_view name, float loudness) {
  if (!folder_.empty()) RaceSounds::Play(folder_ + std::string(name), 0, loudness);
}

}  // namespace game
