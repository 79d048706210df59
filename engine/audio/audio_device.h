#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/audio/audio_worker.h"
#include "engine/audio/voice.h"
#include "engine/core/engine.h"

namespace engine {

class AudioSource;

// The way to the speakers, or into a recording: keeps clips and reverb, and brings the playing sources up to
// date after each frame. While it isn't open, sounds pass silently in the time they would take. Inside the
// room only.
class AudioDevice : public System {
 public:
  explicit AudioDevice(bool headless);
  ~AudioDevice() override;
  static AudioDevice& Get() { return *instance_; }
  static bool Exists() { return instance_ != nullptr; }

  bool IsOpen() const { return context_ != nullptr; }
  void OpenSpeakers();  // a game with a window does that by itself
  // From now on each frame's sound is added to `samples`, left and right in turn. Null ends that.
  void RecordInto(std::vector<float>* samples);
  void Suspend(bool suspended);

  std::shared_ptr<AudioClip> Clip(std::string_view path);
  AudioWorker& Worker() { return *worker_; }
  void SendToReverb(uint32_t voice) const;
  void Muffle(uint32_t voice, float clarity) const;

  void Add(AudioSource& source) { sources_.push_back(&source); }
  void Remove(AudioSource& source, std::unique_ptr<Voice> voice);

  void OnFrameEnd() override;

 private:
  struct FadingVoice {
    std::unique_ptr<Voice> voice;
    double until;  // real seconds
  };

  void Open(void* device, std::vector<int> attributes);
  void Close();
  void UpdateReverb();
  void Record();

  static inline AudioDevice* instance_ = nullptr;
  void* device_ = nullptr;
  void* context_ = nullptr;
  uint32_t reverbSlot_ = 0, reverb_ = 0, lowPass_ = 0;  // 0 on a device without effects
  std::unique_ptr<AudioWorker> worker_;
  std::map<std::string, std::shared_ptr<AudioClip>, std::less<>> clips_;
  std::vector<AudioSource*> sources_;  // those that play
  std::vector<FadingVoice> fading_;
  std::vector<float>* recording_ = nullptr;
  double unrecorded_ = 0;  // what is left of a sample from the frame before
  bool suspended_ = false;
};

}  // namespace engine
