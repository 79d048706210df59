#pragma once

#include <functional>

#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/video/video_player.h"
#include "game/foundation/device/back_key.h"

namespace game {

// Plays a film over everything else until it ends, or the player taps it. Its state also tells a race whether
// to wait: whoever loads the race of the opening film sets `Buffering`, and whoever passes the film over sets
// `Done`.
class VideoManager : public Only<VideoManager>,
                     public engine::ActionTarget,
                     public IAndroidBackButtonListener {
 public:
  enum class State { Undefined, Buffering, Playing, Ready, Done };
  static constexpr float FADE_OUT_TIME = 0.7f;  // seconds
  FIELDS(VideoManager, videoPlayer, canvas, canvasGroup, content, picture, surroundings)
  ACTIONS(OnClick_Video)
  Ref<VideoPlayer> videoPlayer;
  Ref<Canvas> canvas;
  Ref<CanvasGroup> canvasGroup;
  Ref<Object> content;  // everything that is seen
  Ref<RawImage> picture;
  Ref<RawImage> surroundings;  // fills a window that is wider than the film

  static VideoManager* Instance() { return instance_.Get(); }
  // Both throw without an instance.
  static State VideoState();
  static void SetVideoState(State state);

  void SetVideoClip(const std::string& videoClipName);  // a film of content/videos; throws when there is none

  // Plays the clip that is set. Without a new callback the one before is called again.
  void PlayVideo(std::function<void()> onFinishCallback = {});
  void PlayVideo(const std::string& videoClipName);
  void Show();
  void Hide(bool fadeOut);

  void OnCreated() override;

  std::string ListenerName() const override { return "VideoManager"; }
  void OnBackKeyPressed() override { OnClick_Video(); }

 private:
  void OnClick_Video();
  void End();
  void SetVisible(bool visible);
  void LetSceneRest();
  engine::Routine task_Play();
  engine::Routine task_FadeOut();

  std::function<void()> onFinishCallback_;
  State videoState_ = State::Undefined;
  engine::Routine playing_, fade_;
  Ref<Camera> camera_;  // of the scene behind, while it rests
  uint32_t cameraMask_ = 0;
};

}  // namespace game
