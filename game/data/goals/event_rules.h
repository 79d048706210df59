#pragma once

#include "game/data/goals/event_data.h"
#include "game/data/goals/event_leaderboard.h"
#include "game/data/player/player_event_data.h"

// What events go by, timed and hosted ones.
namespace game {

// The ordinary rules where the event names none, and empty texts and pictures where it brings none.
const Parameters& RulesOf(const EventData& event);
const EventUIDefinitionData& LookOf(const EventData& event);

// "Day 3".
std::string PhaseName(const EventData& event, const EventPhase& phase);

// What the player has in an event: its tickets and points, and the phases that he has entered.
PlayerEventData PlayersPartIn(const EventData& event);

// Where places are paid, a prize's score is the number of places that it reaches down to. They are counted
// from 0; null for one that wins nothing.
const EventRewardTrackItemData* PrizeOfPlace(const std::vector<EventRewardTrackItemData>& prizes, int place);

// What he has to beat next, in ms: the slowest of the others who is still faster, or the slowest of all while
// he has no time. 0 for the leader.
int NextTimeToBeat(const EventLeaderboardEntryData::Rows& others, int ownTime);

// The points that a race brings: for its time, its stars or its place, which is counted from 0.
struct EventRide {
  int time = 0;  // ms
  int stars = 0, place = 0;
};
int PointsFor(const EventData& event, const EventRewardTiers& tiers, const EventRide& ride);

// Riders may come late. Unix seconds at which nothing changes any more and prizes are paid.
int64_t ResultsFinal(const EventPhase& phase);
int64_t ResultsFinal(const CustomEventData& event);

}  // namespace game
