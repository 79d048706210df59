#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>

struct OggVorbis_File;

namespace engine {

// An Ogg Vorbis file of one or two channels, read piece by piece.
class VorbisFile {
 public:
  explicit VorbisFile(const std::filesystem::path& path);
  ~VorbisFile();

  explicit operator bool() const { return file_ != nullptr; }  // false: no such sound, and nothing else works
  int Channels() const { return channels_; }
  int Rate() const { return rate_; }
  size_t SampleCount() const { return frames_ * static_cast<size_t>(channels_); }
  float Length() const { return static_cast<float>(frames_) / static_cast<float>(rate_); }  // seconds

  // How many samples came; fewer than asked for only at the end.
  size_t Read(std::span<int16_t> samples);
  void Seek(float seconds);

 private:
  std::unique_ptr<OggVorbis_File> file_;
  int channels_ = 1, rate_ = 1;
  size_t frames_ = 0;
};

}  // namespace engine
