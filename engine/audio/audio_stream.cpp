/*
 * Decodes a long sound in small pieces and queues them on an OpenAL source. Each Feed takes back
 * the buffers that were played, refills them and queues them again, and starts the source when its
 * queue was empty. The mutex guards the source and the buffer lists, but is released during
 * decoding, so Feed checks closed_ again each time it has relocked.
 */
#include "engine/audio/audio_stream.h"

#include <AL/al.h>

namespace engine {

namespace {
// Six quarter-second pieces, so up to 1.5 seconds are queued ahead.
constexpr int kPieces = 6, kPiecesASecond = 4;

ALint Ask(ALuint voice, ALenum what) {
  ALint answer = 0;
  alGetSourcei(voice, what, &answer);
  return answer;
}
}  // namespace

AudioStream::AudioStream(std::filesystem::path path, float startAt, uint32_t voice)
    : path_(std::move(path)), startAt_(startAt), voice_(voice), buffers_(kPieces) {
  alGenBuffers(kPieces, buffers_.data());
  free_ = buffers_;
}

size_t AudioStream::DecodePiece() {
  // The file is opened with the first piece, which keeps that work on the thread that calls Feed.
  if (!file_) {
    if (!file_.emplace(path_)) return 0;
    if (startAt_ > 0) file_->Seek(startAt_);
    piece_.resize(static_cast<size_t>(file_->Rate() / kPiecesASecond * file_->Channels()));
  }
  size_t count = file_->Read(piece_);
  if (count > 0 || !loop) return count;
  // A loop goes back to the start of the file, not to startAt_.
  file_->Seek(0);
  return file_->Read(piece_);
}

bool AudioStream::Feed() {
  std::unique_lock lock(mutex_);
  if (closed_) return true;
  for (ALint played = Ask(voice_, AL_BUFFERS_PROCESSED); played > 0; --played)
    alSourceUnqueueBuffers(voice_, 1, &free_.emplace_back());

  while (!free_.empty()) {
    lock.unlock();
    size_t count = DecodePiece();
    lock.lock();
    // Close may have run during the decoding, and then the buffers are already deleted.
    if (closed_) return true;
    if (count == 0) break;
    alBufferData(free_.back(), file_->Channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, piece_.data(),
                 static_cast<ALsizei>(count * sizeof(int16_t)), file_->Rate());
    alSourceQueueBuffers(voice_, 1, &free_.back());
    free_.pop_back();
    // This is the first piece, or the voice has stopped because none came in time.
    if (!paused_ && free_.size() + 1 == buffers_.size()) alSourcePlay(voice_);
  }
  // The end of the file isn't enough: what is still queued has to play out first.
  ended_ = free_.size() == buffers_.size();
  return ended_;
}

void AudioStream::SetPaused(bool paused) {
  std::lock_guard lock(mutex_);
  paused_ = paused;
  if (paused) {
    alSourcePause(voice_);
  } else if (Ask(voice_, AL_BUFFERS_QUEUED) > 0) {
    alSourcePlay(voice_);
  }
}

void AudioStream::Close() {
  std::lock_guard lock(mutex_);
  closed_ = true;
  // OpenAL refuses to delete buffers that are still attached to a source, so it is stopped and
  // emptied first.
  alSourceStop(voice_);
  alSourcei(voice_, AL_BUFFER, 0);
  alDeleteBuffers(kPieces, buffers_.data());
}

}  // namespace engine
