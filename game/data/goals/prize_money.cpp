/*
 * Keeps a running count of the gold that a host has put up, stored among his currencies, and sets
 * it against what he has earned and bought to find what he may still give.
 */
#include "game/data/goals/prize_money.h"

#include <algorithm>

#include "game/data/amounts.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"

namespace game {

namespace {
constexpr const char* kPutUp = "GOLD_PUT_UP";  // counts beside the player's currencies
}

// With a reputation of 3000, purchases of 500 cents and 1200 already put up, 1000 + 500 - 1200
// leaves 300.
int PrizeMoney::MayPutUp(const PlayerData& host) {
  constexpr int kReputationForGold = 3;
  const int earned = host.reputationTrack.maxReputation / kReputationForGold;
  const int bought = host.statistics.purchases.ltvEstimateUsdCents;  // a cent buys about one
  return std::max(Sum(Sum(earned, bought), -int64_t{host.GetCurrency(kPutUp)}), 0);
}

// The limit is not tested here, so MayPutUp has to be asked first.
void PrizeMoney::PutUp(PlayerData& host, int gold) {
  host.AdjustCurrency(DataConstants::KEY_CURRENCY_HARD, -gold, ItemSource::CustomEvent);
  host.SetCurrency(kPutUp, Sum(host.GetCurrency(kPutUp), gold));
}

}  // namespace game
