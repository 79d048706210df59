#pragma once

#include <atomic>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/audio/vorbis_file.h"

namespace engine {

// Keeps a voice of the device supplied with the next second or two of a long sound. Feed runs on the worker,
// the rest on the main thread, which never waits for the decoding.
class AudioStream {
 public:
  AudioStream(std::filesystem::path path, float startAt, uint32_t voice);

  bool Feed();  // true when there is nothing more to do
  void SetPaused(bool paused);
  void Close();  // before the voice is deleted
  bool Ended() const { return ended_; }

  std::atomic<bool> loop = false;

 private:
  size_t DecodePiece();

  const std::filesystem::path path_;
  const float startAt_;
  const uint32_t voice_;
  std::optional<VorbisFile> file_;
  std::vector<int16_t> piece_;
  std::atomic<bool> ended_ = false;

  std::mutex mutex_;  // for the voice and what follows
  std::vector<uint32_t> buffers_, free_;
  bool paused_ = false, closed_ = false;
};

}  // namespace engine
