#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

namespace game {

// A figure that riders can do in the air.
struct TrickDefinition {
  FIELDS(TrickDefinition, id, name, icon, animationIndex, tier, duration)
  std::string id;    // "TRICK_HEEL_TAP"
  std::string name;  // text key
  std::string icon;
  int animationIndex = 0;
  int tier = 1;        // 1..3: how much boost it gives
  float duration = 1;  // seconds

  std::string LocalizedName() const;
};

// All tricks, from content/race/tricks.json. The first one is everybody's.
class TrickDatabase {
 public:
  static const std::vector<TrickDefinition>& All();
  static const TrickDefinition* Find(std::string_view id);
  static const TrickDefinition* Default() { return All().empty() ? nullptr : &All().front(); }
};

}  // namespace game
