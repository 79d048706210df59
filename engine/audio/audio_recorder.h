#pragma once

#include <filesystem>
#include <vector>

namespace engine {

// While it lives, what would come out of the speakers goes into it instead: each frame adds as much as it
// lasts, however fast the frames run. For tests and measurements; make it after the engine and before
// anything plays.
class AudioRecorder {
 public:
  static constexpr int kRate = 44100;

  AudioRecorder();
  ~AudioRecorder();
  AudioRecorder(const AudioRecorder&) = delete;

  const std::vector<float>& Samples() const { return samples_; }  // left and right in turn; 1 is full scale
  float Length() const { return static_cast<float>(samples_.size() / 2) / kRate; }  // seconds

  // Between two moments of the recording, in decibels of full scale; -120 for silence.
  enum class Side { Both, Left, Right };
  float Level(float from, float to, Side side = Side::Both) const;  // root mean square
  float Peak(float from, float to) const;

  bool SaveWave(const std::filesystem::path& file) const;

 private:
  size_t IndexAt(float seconds) const;

  std::vector<float> samples_;
};

}  // namespace engine
