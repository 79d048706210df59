#pragma once

#include <string>
#include <vector>

#include "game/data/goals/event_data.h"
#include "game/data/goals/event_leaderboard.h"
#include "server/requests/request.h"

namespace server {

struct Race;

// How strong the bikes are that a phase is ridden on: the lent one, or the average one of its tier.
float PowerIn(const Request& request, const game::EventPhase& phase);

// What there is to reach in a phase, with the times that its course and bike allow.
game::EventRewardTiers TiersOf(const Request& request, const game::EventData& event,
                               const game::EventPhase& phase);

// Everybody who has ridden in a phase, the best first: players and the other riders. Ranked by time, or by
// the stars of the whole event. The caller's own row is marked.
std::vector<game::EventLeaderboardEntryData> StandingsOf(const Request& request, const game::EventData& event,
                                                         const game::EventPhase& phase);

// The best of them, as many as the game shows, each with his symbol.
std::vector<game::EventLeaderboardEntryData> BestOf(const Request& request,
                                                    std::vector<game::EventLeaderboardEntryData> standings);

// What the caller has reached in a phase: his best time in ms, and his points in the whole event.
struct Reached {
  int time = 0, points = 0;
};
// His place from 0, and that he is among so many per cent of the best. By the standings, or else by the
// times that the tiers ask for, so that both tell the same.
int PlaceIn(const Request& request, const game::EventData& event, const game::EventPhase& phase,
            const Reached& reached);
int PercentileIn(const Request& request, const game::EventData& event, const game::EventPhase& phase,
                 const Reached& reached);

// The level and the bike that a phase demands: lends its bike, or refuses the race on any other one.
void FollowRulesOf(const game::EventPhase& phase, const Request& request, Race& race);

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
