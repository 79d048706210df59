/*
 * Ranks, counts and filters season badges, and turns icon ids into sprite names through the
 * shipped profile databases. The badge helpers work on whatever list they are handed and keep no
 * state.
 */
#include "game/data/player/icons.h"

#include "game/data/shipped/data_manager.h"

namespace game {

std::string PlayerIcon::Sprite() const { return DataManager::PlayerProfileDatabase().FindSprite(id); }
std::string TeamIcon::Sprite() const { return DataManager::TeamProfileDatabase().FindSprite(id); }

// The lowest position is the best, and of equal ones the first in the list wins. The result points
// into the caller's vector, so it lasts only as long as that stays unchanged; an empty list gives
// null.
const SeasonBadgeData* SeasonBadgeData::GetBestBadge(const std::vector<SeasonBadgeData>& badges) {
  auto best = std::ranges::min_element(badges, {}, &SeasonBadgeData::leaderboardPosition);
  return best == badges.end() ? nullptr : &*best;
}

engine::OrderedMap<std::string, int> SeasonBadgeData::MapEarnedBadges(
    const std::vector<SeasonBadgeData>& badges) {
  engine::OrderedMap<std::string, int> counts;
  for (const SeasonBadgeData& badge : badges) ++counts[badge.badgeId];
  return counts;
}

// The list is taken by value, so erasing the claimed ones leaves the caller's own badges alone;
// the order stays.
std::vector<SeasonBadgeData> SeasonBadgeData::GetUnclaimedBadges(std::vector<SeasonBadgeData> badges) {
  std::erase_if(badges, [](const SeasonBadgeData& badge) { return badge.claimed; });
  return badges;
}

std::string SeasonBadgeData::ToString() const {
  return "Badge " + badgeId + "\nSeason: " + std::to_string(seasonNumber) +
         "\nPosition: " + std::to_string(leaderboardPosition) + "\nEarned at: " + std::to_string(createdAt) +
         "\nClaimed: " + (claimed ? "True" : "False");
}

}  // namespace game
