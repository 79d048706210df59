#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/bikes/bike_data.h"

namespace game {

using PriceMap = engine::OrderedMap<std::string, int>;  // currency key to amount, in the order of the table

enum class UpgradeType { Undefined, Engine, Tires, Suspension, Gearbox, Rank };
ENUM_NAMES(UpgradeType, Undefined, Engine, Tires, Suspension, Gearbox, Rank)

// One step of an upgrade line.
struct BikeUpgrade {
  FIELDS(BikeUpgrade, definitionId, price, statChanges)
  std::string definitionId;  // texts and icon of the part
  PriceMap price;
  engine::OrderedMap<std::string, int> statChanges;  // "topspeed" and so on, to the points added

  const std::string& VisualDefinitionId() const { return definitionId; }
  std::pair<std::string, int> UpgradePrice() const;  // what screens show: the first entry of FullPrice
  PriceMap FullPrice() const;                        // all that is taken; an unpriced step costs 1 cash
  engine::OrderedMap<BikeStats::Stat, int> StatChanges() const;
};

// The five upgrade lines of a bike. Step i of a line takes it from level i to i + 1.
struct BikeUpgradeScheme {
  using Line = std::vector<BikeUpgrade>;
  FIELDS(BikeUpgradeScheme, engine, tires, suspension, gearbox, rank)
  Line engine, tires, suspension, gearbox, rank;

  const Line* GetUpgradeLine(UpgradeType type) const;  // null for Undefined
  int GetMaxUpgradeLevel(UpgradeType type) const;
  static ::engine::OrderedMap<BikeStats::Stat, int> CumulativeStatChange(const Line* line, int level);
};

using BikeBaseStats = BikeStats;

// What a bike can do, and what making it better costs.
struct BikeUpgradeData {
  FIELDS(BikeUpgradeData, id, baseStats, upgrades)
  std::string id;  // upper case
  BikeBaseStats baseStats;
  BikeUpgradeScheme upgrades;

  const BikeUpgradeScheme::Line* GetUpgradeData(UpgradeType type) const {
    return upgrades.GetUpgradeLine(type);
  }
  int GetMaxUpgradeLevel(UpgradeType type) const { return upgrades.GetMaxUpgradeLevel(type); }
  std::string ToString() const { return "Id: " + id; }
};

struct BikeUpgradeDataResponse {
  FIELDS(BikeUpgradeDataResponse, bikes)
  std::vector<BikeUpgradeData> bikes;
};

// How far a bike has been upgraded.
struct BikeUpgradeProgress {
  FIELDS(BikeUpgradeProgress, engineLevel, tiresLevel, suspensionLevel, gearboxLevel, bikeRank)
  int engineLevel = 0, tiresLevel = 0, suspensionLevel = 0, gearboxLevel = 0, bikeRank = 0;

  bool operator==(const BikeUpgradeProgress&) const = default;
  int GetLevel(UpgradeType type) const;
  void Upgrade(UpgradeType type, int newLevel);
  std::string ToString() const;
  static std::string SerializeUpgradeType(UpgradeType type);  // "engine"; empty for Undefined
};

}  // namespace game
