#include "server/races/race_rewards.h"

#include <algorithm>
#include <cstdlib>

#include "engine/math/numbers.h"
#include "game/data/bike_skins.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/level_data.h"
#include "game/data/tables.h"
#include "server/storage/account.h"

namespace server {

namespace {

constexpr int kPlaces = 4;  // the player and three ghosts
constexpr float kCashShare[kPlaces] = {1, 0.6f, 0.4f, 0.25f};
constexpr int kCash[] = {120, 120, 220,
                         400, 700, 1200};  // of a winner, by tier: the first win buys the first upgrade
constexpr int kTechPoints[] = {20, 20, 35, 55, 80, 110};
constexpr int kReputation[kPlaces] = {30, 20, 14, 10};

float DifficultyFactor(const game::LevelData& level) {
  switch (level.LevelDifficulty()) {
    case game::LevelData::Difficulty::Medium:
      return 1.15f;
    case game::LevelData::Difficulty::Hard:
      return 1.3f;
    default:
      return 1;
  }
}

// A perk fires once for the whole race, whatever the place will be.
const game::BikeSkinPerkData* RollPerk(const game::BikeSkinData* skin, std::string_view category) {
  if (!skin) return nullptr;
  for (const game::BikeSkinPerkData* perk : skin->Perks())
    if (perk->category == category && engine::Random::Range(0, 100) < perk->rollChance) return perk;
  return nullptr;
}

game::ResourceYield Yield(float amount, const game::BikeSkinPerkData* perk) {
  game::ResourceYield yield{engine::RoundToInt(amount), 0, ""};
  if (!perk) return yield;
  yield.perkId = perk->id;
  yield.perkGain = engine::RoundToInt(yield.baseGain * (std::strtof(perk->value.c_str(), nullptr) - 1));
  return yield;
}

game::ResourceGain Gain(const std::string& resource, float amount, const game::BikeSkinPerkData* perk) {
  game::ResourceGain gain{resource, Yield(amount, perk), {}};
  if (game::BoosterData::IsBoosterOn(resource)) {
    float multiplier = game::BoosterData::GetBoosterMultiplierByType(resource, game::GameMode::PvpLadder);
    gain.boosterValue.baseGain =
        engine::RoundToInt(gain.baseValue.TotalGain() * std::max(0.0f, multiplier - 1));
  }
  return gain;
}

}  // namespace

game::RaceRewardsPvp AnnounceRewards(const game::PlayerData& player, const game::LevelData& level,
                                     const game::BikeData& bike) {
  const game::BikeSkinData* skin = player.GetSelectedSkin(&bike);
  const auto* cashPerk = RollPerk(skin, "MULTIPLY_SOFT_CURRENCY");
  const auto* techPerk = RollPerk(skin, "MULTIPLY_TECH_POINTS");
  const auto* reputationPerk = RollPerk(skin, "MULTIPLY_REPUTATION");
  int tier = std::clamp(bike.tier, 0, 5);
  game::RaceRewardsPvp rewards;
  for (int place = 0; place < kPlaces; ++place) {
    float factor = kCashShare[place] * DifficultyFactor(level);
    game::RewardPlacement placement;
    placement.currencyGain = {Gain("SOFT_CURRENCY", kCash[tier] * factor, cashPerk)};
    placement.techPointsGain = {Gain("TECH_POINTS", kTechPoints[tier] * factor, techPerk)};
    placement.reputationGain = Yield(kReputation[place], reputationPerk);
    rewards.placement.push_back(std::move(placement));
  }
  return rewards;
}

void GainReputation(Account& account, int amount) {
  game::ReputationTrack& track = account.player.reputationTrack;
  game::AddTo(track.playerReputation, amount);
  track.maxReputation = std::max(track.maxReputation, track.playerReputation);
  std::string league = track.league;
  for (const game::RewardTrackItemBase& item : *game::DataContext::Current().tables->reputationTrack) {
    if (item.score > track.playerReputation) break;
    if (item.type == "RANK") league = item.parameter;
    if (item.Collectable() && !game::Contains(track.claimed, item.score))
      game::AddOnce(track.unclaimed, item.score);
  }
  if (league == track.league) return;
  track.league = league;
  account.AddAlert("RankUp", league);
}

}  // namespace server
