#pragma once

#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

namespace server {

// Rolls that follow from what they are for, and are the same after a restart and on every machine:
//
//   Dice dice(request.worldSeed, "shop", request.playerId, today.number);
class Dice {
 public:
  template <class... Keys>
  explicit Dice(int64_t worldSeed, const Keys&... keys) {
    Stir(worldSeed);
    (Stir(keys), ...);
  }

  int Between(int low, int high);  // both included
  double Fraction();               // from 0, below 1
  bool Chance(double probability) { return Fraction() < probability; }
  size_t Weighted(const std::vector<int>& weights);  // a place in the list; some weight must be above 0

  // The list must not be empty.
  template <class T>
  const T& Pick(const std::vector<T>& list) {
    return list[Next() % list.size()];
  }
  template <class T>
  void Shuffle(std::vector<T>& list) {
    for (size_t left = list.size(); left > 1; --left) std::swap(list[left - 1], list[Next() % left]);
  }

 private:
  uint64_t Next();
  void Stir(int64_t key);
  void Stir(std::string_view key);

  uint64_t state_ = 0;
};

}  // namespace server
