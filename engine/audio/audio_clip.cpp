/*
 * Loads sounds through the audio device and decides by their length whether they are decoded into
 * a buffer or streamed.
 */
#include "engine/audio/audio_clip.h"

#include <AL/al.h>

#include <vector>

#include "engine/audio/audio_device.h"
#include "engine/audio/vorbis_file.h"
#include "engine/core/log.h"

namespace engine {

std::shared_ptr<AudioClip> AudioClip::Load(std::string_view path) { return AudioDevice::Get().Clip(path); }

void AudioClip::Prepare(std::string_view path) {
  if (AudioDevice::Get().IsOpen() && !path.empty()) Load(path);
}

// Negative means not measured yet, so a caller ahead of Decode opens the file itself.
float AudioClip::Length() {
  if (length_ < 0) length_ = VorbisFile(file_).Length();
  return length_;
}

void AudioClip::Decode() {
  VorbisFile file(file_);
  length_ = file.Length();
  if (file.SampleCount() == 0) {
    Log::Warning("Audio", "the sound '" + file_.string() + "' can't be read; it stays silent");
    state_ = State::Damaged;
    return;
  }
  if (file.Length() > kLongestKept) {
    state_ = State::Streamed;
    return;
  }
  std::vector<int16_t> samples(file.SampleCount());
  // Read returns how many samples it got; the unused rest is cut off.
  samples.resize(file.Read(samples));
  alGenBuffers(1, &buffer_);
  alBufferData(buffer_, file.Channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
               static_cast<ALsizei>(samples.size() * sizeof(int16_t)), file.Rate());
  // Set last: whoever sees Kept through this atomic also sees the finished buffer_.
  state_ = State::Kept;
}

}  // namespace engine
