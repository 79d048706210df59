#pragma once

#include "game/foundation/scenes/scene_loader.h"
#include "game/ui/page_manager.h"

namespace game {

// Carries out the pending redirect: in the menu at once, and from elsewhere through a new one.
inline void FollowRedirect() {
  if (!SceneLoader::IsMainMenuLoaded()) return SceneLoader::LoadMainMenu(LoadingSource::ReturnToMenu);
  PageManager::CloseAllOverlays();
  PageManager::DoRedirect();
  MenuRedirect::ClearRedirection();
}

}  // namespace game
