// Part of every test program: the game rolls the same numbers in each run, so that a result can be repeated.
// DICE=7 ./test rolls others.
#include <cstdlib>

#include "engine/math/numbers.h"

[[maybe_unused]] static const bool seeded = [] {
  const char* seed = std::getenv("DICE");
  engine::Random::Seed(seed ? static_cast<uint32_t>(std::atoi(seed)) : 1);
  return true;
}();
