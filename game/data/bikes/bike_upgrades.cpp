/*
 * Reads what the steps of an upgrade line cost and add, and stores how far a bike has come along
 * each line. A level counts the steps taken, so it is also the number of steps that
 * CumulativeStatChange sums from the start of the line. UpgradeType picks the line in the scheme
 * and the level in the progress; a new type needs a case in GetUpgradeLine, GetLevel and Upgrade
 * alike.
 */
#include "game/data/bikes/bike_upgrades.h"

#include <algorithm>

#include "engine/text/unicode.h"
#include "game/data/data_constants.h"
#include "game/data/text.h"

namespace game {

// FullPrice is never empty, so there is a first entry to read. It must be returned by value,
// because the map is a temporary that dies with this statement.
std::pair<std::string, int> BikeUpgrade::UpgradePrice() const { return *FullPrice().begin(); }

PriceMap BikeUpgrade::FullPrice() const { return price.empty() ? PriceMap{{KEY_CURRENCY_SOFT, 1}} : price; }

engine::OrderedMap<BikeStats::Stat, int> BikeUpgrade::StatChanges() const {
  engine::OrderedMap<BikeStats::Stat, int> changes;
  // Names that differ just in case add up: "TopSpeed" 2 and "topspeed" 3 make 5. Unknown names
  // gather under Undefined.
  for (const auto& [name, amount] : statChanges) AddTo(changes[BikeStats::DeserializeStat(name)], amount);
  return changes;
}

const BikeUpgradeScheme::Line* BikeUpgradeScheme::GetUpgradeLine(UpgradeType type) const {
  switch (type) {
    case UpgradeType::Engine:
      return &engine;
    case UpgradeType::Tires:
      return &tires;
    case UpgradeType::Suspension:
      return &suspension;
    case UpgradeType::Gearbox:
      return &gearbox;
    case UpgradeType::Rank:
      return &rank;
    default:
      return nullptr;
  }
}

int BikeUpgradeScheme::GetMaxUpgradeLevel(UpgradeType type) const {
  const Line* line = GetUpgradeLine(type);
  // Each step raises the level by one, so a line of three steps ends at level 3.
  return line ? static_cast<int>(line->size()) : 0;
}

::engine::OrderedMap<BikeStats::Stat, int> BikeUpgradeScheme::CumulativeStatChange(const Line* line,
                                                                                   int level) {
  ::engine::OrderedMap<BikeStats::Stat, int> sum;
  // A level past the end counts as the whole line; a null line or a level of 0 or less adds
  // nothing. With steps of 3, 4 and 5 points, level 2 gives 7.
  int steps = line ? std::min(level, static_cast<int>(line->size())) : 0;
  for (int step = 0; step < steps; ++step)
    for (const auto& [stat, amount] : (*line)[step].StatChanges()) AddTo(sum[stat], amount);
  return sum;
}

int BikeUpgradeProgress::GetLevel(UpgradeType type) const {
  switch (type) {
    case UpgradeType::Engine:
      return engineLevel;
    case UpgradeType::Tires:
      return tiresLevel;
    case UpgradeType::Suspension:
      return suspensionLevel;
    case UpgradeType::Gearbox:
      return gearboxLevel;
    case UpgradeType::Rank:
      return bikeRank;
    default:
      return 0;
  }
}

// Sets the level rather than adding to it, and does not compare it with the length of the line.
// Undefined changes nothing.
void BikeUpgradeProgress::Upgrade(UpgradeType type, int newLevel) {
  switch (type) {
    case UpgradeType::Engine:
      engineLevel = newLevel;
      break;
    case UpgradeType::Tires:
      tiresLevel = newLevel;
      break;
    case UpgradeType::Suspension:
      suspensionLevel = newLevel;
      break;
    case UpgradeType::Gearbox:
      gearboxLevel = newLevel;
      break;
    case UpgradeType::Rank:
      bikeRank = newLevel;
      break;
    default:
      break;
  }
}

std::string BikeUpgradeProgress::ToString() const {
  return "\nEngine: " + std::to_string(engineLevel) + "\nTires: " + std::to_string(tiresLevel) +
         "\nSuspension: " + std::to_string(suspensionLevel) + "\nGearbox: " + std::to_string(gearboxLevel) +
         "\nRank: " + std::to_string(bikeRank) + "\n";
}

std::string BikeUpgradeProgress::SerializeUpgradeType(UpgradeType type) {
  // Undefined is caught first, as it has a name of its own in ENUM_NAMES.
  return type == UpgradeType::Undefined
             ? ""
             : engine::ToLowerCase(engine::TextOf(engine::TypeOf<UpgradeType>(), &type));
}

}  // namespace game
