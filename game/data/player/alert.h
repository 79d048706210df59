#pragma once

#include <cstdint>
#include <string>

#include "engine/core/type.h"

namespace game {

// A pending notice for the player.
struct Alert {
  FIELDS(Alert, ordinal, id, category)
  int64_t ordinal = 0;  // the server's number of it, its identity
  std::string id;
  std::string category;  // "RankUp", "NewStory", "Clothing"
  std::string ToString() const {
    return "Ord# (" + std::to_string(ordinal) + ") Id (" + (id.empty() ? "null" : id) + ") Category (" +
           (category.empty() ? "null" : category) + ")";
  }
};

}  // namespace game
