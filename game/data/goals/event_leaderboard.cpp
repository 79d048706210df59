/*
 * Turns the server's rows into the board that is shown. The player's row is built first from his
 * own record, then either replaces the one that the server sent for him or is put in where it
 * ranks. Timed and hosted events share this path and differ mainly in where the record comes from.
 * Empty places are null entries, so an entry has to be tested before it is read.
 */
#include "game/data/goals/event_leaderboard.h"

#include <algorithm>

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"

namespace game {

namespace {

using Entry = EventLeaderboardEntryData;

Entry OwnRow(const PlayerEventData::Phase* entered, const EventPhase* shown) {
  const PlayerData* player = DataContext::Current().player;
  Entry row;
  row.player = true;
  row.playerName = player ? player->playerName : "";
  if (player) row.icon = player->icon;
  // A time from another phase than the one shown does not count; -1 ranks as no result.
  row.raceTime = entered && shown && entered->id == shown->id ? entered->bestTimeMillis : -1;
  return row;
}

Entry::Leaderboard WithOwnRow(const Entry& own, Entry::Rows rows, bool byPoints) {
  auto hasResult = [byPoints](const Entry& row) { return (byPoints ? row.rewardPoints : row.raceTime) > 0; };
  auto beats = [&](const Entry& a, const Entry& b) {
    if (byPoints) return a.rewardPoints > b.rewardPoints;
    return hasResult(a) && (!hasResult(b) || a.raceTime < b.raceTime);  // no time is not the best time
  };
  // A row of his beyond the last place would be cut off, so it counts as none.
  rows.resize(std::min<size_t>(rows.size(), Entry::MAX_LEADERBOARD_SIZE));
  auto listed = std::ranges::find_if(rows, &Entry::player);
  bool replaced = listed != rows.end();
  if (replaced) *listed = own;
  // Without a row to replace, one place is left free: 49 are kept, and the insertion below brings
  // the board back to 50.
  size_t kept = Entry::MAX_LEADERBOARD_SIZE - (replaced ? 0 : 1);
  rows.resize(std::min(rows.size(), kept));
  std::ranges::stable_sort(rows, beats);

  Entry::Leaderboard board(rows.begin(), rows.end());
  board.resize(kept);
  if (replaced) return board;
  auto beaten = std::ranges::find_if(rows, [&](const Entry& row) { return beats(own, row); });
  // The front of board matches rows, so an index into rows holds for both. Behind 10 better rows
  // he goes to index 10; without a result he goes last, to index 49. On a tie he stands behind the
  // others, as beats is strict.
  board.insert(hasResult(own) ? board.begin() + (beaten - rows.begin()) : board.end(), own);
  return board;
}

}  // namespace

bool Entry::Lists(const Rows& rows) {
  // A list shorter than 50 has not been cut off, so his rank cannot be what keeps him out of it.
  return std::ssize(rows) < MAX_LEADERBOARD_SIZE || std::ranges::any_of(rows, &Entry::player);
}

Entry Entry::CreatePlayerEntry(const EventData& eventData) {
  const PlayerEventData state = PlayersPartIn(eventData);
  Entry row = OwnRow(state.LatestRegisteredPhase(), eventData.CurrentOrLastPhase());
  if (RulesOf(eventData).starBasedLeaderboard) row.rewardPoints = state.rewardPoints;
  return row;
}

Entry Entry::CreateCustomEventPlayerEntry(const CustomEventData& customEventData) {
  const PlayerData* player = DataContext::Current().player;
  const PlayerEventData* state = player ? FindById(player->customEvents, customEventData.id) : nullptr;
  // Only the first phase of his record is read, since a hosted event has a single one.
  return OwnRow(state && !state->phases.empty() ? &state->phases.front() : nullptr, &customEventData.phase);
}

Entry::Leaderboard Entry::GetLeaderBoardWithPlayerEntry(const EventData& eventData, const Rows& rows,
                                                        bool isRewardPointBased) {
  return WithOwnRow(CreatePlayerEntry(eventData), rows, isRewardPointBased);
}

Entry::Leaderboard Entry::GetCustomEventLeaderBoardWithPlayerEntry(const CustomEventData& customEventData,
                                                                   const Rows& rows) {
  return WithOwnRow(CreateCustomEventPlayerEntry(customEventData), rows, false);
}

// The index counts the empty places too, so a player who has no time and is not among the rows
// gets 49.
int Entry::GetPlayerIndexInLeaderboardForCustomEvents(const CustomEventData& customEventData,
                                                      const Rows& rows) {
  Leaderboard board = GetCustomEventLeaderBoardWithPlayerEntry(customEventData, rows);
  for (int place = static_cast<int>(board.size()) - 1; place >= 0; --place)
    if (board[place] && board[place]->player) return place;
  return -1;
}

}  // namespace game
