#include "game/garage/selection/stage_camera.h"

#include "game/audio/global_audio_listener.h"
#include "game/presentation/weather/sky.h"
#include "game/race/camera/game_camera.h"

namespace game {

void LookThrough(Camera& stageCamera) {
  if (GameCamera* camera = GameCamera::Instance()) {
    camera->SetDriver(nullptr);
    camera->FollowOtherCamera(&stageCamera);
  }
  Sky::FollowTarget(&stageCamera.object());
  GlobalAudioListener::followTarget = nullptr;
}

}  // namespace game
