/*
 * Plain records for a player's or team's icon, its colours and the season badges, which the FIELDS
 * lists describe to the engine's type system. Colours are held as whole numbers and become engine
 * colours only when an icon is asked for one. Sprites are not stored either, but looked up by id
 * on each call.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace game {

struct ColorData {
  FIELDS(ColorData, r, g, b, key)
  int r = 0, g = 0, b = 0;  // 0..255
  std::string key;          // palette entry it was picked from

  // Each channel is clamped before it is scaled, so a stored 300 counts as 255 and gives 1.0,
  // while -5 gives 0 and 51 gives 0.2. Alpha is fixed at 1.
  engine::Color Color() const {
    auto channel = [](int value) { return std::clamp(value, 0, 255) / 255.0f; };
    return {channel(r), channel(g), channel(b), 1};
  }
};

struct PlayerIcon {
  FIELDS(PlayerIcon, id, foregroundColor, backgroundColor)
  std::string id;
  ColorData foregroundColor, backgroundColor;

  engine::Color ForegroundColor() const { return foregroundColor.Color(); }
  engine::Color BackgroundColor() const { return backgroundColor.Color(); }
  std::string Sprite() const;
};

struct TeamIcon {
  FIELDS(TeamIcon, id, backgroundColor)
  std::string id;
  ColorData backgroundColor;

  engine::Color BackgroundColor() const { return backgroundColor.Color(); }
  std::string Sprite() const;
};

// A badge for the place that a team took in a season.
struct SeasonBadgeData {
  FIELDS(SeasonBadgeData, badgeId, createdAt, leaderboardPosition, seasonNumber, claimed)
  std::string badgeId;
  int64_t createdAt = 0;  // Unix seconds
  int leaderboardPosition = 0;
  int seasonNumber = 0;
  bool claimed = false;

  static const SeasonBadgeData* GetBestBadge(const std::vector<SeasonBadgeData>& badges);
  // How often each was earned.
  static engine::OrderedMap<std::string, int> MapEarnedBadges(const std::vector<SeasonBadgeData>& badges);
  static std::vector<SeasonBadgeData> GetUnclaimedBadges(std::vector<SeasonBadgeData> badges);
  std::string ToString() const;
};

}  // namespace game
