#pragma once

#include "engine/core/engine.h"
#include "platform/analytics/event_log.h"

namespace platform {

// Notes how long loads between scenes take, for the statistics of phones.
class PerformanceTuner {
 public:
  void StartLoadingTime(int sceneNumber) {
    sceneNumber_ = sceneNumber;
    started_ = engine::Engine::Get().RealTime();
  }
  void StopLoadingTime() {
    if (sceneNumber_ < 0) return;
    EventLog::Write({.client = "performance",
                     .call = "event",
                     .name = "SceneLoad",
                     .value = engine::Engine::Get().RealTime() - started_,
                     .parameters = Share({{"scene", sceneNumber_}})});
    sceneNumber_ = -1;
  }

 private:
  int sceneNumber_ = -1;  // none
  double started_ = 0;
};

}  // namespace platform
