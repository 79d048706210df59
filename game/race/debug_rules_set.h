#pragma once

namespace game {

// What the race knows of the developers' panel with its sliders for the bike's statistics.
class DebugRulesSet {
 public:
  static bool Enabled() { return enabled_; }  // it is open: fingers are meant for it, not for the bike
  static void SetEnabled(bool enabled) { enabled_ = enabled; }

 private:
  static inline bool enabled_ = false;
};

}  // namespace game
