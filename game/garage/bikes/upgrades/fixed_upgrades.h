#pragma once

#include <string>

#include "game/data/bikes/bike_upgrades.h"

namespace game {

// A bike with levels that an event has fixed, instead of the player's own.
class IBikeUpgrades {
 public:
  virtual ~IBikeUpgrades() = default;
  virtual const std::string& BikeId() const = 0;
  virtual const game::BikeUpgradeProgress& BikeUpgradeProgress() const = 0;
};

class BikeUpgrades : public IBikeUpgrades {
 public:
  BikeUpgrades(std::string id, game::BikeUpgradeProgress upgradeProgress)
      : id_(std::move(id)), progress_(upgradeProgress) {}
  const std::string& BikeId() const override { return id_; }
  const game::BikeUpgradeProgress& BikeUpgradeProgress() const override { return progress_; }

 private:
  std::string id_;
  game::BikeUpgradeProgress progress_;
};

}  // namespace game
