#pragma once

#include "engine/core/object.h"

namespace game {

// Prepares the light for racing: shadows reach further, and the sky goes with the race camera. Menus get
// theirs back when the race is over.
class RaceAtmosphere : public Component {
 public:
  FIELDS(RaceAtmosphere)
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  bool racing_ = false;
};

}  // namespace game
