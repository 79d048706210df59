#pragma once

namespace game {

// The first-time lessons. Until they are built every player has passed them.
struct TutorialHelper {
  static bool IsFtueStepCompleted(int) { return true; }
};

}  // namespace game
