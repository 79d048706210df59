#pragma once

#include "engine/core/routine.h"
#include "game/tabs/world_space_page.h"

namespace game {

// Shows each station to a small camera that nobody looks through while the player is still on the first one.
// Models and shaders are ready then, and no tab stutters when it is opened for the first time.
class StationRehearsal : public engine::Component {
 public:
  FIELDS(StationRehearsal)
  void OnStarted() override;

 private:
  engine::Routine task_Rehearse();

  static inline bool done_ = false;  // what has been drawn once stays ready
};

}  // namespace game
