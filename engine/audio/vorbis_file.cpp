/*
 * Opens an Ogg Vorbis file through libvorbisfile and delivers it as interleaved 16-bit samples.
 * file_ is set only when opening has fully succeeded, and Read and Seek rely on it without
 * checking.
 */
#include "engine/audio/vorbis_file.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>

namespace engine {

VorbisFile::VorbisFile(const std::filesystem::path& path) {
  auto file = std::make_unique<OggVorbis_File>();
  if (ov_fopen(path.c_str(), file.get()) != 0) return;
  const vorbis_info& info = *ov_info(file.get(), -1);
  if (info.channels > 2) {
    // The smart pointer frees only the struct; what the library opened inside it needs ov_clear.
    ov_clear(file.get());
    return;
  }
  channels_ = info.channels;
  rate_ = static_cast<int>(info.rate);
  frames_ = static_cast<size_t>(std::max<ogg_int64_t>(ov_pcm_total(file.get(), -1), 0));
  file_ = std::move(file);
}

VorbisFile::~VorbisFile() {
  if (file_) ov_clear(file_.get());
}

size_t VorbisFile::Read(std::span<int16_t> samples) {
  size_t done = 0;
  // ov_read returns at most one decoded packet per call, usually far less than asked for, hence
  // the loop.
  while (done < samples.size()) {
    std::span<int16_t> rest = samples.subspan(done);
    long bytes = ov_read(file_.get(), reinterpret_cast<char*>(rest.data()),
                         static_cast<int>(rest.size_bytes()), 0, sizeof(int16_t), 1, nullptr);
    if (bytes == OV_HOLE) continue;  // a damaged packet; the rest may be fine
    if (bytes <= 0) break;
    done += static_cast<size_t>(bytes) / sizeof(int16_t);
  }
  return done;
}

void VorbisFile::Seek(float seconds) { ov_time_seek(file_.get(), std::min(seconds, Length())); }

}  // namespace engine
