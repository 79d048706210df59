/*
 * Waits until the tabs have loaded and the loading screen is hidden, then goes through the
 * stations one by one, loading their models and drawing them into a small texture.
 */
#include "game/tabs/station_rehearsal.h"

#include "engine/core/scene.h"
#include "engine/render/meshes/model.h"
#include "engine/render/pictures/texture.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/covers/loading_screen.h"

namespace game {

COMPONENT(StationRehearsal);

void StationRehearsal::OnStarted() {
  if (!done_ && !Engine::Get().headless()) task_Rehearse();
}

Routine StationRehearsal::task_Rehearse() {
  constexpr float kFirstLook = 0.5f, kBetween = 0.1f;  // seconds
  auto inSight = [] {
    return MainTabs::Loaded() && LoadingScreen::Instance()->state() == LoadingScreen::State::Hidden;
  };
  co_await Until(inSight);
  co_await Seconds(kFirstLook);
  Camera& camera = Object::Make("Eye", &object()).Add<Camera>();
  camera.SetEnabled(false);
  camera.target = RenderTexture::Make(36, 64);
  for (WorldSpacePage* station : Scenes::FindComponents<WorldSpacePage>()) {
    for (const std::string& model : station->ModelsToCome()) {
      Model::Load(model);
      // One model for each frame spreads the loading, so the page the player is on keeps moving.
      co_await NextFrame();
    }
    Rehearsal rehearsal;
    co_await NextFrame();
    while (station->RehearseFor(camera, rehearsal)) co_await NextFrame();
    co_await Seconds(kBetween);
  }
  camera.object().Destroy();
  // Set only after the last station, so a run that does not get this far is not counted.
  done_ = true;
}

}  // namespace game
