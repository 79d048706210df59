#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/amounts.h"

namespace game {

struct AvatarAssembly;
struct BikeUpgradeData;
struct TechTreeData;

// Revolutions a minute that the start minigame shows and judges.
struct BikeRpmLimits {
  FIELDS(BikeRpmLimits, idle, redline, whiteline, greenline)
  int idle = 1000, redline = 10000, whiteline = 6000, greenline = 8000;
};

// The four statistics of a bike, in points of BikeDataResponse::maxBikePerformance.
struct BikeStats {
  FIELDS(BikeStats, topSpeed, acceleration, suspension, traction)
  int topSpeed = 0, acceleration = 0, suspension = 0, traction = 0;

  enum class Stat { Undefined, TopSpeed, Acceleration, Suspension, Traction };

  BikeStats operator+(const BikeStats& other) const {
    return {Sum(topSpeed, other.topSpeed), Sum(acceleration, other.acceleration),
            Sum(suspension, other.suspension), Sum(traction, other.traction)};
  }
  bool operator==(const BikeStats&) const = default;
  int GetValue(Stat stat) const;  // -1 for Undefined
  void AddUpgradeEffect(const engine::OrderedMap<Stat, int>& changes);
  static Stat DeserializeStat(std::string_view text);  // "topspeed" in any case
};

// A bike of the catalogue: what it is. What it can do stands in its upgrade table, how it looks in its skins,
// and how it is won in the tech tree.
struct BikeData {
  FIELDS(BikeData, id, name, nickname, rpmLimits, engineSize, engineClass, tier, manufacturer, upgradeId,
         alwaysUnlocked, hidden)
  std::string id;        // "BIKE_TIER_1_KTM_85SX"
  std::string name;      // text key of the model
  std::string nickname;  // text key
  BikeRpmLimits rpmLimits;
  int engineSize = 0;        // cm³
  std::string engineClass;   // "ENGINE_CLASS_2STROKE_SMALL"
  int tier = 0;              // 0..5
  std::string manufacturer;  // text key
  std::string upgradeId;
  bool alwaysUnlocked = false;
  bool hidden = false;

  using BikeStats = game::BikeStats;
  enum class EngineClass {
    Undefined,
    TwoStrokeSmall,
    TwoStrokeMedium,
    TwoStrokeLarge,
    FourStrokeSmall,
    FourStrokeMedium,
    FourStrokeLarge,
    Electric
  };

  EngineClass Engine() const;
  int EngineDisplacement() const { return engineSize; }  // nothing calls it
  std::string TierRoman() const;
  engine::Color TierColor() const;    // white when the tier has none
  std::string LocalizedName() const;  // maker and model
  std::string LocalizedModelName() const;
  std::string LocalizedNickname() const;
  std::string LocalizedNameWithNoBr() const;  // never broken over two lines
  std::string BikeImage() const;              // sprites for the menus; "" without one
  std::string BikeRewardImage() const;
  std::string BikeSpecialImage() const;
  bool HasTeamMission() const;  // the team's board waits for races on such a bike
  const BikeUpgradeData* UpgradeData() const;
  const TechTreeData* TechTree() const;
  BikeStats GetBaseStats(bool visual = false) const;
  // The look of the skin being tried on or, without one, of the skin that the player chose.
  const AvatarAssembly* Assembly() const;
  std::string ToString() const;

  static const BikeData* Find(std::string_view id);
  static const BikeData* FindByTier(int tier);
  static float NormalizeBikePower(int stat);  // 1 is a full statistic
  static int GetVisualBikeStat(int stat);     // what menus show
};

struct BikeDataResponse {
  FIELDS(BikeDataResponse, maxBikePerformance, maxBikeVisualPower, bikes)
  int maxBikePerformance = 1;
  int maxBikeVisualPower = 0;
  std::vector<BikeData> bikes;
};

struct BikeReputationLevelsData {
  FIELDS(BikeReputationLevelsData, minReputation, reputationLevel)
  int minReputation = 0, reputationLevel = 0;
};

}  // namespace game
