/*
 * Mixes the keys into one 64-bit state and draws the rolls from it. Next moves that state on, so a
 * result depends on the keys and on the rolls made before it.
 */
#include "server/calendar/dice.h"

#include <algorithm>

namespace server {

// SplitMix64. The standard library's distributions differ from one library to the next.
uint64_t Dice::Next() {
  uint64_t bits = state_ += 0x9e3779b97f4a7c15;
  bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9;
  bits = (bits ^ bits >> 27) * 0x94d049bb133111eb;
  return bits ^ bits >> 31;
}

void Dice::Stir(int64_t key) {
  state_ ^= static_cast<uint64_t>(key);
  state_ = Next();
}

void Dice::Stir(std::string_view key) {
  // The length goes in first, so that "ab", "c" and "a", "bc" are stirred differently.
  Stir(static_cast<int64_t>(key.size()));
  for (unsigned char letter : key) Stir(letter);
}

int Dice::Between(int low, int high) {
  if (high <= low) return low;
  auto choices = static_cast<uint64_t>(int64_t{high} - low + 1);
  return static_cast<int>(low + static_cast<int64_t>(Next() % choices));
}

double Dice::Fraction() { return static_cast<double>(Next() >> 11) * 0x1p-53; }

size_t Dice::Weighted(const std::vector<int>& weights) {
  int64_t total = 0;
  for (int weight : weights) total += std::max(weight, 0);
  // With weights 2, 0, 3 a roll of 1 gives place 0, and a roll of 2 gives place 2, as the weight
  // of 0 is stepped over.
  auto left = static_cast<int64_t>(Next() % static_cast<uint64_t>(std::max<int64_t>(total, 1)));
  size_t place = 0;
  while (place + 1 < weights.size() && (left -= std::max(weights[place], 0)) >= 0) ++place;
  return place;
}

}  // namespace server
