/*
 * Answers which bikes the player has, which one he rides and how strong it is, and carries out
 * unlocks, purchases and upgrades. Ownership lives in the bikes map, upgrade levels in
 * bikeUpgrades and tech points in techTrees, all keyed by id, while the bikes themselves come from
 * the shared tables. A running race event can replace the ridden bike, and RecentBike is where
 * that enters the rest. Changes are made to the local record first and then told to the context
 * through its reports and calls.
 */
#include "engine/math/numbers.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/data/tables.h"

// The part of the player's record that concerns bikes: which may be ridden, their levels, statistics and
// looks.
namespace game {

namespace {
const std::vector<BikeData>& Catalogue() { return DataContext::Current().tables->bikes->bikes; }

int ToVisualPower(int stat) { return BikeData::GetVisualBikeStat(stat); }
}  // namespace

void BikeTrack::UnlockAndSelectSkin(const BikeSkinData* skin) {
  // A skin already held returns before the selection, so unlocking it again does not override what
  // the player has chosen since.
  if (!skin || Contains(unlockedSkins, skin->id)) return;
  unlockedSkins.push_back(skin->id);
  selectedSkin = skin->id;
}

std::vector<const BikeData*> PlayerData::AvailableBikes(int tier) const {
  std::vector<const BikeData*> available;
  for (const BikeData& bike : Catalogue())
    if (bike.alwaysUnlocked && !bike.hidden) available.push_back(&bike);
  for (const auto& [bikeId, track] : bikes) {
    const BikeData* bike = BikeData::Find(bikeId);
    // A tier of -1 lets every owned bike through. Records whose id finds no bike are passed over,
    // and a bike already listed as always unlocked is not to appear twice.
    if (bike && !bike->hidden && (tier == -1 || tier == bike->tier)) AddOnce(available, bike);
  }
  return available;
}

std::vector<int> PlayerData::AvailableTiers() const {
  const std::vector<const BikeData*> available = AvailableBikes();
  std::vector<int> tiers;
  // Going through the tiers rather than the bikes gives them in rising order and each once.
  for (int tier = 1; tier <= 5; ++tier)
    if (std::ranges::find(available, tier, &BikeData::tier) != available.end()) tiers.push_back(tier);
  return tiers;
}

std::vector<const BikeData*> PlayerData::LockedBikes() const {
  std::vector<const BikeData*> locked;
  for (const BikeData& bike : Catalogue()) {
    if (bike.hidden || bikes.Contains(bike.id)) continue;
    const TechTreeData* tree = bike.TechTree();
    // A bike without a tech tree stays in the list. Where there is a tree, this relies on it
    // having a node that unlocks the bike, as do the unlock and purchase below.
    if (tree && tree->FindNodeByUnlock(&bike)->comingSoon) continue;
    locked.push_back(&bike);
  }
  return locked;
}

bool PlayerData::IsBikeAvailable(const BikeData* bike) const {
  std::vector<const BikeData*> available = AvailableBikes();
  // Compares ids, so a bike object from elsewhere with the same id counts as well.
  return bike && std::any_of(available.begin(), available.end(),
                             [bike](const BikeData* entry) { return entry->id == bike->id; });
}

bool PlayerData::HasEligibleBikeForTier(int tier) const {
  std::vector<const BikeData*> available = AvailableBikes();
  return std::any_of(available.begin(), available.end(),
                     [tier](const BikeData* bike) { return bike->tier == tier; });
}

bool PlayerData::HasEligibleBikeForMinimumTier(int minTier) const {
  std::vector<const BikeData*> available = AvailableBikes();
  return std::any_of(available.begin(), available.end(),
                     [minTier](const BikeData* bike) { return bike->tier >= minTier; });
}

// The tier has to match exactly. The bike ridden last is preferred, then the first available one
// of that tier; null means there is none.
const BikeData* PlayerData::GetEligibleBikeForTier(int minBikeTier) const {
  std::vector<const BikeData*> available = AvailableBikes();
  if (available.empty()) return nullptr;
  if (const BikeData* recent = RecentBike(); recent && recent->tier == minBikeTier) return recent;
  for (const BikeData* bike : available)
    if (bike->tier == minBikeTier) return bike;
  return nullptr;
}

// The event's bike goes before the stored choice. A player without a choice gets the first bike of
// the catalogue, and the result is null if that is empty or the stored id is unknown.
const BikeData* PlayerData::RecentBike() const {
  if (RaceEvent::HasBikeOverride()) return RaceEvent::Current()->BikeOverride->bikeData;
  if (recentBike.empty()) return Catalogue().empty() ? nullptr : &Catalogue().front();
  return BikeData::Find(recentBike);
}

void PlayerData::SetRecentBike(const BikeData* bike) {
  if (bike) recentBike = bike->id;
}

const AvatarAssembly* PlayerData::BikeAssembly() const {
  const BikeData* bike = RecentBike();
  return bike ? bike->Assembly() : nullptr;
}

// Returns a copy, so changing it does not touch the record; a bike without progress gets a fresh
// one.
BikeUpgradeProgress PlayerData::GetUpgrades(const BikeData* bike) const {
  const BikeUpgradeProgress* progress = bike ? bikeUpgrades.Find(bike->id) : nullptr;
  return progress ? *progress : BikeUpgradeProgress();
}

bool PlayerData::IsMaxedOut(const BikeData* bike, UpgradeType upgrade) const {
  const BikeUpgradeData* upgrades = bike ? bike->UpgradeData() : nullptr;
  // Without upgrade data the maximum counts as 0, so a bike at level 0 is already maxed out.
  // GetNextUpgrade depends on this to return before it uses the data.
  return GetUpgradeLevel(bike, upgrade) >= (upgrades ? upgrades->GetMaxUpgradeLevel(upgrade) : 0);
}

const BikeUpgrade* PlayerData::GetNextUpgrade(const BikeData* bike, UpgradeType upgrade) const {
  int level = GetUpgradeLevel(bike, upgrade);
  if (level < 0 || IsMaxedOut(bike, upgrade)) return nullptr;
  // The present level is the index of the next step: at level 2 it is element 2, which leads to
  // level 3.
  return &bike->UpgradeData()->GetUpgradeData(upgrade)->at(static_cast<size_t>(level));
}

bool PlayerData::CanAfford(const PriceMap& price, std::string_view bikeId) const {
  return std::all_of(price.begin(), price.end(), [&](const auto& entry) {
    // Rank tokens belong to one bike, so they are counted for bikeId; other currencies come from
    // the common purse. An empty price can be afforded.
    bool tokens = entry.first == KEY_CURRENCY_BIKE_RANK_TOKEN;
    return (tokens ? GetBikeTokens(bikeId) : GetCurrency(entry.first)) >= entry.second;
  });
}

// Takes each part of the price separately, so each gets a report of its own. Balances are not
// compared here; CanAfford does that. For rank tokens itemId has to be the bike's id.
void PlayerData::Pay(const PriceMap& price, ItemSource source, std::string_view itemId) {
  for (const auto& [currency, amount] : price) {
    if (currency == KEY_CURRENCY_BIKE_RANK_TOKEN)
      AdjustBikeRankTokens(itemId, -amount, source);
    else
      AdjustCurrency(currency, -amount, source, itemId);
  }
}

bool PlayerData::UpgradeBike(const BikeData* bike, UpgradeType upgradeType, int targetLevel, bool free) {
  const BikeUpgrade* step = GetNextUpgrade(bike, upgradeType);
  // Levels rise one at a time: from level 2 only a target of 3 is accepted. The step was fetched
  // before the level goes up, because afterwards GetNextUpgrade would return the following one.
  if (!step || targetLevel != GetUpgradeLevel(bike, upgradeType) + 1) return false;
  bikeUpgrades[bike->id].Upgrade(upgradeType, targetLevel);

  PriceMap price = free ? PriceMap{} : step->FullPrice();
  Pay(price, ItemSource::UpgradePart, bike->id);
  // Only the amount of the last price entry is passed on. The test for empty is needed as
  // std::prev has nothing to step back to in an empty map, which is the case for a free upgrade.
  DataContext::Current().calls->BikeUpgraded(*bike, upgradeType, targetLevel,
                                             price.empty() ? 0 : std::prev(price.end())->second);
  return true;
}

BikeStats PlayerData::GetBikeStats(const BikeData* bike, const BikeUpgradeProgress& levels) const {
  const BikeUpgradeData* upgrades = bike ? bike->UpgradeData() : nullptr;
  if (!upgrades) return {};
  BikeStats stats = bike->GetBaseStats();
  for (UpgradeType type : {UpgradeType::Engine, UpgradeType::Gearbox, UpgradeType::Suspension,
                           UpgradeType::Tires, UpgradeType::Rank})
    stats.AddUpgradeEffect(
        BikeUpgradeScheme::CumulativeStatChange(upgrades->GetUpgradeData(type), levels.GetLevel(type)));
  return stats;
}

BikeStats PlayerData::CurrentBikeStats() const {
  const BikeData* bike = RecentBike();
  BikeStats stats = GetBikeStats(bike);
  if (RaceEvent::HasBikeOverride() && RaceEvent::Current()->BikeOverride->upgrades) {
    // The event's upgrades replace the player's own levels altogether. With a fixed event bike the
    // stats end here, so mentor boosts are left out.
    stats = GetBikeStats(bike, *RaceEvent::Current()->BikeOverride->upgrades);
    if (RaceEvent::HasFixedEventBike()) return stats;
  }
  return DataContext::Current().IsFlagEnabled("Mentors") ? stats + GetCombinedMentorBoostStats() : stats;
}

// The power is the average of the four stats, raised to the minimum before conversion. Stats of
// 300, 280, 260 and 240 sum to 1080 and give 270; with a minimum of 300 it is 300 that gets
// converted.
int PlayerData::GetPowerByStats(const BikeStats& stats, int minimum) {
  int sum = Sum(Sum(stats.topSpeed, stats.acceleration), Sum(stats.suspension, stats.traction));
  float quarter = static_cast<float>(sum) * 0.25f;
  if (quarter < static_cast<float>(minimum)) return ToVisualPower(minimum);
  return ToVisualPower(std::min(static_cast<int>(quarter), sum));
}

BikeStats PlayerData::ConvertToVisualStats(const BikeStats& stats) {
  return {ToVisualPower(stats.topSpeed), ToVisualPower(stats.acceleration), ToVisualPower(stats.suspension),
          ToVisualPower(stats.traction)};
}

BikeStats PlayerData::GetCombinedMentorBoostStats() const {
  return MentorData::GetOverallMentorsBoostsByLevel(mentors, true);
}

BikeStats PlayerData::GetCombinedMaxMentorBoostStats() const {
  return MentorData::GetOverallMentorsBoostsByLevel(mentors, false);
}

const BikeSkinData* PlayerData::GetSelectedSkin(const BikeData* bike) const {
  const BikeTrack* track = bike ? bikes.Find(bike->id) : nullptr;
  bool chosen = track && !track->selectedSkin.empty();
  // With no skin chosen, or no record of the bike, the bike's default skin is used.
  return chosen ? BikeSkinData::Find(track->selectedSkin) : BikeSkinData::FindDefaultSkinForBike(bike);
}

int PlayerData::GetBikeReputation(const BikeData* bike) const {
  const BikeTrack* track = bike ? bikes.Find(bike->id) : nullptr;
  return track ? track->bikeReputation : 0;
}

void PlayerData::LocalUnlockBike(const BikeData& bike, bool useCurrency, std::string_view currencyType) {
  const TechTreeData* tree = bike.TechTree();
  if (!tree) return;
  const TechTreeNode& node = *tree->FindNodeByUnlock(&bike);
  // Has to be read before the [] below, which adds a missing track and would make every tree look
  // known.
  bool known = techTrees.Contains(tree->id);
  TechTreeTrack& track = techTrees[tree->id];
  AddOnce(track.unlockedNodes, node.id);
  if (known && useCurrency) track.techPoints -= node.unlockPrice;
  DataContext::Current().Report({KEY_CURRENCY_TECH_POINTS, useCurrency ? -node.unlockPrice : 0,
                                 ItemSource::UnlockBike, bike.id, currencyType});
}

void PlayerData::LocalPurchaseBike(const BikeData& bike, bool adjustCurrency, std::string_view) {
  // Counted before the bike is added below: true only if exactly one other bike is held so far.
  const bool second = bikes.size() == 1 && !bikes.Contains(bike.id);
  const BikeData* ridden = BikeData::Find(recentBike);
  // Only a higher tier changes the ridden bike: a tier 3 bike replaces one of tier 2, another of
  // tier 2 does not.
  if (ridden && bike.tier > ridden->tier) recentBike = bike.id;
  // The [] adds an empty record if there is none and leaves an existing one, with its skins and
  // reputation, as it is. The same goes for bikeUpgrades below.
  bikes[bike.id];
  // From now on he chooses before a race, which is explained to all but those who have skipped the tutorial.
  if (second && FtueProgress() != FTUEProgress::Skipped)
    DataContext::Current().calls->GameEvent("SECOND_BIKE");
  bikeUpgrades[bike.id];
  const TechTreeData* tree = bike.TechTree();
  if (!adjustCurrency || !tree) return;
  auto [currency, amount] = tree->FindNodeByUnlock(&bike)->PurchasePrice();
  if (!currency.empty()) AdjustCurrency(currency, -amount, ItemSource::PurchaseBike, bike.id);
}

// Runs the same two steps as a bought bike, unlock and then purchase, but with payment switched
// off in both. An unknown id changes nothing and sends no call.
void PlayerData::LocalGiveBike(std::string_view bikeId, std::string_view currencyType) {
  const BikeData* bike = BikeData::Find(bikeId);
  if (!bike) return;
  LocalUnlockBike(*bike, false, currencyType);
  LocalPurchaseBike(*bike, false, currencyType);
  DataContext::Current().calls->BikeGiven();
}

}  // namespace game
