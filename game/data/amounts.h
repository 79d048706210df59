#pragma once

#include <algorithm>
#include <cstdint>

namespace game {

// Amounts come from outside and may be anything. A sum stops at the end of its range, where wrapping round
// would turn riches into debts; it can always be negated.
constexpr int Sum(int64_t a, int64_t b) {
  return static_cast<int>(std::clamp<int64_t>(a + b, -INT32_MAX, INT32_MAX));
}
constexpr void AddTo(int& amount, int64_t more) { amount = Sum(amount, more); }

}  // namespace game
