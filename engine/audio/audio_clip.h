#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/read_ahead.h"

namespace engine {

// A decoded sound of the content folder (Ogg Vorbis). All who play it share it.
class AudioClip {
 public:
  static std::shared_ptr<AudioClip> Load(
      std::string_view path);  // null and a line in the log when it can't be read
  // Decodes a long one beside the frames; Load takes no time once that is done.
  static Reading BeginReading(const std::string& path);
  ~AudioClip();

  float Length() const;  // seconds
  int channels = 1;
  int rate = 44100;
  std::vector<int16_t> samples;
  uint32_t buffer = 0;  // the device's copy
};

}  // namespace engine
