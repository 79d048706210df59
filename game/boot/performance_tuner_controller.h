#pragma once

#include "engine/core/scene.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/telemetry/consents.h"
#include "platform/performance_tuner.h"

namespace game {

// Tells the statistics how long each load of a scene took, if the player allows it.
class AndroidPerformanceTunerController {
 public:
  void Initialize(engine::Component& owner) {
    SceneChangeListener::AddSceneChangeStartedListener(owner, [this](const std::string& scene) {
      if (Consents::PerformanceSdksEnabled())
        tuner_.StartLoadingTime(SceneManagementWrapper::GetSceneByName(scene).buildIndex + 1);
    });
    SceneChangeListener::AddSceneChangedListener(owner,
                                                 [this](const std::string&) { tuner_.StopLoadingTime(); });
  }

 private:
  platform::PerformanceTuner tuner_;
};

}  // namespace game
