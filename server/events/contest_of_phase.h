#pragma once

#include <string>
#include <vector>

#include "game/data/event_data.h"
#include "game/data/event_leaderboard.h"
#include "server/requests/request.h"

namespace server {

// How strong the bikes are that a phase is ridden on: the lent one, or the average one of its tier.
float PowerIn(const Request& request, const game::EventPhase& phase);

// Everybody who has ridden in a phase, the best first: players and the other riders. Ranked by time, or by
// the stars of the whole event. The caller's own row is marked.
std::vector<game::EventLeaderboardEntryData> StandingsOf(const Request& request, const game::EventData& event,
                                                         const game::EventPhase& phase);

// What a player has reached, for the others to see. Timed events and hosted ones share the table.
struct Score {
  std::string event, phase;
  int time = 0;    // ms, his best
  int points = 0;  // of the whole event
};
void KeepScore(const Request& request, const Score& score);
// Only players, those with a time first and the fastest at the top.
std::vector<game::EventLeaderboardEntryData> ScoresOf(const Request& request, const std::string& phase);
void ForgetOldScores(const Request& request);

}  // namespace server
