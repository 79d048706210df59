/*
 * Prepares the missions of freshly parsed team tables, finds boards by tier and number, and
 * compares and updates a team's progress.
 */
#include "game/data/teams.h"

#include <charconv>

#include "game/data/data_context.h"
#include "game/data/tables.h"

namespace game {

void TeamsData::Initialize() {
  for (Tier& tier : tiers)
    for (Board& board : tier.boards)
      for (Mission& mission : board.missions) {
        const std::string& text = mission.bikeTier;
        int number = 0;
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        // The whole text must be a number: "3" gives 3, while "3b" and "" give BIKE_TIER_NONE.
        bool whole = error == std::errc() && end == text.data() + text.size();
        mission.bikeTier_intValue = whole ? number : Mission::BIKE_TIER_NONE;
      }
}

// The pointer leads into the current table and is good until that has been replaced twice.
const Board* TeamsData::FindBoard(int tier, int board) {
  for (const Tier& entry : DataContext::Current().tables->teamCoop->tiers) {
    if (entry.tier != tier) continue;
    for (const Board& candidate : entry.boards)
      if (candidate.board == board) return &candidate;
    return nullptr;
  }
  return nullptr;
}

bool TeamProgress::HasReached(const Mission& mission) const {
  for (const MissionProgress& entry : missions)
    if (entry.mission == mission.mission) return entry.current >= mission.target;
  // A mission without an entry isn't reached, even if its target is 0.
  return false;
}

// An update overwrites the held entry whole; one for a mission that isn't held is dropped, not
// added.
void TeamProgress::UpdateMissions(const std::vector<MissionProgress>& updated) {
  for (const MissionProgress& update : updated)
    for (MissionProgress& held : missions)
      if (held.mission == update.mission) held = update;
}

}  // namespace game
