/*
 * Makes the race's cameras follow two given ones and moves the sky along. A camera without an
 * instance is passed over, while the sky and the listener are set in any case.
 */
#include "game/garage/selection/stage_camera.h"

#include "game/audio/global_audio_listener.h"
#include "game/presentation/weather/sky.h"
#include "game/race/camera/game_camera.h"
#include "game/race/camera/ui_camera.h"

namespace game {

void LookThrough(Camera& stageCamera, Camera& wordsCamera) {
  if (GameCamera* camera = GameCamera::Instance()) {
    camera->SetDriver(nullptr);
    camera->FollowOtherCamera(&stageCamera);
  }
  if (UICamera* camera = UICamera::Instance()) camera->FollowOtherCamera(&wordsCamera);
  Sky::FollowTarget(&stageCamera.object());
  GlobalAudioListener::followTarget = nullptr;
}

}  // namespace game
