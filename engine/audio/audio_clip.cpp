#include "engine/audio/audio_clip.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <vorbis/vorbisfile.h>

#include <map>
#include <string>

#include "engine/core/log.h"
#include "engine/core/resources.h"

namespace engine {

AudioClip::~AudioClip() {
  if (buffer && alcGetCurrentContext()) alDeleteBuffers(1, &buffer);
}

float AudioClip::Length() const {
  return static_cast<float>(samples.size()) / static_cast<float>(channels) / static_cast<float>(rate);
}

namespace {

std::shared_ptr<AudioClip> Decode(const std::string& path) {
  std::optional<std::filesystem::path> file = Resources::Find(path);
  OggVorbis_File stream;
  if (!file || ov_fopen(file->c_str(), &stream) != 0) {
    Log::Warning("Audio", "the sound '" + path + "' can't be read");
    return nullptr;
  }
  auto clip = std::make_shared<AudioClip>();
  const vorbis_info* info = ov_info(&stream, -1);
  clip->channels = info->channels;
  clip->rate = static_cast<int>(info->rate);
  clip->samples.reserve(static_cast<size_t>(std::max<ogg_int64_t>(ov_pcm_total(&stream, -1), 0)) *
                        static_cast<size_t>(info->channels));
  int16_t part[4096];
  int section;
  while (long bytes = ov_read(&stream, reinterpret_cast<char*>(part), sizeof part, 0, 2, 1, &section)) {
    if (bytes < 0) continue;  // a damaged packet; the rest may be fine
    clip->samples.insert(clip->samples.end(), part, part + bytes / 2);
  }
  ov_clear(&stream);
  return clip;
}

}  // namespace

Reading AudioClip::BeginReading(const std::string& path) { return ReadAhead::Begin(Decode, path); }

std::shared_ptr<AudioClip> AudioClip::Load(std::string_view path) {
  static std::map<std::string, std::weak_ptr<AudioClip>, std::less<>> known;
  auto found = known.find(path);
  if (found != known.end())
    if (std::shared_ptr<AudioClip> clip = found->second.lock()) return clip;

  std::shared_ptr<AudioClip> clip = ReadAhead::Take(Decode, std::string(path));
  known[std::string(path)] = clip;
  return clip;
}

}  // namespace engine
