#pragma once

#include "game/data/races/race_rewards.h"

namespace game {
class PlayerData;
struct BikeData;
struct LevelData;
}  // namespace game

namespace server {

struct Account;

// What a ladder race on this level will give for each place: by the tier of the bike and the difficulty, with
// the perks of its paint job and the boosters that the player holds.
game::RaceRewardsPvp AnnounceRewards(const game::PlayerData& player, const game::LevelData& level,
                                     const game::BikeData& bike);

// Adds reputation, and with it the league, its notice and the rewards that can be collected.
void GainReputation(Account& account, int amount);

}  // namespace server
