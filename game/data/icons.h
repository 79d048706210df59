#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "engine/core/type.h"

namespace game {

struct ColorData {
  FIELDS(ColorData, r, g, b, key)
  int r = 0, g = 0, b = 0;  // 0..255
  std::string key;          // palette entry it was picked from

  engine::Color Color() const {
    auto channel = [](int value) { return std::clamp(value, 0, 255) / 255.0f; };
    return {channel(r), channel(g), channel(b), 1};
  }
};

struct PlayerIcon {
  FIELDS(PlayerIcon, id, foregroundColor, backgroundColor)
  std::string id;
  ColorData foregroundColor, backgroundColor;
};

struct TeamIcon {
  FIELDS(TeamIcon, id, backgroundColor)
  std::string id;
  ColorData backgroundColor;
};

// A badge for the place that a team took in a season.
struct SeasonBadgeData {
  FIELDS(SeasonBadgeData, badgeId, createdAt, leaderboardPosition, seasonNumber, claimed)
  std::string badgeId;
  int64_t createdAt = 0;  // Unix seconds
  int leaderboardPosition = 0;
  int seasonNumber = 0;
  bool claimed = false;
};

}  // namespace game
