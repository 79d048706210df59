/*
 * Moves a film's clock forward each frame, asks the reel for the picture due at that time and
 * uploads it to a texture. Play builds a new reel after Stop has cleared all that the last film
 * left, and OnFrame ends the film once the reel has run out.
 */
#include "engine/video/video_player.h"

#include "engine/audio/audio_source.h"
#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/video/film_reel.h"

namespace engine {

COMPONENT(VideoPlayer);

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::Play() {
  Stop();
  std::optional<std::filesystem::path> file = Resources::Find(clip);
  if (!file) Log::Warning("Video", "there is no film '" + clip + "'");
  // Without a file the film is over in the next frame, like a damaged one.
  reel_ = std::make_unique<FilmReel>(file.value_or(""), Engine::Get().headless());
  if (file) AudioClip::Prepare(clip);
}

void VideoPlayer::Stop() {
  reel_.reset();
  screen_.reset();
  picture_ = {};
  position_ = 0;
  playing_ = false;
  if (auto* sound = object().Find<AudioSource>()) sound->Stop();
}

void VideoPlayer::OnFrame() {
  if (!reel_) return;
  // The clock stands at 0 until the first picture has come, so a slow opening skips nothing.
  if (playing_ && !waits_) position_ += Time::unscaledDelta;
  if (reel_->Take(position_, picture_)) {
    if (screen_) {
      screen_->Update(picture_);
    } else {
      screen_ = Texture::Make(picture_);
    }
    // The sound starts with the first picture, not with Play, to keep both together.
    if (auto* sound = object().Find<AudioSource>(); sound && !playing_) {
      sound->clip = clip;
      sound->Play();
    }
    playing_ = true;
  }
  if (!reel_->Ended(position_)) return;
  if (!playing_) Log::Warning("Video", "the film '" + clip + "' can't be played");
  // Stopped before the event, so that a listener can call Play again without its new film being
  // cleared here.
  Stop();
  ended();
}

}  // namespace engine
