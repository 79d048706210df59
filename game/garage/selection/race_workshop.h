#pragma once

#include <functional>

#include "engine/core/object.h"
#include "game/garage/bikes/upgrades/bike_upgrade_view.h"

namespace game {

// The workshop where a race begins or ends: lies over the 3D scene, which isn't drawn meanwhile. It is made
// when it is first asked for.
class RaceWorkshop {
 public:
  static constexpr std::string_view kTemplate = "garage/race-workshop";

  // For the player's bike. `closed` runs when he has left it, after `host` has heard.
  void Open(Object& parent, IBikeUpgradeViewContext& host, std::function<void()> closed);
  void Close();
  BikeUpgradeView* View() const;  // null until it is opened
  CanvasGroup* ViewCanvasGroup() const;

 private:
  Ref<Object> workshop_;
};

}  // namespace game
