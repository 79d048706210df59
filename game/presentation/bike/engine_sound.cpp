#include "game/presentation/bike/engine_sound.h"

#include "engine/audio/audio_source.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "game/data/bike_data.h"
#include "game/race/race_sounds.h"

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
  float place = (rpm - recording.from) / (recording.to - recording.from);
  return Clamp01(std::min(place, 1 - place) * 4);
}

}  // namespace

void EngineSound::Initialize(const BikeData& bike) {
  folder_ = std::string("audio/engine/") + FolderOf(bike.Engine()) + "/";
  for (size_t i = 0; i < loops_.size(); ++i) {
    if (!loops_[i]) loops_[i] = &object().Add<AudioSource>();
    loops_[i]->clip = folder_ + kRecordings[i].name;
    loops_[i]->group = "Engine";
    loops_[i]->loop = true;
  }
}

void EngineSound::Stop(float delay) {
  if (fadeDelay_ < 0) fadeDelay_ = delay;
}

void EngineSound::SetEngine(float rpm, float load) {
  if (!playing_ || !loops_[0]) return;
  if (fadeDelay_ >= 0) {
    fadeDelay_ = std::max(fadeDelay_ - Time::fixedStep, 0.0f);
    if (fadeDelay_ == 0) fade_ -= Time::fixedStep;
  }
  rpm = std::clamp(rpm, minRpm + 1, maxRpm - 1);
  for (size_t i = 0; i < loops_.size(); ++i) {
    const Recording& recording = kRecordings[i];
    AudioSource& source = *loops_[i];
    float weight = recording.load == 0 ? 1 : recording.load > 0 ? load : 1 - load;
    source.volume = volume * weight * Level(recording, rpm) * std::max(fade_, 0.0f);
    source.pitch = rpm / recording.recorded;
    bool audible = rpm > recording.from && rpm < recording.to && fade_ > 0;
    if (audible && !source.IsPlaying()) source.Play();
    if (!audible && source.IsPlaying()) source.Stop();
  }
  if (fade_ > 0) return;
  playing_ = false;
  fade_ = 1;
  fadeDelay_ = -1;
}

void EngineSound::PlayOneShot(std::string_view name, float loudness) {
  if (!folder_.empty()) RaceSounds::Play(folder_.substr(6) + std::string(name), 0, loudness);
}

}  // namespace game
