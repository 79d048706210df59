// Part of every test program: the game rolls the same numbers in each run, so that a result can be repeated.
// DICE=7 ./test rolls others.
#include <cstdlib>

#include "engine/math/numbers.h"

[[maybe_unused]] static const bool seeded = [] {
  setenv("DICE", "1", false);  // servers make their worlds from it
  engine::Random::Seed(static_cast<uint32_t>(std::atoi(std::getenv("DICE"))));
  return true;
}();
