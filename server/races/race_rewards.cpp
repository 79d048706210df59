/*
 * Works out what each place of a race would bring before it is ridden, and credits reputation.
 * AnnounceRewards rolls the perks first and then builds one placement after another from the pay
 * of the bike's tier, with Gain adding perk and booster. GainReputation works on the account
 * itself: it raises the track, offers the rewards reached and moves the player to another league.
 */
#include "server/races/race_rewards.h"

#include <algorithm>

#include "engine/math/numbers.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/races/level_data.h"
#include "game/data/rewards/growth.h"
#include "game/data/tables.h"
#include "server/races/perks.h"
#include "server/storage/account.h"

namespace server {

namespace {

// Both tables below are indexed by place, from 0 for the winner. A larger number without new
// entries would leave the added places with 0.
constexpr int kPlaces = 4;  // the player and three ghosts
constexpr float kCashShare[kPlaces] = {1, 0.6f, 0.4f, 0.25f};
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

// The perks that apply to an amount and to what a booster makes of it.
struct Perks {
  // In the initializers the names in brackets mean the parameters, not the members. Both perks are
  // rolled here, even if no booster is on.
  Perks(const game::BikeSkinData* skin, std::string_view amount, std::string_view booster)
      : amount(RollPerk(skin, amount)), booster(RollPerk(skin, booster)) {}
  const game::BikeSkinPerkData *amount, *booster;
};

game::ResourceGain Gain(const std::string& resource, float amount, const Perks& perks) {
  game::ResourceGain gain{resource, WithPerk(amount, perks.amount), {}};
  if (!game::BoosterData::IsBoosterOn(resource)) return gain;
  float multiplier = game::BoosterData::GetBoosterMultiplierByType(resource, game::GameMode::PvpLadder);
  // The booster works on the amount with its perk. If that is 150 and the multiplier 2, it adds
  // 150 * (2 - 1) = 150; a multiplier below 1 takes nothing away.
  gain.boosterValue = WithPerk(gain.baseValue.TotalGain() * std::max(0.0f, multiplier - 1), perks.booster);
  return gain;
}

}  // namespace

game::RaceRewardsPvp AnnounceRewards(const game::PlayerData& player, const game::LevelData& level,
                                     const game::BikeData& bike) {
  const game::BikeSkinData* skin = player.GetSelectedSkin(&bike);
  const Perks cash(skin, "MULTIPLY_SOFT_CURRENCY", "MULTIPLY_CASH_BOOST");
  const Perks techPoints(skin, "MULTIPLY_TECH_POINTS", "MULTIPLY_TECH_BOOST");
  const game::BikeSkinPerkData* reputation = RollPerk(skin, "MULTIPLY_REPUTATION");
  const game::WinnersPay pay = game::PayOfTier(bike.tier);
  game::RaceRewardsPvp rewards;
  for (int place = 0; place < kPlaces; ++place) {
    // Second place on a hard level gets 0.6 * 1.3 = 0.78, so a pay of 1000 becomes 780.
    float factor = kCashShare[place] * DifficultyFactor(level);
    game::RewardPlacement placement;
    placement.currencyGain = {Gain(game::KEY_CURRENCY_SOFT, static_cast<float>(pay.cash) * factor, cash)};
    placement.techPointsGain = {
        Gain(game::KEY_CURRENCY_TECH_POINTS, static_cast<float>(pay.techPoints) * factor, techPoints)};
    // Reputation depends on the place alone, not on tier or difficulty.
    placement.reputationGain = WithPerk(kReputation[place], reputation);
    rewards.placement.push_back(std::move(placement));
  }
  rewards.flatPerks = RollFlatPerks(player, bike);
  return rewards;
}

void GainReputation(Account& account, int amount) {
  game::ReputationTrack& track = account.player.reputationTrack;
  // Kept from before the gain, since OfferReachedRewards needs to know where the player stood.
  const int before = track.playerReputation;
  game::AddTo(track.playerReputation, amount);
  track.maxReputation = std::max(track.maxReputation, track.playerReputation);
  account.OfferReachedRewards(before);
  const std::string league =
      game::DataContext::Current().tables->reputationTrack->LeagueAt(track.playerReputation);
  // No alert without a new league, so a call with an amount of 0 can be repeated.
  if (league.empty() || league == track.league) return;
  track.league = league;
  account.AddAlert(game::ALERT_TYPE_RANKUP, league);
}

}  // namespace server
