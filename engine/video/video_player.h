#pragma once

#include <memory>
#include <string>

#include "engine/core/event.h"
#include "engine/render/pictures/texture.h"

namespace engine {

class FilmReel;

// Plays a film of the content folder (Ogg Theora) into a texture, in step with real time. The sound of the
// same file comes from the AudioSource beside it.
class VideoPlayer : public Component {
 public:
  FIELDS(VideoPlayer, clip)
  std::string clip;  // "videos/opening"
  // The film is over, or it can't be read any further. Not called when it is stopped.
  Event<> ended;

  VideoPlayer();
  ~VideoPlayer() override;

  void Play();  // from the beginning
  void Stop();
  bool IsPlaying() const { return playing_; }                         // a picture is there
  const std::shared_ptr<Texture>& Screen() const { return screen_; }  // null before the first picture

  void OnFrame() override;
  void OnDisabled() override { Stop(); }
  void OnAppPaused(bool paused) override { waits_ = paused; }  // as its sound does

 private:
  std::unique_ptr<FilmReel> reel_;
  std::shared_ptr<Texture> screen_;
  Picture picture_;
  double position_ = 0;  // seconds
  bool playing_ = false, waits_ = false;
};

}  // namespace engine
