#pragma once

namespace game {

// The game was started with --developer. Only then do players see the developers' buttons and pages.
struct DeveloperMode {
  static inline bool on = false;
};

}  // namespace game
