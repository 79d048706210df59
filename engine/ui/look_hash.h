/*
 * Folds values one after another into 64 bits, so their order counts; each call returns the hash
 * itself for chaining, and starting from another hash's value carries that one on.
 */
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <string_view>

#include "engine/math/vector.h"

namespace engine {

// Running hash of the values that make up a look.
struct LookHash {
  uint64_t value = 0xcbf29ce484222325u;
  LookHash& Add(uint64_t part) {
    value = (value ^ part) * 0x9e3779b97f4a7c15u;
    value ^= value >> 32;
    return *this;
  }
  LookHash& Add(float part) { return Add(uint64_t(std::bit_cast<uint32_t>(part))); }
  LookHash& Add(Vec2 part) {
    return Add(uint64_t(std::bit_cast<uint32_t>(part.x)) << 32 | std::bit_cast<uint32_t>(part.y));
  }
  LookHash& Add(Color part) { return Add(Vec2{part.r, part.g}).Add(Vec2{part.b, part.a}); }
  LookHash& Add(std::string_view text) {
    while (text.size() >= 8) {
      uint64_t part;
      std::memcpy(&part, text.data(), 8);
      Add(part);
      text.remove_prefix(8);
    }
    // Starts with the count of leftover letters plus 1, so leading zero bytes count too; at most 7
    // letters leave room for it.
    uint64_t rest = text.size() + 1;
    for (char letter : text) rest = rest << 8 | uint8_t(letter);
    return Add(rest);
  }
};

}  // namespace engine
