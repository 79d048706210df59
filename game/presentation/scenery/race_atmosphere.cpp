/*
 * Watches whether a race is on and, when that changes, switches shadow distance, cull distances
 * and the sky's target together.
 */
#include "game/presentation/scenery/race_atmosphere.h"

#include "game/presentation/weather/sky.h"
#include "game/presentation/weather/weather.h"
#include "game/race/camera/game_camera.h"
#include "game/race/game_session.h"

namespace game {
COMPONENT(RaceAtmosphere);

void RaceAtmosphere::OnFrame() {
  bool racing = GameSession::IsRacing();
  if (racing == racing_) return;
  racing_ = racing;
  Weather::SetShadowDistance(!racing);
  GameCamera* camera = GameCamera::Instance();
  if (camera && camera->sceneCamera) camera->sceneCamera->cullDistances = Weather::LayerCullDistances();
  Sky::FollowTarget(racing && camera && camera->sceneCamera ? &camera->sceneCamera->object() : nullptr);
}

void RaceAtmosphere::OnDestroyed() {
  // Destruction can come in the middle of a race, when OnFrame will no longer see it end.
  Weather::SetShadowDistance(true);
  Sky::FollowTarget(nullptr);
}

}  // namespace game
