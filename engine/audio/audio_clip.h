#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string_view>

namespace engine {

// A sound of the content folder (Ogg Vorbis), shared by all who play it. A short one is decoded once and kept
// as long as the engine runs; a long one is streamed each time it plays.
class AudioClip {
 public:
  static constexpr float kLongestKept = 10;  // seconds

  // Returns at once; the decoding is done beside the frames. Null and a line in the log without such a file.
  static std::shared_ptr<AudioClip> Load(std::string_view path);
  // For a sound that must not be a frame late the first time it is played.
  static void Prepare(std::string_view path);

  explicit AudioClip(std::filesystem::path file) : file_(std::move(file)) {}
  float Length();  // seconds; 0 for a damaged file

 private:
  friend class AudioDevice;
  friend class Voice;
  enum class State { Waiting, Kept, Streamed, Damaged };
  void Decode();

  const std::filesystem::path file_;
  std::atomic<State> state_ = State::Waiting;
  std::atomic<float> length_ = -1;
  uint32_t buffer_ = 0;  // the device's, once it is kept
};

}  // namespace engine
