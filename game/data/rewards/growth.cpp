/*
 * Scales an amount set for the first bikes by the ratio between the winner's pay of the given tier
 * and that of tier 1.
 */
#include "game/data/rewards/growth.h"

#include <algorithm>
#include <iterator>

#include "engine/math/numbers.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"

namespace game {

int BestTier(const PlayerData& player) {
  const std::vector<int> tiers = player.AvailableTiers();
  return tiers.empty() ? 1 : tiers.back();
}

WinnersPay PayOfTier(int tier) {
  // The first win buys the first upgrade.
  constexpr WinnersPay kPay[] = {{120, 20}, {120, 20}, {220, 35}, {400, 55}, {700, 80}, {1200, 110}};
  // Negative tiers are raised to 0 before the cast, which would otherwise turn them into huge
  // numbers and pick the last row.
  return kPay[std::clamp<size_t>(static_cast<size_t>(std::max(tier, 0)), 0, std::size(kPay) - 1)];
}

int Grown(std::string_view currency, int amount, int tier) {
  constexpr int kThousand = 1000, kHundred = 100;  // cards tell thousands with one decimal
  const WinnersPay first = PayOfTier(1), now = PayOfTier(tier);
  const bool cash = currency == KEY_CURRENCY_SOFT;
  if (!cash && !TechTreeData::Find(currency)) return amount;
  const float growth = cash ? static_cast<float>(now.cash) / static_cast<float>(first.cash)
                            : static_cast<float>(now.techPoints) / static_cast<float>(first.techPoints);
  const int grown = engine::RoundToInt(static_cast<float>(amount) * growth);
  // 500 cash in tier 3 grows by 400 / 120 to 1667 and is rounded to 1700; up to 1000 the amount
  // stays exact.
  return grown > kThousand ? (grown + kHundred / 2) / kHundred * kHundred : grown;
}

}  // namespace game
