#pragma once

#include <cstdint>
#include <memory>

namespace engine {

class AudioClip;
class AudioStream;

// One sound as the device plays it. Inside the room only.
class Voice {
 public:
  struct Settings {
    float gain = 1, pitch = 1, pan = 0, clarity = 1;
    bool loop = false;
  };

  static bool CanBegin(const AudioClip& clip);  // false while it is being decoded
  // Null for a damaged clip, and when the device has no voice left.
  static std::unique_ptr<Voice> Begin(const AudioClip& clip, float startAt, bool reverb,
                                      const Settings& settings);
  ~Voice();

  void Set(const Settings& settings);
  void Mute();
  void SetPaused(bool paused);
  bool Ended() const;

 private:
  explicit Voice(uint32_t id) : id_(id) {}

  uint32_t id_;
  std::shared_ptr<AudioStream> stream_;
  Settings told_{.pan = 2};  // what the device knows; no sound has this pan
};

}  // namespace engine
