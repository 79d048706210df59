#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/bikes/bike_upgrades.h"
#include "game/data/bikes/physics_mapper.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/goals/achievements.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/story.h"
#include "game/data/player/game_flags.h"
#include "game/data/races/boosters.h"
#include "game/data/races/level_data.h"
#include "game/data/rewards/reward_track.h"
#include "game/data/rewards/shop.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/riders/cosmetics.h"
#include "game/data/riders/mentors.h"
#include "game/data/teams/teams.h"

namespace game {

// Events that statistics services take, or leave out.
struct AnalyticsAppsflyerWhitelistData {
  FIELDS(AnalyticsAppsflyerWhitelistData, whitelistedEvents)
  std::vector<std::string> whitelistedEvents;
};
struct AnalyticsAdjustWhitelistData {
  struct WhiteListData {
    FIELDS(WhiteListData, id, token)
    std::string id, token;
  };
  FIELDS(AnalyticsAdjustWhitelistData, whitelistedEvents)
  std::vector<WhiteListData> whitelistedEvents;
};
struct AnalyticsBlacklistedEvents {
  FIELDS(AnalyticsBlacklistedEvents, blacklistedStoryEvents)
  std::vector<std::string> blacklistedStoryEvents;
};

// Which detail suits a device or a graphics chip.
struct AndroidDetailEntry {
  FIELDS(AndroidDetailEntry, id, deviceName, gpuName, detailLevel)
  std::string id, deviceName, gpuName, detailLevel;

  // The first entry that names the device or the chip, whatever the case; null when none does. "Medium" names
  // none.
  static const AndroidDetailEntry* FindDetail(const std::vector<AndroidDetailEntry>& entries,
                                              std::string_view gpuName, std::string_view deviceName);
};

// All configuration tables that the server hands out, parsed. None is ever null; a table that hasn't arrived
// is empty. A table that is parsed anew replaces the old one, whose records live on until the next time, for
// those who still point at them.
struct Tables {
  template <class T>
  class Table {
   public:
    const T& operator*() const { return *versions_.back(); }
    T& operator*() { return *versions_.back(); }
    const T* operator->() const { return versions_.back().get(); }
    T* operator->() { return versions_.back().get(); }
    void Replace(T value) {
      if (versions_.size() > 1) versions_.erase(versions_.begin());
      versions_.push_back(std::make_shared<T>(std::move(value)));
    }
    bool Loaded() const { return versions_.size() > 1; }

   private:
    std::vector<std::shared_ptr<T>> versions_{std::make_shared<T>()};
  };

  Table<AchievementsDataResponse> achievements;
  Table<std::vector<AndroidDetailEntry>> androidDetails;
  Table<AnalyticsAdjustWhitelistData> adjustWhitelisting;
  Table<AnalyticsAppsflyerWhitelistData> appsflyerWhitelisting;
  Table<AnalyticsBlacklistedEvents> analyticsBlacklist;
  Table<BikeDataResponse> bikes;
  Table<std::vector<BikeReputationLevelsData>> bikeReputationLevels;
  Table<std::vector<BikeSkinData>> bikeSkins;
  Table<std::vector<BikeUpgradeData>> bikeUpgrades;
  Table<std::vector<BoosterData>> boosters;
  Table<ClothingDataResponse> clothing;
  Table<ClothingSetDataResponse> ftueOutfits;
  Table<CustomEventConfigurationData> customEventConfiguration;
  Table<CustomRewardTracksData> customRewardTracks;
  Table<GameFlagsData> gameFlags;
  Table<std::vector<LevelData>> levels;
  Table<MentorDataResponse> mentors;
  Table<std::vector<MentorSecondaryBoostData>> mentorSecondaryBoosts;
  Table<std::vector<BikeSkinPerkData>> perks;
  Table<PhysicsMapperData> physicsMapper;
  Table<PvERaceActsData> pveRaces;
  Table<ReputationTrackData> reputationTrack;
  Table<ShopRerollsConfiguration> shopRerolls;
  Table<TeamsData> teamCoop;
  Table<std::vector<TechTreeData>> techTrees;
  Table<TrailEffectDataResponse> trailEffects;
  Table<VictoryAnimationDataResponse> victoryAnimations;

  // Reads the JSON text of one asset type, "levels" say, into its table. Types that nobody reads are ignored.
  // False, with the old table left as it was, when the text doesn't fit.
  bool Parse(std::string_view assetType, std::string_view content, std::string* error = nullptr);

  std::string appVersion = "8.0.0";  // clothing that needs a newer one is left out

  static std::vector<std::string_view> AssetTypes();
};

}  // namespace game
